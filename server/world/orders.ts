/** Orders, and the payments that the simulated wallets and stores report. Each purchase is granted once. */
import { randomUUID } from 'node:crypto'
import type { PaymentMethod } from '@/services/payments/methods'
import { areaState } from '../areaState'
import { creditPacks, grantMembership, products, renewsAlready } from './membership'
import { later } from '../guard'
import { type Local, userBehind } from '../local'
import { storePrice } from '../storePrice'
import { creditPack, grantCredits, membershipText } from './credits'
import { grantEvidenceCredits } from './evidenceCredits'
import { countAction } from './tasks'
import { paymentMethods } from './paymentMethods'
import { DAY, newId, personNamed } from './world'

const PENDING_MS = 10_000
const OPEN_MS = 30 * 60_000

export interface SimulatedPayment {
  flow: string
  outcome: string
  order: unknown
  transactionId: string
  /** The country of the phone's store. */
  region: string
  reportedAt: number
  /** True once the app has sent the receipt, without which the server doesn't learn of a store's sale. */
  isReceived?: boolean
}

export interface Order {
  id: number
  tradeNo: string
  /** Links a purchase in the phone's store to this order. */
  accountToken: string
  userId: number
  productId: number
  amount: number
  currency: string
  method: PaymentMethod
  /** How many packs are bought at once. */
  quantity: number
  /** The product's id in the phone's store. */
  storeProductId?: string
  /** Called once the order is paid, instead of granting the product as usual. Gets the number of packs bought. */
  onPaid?(quantity: number): void
  createdAt: number
  paidAt?: number
}

export const payments = areaState((): SimulatedPayment[] => [])

/** Purchases of the demo user in recent months. */
const paidBefore: (Pick<Order, 'productId' | 'amount' | 'method'> & { daysAgo: number })[] = [
  { productId: 1, amount: 28, method: 'wechat', daysAgo: 20 },
  { productId: 3, amount: 58, method: 'alipay', daysAgo: 31 },
  { productId: 101, amount: 12, method: 'douyin_app', daysAgo: 38 },
  { productId: 1, amount: 28, method: 'wechat', daysAgo: 51 },
  { productId: 102, amount: 50, method: 'apple', daysAgo: 64 },
  { productId: 1, amount: 28, method: 'wechat', daysAgo: 82 },
]

export const orders = areaState((world) => {
  const userId = personNamed(world, 'noor').id
  return new Map(
    paidBefore.map(({ daysAgo, ...facts }, place): [string, Order] => {
      const tradeNo = `QSEED000${place + 1}`
      const at = world.startedAt - daysAgo * DAY
      const accountToken = randomUUID()
      const order = { tradeNo, accountToken, userId, currency: 'CNY', quantity: 1, ...facts }
      return [tradeNo, { id: newId(world), ...order, createdAt: at, paidAt: at }]
    }),
  )
})

/**
 * Outcomes in which money was taken, even if the wallet reports a failure or nothing at all. Products that the Play
 * store calls owned were paid for earlier.
 */
const PAID = new Set(['paid', 'paidTwice', 'lost', 'silent', 'fewer', 'owned'])

export function isSettled(local: Local, { outcome, reportedAt, flow }: SimulatedPayment): boolean {
  if (flow === 'appStore' && (outcome === 'silent' || outcome === 'owned')) return false
  const isLate = outcome === 'pending' && local.now() - reportedAt >= PENDING_MS * local.pace
  return PAID.has(outcome) || isLate
}

export function createOrder(
  local: Local,
  facts: Pick<Order, 'userId' | 'productId' | 'amount' | 'method'> &
    Partial<Pick<Order, 'quantity' | 'storeProductId' | 'onPaid'>>,
): Order {
  const tradeNo = `Q${local.now()}${randomUUID().replaceAll('-', '').slice(0, 10)}`
  const createdAt = local.now()
  const id = newId(local.world)
  const accountToken = randomUUID()
  const order = { id, tradeNo, accountToken, createdAt, currency: 'CNY', quantity: 1, ...facts }
  orders(local).set(tradeNo, order)
  return order
}

