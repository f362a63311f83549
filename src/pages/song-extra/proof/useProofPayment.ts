/** Orders a song's certificate for a credit or for money. It charges only what the user was shown. */
import { onScopeDispose, ref } from 'vue'
import { payForProof, proofGoods } from '@/composables/evidence/payForProof'
import { getClientPlatform } from '@/composables/evidence/usePaymentOptions'
import type { EvidenceEntryContext } from '@/composables/evidence/evidenceEntry'
import { lateArrival } from '@/composables/payments/payOnce'
import { renewSession } from '@/composables/renewSession'
import { translate } from '@/locales/translate'
import { RuntimeError, wasCancelled } from '@/runtime/error'
import { hideLoading, showLoading, showToast } from '@/runtime/feedback'
import { trackPurchaseConversion } from '@/services/adAttribution'
import { failureText, readRefusal } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { evidenceApi, VERIFICATION_REQUIRED } from '@/services/evidenceApi'
import { ReceiptRefused } from '@/services/payments/failures'
import { paymentMethods } from '@/services/payments/methods'
import type { PaymentOrder } from '@/services/payments/types'
import type { PayState, ProofOffer } from './useProofOffer'

const TIME_TO_READ = 3000

/** A certificate that is being made (`recordId`), or will be once the payment is confirmed. */
export interface StartedProof {
  recordId?: number
  tradeNo?: string
}

/**
 * `run` is the entry. It takes the credit or the money path by the pay state, and the outcome
 * leaves through the callbacks in `on`.
 */
export function useProofPayment(
  offer: ProofOffer,
  on: {
    context(): EvidenceEntryContext
    paymentPage(step: { payment_surface: string; trade_no: string; pay_state: PayState }): void
    started(proof: StartedProof): void
    needsPapers(): void
    /** The user agreed to pay with a credit, but has none any more. */
    changed(): void
  },
) {
  const isPaying = ref(false)
  let isGone = false
  // Leaving the page doesn't stop a running payment. The flag only tells its later steps that
  // nobody is looking at the page.
  onScopeDispose(() => (isGone = true))

  // Both are filled in by callbacks during a payment and read by `run` at its end. `run` resets
  // them first, so an earlier attempt can't leak into the next one.
  let recordId: number | undefined
  let tradeNo = ''

  async function order(): Promise<PaymentOrder> {
    const paymentMethod = offer.payment.getSelectedPaymentMethod()
    // With a credit nothing is bought in the store, so the order goes out as an app order even if
    // Apple is the selected method.
    const isInAppStore = paymentMethod === 'apple' && offer.payState.value !== 'vip_free'
    const isAndroid = getClientPlatform() === 'android'
    const made = unwrap(
      await evidenceApi.createEvidence({
        songId: offer.song.id,
        paymentMethod,
        clientType: isInAppStore ? undefined : 'app',
        os: isAndroid ? 'android' : undefined,
        entryContext: on.context(),
      }),
    )
    recordId = made.record_id
    return made
  }

  // Besides answering, it replaces `recordId` with the id the server has now, or with undefined if
  // there is no record.
  async function isSettled(): Promise<boolean> {
    const { record } = unwrap(await evidenceApi.getRecordBySong(offer.song.id))
    recordId = record?.id
    return record !== null
  }

  /** Resolves false when the server wants money after all. */
  async function useCredit(): Promise<boolean> {
    showLoading(translate('common.processing'), { mask: true })
    try {
      // Compared strictly with false: an answer that leaves `need_pay` out counts as a demand for
      // money.
      return (await order()).need_pay === false
    } finally {
      hideLoading()
    }
  }

  async function pay(payState: PayState): Promise<boolean> {
    const method = offer.payment.getSelectedPaymentMethod()
    const outcome = await payForProof({
      songIds: [offer.song.id],
      method,
      productId: offer.productId.value,
      makeOrder: order,
      isSettled,
      onPaymentPage(payment_surface, ordered) {
        // If the user has left during the order, no wallet opens.
        if (isGone) throw new RuntimeError('payForProof:fail cancel', { cancelled: true })
        // Set only after the check above, so a payment stopped there has no trade number and
        // reports no payment page.
        tradeNo = ordered
        on.paymentPage({ payment_surface, trade_no: ordered, pay_state: payState })
      },
      // The payment that arrived may belong to another order than the one just made, so its number
      // replaces the current one.
      onArrived: (earlier) => void (tradeNo = earlier.tradeNo),
    })
    // These two outcomes make `run` wait for a late payment. Any other outcome counts as started,
    // even without a trade number.
    if (outcome === 'cancelled' || outcome === 'deferred') return false
    // An outcome other than "paid" still returns true, but counts no purchase and shows no success
    // message.
    if (outcome === 'paid' && tradeNo) {
      const source = paymentMethods[method].sources.proof
      if (source) trackPurchaseConversion({ tradeNo, paymentMethod: method, source })
      showToast(
        translate(
          isGone
            ? 'song_extra.cert_pay.payment_has_been_completed_and_the'
            : 'common.payment_success',
        ),
        { icon: 'success' },
      )
    }
    return true
  }

  /** Opens the certificate if a payment arrives although the wallet has reported that there was none. */
  async function welcomeLater(): Promise<void> {
    // `run` doesn't await this, so the pay button is free again while it waits.
    await lateArrival(proofGoods([offer.song.id]))
    showToast(translate('common.payment_success'), { icon: 'success' })
    // Neither id is known here, so the receiver has to find the proof by its song.
    on.started({})
  }

  async function run(): Promise<void> {
    // Read once, so a reload of the price during the payment can't switch the path or the state
    // that is reported.
    const payState = offer.payState.value
    // Stops a second tap, and a tap before the terms are loaded.
    if (isPaying.value || !payState) return
    isPaying.value = true
    recordId = undefined
    tradeNo = ''
    try {
      if (payState !== 'vip_free') {
        if (await pay(payState)) on.started({ recordId, tradeNo })
        else void welcomeLater()
      } else if (await useCredit()) on.started({ recordId })
      else on.changed()
    } catch (failure) {
      // Comes before the check for a cancellation, because a payment may still arrive after the
      // wallet has reported one.
      void welcomeLater()
      if (wasCancelled(failure)) return
      const { errorKey } = readRefusal(failure)
      console.warn('[Proof] not certified', errorKey || failure)
      // Missing papers and an expired session have their own ways out, so the message below is
      // left for other failures.
      if (errorKey === VERIFICATION_REQUIRED) return on.needsPapers()
      if (renewSession(failure)) return
      const message = failureText(failure, 'song_extra.cert_pay.network_request_failed')
      // The receipt was refused after the wallet step, so the message is wrapped in a text that
      // tells the user not to pay again.
      const wasTaken = failure instanceof ReceiptRefused
      showToast(wasTaken ? translate('payment.do_not_repeat', { message }) : message, {
        duration: TIME_TO_READ,
      })
    } finally {
      isPaying.value = false
    }
  }

  return { isPaying, run }
}
