/** Prevents double payments: an open order for the same goods is checked before a new one is made. */
import { translate } from '@/locales/translate'
import { hideLoading, showChoiceDialog } from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { askForOrder } from '@/services/payments/askForOrder'
import { ReceiptRefused } from '@/services/payments/failures'
import { onePayment } from '@/services/payments/onePayment'
import {
  dropOpenOrder,
  keepOpenOrder,
  type OpenOrder,
  openOrdersFor,
} from '@/services/payments/openOrders'
import { isOneOver, settleOrders } from '@/services/payments/settleOrders'
import type { PaymentMethod, PaymentOutcome } from '@/services/payments/types'
import { passTime } from '@/utils/passTime'
import { withinTime } from '@/utils/withinTime'
import { useAuth } from '../useAuth'

/**
 * Longest wait in ms for the server's confirmation. It is short, as the user already knows from the wallet
 * that the payment worked.
 */
const CONFIRMS_WITHIN = 3000
/**
 * Waits in ms between checks, as long as booking a payment may take. Later payments are reported when the
 * app is shown again.
 */
const LOOKS_AFTER = [1500, 2500, 4000, 6000, 8000, 12_000, 20_000]

/** Resolves once an open order for these goods is over; never, when that takes more than a minute. */
async function orderOver(goods: string[], isWanted: () => boolean = () => true): Promise<void> {
  for (const wait of LOOKS_AFTER) {
    await passTime(wait)
    if (!isWanted()) break
    const orders = openOrdersFor(goods)
    if (orders.length === 0 || (await isOneOver(orders))) return
  }
  return new Promise(() => {})
}

/**
 * Follows an unfinished payment. Resolves with true when it has arrived, unless that was already reported
 * elsewhere.
 */
export async function lateArrival(goods: string[]): Promise<boolean> {
  await orderOver(goods)
  return (await settleOrders(openOrdersFor(goods))).length > 0
}

/** Asks whether to pay again if an earlier payment may have arrived. */
export async function mayPayAgain(goods: string[]): Promise<'again' | 'deferred' | 'arrived'> {
  const doubtful = () => openOrdersFor(goods).filter(({ isWaived }) => !isWaived)
  if (doubtful().length === 0) return 'again'
  hideLoading() // it would lie over the question
  let isAsking = true
  const over = orderOver(goods, () => isAsking)
  const title = translate('payment.pending_confirmation')
  const message = translate('ui.douyin_app_pay.please_check_the_order_and_rights')
  const buttons = [translate('payment.check_later'), translate('membership.agreement.continue_buy')]
  const choice = await showChoiceDialog({ title, message, buttons }, over).catch(() => -1)
  isAsking = false
  // The payment may have arrived while the user was reading.
  if ((await settleOrders(openOrdersFor(goods))).length > 0) return 'arrived'
  if (choice !== 1) return 'deferred'
  for (const order of doubtful()) keepOpenOrder({ ...order, isWaived: true })
  return 'again'
}

/**
 * Returns true if the order needs no more checks. A paid order needs them until the server has confirmed
 * the payment.
 */
async function isOver(outcome: PaymentOutcome, { tradeNo }: OpenOrder): Promise<boolean> {
  if (outcome !== 'paid') return outcome !== 'pending' && outcome !== 'deferred'
  const state = await withinTime(askForOrder(tradeNo), CONFIRMS_WITHIN).catch(() => 'silent')
  return state === 'paid'
}

export function payOnce(
  purchase: {
    method: PaymentMethod
    /** The goods, as in `OpenOrder`. Two purchases with one of them in common count as the same. */
    goods: string[]
    onArrived?(order: OpenOrder): void
  },
  /** Calls `remember` just before the wallet or store opens. */
  pay: (remember: (order: Omit<OpenOrder, 'method' | 'goods'>) => void) => Promise<PaymentOutcome>,
): Promise<PaymentOutcome> {
  const { method, goods, onArrived } = purchase
  return onePayment(async () => {
    await useAuth().loadUser() // the open orders depend on the user
    const [arrived] = await settleOrders(openOrdersFor(goods))
    if (arrived) {
      onArrived?.(arrived)
      return 'arrived'
    }
    // The App Store keeps its own unfinished purchases, which are checked before each new one.
    const answer = method === 'apple' ? 'again' : await mayPayAgain(goods)
    if (answer !== 'again') return answer

    let order: OpenOrder | undefined
    try {
      const outcome = await pay((opened) => {
        order = { method, goods, ...opened }
        keepOpenOrder(order)
      })
      if (order && (await isOver(outcome, order))) dropOpenOrder(order.tradeNo)
      else if (outcome === 'paid') void lateArrival(goods) // the user already knows of the payment
      return outcome
    } catch (failure) {
      const isNo = failure instanceof ApiError && !(failure instanceof ReceiptRefused)
      if (order && isNo) dropOpenOrder(order.tradeNo)
      throw failure
    }
  })
}
