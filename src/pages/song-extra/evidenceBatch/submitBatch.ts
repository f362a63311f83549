/**
 * Submits a batch of songs and pays for those that credits don't cover. It shows nothing, but returns the
 * result.
 */
import type { payForProof } from '@/composables/evidence/payForProof'
import type { EvidenceBatchDraft } from '@/composables/evidence/batchDraft'
import type { PlainMessageKey } from '@/locales/translate'
import { PaymentRunning, ReceiptRefused } from '@/services/payments/failures'
import { isWallet, type PaymentMethod, paymentMethods, wallets } from '@/services/payments/methods'
import { asksForLogin, readRefusal } from '@/services/base/refusal'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import {
  type evidenceApi,
  type EvidenceBatchOrderAnswer,
  VERIFICATION_REQUIRED,
} from '@/services/evidenceApi'
import { asRecord } from '@/utils/serverFields'

export type SubmissionEnd =
  /** The batch exists, and is paid or about to be. */
  | { next: 'result'; say?: PlainMessageKey }
  /** The user stays on the page, and can press the button again. */
  | { next: 'stay'; say?: PlainMessageKey; failure?: unknown }
  | { next: 'papers' }
  /** The songs, credits or prices have changed, so a new quote is needed. */
  | { next: 'quote'; failure?: unknown }

export interface SubmissionTools {
  api: Pick<typeof evidenceApi, 'createEvidenceBatch' | 'cancelEvidenceBatch' | 'getEvidenceBatch'>
  pay: typeof payForProof
  /** Asks the server several times. */
  isPaid(tradeNo: string): Promise<boolean>
  keep(draft: EvidenceBatchDraft): void
  /** Reports to analytics. */
  tell(result: 'success' | 'pending' | 'cancel' | 'failed', facts?: Record<string, unknown>): void
  onPaymentPage(surface: string, tradeNo: string): void
}

export interface Submission {
  method: PaymentMethod
  /** The product's id in the phone's store. */
  productId?: string
  clientType?: string
  os?: string
}

/**
 * Returns the same key for the same batch, so that the server creates it only once. After a payment was
 * given up, the batch gets a new key.
 */
export function batchIdempotencyKey({ key, paymentAttempt = 0 }: EvidenceBatchDraft): string {
  const text = `batch_${key}${paymentAttempt > 0 ? `_${paymentAttempt}` : ''}`
  return text.replace(/[^\w-]/g, '').slice(0, 64)
}

const CHANGED = new Set(['EVIDENCE_BATCH_PREVIEW_CHANGED', 'EVIDENCE_BATCH_SONGS_CHANGED'])
const UNSTARTED = 'EVIDENCE_BATCH_PAYMENT_INITIALIZATION_FAILED'
const OVER = new Set<unknown>(['cancelled', 'expired'])
const NOT_PAID = 'song_extra.evidence_batch_confirm.payment_is_not_completed_and_can'
const ACCEPTED = 'song_extra.evidence_batch_confirm.payment_has_been_accepted_and_the'
const UNKNOWN = 'song_extra.evidence_batch_confirm.the_payment_status_is_to_be'

