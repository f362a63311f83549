/** The actions for a batch that waits for its payment: cancel it or pay now. */
import { ref } from 'vue'
import {
  createEvidenceBatchDraftKey,
  saveEvidenceBatchDraft,
} from '@/composables/evidence/batchDraft'
import { proofGoods } from '@/composables/evidence/payForProof'
import type { usePaymentOptions } from '@/composables/evidence/usePaymentOptions'
import {
  type EvidenceEntryContext,
  normalizeEvidenceEntryContext,
} from '@/composables/evidence/evidenceEntry'
import { earlierPayment } from '@/composables/payments/payOnce'
import { tellFailure } from '@/composables/useAction'
import { useLeadOn } from '@/composables/navigation/useLeadOn'
import { translate } from '@/locales/translate'
import { showModal, showToast } from '@/runtime/feedback'
import { failureText, readRefusal } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import type { EvidencePendingBatch, EvidenceRightsSummary } from '@/services/evidenceRecords'
import { openPage } from '@/services/openPage'
import { askForOrder, SHORTLY } from '@/services/payments/askForOrder'
import { encodeQueryString } from '@/utils/queryString'
import { checkPreview } from '../evidenceBatch/useBatchSelection'

const PAGE = 'pages/song-extra/evidence-rights'
/**
 * Refusals that mean the batch can no longer be cancelled. For these, `release` opens the batch's
 * result page instead of showing a failure message.
 */
const CLOSED = new Set(['EVIDENCE_BATCH_ALREADY_PAID', 'EVIDENCE_BATCH_NOT_CANCELLABLE'])

const batchResultUrl = (batchId: number) =>
  `/pages/song-extra/evidence-batch-result?${encodeQueryString({ batch_id: batchId })}`
export const openBatchResult = (batchId: number) => openPage(batchResultUrl(batchId))

/**
 * Both actions run inside `whileBusy` and give up the old batch through `release`. `cancel` then
 * reloads the credits. `resume` first makes sure that nothing has been paid, then lets `rebuild`
 * save a new draft and opens the confirmation page with its key.
 */
