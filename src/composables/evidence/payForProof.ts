/**
 * Pays for proofs of creation, in the store or wallet that suits the phone, the build and the chosen
 * method.
 */
import { translate } from '@/locales/translate'
import { hideLoading, showLoading } from '@/runtime/feedback'
import type { PlayOrder } from '@/native/QovaPlayPrices'
import { ApiError } from '@/services/base/apiError'
import { buyInAppStore } from '@/services/payments/appStore'
import { buyInPlayStore } from '@/services/payments/googlePlay'
import { type PaymentMethod, paymentMethods } from '@/services/payments/methods'
import { payByWallet } from '@/services/payments/payByWallet'
import { keepOpenOrder, type OpenOrder, openOrdersFor } from '@/services/payments/openOrders'
import type { MakeOrder, OnOrder, PaymentOutcome } from '@/services/payments/types'
import { whereApplePurchasesAllowed } from '../payments/applePurchaseRestriction'
import { lateArrival, payOnce } from '../payments/payOnce'

export interface ProofPayment {
  songIds: number[]
  method: PaymentMethod
  /** The product's id in the phone's store. */
  productId?: string
  quantity?: number
  makeOrder: MakeOrder
  /**
   * Checks whether the song or batch is paid for. All proofs share two products, so an earlier payment doesn't
   * show which songs it was for. Called before an order is made, and when a result is unknown.
   */
  isSettled(): Promise<boolean>
  /** Called just before the store or wallet opens. */
  onPaymentPage(surface: string, tradeNo: string): void
  /** Called instead of a new payment when an earlier one has arrived, maybe for another batch. */
  onArrived?(order: OpenOrder): void
}

/** Names the songs in the record of open orders. */
export const proofGoods = (songIds: number[]): string[] => songIds.map((id) => `song ${id}`)

/** Call it once the user sees these proofs being made, so that their payment isn't reported again. */
export function noteProofsSeen(songIds: number[]): void {
  for (const order of openOrdersFor(proofGoods(songIds))) {
    if (!order.isTold) keepOpenOrder({ ...order, isTold: true })
  }
}

/** Rejects with a message for the user. */
export async function payForProof(payment: ProofPayment): Promise<PaymentOutcome> {
  const { songIds, method, isSettled, onPaymentPage, onArrived } = payment
  showLoading(translate('common.processing'), { mask: true })
  try {
    const goods = proofGoods(songIds)
    const purchase = { method, goods, isProductShared: true, onArrived }
    const outcome = await payOnce(purchase, async (remember) => {
      let batchId: number | undefined
      const makeOrder = async () => {
        const order = await payment.makeOrder()
        batchId = order.batch_id
        return order
      }
      const onOrder: OnOrder = (order) => {
        onPaymentPage(paymentMethods[method].surface, order.tradeNo)
        remember({ ...order, batchId })
      }
      const outcome = await pay({ ...payment, makeOrder }, onOrder)
      if (outcome !== 'pending') return outcome
      return (await isSettled().catch(() => false)) ? 'paid' : 'pending'
    })
    if (outcome === 'paid') void lateArrival(goods) // the user already knows of the payment
    return outcome
  } finally {
    hideLoading()
  }
}

async function pay(
  { method, productId, quantity, makeOrder, isSettled }: ProofPayment,
  onOrder: OnOrder,
): Promise<PaymentOutcome> {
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
  if (await isSettled()) return 'arrived'
  if (method === 'google_play') {
    return buyInPlayStore(async () => {
      const { need_pay, trade_no, payment_params } = await makeOrder()
      if (need_pay === false) return 'paid'
      hideLoading()
      onOrder({ tradeNo: trade_no })
      return { state: 'created', trade_no, ...payment_params } as PlayOrder
    }, true)
  }
  return payByWallet(method, makeOrder, {
    order(order) {
      hideLoading()
      onOrder(order)
    },
    doubt: () => showLoading(translate('membership.check_payment_results')),
  })
}
