/** Pays for proofs of creation the way that phone, build and method ask for. */
import { translate } from '@/locales/translate'
import { hideLoading, showLoading } from '@/runtime/feedback'
import type { PlayOrder } from '@/native/QovaPlayPrices'
import { ApiError } from '@/services/base/apiError'
import { buyInAppStore } from '@/services/payments/appStore'
import { paymentSurfaces } from '@/services/payments/channels'
import { buyInPlayStore } from '@/services/payments/googlePlay'
import { payByWallet } from '@/services/payments/payByWallet'
import type {
  MakeOrder,
  PaymentMethod,
  PaymentOutcome,
  WalletMethod,
} from '@/services/payments/types'
import { whereApplePurchasesAllowed } from '../payments/applePurchaseRestriction'
import {
  forgetUnclearOrder,
  mayPayAgain,
  paidLater,
  rememberUnclearOrder,
} from '../payments/unclearOrders'

export interface ProofPayment {
  /** What is paid for, where nothing else keeps it from being paid again while a payment is booked. */
  subject?: string
  method: string
  /** In the phone's store. */
  productId?: string
  quantity?: number
  makeOrder: MakeOrder
  /**
   * Whether the song or batch has what it needs. All proofs share two products, so that only this tells
   * what an earlier payment was for. Asked before an order is made, and when a result is unknown.
   */
  isSettled(): Promise<boolean>
  /** Just before the store or wallet opens. */
  onPaymentPage(surface: string, tradeNo: string): void
}

/** Rejects with words for the user. */
export async function payForProof(payment: ProofPayment): Promise<PaymentOutcome> {
  showLoading(translate('common.processing'), { mask: true })
  try {
    const outcome = await pay(payment)
    if (outcome !== 'pending') return outcome
    return (await payment.isSettled().catch(() => false)) ? 'paid' : 'pending'
  } finally {
    hideLoading()
  }
}

async function pay(payment: ProofPayment): Promise<PaymentOutcome> {
  const { productId, quantity, makeOrder, isSettled, onPaymentPage } = payment
  const method = payment.method as PaymentMethod
  const onOrder = (tradeNo: string) => onPaymentPage(paymentSurfaces[method], tradeNo)

  if (method === 'apple') {
    if (!productId) {
      throw new ApiError(translate('credits.recharge.product_not_currently_support_apple_pay'))
    }
    return whereApplePurchasesAllowed(() =>
      buyInAppStore(productId, makeOrder, {
        quantity,
        isSettled,
        onOrder,
        onStep: (now) =>
          showLoading(translate(now === 'waiting' ? 'common.payment_wait' : 'common.verifying')),
      }),
    )
  }
  if (await isSettled()) return 'paid'
  if (method === 'google_play') {
    return buyInPlayStore(async () => {
      const { need_pay, trade_no, payment_params } = await makeOrder()
      if (need_pay === false) return 'paid'
      hideLoading()
      onOrder(trade_no)
      return { state: 'created', trade_no, ...payment_params } as PlayOrder
    }, true)
  }
  return payProofByWallet(payment, onOrder)
}

async function payProofByWallet(
  { subject, method, makeOrder }: ProofPayment,
  onOrder: (tradeNo: string) => void,
): Promise<PaymentOutcome> {
  if (subject && (await paidLater(subject))) return 'paid'
  if (subject && !(await mayPayAgain(subject))) return 'cancelled'
  let outcome: PaymentOutcome | undefined
  try {
    outcome = await payByWallet(method as WalletMethod, makeOrder, {
      order(tradeNo) {
        hideLoading()
        if (subject) rememberUnclearOrder(subject, { tradeNo })
        onOrder(tradeNo)
      },
      doubt: () => showLoading(translate('membership.check_payment_results')),
    })
    return outcome
  } finally {
    if (subject && (!outcome || outcome === 'cancelled')) forgetUnclearOrder(subject)
  }
}
