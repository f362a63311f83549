/** Applying for invoices, and downloading them. */
import { createHmac, randomBytes } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, mapPage, type Fields, pageOf, queryOf } from '../fields'
import { type Local, requireUser } from '../local'
import { type Order, orders } from '../world/orders'
import {
  type Invoice,
  invoiceableOrders,
  invoices,
  issuedAt,
  productName,
  statusOf,
} from '../world/invoices'
import { paymentMethods } from '../world/paymentMethods'
import { serverTime } from '../world/views'
import { newId } from '../world/world'
import { languageFor, texts } from '../texts'

/**
 * Lets signed-in users apply for invoices on their orders, list them, reuse earlier titles and get
 * download links. An application goes to the front of the shared invoice list, and its status is
 * worked out by statusOf whenever it is read, not set here. Amounts and rows are likewise derived
 * from the orders behind the stored trade numbers. The invoice file area uses signOf to check the
 * links made here, and invoiceFacts to fill the paper.
 */
const taken: OwnRefusal = [
  'INVOICE_ORDER_UNAVAILABLE',
  texts(
    'One of these orders has an invoice already',
    '所选订单已申请开票',
    'Für eine dieser Bestellungen gibt es schon eine Rechnung',
    'لأحد هذه الطلبات فاتورة بالفعل',
  ),
]
const incomplete: OwnRefusal = [
  'INVOICE_TITLE_INVALID',
  texts(
    'Fill in the title, and for a company its tax ID',
    '请填写完整的发票抬头信息',
    'Trag den Empfänger ein, bei einer Firma auch die Steuernummer',
    'املأ اسم الفاتورة، وللشركات الرقم الضريبي أيضًا',
  ),
]

/** An invoice's address only works for an hour, because anybody who has it can open the file. */
const LINK_MS = 3_600_000
/**
 * Links are signed and checked with this same random key, so a link made under another key stops
 * working.
 */
const secret = areaState(() => randomBytes(32))
/**
 * The space keeps the two numbers apart: id 1 with time 23 signs "1 23", id 12 with time 3 signs
 * "12 3". The language is not part of it, so one signature holds for each language.
 */
export const signOf = (local: Local, id: number, until: number): string =>
  createHmac('sha256', secret(local)).update(`${id} ${until}`).digest('hex')

/**
 * Trade numbers without a matching order are left out, so the sum and the rows cover only orders
 * that are found.
 */
const ordersOf = (local: Local, { tradeNos }: Invoice): Order[] =>
  tradeNos.map((tradeNo) => orders(local).get(tradeNo)!).filter(Boolean)
const sumOf = (list: Order[]) => list.reduce((sum, { amount }) => sum + amount, 0)

/**
 * Id 57 becomes 240000000057. Ids longer than ten digits are not cut, so the number just grows.
 */
export const invoiceNo = ({ id }: Invoice) => `24${String(id).padStart(10, '0')}`

/**
 * The amount is added up from the orders at each read, because the invoice itself stores only
 * their trade numbers.
 */
function invoiceRecord(local: Local, invoice: Invoice) {
  const covered = ordersOf(local, invoice)
  const status = statusOf(local, invoice)
  // The invoice number could be computed from the id at any time, but it stays empty until the
  // invoice is issued, together with has_pdf.
  const isIssued = status === 'issued'
  return {
    id: invoice.id,
    request_no: `INV${invoice.id}`,
    title_name: invoice.titleName,
    title_type: invoice.titleType,
    invoice_type: 'normal',
    status,
    amount: sumOf(covered).toFixed(2),
    orders: covered.map(({ id, tradeNo }) => ({ id, trade_no: tradeNo })),
    created_at: serverTime(invoice.createdAt),
    invoice_no: isIssued ? invoiceNo(invoice) : '',
    reject_reason: invoice.rejectReason ?? '',
    has_pdf: isIssued,
  }
}

/**
 * Amounts stay numbers here, while the records for the app send them as text with two decimals.
 * The issue time is cut to its first ten characters.
 */
export const invoiceFacts = (local: Local, invoice: Invoice) => ({
  invoiceNo: invoiceNo(invoice),
  issuedAt: serverTime(issuedAt(local, invoice)).slice(0, 10),
  titleName: invoice.titleName,
  taxNo: invoice.taxNo,
  rows: ordersOf(local, invoice).map((order) => ({
    name: productName(order),
    tradeNo: order.tradeNo,
    amount: order.amount,
  })),
})

