/** Prevents double payments: open orders for the same goods are checked before a new one is made. */
import { translate } from '@/locales/translate'
import { hideLoading, showChoiceDialog } from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { settleAppStore } from '@/services/payments/appStore'
import { askForOrder } from '@/services/payments/askForOrder'
import { ReceiptRefused } from '@/services/payments/failures'
import type { PaymentMethod } from '@/services/payments/methods'
import { onePayment } from '@/services/payments/onePayment'
import {
  dropOpenOrder,
  keepOpenOrder,
  type OpenOrder,
  openOrders,
  openOrdersFor,
} from '@/services/payments/openOrders'
import { areDecided, settleOrders } from '@/services/payments/settleOrders'
import type { PaymentOutcome } from '@/services/payments/types'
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

/** Resolves once these orders are decided; never, when that takes more than a minute. */
async function decision(orders: OpenOrder[], isWanted: () => boolean = () => true): Promise<void> {
  const isOpen = ({ tradeNo }: OpenOrder) => openOrders().some((one) => one.tradeNo === tradeNo)
  for (const wait of LOOKS_AFTER) {
    await passTime(wait)
    if (!isWanted()) break
    const left = orders.filter(isOpen)
    if (left.length === 0 || (await areDecided(left))) return
  }
  return new Promise(() => {})
}

/**
 * Follows payments for these goods that aren't confirmed yet. Resolves once one has arrived; never, if it takes
 * more than a minute or was reported elsewhere.
 */
export async function lateArrival(goods: string[]): Promise<void> {
  const orders = openOrdersFor(goods)
  if (orders.length > 0) await decision(orders)
  const { paid } = await settleOrders(orders)
  return paid.length > 0 ? undefined : new Promise(() => {})
}

/**
 * Looks for earlier payments for these goods. Returns the order of one that has arrived. If one may still
 * arrive, the user decides whether to pay again.
 */
export async function earlierPayment(
  goods: string[],
  asksUser = true,
): Promise<OpenOrder | 'again' | 'deferred'> {
  const { paid, unknown } = await settleOrders(openOrdersFor(goods))
  if (paid[0]) return paid[0]
  const left = openOrdersFor(goods)
  const isUnknown = ({ tradeNo }: OpenOrder) => unknown.some((one) => one.tradeNo === tradeNo)
  if (!asksUser || left.every((order) => order.isWaived && !isUnknown(order))) return 'again'

  hideLoading() // it would lie over the question
  let isAsking = true
  const news = decision(left, () => isAsking)
  const title = translate('payment.pending_confirmation')
  const message = translate('ui.douyin_app_pay.please_check_the_order_and_rights')
  const buttons = [translate('payment.check_later'), translate('membership.agreement.continue_buy')]
  const choice = await showChoiceDialog({ title, message, buttons }, news).catch(() => -1)
  isAsking = false
  // The payment may have arrived while the user was reading.
  const [arrived] = (await settleOrders(left)).paid
  if (arrived) return arrived
  if (choice !== 1) return 'deferred'
  for (const order of openOrdersFor(goods)) keepOpenOrder({ ...order, isWaived: true })
  return 'again'
}

/** The server may need longer to book a payment than the wallet needs to report it. */
async function isConfirmed({ method, tradeNo }: OpenOrder): Promise<boolean> {
  const asking = async () => {
    if (method === 'apple') await settleAppStore() // else a sale whose receipt wasn't answered would stay open there
    return askForOrder(tradeNo)
  }
  return (await withinTime(asking(), CONFIRMS_WITHIN).catch(() => 'silent')) === 'paid'
}

/**
 * Ends an order for which the wallet or store says that nothing was paid. Stores keep a record of their sales,
 * but a wallet may be wrong, so the server is asked before the same goods are paid again.
 */
function giveUp(order: OpenOrder): void {
  if (order.method === 'apple' || order.method === 'google_play') dropOpenOrder(order.tradeNo)
  else keepOpenOrder({ ...order, isWaived: true })
}

export function payOnce(
  purchase: {
    method: PaymentMethod
    /** The goods, as in `OpenOrder`. Two purchases with one of them in common count as the same. */
    goods: string[]
    /** Set if the phone's store sells different goods as one product, so that its sales don't tell them apart. */
    isProductShared?: boolean
    onArrived?(order: OpenOrder): void
  },
  /** Calls `remember` just before the wallet or store opens. */
  pay: (remember: (order: Omit<OpenOrder, 'method' | 'goods'>) => void) => Promise<PaymentOutcome>,
): Promise<PaymentOutcome> {
  const { method, goods, isProductShared = false, onArrived } = purchase
  return onePayment(async () => {
    await useAuth().loadUser() // the open orders depend on the user
    // The App Store knows of unfinished purchases of a product, which are checked before each new one.
    const earlier = await earlierPayment(goods, method !== 'apple' || isProductShared)
    if (typeof earlier === 'object') {
      onArrived?.(earlier)
      return 'arrived'
    }
    if (earlier === 'deferred') return 'deferred'

    let order: OpenOrder | undefined
    try {
      const outcome = await pay((opened) => {
        order = { method, goods, ...opened }
        keepOpenOrder(order)
      })
      if (!order || outcome === 'pending' || outcome === 'deferred') return outcome
      if (outcome !== 'paid') giveUp(order)
      else if (await isConfirmed(order)) dropOpenOrder(order.tradeNo)
      else keepOpenOrder({ ...order, isTold: true })
      return outcome
    } catch (failure) {
      const isNo = failure instanceof ApiError && !(failure instanceof ReceiptRefused)
      if (order && isNo) giveUp(order)
      throw failure
    }
  })
}