export async function submitBatch(
  draft: EvidenceBatchDraft,
  { method, productId, clientType, os }: Submission,
  tools: SubmissionTools,
): Promise<SubmissionEnd> {
  const { api, tell } = tools

  function remember({ batch_id, trade_no }: Partial<EvidenceBatchOrderAnswer>): void {
    if (Number(batch_id) > 0) draft.batchId = Number(batch_id)
    if (trade_no) draft.tradeNo = trade_no
    tools.keep(draft)
  }
  function giveUpPayment(): void {
    draft.paymentAttempt = Math.max(0, draft.paymentAttempt ?? 0) + 1
    delete draft.batchId
    delete draft.tradeNo
    tools.keep(draft)
  }

  async function makeOrder(): Promise<EvidenceBatchOrderAnswer> {
    const order = unwrap(
      await api.createEvidenceBatch({
        songIds: draft.songIds,
        previewToken: draft.preview.preview_token ?? '',
        idempotencyKey: batchIdempotencyKey(draft),
        selectionMode: draft.selectionMode,
        selectionActions: draft.selectionActions,
        paymentMethod: method,
        clientType: clientType || draft.preview.client_type,
        os,
        entryContext: draft.entryContext,
      }),
    )
    remember(order)
    return order
  }

  /** Checks whether an earlier payment for this batch has arrived meanwhile. */
  async function isSettled(): Promise<boolean> {
    if (!draft.batchId) return false
    const { status } = unwrap(await api.getEvidenceBatch(draft.batchId))
    return status !== 'pending_payment' && !OVER.has(status)
  }

  /** Cancels the batch. A payment that still arrives becomes credits. */
  async function cancelUnpaid(reason: string): Promise<SubmissionEnd> {
    const { batchId } = draft
    if (!batchId) {
      tell('cancel', { reason })
      return { next: 'stay' }
    }
    const isCancelled = await api.cancelEvidenceBatch(batchId).then(isSuccess, () => false)
    if (!isCancelled) {
      tell('pending', { reason: `${reason}_cancel_not_confirmed` })
      return { next: 'result', say: UNKNOWN }
    }
    tell('cancel', { reason })
    giveUpPayment()
    return { next: 'stay', say: NOT_PAID }
  }

  async function pay(): Promise<SubmissionEnd> {
    const outcome = await tools.pay({
      songIds: draft.songIds,
      method,
      productId,
      quantity: draft.preview.purchase_quantity,
      makeOrder,
      isSettled,
      onPaymentPage: (surface, tradeNo) =>
        tools.onPaymentPage(paymentMethods[method].batchSurface ?? surface, tradeNo),
      onArrived: ({ batchId, tradeNo }) => remember({ batch_id: batchId, trade_no: tradeNo }),
    })
    if (outcome === 'cancelled') return cancelUnpaid(`${method}_cancel`)
    if (outcome === 'deferred') return { next: 'stay' }
    // An earlier payment for just one of the songs has arrived, so the others need a new quote.
    if (outcome === 'arrived' && !draft.batchId) return { next: 'quote' }
    const { tradeNo } = draft
    if (outcome !== 'paid' && outcome !== 'arrived') {
      tell('pending')
      return { next: 'result', say: ACCEPTED }
    }
    const isUnchecked = isWallet(method) && wallets[method].isBelieved
    if (isUnchecked && tradeNo && !(await tools.isPaid(tradeNo))) {
      tell('pending')
      return { next: 'result', say: ACCEPTED }
    }
    tell('success')
    return { next: 'result' }
  }

  async function recover(failure: unknown): Promise<SubmissionEnd> {
    if (failure instanceof PaymentRunning || asksForLogin(failure)) {
      return { next: 'stay', failure }
    }
    if (failure instanceof ReceiptRefused) {
      tell('pending', { reason: 'receipt_refused' })
      return { next: 'result', say: UNKNOWN }
    }
    const { errorKey, message } = readRefusal(failure)
    const facts = { error_key: errorKey, error_message: message }
    const detail = asRecord(asRecord(asRecord(failure).data).data)
    if (errorKey === VERIFICATION_REQUIRED) {
      tell('failed', facts)
      return { next: 'papers' }
    }
    if (CHANGED.has(errorKey)) {
      tell('failed', facts)
      return { next: 'quote', failure }
    }
    if (errorKey === UNSTARTED || OVER.has(detail.status)) {
      const reason =
        errorKey === UNSTARTED ? 'payment_initialization_failed' : `batch_${detail.status}`
      tell('failed', { ...facts, reason })
      giveUpPayment()
      return { next: 'stay', say: NOT_PAID }
    }
    remember(detail)
    if (!draft.batchId) {
      tell('failed', facts)
      return { next: 'stay', failure }
    }
    if (draft.tradeNo && (await tools.isPaid(draft.tradeNo).catch(() => false))) {
      tell('success')
      return { next: 'result' }
    }
    // The store or wallet has refused, and the server knows of no payment.
    const end = await cancelUnpaid('provider_failed')
    return end.next === 'stay' ? { ...end, say: undefined, failure } : end
  }

  try {
    if (draft.preview.purchase_quantity > 0) return await pay()
    await makeOrder()
    return { next: 'result' }
  } catch (failure) {
    return recover(failure)
  }
}
