/** Applications for invoices. A new one is first pending, then processed, and then issued. */
import { areaState } from '../areaState'
import { creditPacks, products } from './membership'
import type { Local } from '../local'
import { type Order, orders, orderStatus } from './orders'
import { DAY, newId, personNamed } from './world'
import { type Text, texts } from '../texts'

/**
 * Tells how far each application for an invoice is, and which paid orders can still get one.
 * Progress isn't stored: statusOf derives it from the time since createdAt, unless held fixes it.
 * invoiceableOrders matches invoices to orders by trade number, and a rejected invoice sets its
 * orders free again.
 */
const TAKEN_UP_AFTER = 5_000
const ISSUED_AFTER = 15_000

export type TitleType = 'personal' | 'company'

export interface Invoice {
  id: number
  userId: number
  tradeNos: string[]
  titleType: TitleType
  titleName: string
  taxNo: string
  createdAt: number
  /** Keeps the invoice in this state, however much time passes. */
  held?: 'processing' | 'rejected'
  rejectReason?: Text
}

/** Newest first. */
export const invoices = areaState((world): Invoice[] => {
  const userId = personNamed(world, 'noor').id
  // The place must match an order seeded in orders.ts, whose trade numbers are built the same way:
  // place 5 gives QSEED0005, the fifth purchase there.
  const invoice = (daysAgo: number, place: number, more: Partial<Invoice> = {}): Invoice => ({
    id: newId(world),
    userId,
    tradeNos: [`QSEED000${place}`],
    titleType: 'personal',
    titleName: 'Noor Haddad',
    taxNo: '',
    createdAt: world.startedAt - daysAgo * DAY,
    ...more,
  })
  const studio = {
    titleType: 'company',
    titleName: 'Tin Roof Records',
    taxNo: '91310000MA1FL0QX8K',
  } as const
  return [
    invoice(1, 5, { ...studio, held: 'processing' }),
    invoice(9, 4, {
      held: 'rejected',
      rejectReason: texts(
        'The title doesn’t match the account’s name',
        '发票抬头与账号姓名不符',
        'Der Rechnungsempfänger passt nicht zum Namen des Kontos',
        'اسم الفاتورة لا يطابق اسم الحساب',
      ),
    }),
    invoice(34, 6),
  ]
})

/**
 * At a pace of 1, an application is pending for the first 5 seconds, processing from exactly 5 up
 * to 15, and issued from then on.
 */
export function statusOf(local: Local, { held, createdAt }: Invoice) {
  if (held) return held
  const age = local.now() - createdAt
  if (age < TAKEN_UP_AFTER * local.pace) return 'pending'
  return age < ISSUED_AFTER * local.pace ? 'processing' : 'issued'
}

/**
 * Ignores held, so the result only has a meaning for an invoice that statusOf calls issued.
 */
export const issuedAt = (local: Local, { createdAt }: Invoice) =>
  createdAt + ISSUED_AFTER * local.pace

const proofOfCreation = texts('Proof of creation', '作品存证', 'Werknachweis', 'توثيق عمل')
const planWithPeriod = texts('{0}, {1}', '{0}，{1}', '{0}, {1}', '{0}، {1}')

/**
 * Plans and credit packs have separate ranges of ids, so the order of the lookups doesn't matter.
 * An id found in neither is named as a proof of creation.
 */
export function productName({ productId }: Order): Text {
  const plan = products.find(({ id }) => id === productId)
  if (plan) return planWithPeriod.with(plan.name, plan.duration_name)
  return creditPacks.find(({ id }) => id === productId)?.name ?? proofOfCreation
}

/**
 * Paid orders without an invoice or a running application, newest first. Invoices are in yuan, so purchases in
 * other currencies only have their store's receipt.
 */
export function invoiceableOrders(local: Local, userId: number): Order[] {
  const taken = new Set(
    invoices(local)
      .filter((invoice) => statusOf(local, invoice) !== 'rejected')
      .flatMap(({ tradeNos }) => tradeNos),
  )
  // The status has to be checked before the currency: orderStatus may book a payment right here,
  // and for a store's sale it then replaces the order's currency. It also sets paidAt, on which
  // the sorting relies.
  return [...orders(local).values()]
    .filter((order) => order.userId === userId && orderStatus(local, order) === 'paid')
    .filter(({ tradeNo, currency }) => currency === 'CNY' && !taken.has(tradeNo))
    .toSorted((a, b) => b.paidAt! - a.paidAt!)
}
