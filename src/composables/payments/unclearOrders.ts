/**
 * Orders whose payment nobody could confirm. Before the same thing is paid for again, the server is asked
 * what has become of them.
 */
import { translate } from '@/locales/translate'
import { hideLoading, showChoiceDialog } from '@/runtime/feedback'
import { askServer } from '@/services/payments/payByWallet'
import { onUserChanged } from '@/utils/authToken'

interface UnclearOrder {
  tradeNo: string
  /** What the user had when it was left open: more means that it was seen to arrive. */
  credits?: number
}

/** By what is paid for: the id of a plan or pack, or a proof's own name. */
type Subject = number | string

const unclear = new Map<Subject, UnclearOrder>()
onUserChanged(() => unclear.clear())

export const rememberUnclearOrder = (subject: Subject, order: UnclearOrder): void =>
  void unclear.set(subject, order)

export const forgetUnclearOrder = (subject: Subject): void => void unclear.delete(subject)

export const isUnclear = (subject: Subject): boolean => unclear.has(subject)

/** Answers once with an order that was paid after all. */
export async function paidLater(subject: Subject): Promise<UnclearOrder | undefined> {
  const order = unclear.get(subject)
  if (!order || (await askServer(order.tradeNo, [0])) !== 'paid') return undefined
  unclear.delete(subject)
  return order
}

/** Answers whether a new order may be made for what is still open. */
export async function mayPayAgain(subject: Subject): Promise<boolean> {
  if (!unclear.has(subject)) return true
  hideLoading() // it would lie over the question
  const buttons = [translate('payment.check_later'), translate('membership.agreement.continue_buy')]
  const message = translate('ui.douyin_app_pay.please_check_the_order_and_rights')
  const title = translate('payment.pending_confirmation')
  const choice = await showChoiceDialog({ title, message, buttons }).catch(() => -1)
  if (choice !== 1) return false
  unclear.delete(subject)
  return true
}
