/**
 * Orders whose payment nobody could confirm. Before the same thing is paid for again, the server is asked
 * what has become of them.
 */
import { translate } from '@/locales/translate'
import { showModal } from '@/runtime/feedback'
import { askServer } from '@/services/payments/payByWallet'
import { onUserChanged } from '@/utils/authToken'

const unclear = new Map<number, string>()
onUserChanged(() => unclear.clear())

export const rememberUnclearOrder = (tierId: number, tradeNo: string): void =>
  void unclear.set(tierId, tradeNo)

/** True once for each order that was paid after all. */
export async function wasPaidLater(tierId: number): Promise<boolean> {
  const tradeNo = unclear.get(tierId)
  if (!tradeNo || (await askServer(tradeNo, [0])) !== 'paid') return false
  return unclear.delete(tierId)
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
