import { settleAppStore } from './appStore'
import { askForOrder, type OrderState } from './askForOrder'
import { restoreGooglePlayPurchases } from './googlePlayPurchases'
import { dropOpenOrder, type OpenOrder } from './openOrders'
import type { PaymentMethod } from './types'

const isOver = (state?: OrderState): boolean => state === 'paid' || state === 'closed'

async function statesOf(orders: OpenOrder[]): Promise<OrderState[]> {
  const isOf = (store: PaymentMethod) => orders.some(({ method }) => method === store)
  // The server learns of a store's sales only from the app, so these are reported first.
  if (isOf('google_play')) await restoreGooglePlayPurchases()
  if (isOf('apple')) await settleAppStore()
  return Promise.all(orders.map(({ tradeNo }) => askForOrder(tradeNo)))
}

export const isOneOver = async (orders: OpenOrder[]): Promise<boolean> =>
  (await statesOf(orders)).some(isOver)

/** Drops orders that are over. Returns the paid ones, each only once, so that the caller reports them. */
export async function settleOrders(orders: OpenOrder[]): Promise<OpenOrder[]> {
  const states = await statesOf(orders)
  return orders.filter(
    ({ tradeNo }, place) =>
      isOver(states[place]) && dropOpenOrder(tradeNo) && states[place] === 'paid',
  )
}