export function useReservations(options: {
  context(): EvidenceEntryContext
  /**
   * Read at the moment of use, since the summary may be undefined before the first load and is
   * replaced by later ones.
   */
  summary(): EvidenceRightsSummary | undefined
  payment: ReturnType<typeof usePaymentOptions>
  track(event: string, batch: EvidencePendingBatch, facts?: object): void
  reload(): Promise<void>
  /** Opens the selection with the songs chosen before. */
  select(trigger: string, songIds: number[]): void
}) {
  const { track, payment } = options
  const { isOnTop, leadOn } = useLeadOn()
  /** The id of the batch with a running action; 0 for none. */
  const busyBatch = ref(0)

  // Cancels the batch on the server and reports the outcome under the given reason. It handles a
  // refusal itself and returns false, so callers just stop and must not show a second message.
  async function release(batch: EvidencePendingBatch, reason: 'cancel' | 'continue') {
    const event = 'evidence_quota_reservation_cancel_result'
    try {
      unwrap(await evidenceApi.cancelEvidenceBatch(batch.batch_id))
      track(event, batch, { result: 'success', reason })
      return true
    } catch (error) {
      const { errorKey, message } = readRefusal(error)
      const failure = { error_key: errorKey, error_message: message }
      track(event, batch, { result: 'failed', reason, ...failure })
      if (CLOSED.has(errorKey)) void openBatchResult(batch.batch_id)
      else tellFailure(error, 'song_extra.evidence_rights.order_processing_failed_please_try_again')
      return false
    }
  }

  // Runs one action at a time for all batches, not one per batch. Nothing is awaited between the
  // check and the assignment, so two quick taps cannot both get through; the later one is dropped
  // silently.
  async function whileBusy(batch: EvidencePendingBatch, work: () => Promise<void>): Promise<void> {
    if (busyBatch.value) return
    busyBatch.value = batch.batch_id
    try {
      await work()
    } finally {
      // Also runs when the work throws; otherwise every later action would be blocked.
      busyBatch.value = 0
    }
  }

  async function cancel(batch: EvidencePendingBatch): Promise<void> {
    // Keeps the question from opening during another action. `whileBusy` checks again afterwards,
    // because another action can start while the question is open.
    if (busyBatch.value) return
    track('evidence_quota_reservation_cancel_click', batch)
    const credits = { value1: batch.reserved_quota_count }
    const { confirmed } = await showModal({
      title: translate('song_extra.evidence_rights.cancel_the_pending_order'),
      content: translate(
        'song_extra.evidence_rights.after_cancellation_the_deposit_certificate_rights',
        credits,
      ),
      confirmText: translate('song_extra.evidence_rights.confirm_cancellation'),
      cancelText: translate('song_extra.evidence_rights.not_processed_yet'),
    })
    if (!confirmed) return
    await whileBusy(batch, async () => {
      // `release` has already told the user why it failed, so neither the reload nor the success
      // message follows.
      if (!(await release(batch, 'cancel'))) return
      await options.reload()
      showToast(
        translate('song_extra.evidence_rights.rights_and_interests_have_been_restored', credits),
      )
    })
  }

  // Prefers the method of the old order, but only if it is still offered. For example,
  // 'wechat_virtual' is looked up as 'wechat'; if that is not in the list, the currently selected
  // method is used.
  function methodFor({ payment_method: wanted }: EvidencePendingBatch): string {
    const method = wanted === 'wechat_virtual' ? 'wechat' : wanted
    const isOffered = payment.paymentMethods.value.some((offered) => offered.method === method)
    return method && isOffered ? method : payment.getSelectedPaymentMethod()
  }

  /** Makes a new draft and quote for the same songs. */
  async function rebuild(batch: EvidencePendingBatch): Promise<string> {
    const { selected_song_ids: songIds, selection_mode: selectionMode = 'manual' } = batch
    const paymentMethod = methodFor(batch)
    const preview = unwrap(await evidenceApi.previewEvidenceBatch(songIds, paymentMethod))
    // Comes before the draft is saved, so an error thrown here leaves no draft behind and ends in
    // the catch block of `resume`.
    checkPreview(preview, songIds, 'song_extra.evidence_rights.the_status_of_the_work_has')
    const key = createEvidenceBatchDraftKey()
    saveEvidenceBatchDraft({
      key,
      songIds: [...songIds],
      selectedItems: preview.selected_items,
      selectionMode,
      selectionActions: [],
      entryContext: normalizeEvidenceEntryContext({
        ...options.context(),
        entry: 'evidence_rights_pending_resume',
        source_page: PAGE,
        from_page: PAGE,
        trigger: 'pending_reservation_continue',
        touch_time: Date.now(),
      }),
      paymentMethod,
      paymentOptions: options.summary()?.payment_options,
      preview,
      createdAt: Date.now(),
    })
    return key
  }

  async function resume(batch: EvidencePendingBatch): Promise<void> {
    const { batch_id, trade_no, selected_song_ids: songIds } = batch
    // Without the song ids there is nothing to quote again, so the batch is left as it is and no
    // click is reported.
    if (!songIds?.length) {
      return showToast(
        translate('song_extra.evidence_rights.the_work_information_has_expired_please'),
      )
    }
    const event = 'evidence_quota_reservation_continue_result'
    await whileBusy(batch, async () => {
      track('evidence_quota_reservation_continue_click', batch)
      // Asks about the batch's own order first. Without a trade number, or with any answer but
      // 'paid', the next line looks for an earlier payment for the same songs.
      const isPaid = trade_no && (await askForOrder(trade_no, SHORTLY)) === 'paid'
      const earlier = isPaid || (await earlierPayment(proofGoods(songIds)))
      // `true` from the batch's own order is not a string, so it takes this branch, as does any
      // other non-string result of `earlierPayment`. Releasing the batch here could make the user
      // pay twice.
      if (typeof earlier !== 'string') {
        track(event, batch, { result: 'already_paid' })
        return leadOn(batchResultUrl(batch_id))
      }
      // Stops before `release`, so the reservation stays in place.
      if (earlier === 'deferred') return
      // If the user has left meanwhile, the order stays as it was.
      if (!isOnTop() || !(await release(batch, 'continue'))) return
      // From here on the old batch is cancelled and cannot be returned to. A failure therefore
      // needs more than a message: the credits are reloaded and the user is led back to the
      // selection with the same songs.
      try {
        const key = await rebuild(batch)
        track(event, batch, { result: 'success' })
        const query = encodeQueryString({ draft_key: key })
        leadOn(`/pages/song-extra/evidence-batch-confirm?${query}`)
      } catch (error) {
        const fallback = 'song_extra.evidence_rights.the_work_or_price_has_changed'
        const error_message = failureText(error, fallback)
        track(event, batch, { result: 'failed', error_message })
        // Not awaited, so the explanation appears without waiting for the server.
        void options.reload()
        await showModal({
          title: translate('song_extra.evidence_rights.the_original_order_has_been_released'),
          content: error_message,
          showCancel: false,
        })
        // The page may have been left while the message was open; the selection must not open over
        // another page.
        if (isOnTop()) options.select('pending_reservation_resume_failed', songIds)
      }
    })
  }

  return { busyBatch, cancel, resume }
}
