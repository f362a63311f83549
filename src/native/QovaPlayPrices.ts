/** The store of the Play edition: prices, purchases, and the products that the account already owns. */
import { askOutcome } from '@/runtime/simulation'
import { storage } from '@/runtime/storage'
import {
  fetchSimulatedProducts,
  newTransactionId,
  reportSimulatedPayment,
} from '@/runtime/simulationServer'

export interface PlayPrice {
  id: string
  formatted: string
  amount: number
  currency: string
  locale: string
}

/** The order as the server made it. The whole record goes to the store. */
export interface PlayOrder {
  state: string
  product_id: string
  product_type: string
  trade_no: string
  account_id: string
  [field: string]: unknown
}

export type PlayCode =
  | 'OK'
  | 'CANCELLED'
  | 'OWNED'
  | 'FAILED'
  | 'UNAVAILABLE'
  | 'INVALID'
  | 'BUSY'
  | 'UNKNOWN'

export interface PlayPurchaseAnswer {
  code: PlayCode
  purchases: { token: string; products: string[] }[]
}

export interface PlayRestoreAnswer {
  code: PlayCode
  purchases: { token: string; type: string }[]
}

export interface PlayPricesPlugin {
  queryWithId(ids: string[], requestId: string, callback: (prices: PlayPrice[]) => void): void
  /** The callback of a cancelled query is never called. */
  cancelQuery(requestId: string): void
  query(ids: string[], callback: (prices: PlayPrice[]) => void): void
  purchase(order: PlayOrder, callback: (answer: PlayPurchaseAnswer) => void): void
  restore(callback: (answer: PlayRestoreAnswer) => void): void
}

const codes: Record<string, PlayCode> = {
  paid: 'OK',
  fewer: 'OK', // the buyer chose a smaller quantity in the store
  pending: 'OK', // the server still answers "pending" for a while
  cancelled: 'CANCELLED',
  owned: 'OWNED',
  failed: 'FAILED',
  unavailable: 'UNAVAILABLE',
  invalid: 'INVALID',
  busy: 'BUSY',
  unknown: 'UNKNOWN',
  silent: 'OK', // paid, but the callback is never called
}

/** Purchases of this phone's account, kept over a reload. */
const OWNED = 'simulated_play_purchases'

function readOwned(): PlayRestoreAnswer['purchases'] {
  const kept: unknown = storage.get(OWNED)
  return Array.isArray(kept) ? kept : []
}

export function createPlayPrices(): PlayPricesPlugin {
  const queries = new Set<string>()

  const findPrices = (ids: string[]): Promise<PlayPrice[]> =>
    fetchSimulatedProducts(ids).catch(() => [])

  async function sell(order: PlayOrder): Promise<PlayPurchaseAnswer> {
    const outcome = await askOutcome('playStore', order.product_id)
    const token = newTransactionId()
    await reportSimulatedPayment({ flow: 'playStore', outcome, order, transactionId: token })
    const code = codes[outcome] ?? 'FAILED'
    if (code === 'OK' || code === 'OWNED') {
      storage.keep(OWNED, [...readOwned(), { token, type: order.product_type }])
    }
    if (outcome === 'silent') return new Promise(() => {})
    if (code !== 'OK') return { code, purchases: [] }
    return { code, purchases: [{ token, products: [order.product_id] }] }
  }

  return {
    async queryWithId(ids, requestId, callback) {
      queries.add(requestId)
      const prices = await findPrices(ids)
      if (queries.delete(requestId)) callback(prices)
    },
    cancelQuery: (requestId) => void queries.delete(requestId),
    async query(ids, callback) {
      callback(await findPrices(ids))
    },
    async purchase(order, callback) {
      callback(await sell(order).catch(() => ({ code: 'UNAVAILABLE' as const, purchases: [] })))
    },
    restore: (callback) => queueMicrotask(() => callback({ code: 'OK', purchases: readOwned() })),
  }
}