/**
 * Every check comes before the list is touched, so a refused application leaves no trace.
 */
function apply(local: Local, userId: number, fields: Fields): Invoice {
  // Anything but 'company' counts as personal, a missing type included.
  const titleType = fields.text('title_type') === 'company' ? 'company' : 'personal'
  const titleName = fields.text('title_name')
  // A tax ID sent along with a personal title is dropped and not stored.
  const taxNo = titleType === 'company' ? fields.text('tax_no') : ''
  if (!titleName || (titleType === 'company' && !taxNo)) throw new Refusal(incomplete)
  // As a set, a repeated id counts once: 5, 5, 8 makes a size of 2, which two chosen orders
  // satisfy in the check below.
  const wanted = new Set(fields.ids('order_ids'))
  const chosen = invoiceableOrders(local, userId).filter((order) => wanted.has(order.id))
  // All or none: if three orders are wanted and two are invoiceable, the whole application is
  // refused. Unknown orders, other users' orders and an empty selection end here too.
  if (wanted.size === 0 || chosen.length < wanted.size) throw new Refusal(taken, { http: 409 })
  const facts = { titleType, titleName, taxNo, createdAt: local.now() } as const
  const tradeNos = chosen.map(({ tradeNo }) => tradeNo)
  const invoice: Invoice = { id: newId(local.world), userId, tradeNos, ...facts }
  // Newest first, which the search for the latest title relies on.
  invoices(local).unshift(invoice)
  return invoice
}

export default area(API, (local) => {
  const routes = new Hono()
  // The filter makes a new array, so changing the list itself would not reach the stored invoices,
  // though its items are the stored ones.
  const own = (context: Context) => {
    const user = requireUser(local, context)
    return { user, list: invoices(local).filter(({ userId }) => userId === user.id) }
  }

  routes.get('/invoices/orders', (context) => {
    const list = invoiceableOrders(local, requireUser(local, context).id).map((order) => ({
      id: order.id,
      product_name: productName(order),
      amount: order.amount.toFixed(2),
      paid_at: serverTime(order.paidAt!),
      payment_method: paymentMethods[order.method].inInvoices ?? order.method,
      trade_no: order.tradeNo,
      selectable: true,
    }))
    return answer(context, { list })
  })

  routes.get('/invoices/titles', (context) => {
    // Takes the first match, which is the most recent application with that type of title, and
    // gives undefined if there is none.
    const title = (wanted: Invoice['titleType']) => {
      const latest = own(context).list.find(({ titleType }) => titleType === wanted)
      return latest && { title_name: latest.titleName, tax_no: latest.taxNo }
    }
    return answer(context, {
      personal_normal: title('personal'),
      company_normal: title('company'),
    })
  })

  routes.get('/invoices', (context) => {
    const query = queryOf(context)
    const page = pageOf(own(context).list.slice(0, query.number('pageSize', 20)), query, 500)
    return answer(
      context,
      mapPage(page, (invoice) => invoiceRecord(local, invoice)),
    )
  })

  routes.post('/invoices', async (context) => {
    // Checks the sign-in before the body is read.
    const { user } = own(context)
    return answer(context, invoiceRecord(local, apply(local, user.id, await bodyOf(context))))
  })

  routes.post('/invoices/:id/download-token', (context) => {
    const id = Number(context.req.param('id'))
    // Searches only the user's own invoices, so somebody else's id is answered like an unknown
    // one. An id that is not a number becomes NaN and matches none.
    const invoice = own(context).list.find((candidate) => candidate.id === id)
    if (!invoice || statusOf(local, invoice) !== 'issued') {
      throw new Refusal('NOT_FOUND', { http: 404 })
    }
    // The same end time must go into both the address and the signature, or the file area refuses
    // the link.
    const until = local.now() + LINK_MS
    const language = languageFor(context)
    const link = `https://media.qova.example/invoices/${id}.pdf?lang=${language}&until=${until}`
    return answer(context, { url_path: `${link}&sign=${signOf(local, id, until)}` })
  })
  return routes
})
