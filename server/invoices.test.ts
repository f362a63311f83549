/*
 * Takes a signed-in customer through invoices and redemption codes, with a new server for each
 * test. `offered` lists the orders that can still be invoiced, and `apply` requests an invoice for
 * some of them. The server's clock runs ahead by `later`, so a test can make an invoice ready
 * without waiting.
 */
import { PDFDocument } from 'pdf-lib'
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { type Caller, signIn } from './testing'

let server: LocalServer
let noor: Caller
let later = 0

beforeEach(async () => {
  later = 0
  // Reads `later` at each call, so a change takes effect on the running server.
  const now = () => Date.now() + later
  server = createLocalServer({ log: () => {}, checkSignatures: false, now })
  noor = await signIn(server)
})

const offered = async (): Promise<{ id: number; amount: string }[]> =>
  (await noor.get('/v1/invoices/orders')).data.list
/**
 * `more` is spread last, so it can replace the valid details with flawed ones.
 */
const apply = (order_ids: number[], more = {}) =>
  noor.post('/v1/invoices', { order_ids, title_type: 'personal', title_name: 'نور حداد', ...more })

it('issues one invoice for two orders, with the buyer and the total in the PDF', async () => {
  const [first, second, ...rest] = await offered()
  const { data } = await apply([first!.id, second!.id])
  expect(data).toMatchObject({ status: 'pending', amount: '86.00', has_pdf: false })
  // Invoiced orders leave the offer at once, even while the invoice is pending.
  expect(await offered()).toEqual(rest)
  expect((await apply([first!.id])).errorKey).toBe('INVOICE_ORDER_UNAVAILABLE')
  // There is no PDF yet, and so no token for it.
  expect((await noor.post(`/v1/invoices/${data.id}/download-token`)).http).toBe(404)

  later = 15_000
  expect((await noor.get('/v1/invoices')).data.list[0]).toMatchObject({ status: 'issued' })
  const { url_path } = (await noor.post(`/v1/invoices/${data.id}/download-token`)).data
  // The file's public address is turned into the `/media` path of the local server, which serves
  // it in the test.
  const fetchFile = (address: string) =>
    server.fetch(
      new Request(address.replace('https://media.qova.example', 'http://localhost/media')),
    )
  const paper = await PDFDocument.load(await (await fetchFile(url_path)).arrayBuffer())
  expect(paper.getTitle()).toContain('نور حداد, ¥ 86.00')
  // One extra character at the end makes the address invalid.
  expect((await fetchFile(`${url_path}0`)).status).toBe(404)
})

it.each([{ title_name: ' ' }, { title_type: 'company', tax_no: '' }])(
  'refuses an application with %o, and remembers the last valid details for people and companies',
  async (flaw) => {
    const [order] = await offered()
    expect((await apply([order!.id], flaw)).errorKey).toBe('INVOICE_TITLE_INVALID')
    await apply([order!.id], { title_type: 'company', title_name: 'Roof Ltd', tax_no: '91X' })
    // The personal title is still the one from the start, so a refused application leaves no trace
    // in the remembered details.
    expect((await noor.get('/v1/invoices/titles')).data).toEqual({
      personal_normal: { title_name: 'Noor Haddad', tax_no: '' },
      company_normal: { title_name: 'Roof Ltd', tax_no: '91X' },
    })
  },
)

it('grants the reward of a redemption code once, and says so when it is entered again', async () => {
  const redeem = (code: string) => noor.post('/v1/redemption/redeem', { code })
  const credit = async () => (await noor.get('/v1/auth/me')).data.credit
  const before = await credit()
  expect((await redeem('QOVA-500C-REDI-TS25')).data).toMatchObject({
    idempotent: false,
    rewards: [{ type: 'credit', value: 500 }],
  })
  // The same code in lower case and without dashes: both forms come down to QOVA500CREDITS25. The
  // answer names the reward again, but the credit below has grown by 500, not 1000.
  expect((await redeem('qova500credits25')).data).toMatchObject({
    idempotent: true,
    rewards: [{ value: 500 }],
  })
  expect(await credit()).toBe(before + 500)
  expect((await redeem('QOVA-0000-0000-0000')).errorKey).toBe('REDEMPTION_CODE_INVALID')

  await redeem('QOVA-ARTI-ST30-DAYS')
  const { data } = await noor.get('/v1/user/memberships')
  // The redeemed membership comes last in the list, and doesn't renew itself.
  expect(data.at(-1)).toMatchObject({
    tier_name: 'Artist',
    auto_renew: false,
    source: 'redemption',
  })
})
