import { settleAppStore } from './appStore'
import { askForOrder, type OrderState } from './askForOrder'
import { restoreGooglePlayPurchases } from './googlePlayPurchases'
import { dropOpenOrder, type OpenOrder } from './openOrders'
import type { PaymentMethod } from './methods'

const isOver = (state: OrderState): boolean => state === 'paid' || state === 'closed'

async function statesOf(orders: OpenOrder[]): Promise<OrderState[]> {
  const isOf = (store: PaymentMethod) => orders.some(({ method }) => method === store)
  // The server learns of a store's sales only from the app, so these are reported first.
  if (isOf('google_play')) await restoreGooglePlayPurchases()
  if (isOf('apple')) await settleAppStore()
  return Promise.all(orders.map(({ tradeNo }) => askForOrder(tradeNo)))
}

/** True once one of the orders is paid, or all of them are over. */
export async function areDecided(orders: OpenOrder[]): Promise<boolean> {
  const states = await statesOf(orders)
  return states.includes('paid') || states.every(isOver)
}

/** Drops orders that are over. */
export async function settleOrders(orders: OpenOrder[]): Promise<{
  /** The paid orders, each only once, so that the caller reports them. */
  paid: OpenOrder[]
  /** The orders for which nobody could be asked. */
  unknown: OpenOrder[]
}> {
  const states = await statesOf(orders)
  const inState = (wanted: OrderState) => orders.filter((_, place) => states[place] === wanted)
  for (const { tradeNo } of inState('closed')) dropOpenOrder(tradeNo)
  return {
    paid: inState('paid').filter(({ tradeNo }) => dropOpenOrder(tradeNo)),
    unknown: inState('silent'),
  }
}
