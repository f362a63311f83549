/** Whether an order has been paid, as the server knows it. */
import { passTime } from '@/utils/passTime'
import { isSuccess } from '../base/unwrap'
import { paymentService } from '../paymentService'

/** Rejects when the server can't be asked. */
export async function queryEvidenceOrderPaid(tradeNo: string): Promise<boolean> {
  if (!tradeNo) return false
  const answer = await paymentService.getOrderStatus(tradeNo)
  return isSuccess(answer) && answer.data.status === 'paid'
}

/** Asks after each of the waits, in ms; a question that fails counts as "not yet". */
export async function confirmEvidenceOrderPaid(
  tradeNo: string,
  waits = [300, 800, 1500],
): Promise<boolean> {
  if (!tradeNo) return false
  for (const wait of waits) {
    await passTime(Math.max(0, wait))
    if (await queryEvidenceOrderPaid(tradeNo).catch(() => false)) return true
  }
  return false
}
