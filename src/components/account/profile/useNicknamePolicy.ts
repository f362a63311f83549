/** Tells how often the user may still change their name, or from which date they may do so again. */
import { computed, onMounted, onUnmounted, ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { onPageHide, onPageShow } from '@/runtime/lifecycle'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { latestOnly } from '@/utils/latestOnly'
import { asRecord } from '@/utils/serverFields'
import { formatMoment, parseDateTime } from '@/utils/time'
import { keepTrying } from '@/utils/keepTrying'

export interface NicknamePolicy {
  window_days: number
  max_changes: number
  used_changes: number
  remaining_changes: number
  can_change: boolean
  next_change_at?: string | null
}

/** The longest delay in ms that a timer supports. */
const LONGEST_WAIT = 2_147_483_647

/** Returns null for a policy that contradicts itself. The user then sees the general rule instead. */
function readNicknamePolicy(value: unknown): NicknamePolicy | null {
  const policy = asRecord(value) as Partial<NicknamePolicy>
  const { window_days, max_changes, used_changes, remaining_changes, can_change } = policy
  const counts = [window_days, max_changes, used_changes, remaining_changes]
  if (!counts.every((count) => Number.isInteger(count) && count! >= 0)) return null
  if (!window_days || !max_changes || used_changes! + remaining_changes! !== max_changes)
    return null
  if (can_change !== remaining_changes! > 0) return null
  if (!can_change && Number.isNaN(parseDateTime(policy.next_change_at))) return null
  return policy as NicknamePolicy
}

/** Loads the policy when the name's editor opens, and again when the next change is allowed. */
export function useNicknamePolicy() {
  const policy = shallowRef<NicknamePolicy | null>(null)
  const isLoading = ref(false)
  const begin = latestOnly()
  let timer: ReturnType<typeof setTimeout> | undefined
  /** The last `next_change_at` that caused a reload. Prevents endless reloads if the server sends it again. */
  let askedFor: string | undefined

  const load = keepTrying('[Profile] the rules for names', async () => {
    const isLatest = begin()
    isLoading.value = true
    let loaded: NicknamePolicy | null = null
    try {
      loaded = readNicknamePolicy(unwrap(await authService.getNicknamePolicy()))
    } finally {
      if (isLatest()) {
        isLoading.value = false
        take(loaded)
      }
    }
  })

  function take(next: NicknamePolicy | null): void {
    policy.value = next
    waitForNext()
  }

  function waitForNext(): void {
    clearTimeout(timer)
    const next = policy.value?.can_change === false ? policy.value.next_change_at : undefined
    if (!next || next === askedFor) return
    const left = () => parseDateTime(next) - Date.now()
    timer = setTimeout(
      () => {
        if (left() > 0) return waitForNext()
        askedFor = next
        void load()
      },
      Math.max(1, Math.min(left(), LONGEST_WAIT)),
    )
  }

  function pause(): void {
    begin()
    isLoading.value = false
    clearTimeout(timer)
  }
  onMounted(() => void load())
  onPageHide(pause)
  onPageShow(waitForNext)
  onUnmounted(pause)

  const hint = computed(() => {
    if (!policy.value) return translate('profile.edit.nickname_change_rule', { days: 30, max: 3 })
    const { window_days: days, used_changes: used, remaining_changes: remaining } = policy.value
    const { can_change, next_change_at } = policy.value
    return !can_change && next_change_at
      ? translate('profile.edit.nickname_change_limited', {
          days,
          used,
          time: formatMoment(next_change_at),
        })
      : translate('profile.edit.nickname_change_remaining', { days, used, remaining })
  })

  return {
    hint,
    blocksSaving: computed(() => isLoading.value || policy.value?.can_change === false),
    /** Shows the policy that the server sent when it refused a save. Returns false if there was none. */
    takeRefusal(error: unknown): boolean {
      if (readRefusal(error).errorKey !== 'NICKNAME_CHANGE_LIMITED') return false
      const told = readNicknamePolicy(asRecord(asRecord(error).data).data ?? asRecord(error).data)
      if (told) take(told)
      return told !== null
    },
  }
}
