/** What the simulated wallets and stores tell the server, and the line that pushes come over. */
import type { Server } from 'node:http'
import { Hono } from 'hono'
import { WebSocketServer, type WebSocket } from 'ws'
import { isLocalAddress } from '../access'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import type { Local } from '../local'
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
  return paid || (outcome === 'pending' && local.now() - reportedAt >= PENDING_MS)
}

export function simulationRoutes(local: Local): Hono {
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
}

export class PushLine {
  private readonly phones = new Map<WebSocket, string>()

  attach(server: Server): void {
    const sockets = new WebSocketServer({ noServer: true })
    server.on('upgrade', (request, socket, head) => {
      const url = new URL(request.url ?? '/', `http://${request.headers.host}`)
      if (url.pathname !== '/simulation/push') return
      const { origin } = request.headers
      if (!isLocalAddress(url.href) || (origin && !isLocalAddress(origin))) {
        socket.destroy()
        return
      }
      sockets.handleUpgrade(request, socket, head, (phone) => {
        this.phones.set(phone, url.searchParams.get('cid') ?? '')
        phone.on('close', () => this.phones.delete(phone))
      })
    })
  }

  /** Sends a message to one phone, or to all; answers how many got it. */
  send(message: unknown, clientId = ''): number {
    const phones = [...this.phones].filter(([, id]) => !clientId || id === clientId)
    for (const [phone] of phones) phone.send(JSON.stringify(message))
    return phones.length
  }
}
