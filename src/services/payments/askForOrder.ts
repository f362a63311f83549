import { passTime } from '@/utils/passTime'
import { unwrap } from '../base/unwrap'
import { paymentService } from '../paymentService'

/** "closed" is over and unpaid; "silent" says that the server could not be asked. */
export type OrderState = 'paid' | 'closed' | 'open' | 'silent'

const OVER: Record<string, OrderState> = { paid: 'paid', closed: 'closed', cancelled: 'closed' }

/** Waits in ms for a payment that was just made. */
export const SHORTLY = [300, 800, 1500]

/** Asks the server for the state of an order, after each of the waits in ms, until it is over. */
export async function askForOrder(tradeNo: string, waits = [0]): Promise<OrderState> {
  let state: OrderState = 'silent'
  for (const wait of waits) {
    if (wait > 0) await passTime(wait)
    try {
      const { status } = unwrap(await paymentService.getOrderStatus(tradeNo))
      state = OVER[status] ?? 'open'
    } catch (error) {
      console.warn('[Payment] nobody could be asked for an order', error)
      state = 'silent'
    }
    if (state === 'paid' || state === 'closed') break
  }
  return state
}
