/** The files of issued invoices, for anybody who has their address. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { queryOf } from '../fields'
import { invoicePdf } from '../media/invoicePdf'
import { sendBytes } from '../ranges'
import { languageOf } from '../texts'
import { invoices } from '../world/invoices'
import { invoiceFacts, signOf } from './invoices'

/**
 * Turns a signed address into a PDF without asking for a sign-in: the signature made in the
 * invoices area is the permission. The invoice is looked up in the shared list and drawn anew for
 * each request, in the language that the address names.
 */
export default area('/media/invoices', (local) => {
  const routes = new Hono()
  routes.get('/:file{\\d+\\.pdf}', async (context) => {
    // Reads the leading digits and stops at the dot, so "42.pdf" gives 42.
    const id = Number.parseInt(context.req.param('file'))
    const query = queryOf(context)
    const until = query.number('until')
    // The signature covers the end time too, so changing until in the address makes the comparison
    // fail.
    const isOpen = until > local.now() && query.text('sign') === signOf(local, id, until)
    const invoice = invoices(local).find((candidate) => candidate.id === id)
    // An expired link, a wrong signature and an unknown invoice get the same answer.
    if (!isOpen || !invoice) throw new Refusal('NOT_FOUND', { http: 404 })
    const paper = await invoicePdf(invoiceFacts(local, invoice), languageOf(query.text('lang')))
    return sendBytes(context, paper, 'application/pdf')
  })
  return routes
})
