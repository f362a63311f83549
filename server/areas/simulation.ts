/** Payments and prices of the simulated wallets and stores, and the socket that sends pushes to phones. */
import { Hono } from 'hono'
import { area } from '../area'
import { bodyOf, queryOf } from '../fields'
import type { Local } from '../local'
import type { Line, SocketCall } from '../sockets'
import { isSettled, reportPayment } from '../world/orders'
import { storePrice } from '../storePrice'
import { creditPacks, products } from '../world/membership'
import { evidenceProducts } from '../world/evidenceProducts'
import { jsonIn, type TextLanguage } from '../texts'

/** Phones that listen for pushes, with their client ids. A reset keeps them. */
const phones = new WeakMap<Local, Map<Line, string>>()

/**
 * Creates the map on first use and stores it, so callers always share one map for each `Local`.
 * The weak key lets the map go together with its `Local`.
 */
function phonesOf(local: Local): Map<Line, string> {
  const known = phones.get(local) ?? new Map<Line, string>()
  phones.set(local, known)
  return known
}

/**
 * Runs for each socket that connects to `/push`. The entry is removed when the line closes, so
 * `push` neither sends to closed lines nor counts them.
 */
function listen({ local, line, query }: SocketCall): void {
  phonesOf(local).set(line, query.get('cid') ?? '')
  line.onClose(() => phonesOf(local).delete(line))
}

/** Sends a message to one phone, or to all. Returns how many got it. */
export function push(
  local: Local,
  message: unknown,
  clientId = '',
  language: TextLanguage = 'en',
): number {
  // An empty `clientId` reaches all phones. A phone that connected without a `cid` is stored under
  // '', so only such messages reach it. The copy into an array keeps the loop steady if lines come
  // or go.
  const listening = [...phonesOf(local)].filter(([, id]) => !clientId || id === clientId)
  for (const [phone] of listening) phone.send(jsonIn(language, message))
  return listening.length
}

export default area(
  '/simulation',
  (local) => {
    const routes = new Hono()

    routes.post('/payments', async (context) => {
      const fields = await bodyOf(context)
      // `order` is passed on raw, so `reportPayment` has to deal with whatever form it has.
      const payment = reportPayment(local, {
        flow: fields.text('flow'),
        outcome: fields.text('outcome'),
        order: fields.raw('order'),
        transactionId: fields.text('transactionId'),
        region: fields.text('region'),
      })
      return context.json({ data: { settled: isSettled(local, payment) } })
    })

    routes.get('/store-products', (context) => {
      const query = queryOf(context)
      // Accepts ids joined by commas as well as a list.
      const ids = [...query.text('ids').split(','), ...query.list('ids').map(String)]
      // Ids that match no product are dropped, so the answer can be shorter than the request. Each
      // record repeats the id as it was asked for, which may be that of either store.
      return context.json({
        data: ids.flatMap((id) => {
          const product = [...products, ...creditPacks, ...evidenceProducts].find(
            (candidate) =>
              candidate.google_play_product_id === id || candidate.apple_product_id === id,
          )
          if (!product) return []
          return [{ id, ...storePrice(product.price, query.text('region')) }]
        }),
      })
    })
    return routes
  },
  { '/push': listen },
)
