/** An honour of the weekly chart, with its owner's earlier ones. */
import { computed, type Ref, ref, shallowRef } from 'vue'
import type { useBadgeWall } from '@/components/badges/useBadgeWall'
import { useTimedLeave } from '@/composables/navigation/useTimedLeave'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onUserChanged, readAuthToken } from '@/utils/authToken'
import { type HonorBadge, honorIconOf, periodText } from '@/utils/badges'
import { formatDateYmd } from '@/utils/time'
import type { ShownBadge } from './shownBadge'
import { chartHonors, findHonor, honorKinds, validityText } from './honors'

const TIME_TO_READ = 1_500
const SHORT = 500

/**
 * Shares the wall it is given instead of loading its own. `code` alone is enough for `shown` to
 * give the usual texts and picture; `honor` then replaces them with the server's where it has any.
 */
export function useHonor({ wall, error, load }: ReturnType<typeof useBadgeWall>) {
  const code = ref('')
  // Shallow, so that it holds the very object found in the wall. The history leaves out the shown
  // honour by comparing identity, which a deep proxy could break.
  const honor = shallowRef<HonorBadge>()
  const leave = useTimedLeave()

  // Leaves the page if the code is unknown or the wall has no such honour. If the wall can't be
  // loaded, the page stays open with the usual texts.
  async function open(wanted: string, period = ''): Promise<void> {
    if (!honorKinds[wanted]) {
      showToast(translate('profile.badges.honor_not_found'))
      return leave(SHORT)
    }
    // Set before loading, so the badge is visible meanwhile and a change of user can open it
    // again.
    code.value = wanted
    await load()
    if (!wall.value) {
      if (error.value) showToast(translate('profile.badges.honor_load_failed'))
      return
    }
    honor.value = findHonor(chartHonors(wall.value), wanted, period)
    if (honor.value) return
    showToast(translate('profile.badges.honor_unavailable'))
    leave(TIME_TO_READ)
  }

  onUserChanged(() => {
    if (!readAuthToken()) return // signed out, but the same user may come back
    // Cleared before loading, so the previous user's honour isn't shown while the new wall is on
    // its way. No week is passed on, so the newest honour of this code is taken.
    honor.value = undefined
    if (code.value) void open(code.value)
  })

  const shown: Ref<ShownBadge | undefined> = computed(() => {
    const kind = honorKinds[code.value]
    if (!kind) return undefined
    const { title, description, status, icon_url, awarded_at } = honor.value ?? {}
    const usual = translate(kind.descriptionKey)
    // No status means that no honour has been found yet, or that it came without one. Both count
    // as active and show a description, while an ended honour shows none.
    const isActive = status === undefined || status === 'active'
    return {
      level: kind.level,
      title: title || translate(kind.titleKey),
      name: title || translate(kind.nameKey),
      description: isActive ? description || usual : '',
      picture: icon_url || honorIconOf(code.value),
      date: formatDateYmd(awarded_at),
    }
  })

  return {
    open,
    shown,
    /** The honour's week, and how long it is displayed. */
    line: computed(() => {
      const one = honor.value
      // An honour without a week still gets a line once it has expired, made of its validity
      // alone.
      if (!one || (!one.period_key && one.status !== 'expired')) return ''
      const period = periodText(one.period_key)
      const week = period && translate('profile.badges.weekly_honor_period', { period })
      return [week, validityText(one)].filter(Boolean).join(' · ')
    }),
    history: computed(() =>
      wall.value ? chartHonors(wall.value).filter((one) => one !== honor.value) : [],
    ),
  }
}
