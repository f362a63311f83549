/**
 * Orders whose payment nobody could confirm. Before the same thing is paid for again, the server is asked
 * what has become of them.
 */
import { translate } from '@/locales/translate'
import { showModal } from '@/runtime/feedback'
import { askServer } from '@/services/payments/payByWallet'
import { onUserChanged } from '@/utils/authToken'

interface UnclearOrder {
  tradeNo: string
  /** What the user had when it was left open: more means that it was seen to arrive. */
  credits: number
}

const unclear = new Map<number, UnclearOrder>()
onUserChanged(() => unclear.clear())

export const rememberUnclearOrder = (tierId: number, order: UnclearOrder): void =>
  void unclear.set(tierId, order)

export const forgetUnclearOrder = (tierId: number): void => void unclear.delete(tierId)

/** Answers once with an order that was paid after all. */
export async function paidLater(tierId: number): Promise<UnclearOrder | undefined> {
  const order = unclear.get(tierId)
  if (!order || (await askServer(order.tradeNo, [0])) !== 'paid') return undefined
  unclear.delete(tierId)
  return order
}

/** Answers whether a new order may be made for what is still open. */
export async function mayPayAgain(tierId: number): Promise<boolean> {
  if (!unclear.has(tierId)) return true
  const { confirmed } = await showModal({
    title: translate('payment.pending_confirmation'),
    content: translate('ui.douyin_app_pay.please_check_the_order_and_rights'),
    confirmText: translate('membership.agreement.continue_buy'),
    cancelText: translate('payment.check_later'),
  })
  if (confirmed) unclear.delete(tierId)
  return confirmed
}
