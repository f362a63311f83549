/**
 * Orders for which a wallet or store was opened, until the server has said how they ended. Each user has
 * their own. They survive restarts and signing out.
 */
import { storage } from '@/runtime/storage'
import { getLogUserId } from '@/utils/logUserIds'
import type { PaymentMethod } from './methods'

export interface OpenOrder {
  tradeNo: string
  method: PaymentMethod
  /** The goods: "tier 4", or each song of a proof. */
  goods: string[]
  /** The product in the App Store, whose receipts don't name the order. */
  productId?: string
  accountToken?: string
  /** The batch, for proofs that were ordered together. */
  batchId?: number
  /**
   * Nobody has to be asked before the goods are paid again: the wallet says that this order was not paid, or the
   * user has chosen so.
   */
  isWaived?: boolean
  /** The user already knows that this order was paid. */
  isTold?: boolean
}

type StoredOrder = OpenOrder & { userId: string }

const KEY = 'open_orders_v1'

/** Used if the phone's storage is full. Lost when the app ends. */
let unstored: StoredOrder[] | undefined

function read(): StoredOrder[] {
  const stored = unstored ?? storage.get(KEY)
  return Array.isArray(stored) ? stored : []
}

function write(orders: StoredOrder[]): void {
  unstored = undefined
  try {
    storage.set(KEY, orders)
  } catch {
    unstored = orders
  }
}

const isOwn = ({ userId }: StoredOrder): boolean => userId === getLogUserId()

/** The open orders of the signed-in user. */
export const openOrders = (): OpenOrder[] => read().filter(isOwn)

export const openOrdersFor = (goods: string[]): OpenOrder[] =>
  openOrders().filter((order) => order.goods.some((one) => goods.includes(one)))

/** Call it again to update the order. It stays with its user, whose session may have ended meanwhile. */
export function keepOpenOrder(order: OpenOrder): void {
  const isIt = ({ tradeNo }: OpenOrder) => tradeNo === order.tradeNo
  const orders = read()
  const userId = orders.find(isIt)?.userId ?? getLogUserId()
  write([...orders.filter((one) => !isIt(one)), { ...order, userId }])
}

/** Returns false if the order was dropped before, or belongs to another user. */
export function dropOpenOrder(tradeNo: string): boolean {
  const orders = read()
  const left = orders.filter((order) => order.tradeNo !== tradeNo || !isOwn(order))
  if (left.length === orders.length) return false
  write(left)
  return true
}