/** The data that the wallet or store needs to start the payment. */
export const paymentParams = (order: Order) => ({
  trade_no: order.tradeNo,
  ...paymentMethods[order.method].params(order),
})

const storeFlows = new Set(['appStore', 'playStore'])

/** Recognises the order of a payment. Each wallet returns the order in its own form, but always with one of its ids. */
function names(payment: SimulatedPayment): (order: Order) => boolean {
  const text = JSON.stringify(payment.order) ?? ''
  return ({ tradeNo, accountToken }) => text.includes(tradeNo) || text.includes(accountToken)
}

export const orderOf = (local: Local, payment: SimulatedPayment): Order | undefined =>
  [...orders(local).values()].find(names(payment))

const paymentOf = (local: Local, order: Order): SimulatedPayment | undefined =>
  payments(local).find((payment) => {
    const isKnown = payment.isReceived || !storeFlows.has(payment.flow)
    return isKnown && isSettled(local, payment) && names(payment)(order)
  })

export function orderStatus(local: Local, order: Order): 'paid' | 'open' | 'closed' {
  const payment = order.paidAt ? undefined : paymentOf(local, order)
  if (payment) {
    order.paidAt = local.now()
    if (storeFlows.has(payment.flow)) {
      const { amount, currency } = storePrice(order.amount / order.quantity, payment.region)
      Object.assign(order, { amount: amount * order.quantity, currency })
    }
    if (order.onPaid) order.onPaid(order.quantity - (payment.outcome === 'fewer' ? 1 : 0))
    else grant(local, order)
  }
  if (order.paidAt) return 'paid'
  return local.now() - order.createdAt > OPEN_MS ? 'closed' : 'open'
}

function grant(local: Local, { userId, productId, method }: Order): void {
  const user = local.world.users.get(userId)
  if (!user) return
  const pack = creditPacks.find(({ id }) => id === productId)
  const at = local.now()
  if (pack) {
    const { initial_grant: amount, initial_validity_days: days } = pack.credit_planning
    const source = { source: 'credit_pack', text: creditPack }
    return grantCredits(user, { ...source, amount, at, expiresAt: at + days * DAY })
  }
  const product = products.find(({ id }) => id === productId)!
  const endsAt = grantMembership(local, userId, productId, { source: method })
  countAction(local, user, 'membership_paid')
  const { initial_grant: amount } = product.credit_planning
  const text = membershipText.with(product.name)
  grantCredits(user, { source: 'membership', text, amount, at, expiresAt: endsAt })
  const proofs = product.credit_planning.evidence_initial_grant
  if (proofs > 0) {
    const source = 'subscription_monthly'
    grantEvidenceCredits(local, userId, { source, amount: proofs, expiresAt: endsAt })
  }
}

/** Mini programs sell renewing plans without an order made in the app. */
function sellInMiniProgram(local: Local, sold: unknown): void {
  const { path = '', authorization } = sold as { path?: string; authorization?: string }
  const user = userBehind(local, authorization)
  const productId = Number(new URLSearchParams(path.split('?')[1]).get('tierId'))
  const product = products.find(({ id }) => id === productId)
  if (!user || !product || renewsAlready(local, user.id, productId)) return
  const facts = { userId: user.id, productId, amount: product.price, method: 'wechat' } as const
  const order = createOrder(local, facts)
  order.paidAt = local.now()
  grant(local, order)
}

function settle(local: Local, payment: SimulatedPayment): void {
  const order = orderOf(local, payment)
  if (order) orderStatus(local, order)
}

/** Receives the report of a payment from a simulated wallet or store. Some payments are booked only after a while. */
export function reportPayment(
  local: Local,
  payment: Omit<SimulatedPayment, 'reportedAt' | 'isReceived'>,
): SimulatedPayment {
  const reported = { ...payment, reportedAt: local.now() }
  payments(local).push(reported)
  if (payment.flow === 'weixin') sellInMiniProgram(local, payment.order)
  settle(local, reported)
  if (payment.outcome === 'pending') {
    later(local, 'A payment', PENDING_MS * local.pace + 50, () => settle(local, reported))
  }
  return reported
}
