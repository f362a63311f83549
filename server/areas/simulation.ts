/** What the simulated wallets and stores tell the server, and the line that pushes come over. */
import { Hono } from 'hono'
import { area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import type { Local } from '../local'
import type { Line, SocketCall } from '../sockets'
import { products } from './membership'

const PENDING_MS = 10_000

export interface SimulatedPayment {
  flow: string
  outcome: string
  order: unknown
  transactionId: string
  reportedAt: number
}

export const payments = areaState((): SimulatedPayment[] => [])

/** "paid" settles at once, "pending" after ten seconds, everything else never. */
export function isSettled(local: Local, { outcome, reportedAt }: SimulatedPayment): boolean {
  const paid = outcome === 'paid' || outcome === 'paidTwice'
  return paid || (outcome === 'pending' && local.now() - reportedAt >= PENDING_MS * local.pace)
}

/** The phones that listen for pushes, with their client ids. They stay through a reset. */
const phones = new WeakMap<Local, Map<Line, string>>()

function phonesOf(local: Local): Map<Line, string> {
  const known = phones.get(local) ?? new Map<Line, string>()
  phones.set(local, known)
  return known
}

function listen({ local, line, query }: SocketCall): void {
  phonesOf(local).set(line, query.get('cid') ?? '')
  line.onClose(() => phonesOf(local).delete(line))
}

/** Sends a message to one phone, or to all; answers how many got it. */
export function push(local: Local, message: unknown, clientId = ''): number {
  const listening = [...phonesOf(local)].filter(([, id]) => !clientId || id === clientId)
  for (const [phone] of listening) phone.send(JSON.stringify(message))
  return listening.length
}

export default area(
  '/simulation',
  (local) => {
    const routes = new Hono()

    routes.post('/payments', async (context) => {
      const fields = await bodyOf(context)
      const payment = {
        flow: fields.text('flow'),
        outcome: fields.text('outcome'),
        order: fields.raw('order'),
        transactionId: fields.text('transactionId'),
        reportedAt: local.now(),
      }
      payments(local).push(payment)
      return context.json({ data: { settled: isSettled(local, payment) } })
    })

    routes.get('/store-products', (context) => {
      const query = queryOf(context)
      const ids = [...query.text('ids').split(','), ...query.list('ids').map(String)]
      return context.json({
        data: ids.flatMap((id) => {
          const product = products.find((candidate) => candidate.google_play_product_id === id)
          if (!product) return []
          const amount = Math.round(product.price / 7) + 0.99
          const formatted = `US$${amount.toFixed(2)}`
          return [{ id, amount, currency: 'USD', locale: 'en-US', formatted }]
        }),
      })
    })
    return routes
  },
  { '/push': listen },
)
