/** Importing videos from share links: the price and the progress. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { archiveTransfer, beginTransfer, importPrice, showTransfer } from '../contentTransfers'
import { bodyOf } from '../fields'
import { requireUser } from '../local'

const TRANSFERS = '/third-party-content/transfers'

/**
 * The routes turn requests into calls, and the transfers themselves are handled in
 * ../contentTransfers. The price can be read without an account; the other routes call requireUser
 * first.
 */
export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/third-party-content/transfer-pricing', (context) =>
    answer(context, { credit_cost: importPrice(local).credits }),
  )
  // Arguments are evaluated from left to right, so a guest is refused before the body is read.
  routes.post(TRANSFERS, async (context) =>
    answer(context, beginTransfer(local, requireUser(local, context), await bodyOf(context))),
  )
  routes.get(`${TRANSFERS}/:id`, (context) =>
    answer(
      context,
      showTransfer(local, requireUser(local, context), Number(context.req.param('id'))),
    ),
  )
  routes.post(`${TRANSFERS}/:id/archive`, (context) =>
    answer(
      context,
      archiveTransfer(local, requireUser(local, context), Number(context.req.param('id'))),
    ),
  )
  return routes
})
