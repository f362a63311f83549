/** The user's credits for certificates, and the unpaid batches that reserve some of them. */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { getClientPlatform, usePaymentOptions } from '@/composables/evidence/usePaymentOptions'
import { useIdentity } from '@/composables/evidence/useIdentity'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { usePage } from '@/runtime/lifecycle'
import { onReachable } from '@/runtime/network'
import { failureText } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import type {
  EvidenceCertifiedWork,
  EvidencePendingBatch,
  EvidenceRightsSummary,
} from '@/services/evidenceRecords'
import { asSameUser } from '@/utils/authToken'
import { coalesceLatest } from '@/utils/coalesceLatest'
import { parseDateTime, twoDigits } from '@/utils/time'
import { keepTrying } from '@/utils/keepTrying'

/**
 * Serves both as the page size of the request and as the cut of its answer.
 */
const RECENT = 3
const FIRST_WAIT = 1000
const LONGEST_WAIT = 30_000

/**
 * `load` fetches the summary from which the balance and both lists of batches are derived, and
 * `planRelease` schedules the next silent `load` after each one. `onPending` is called once for
 * each unpaid batch, however often the summary is reloaded.
 */
export function useRights(onPending: (batch: EvidencePendingBatch) => void) {
  const { take } = useIdentity()
  const { isVisible } = usePage()
  const payment = usePaymentOptions(getClientPlatform, 'wechat')
  const summary = shallowRef<EvidenceRightsSummary>()
  const hasFailed = ref(false)
  const isLoading = ref(true)
  const recent = shallowRef<EvidenceCertifiedWork[]>([])
  // Ids of the batches already passed to `onPending`.
  const seen = new Set<number>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let wait = FIRST_WAIT

  /**
   * Reloads when the next reservation ends. If the phone's clock is ahead, the server still reports the
   * reservation then, so each further reload waits longer.
   */
  function planRelease(): void {
    // Clearing first keeps at most one timer, since both `load` and a change of visibility come
    // here. On a hidden page the method ends after this, so no reload is scheduled.
    clearTimeout(timer)
    const end = parseDateTime(summary.value?.nearest_reservation_expire_time)
    if (Number.isNaN(end) || !isVisible.value) return
    const left = end - Date.now()
    // An end in the future is a new case, so the waiting starts again from the shortest step.
    if (left > 0) wait = FIRST_WAIT
    // Waits at least `wait`, even if the end is only 200 ms away. While the server keeps reporting
    // an end that has passed, the waits are 1, 2, 4, 8, 16 and then 30 seconds.
    timer = setTimeout(() => void load(true), Math.max(left, wait))
    if (left <= 0) wait = Math.min(LONGEST_WAIT, wait * 2)
  }
  watch(isVisible, planRelease)
  onScopeDispose(() => clearTimeout(timer))

  const loadRecent = keepTrying(
    '[EvidenceRights] the latest certificates',
    coalesceLatest(async () => {
      if (!isVisible.value) return
      // Remembers the user before the request, so that an answer arriving after a change of
      // account is dropped.
      const isSameUser = asSameUser()
      const { items } = unwrap(await evidenceApi.getCertifiedWorks(1, RECENT))
      if (isSameUser()) recent.value = items.slice(0, RECENT)
    }),
  )

  // A silent load shows neither the loading state nor a failure message; it serves the timer and
  // the return of the network.
  const load = coalesceLatest(async (isSilent = false) => {
    if (!isVisible.value) return
    const isSameUser = asSameUser()
    if (!isSilent) isLoading.value = true
    try {
      const found = unwrap(await evidenceApi.getQuotaPurchaseOptions())
      if (!isSameUser()) return
      // Must be read before the summary is replaced. A batch that was being processed may now have
      // become certificates, so the recent ones are fetched again.
      const hadWork = (summary.value?.processing_evidence_batches ?? []).length > 0
      summary.value = found
      hasFailed.value = false
      take(found.verification)
      payment.applyPaymentOptions(found.payment_options)
      if (hadWork) void loadRecent()
      for (const batch of found.pending_evidence_batches ?? []) {
        if (seen.has(batch.batch_id)) continue
        // Marked before the call, so an error in `onPending` does not bring the same batch up
        // again on the next load.
        seen.add(batch.batch_id)
        onPending(batch)
      }
    } catch (error) {
      console.warn('[EvidenceRights] no credits', error)
      if (!isSameUser()) return
      // Older data stays on the page after a failed reload, so this counts as a failure only if
      // nothing was loaded before.
      hasFailed.value = !summary.value
      if (!isSilent) {
        showToast(
          failureText(error, 'song_extra.evidence_rights.failed_to_load_equity_information'),
        )
      }
    } finally {
      isLoading.value = false
      // Runs after a failure too; otherwise one failed reload would end the automatic ones.
      planRelease()
    }
  })

  // Loads again only after a failure that left the page without data.
  onReachable(() => void (hasFailed.value && load(true)))

  return {
    summary,
    balance: computed(() => summary.value?.quota_balance ?? 0),
    pending: computed(() => summary.value?.pending_evidence_batches ?? []),
    processing: computed(() => summary.value?.processing_evidence_batches ?? []),
    /** Nothing has loaded, so the page must not say that credits are missing. */
    hasFailed,
    isLoading,
    recent,
    payment,
    load,
    loadRecent,
  }
}

/** Returns year, month and day in the phone's time zone, or undefined for an invalid time. */
function dayOf(time: string): { value1: number; value2: string; value3: string } | undefined {
  const date = new Date(parseDateTime(time))
  if (Number.isNaN(date.getTime())) return undefined
  return {
    value1: date.getFullYear(),
    value2: twoDigits(date.getMonth() + 1),
    value3: twoDigits(date.getDate()),
  }
}

/**
 * Without a time, the balance decides between "no expiry known" and "no credits". A time that
 * cannot be parsed is shown as the server sent it.
 */
export function expiryText({
  nearest_expire_time: time,
  quota_balance: balance,
}: Pick<EvidenceRightsSummary, 'nearest_expire_time' | 'quota_balance'>): string {
  if (!time) {
    return balance > 0
      ? translate('song_extra.evidence_rights.there_is_currently_no_expiration_information')
      : translate('song_extra.evidence_rights.no_available_times_yet')
  }
  const day = dayOf(time)
  return day
    ? translate('song_extra.evidence_rights.earliest_expiration_2', day)
    : translate('song_extra.evidence_rights.earliest_expiration', { value1: time })
}

export function certificateDateText(time?: string): string {
  if (!time) return translate('song_extra.evidence_rights.the_storage_time_is_unknown')
  const day = dayOf(time)
  return day
    ? translate('song_extra.evidence_rights.certificate_2', day)
    : translate('song_extra.evidence_rights.certificate', { value1: '' })
}

export function reservationCountdownText(expireTime: string | undefined, now: number): string {
  const end = parseDateTime(expireTime)
  if (Number.isNaN(end)) {
    return translate('song_extra.evidence_rights.will_be_released_after_the_order')
  }
  // Rounds up, so the text for a finished reservation does not appear early: 61,200 ms left gives
  // 62 seconds, shown as 1 minute and 2 seconds. Minutes are not split into hours, so 65 minutes
  // stay 65.
  const seconds = Math.max(0, Math.ceil((end - now) / 1000))
  if (seconds === 0) return translate('song_extra.evidence_rights.releasing_reservation')
  return translate('song_extra.evidence_rights.automatically_released_after', {
    value1: twoDigits(Math.floor(seconds / 60)),
    value2: twoDigits(seconds % 60),
  })
}
