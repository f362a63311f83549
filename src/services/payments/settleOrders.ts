import { settleAppStore } from './appStore'
import { askForOrder } from './askForOrder'
import { restoreGooglePlayPurchases } from './googlePlayPurchases'
import { dropOpenOrder, type OpenOrder } from './openOrders'
import type { PaymentMethod } from './types'

/** Asks how open orders stand. Answers with those that have been paid meanwhile, each of them once. */
export async function settleOrders(orders: OpenOrder[]): Promise<OpenOrder[]> {
  const isOf = (store: PaymentMethod) => orders.some(({ method }) => method === store)
  // The server hears of what a store has sold only from here.
  if (isOf('google_play')) await restoreGooglePlayPurchases()
  if (isOf('apple')) await settleAppStore()
  const states = await Promise.all(orders.map(({ tradeNo }) => askForOrder(tradeNo)))
  return orders.filter(({ tradeNo }, place) => {
    const state = states[place]
    const isOver = state === 'paid' || state === 'closed'
    return isOver && dropOpenOrder(tradeNo) && state === 'paid'
  })
}
