/*
 * Tests link imports with a clock that the tests move themselves. The server reads `now` through a
 * function, so adding 12,000 ms makes a transfer due without waiting, and the next request for it
 * shows the result. The balance starts at 240 and an import costs 10, so 230 means one charge and
 * 220 means two.
 */
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { type Caller, control, signIn } from './testing'

const LINK = 'Look at this! https://v.douyin.com/abc/ copy and open'
const TRANSFERS = '/v1/third-party-content/transfers'

let server: LocalServer
/**
 * Never set back between tests: each new server simply starts at the time that the last test
 * reached.
 */
let now = Date.now()
let noor: Caller

beforeEach(async () => {
  server = createLocalServer({ log: () => {}, now: () => now })
  noor = await signIn(server)
})

/**
 * Sends no balance, so the control route falls back to the current one and reports it unchanged.
 */
const credits = async () => (await control(server, 'credits', {})).balance
const begin = (facts: object = {}) =>
  noor.post(TRANSFERS, {
    share_text: LINK,
    output_type: 'video',
    expected_credit_cost: 10,
    ...facts,
  })
const library = async () => (await noor.get('/v1/media-library')).data

it('imports the video behind a link once, and charges again only after the user has deleted it', async () => {
  const { total } = (await library()).pagination
  const first = await begin()
  expect(first.data).toMatchObject({ status: 'queued', archive_status: 'pending', reused: false })
  expect((await begin()).data).toMatchObject({ id: first.data.id, reused: true })

  now += 12_000
  const { data: done } = await noor.get(`${TRANSFERS}/${first.data.id}`)
  expect(done).toMatchObject({ status: 'completed', archive_status: 'completed' })
  const { list, pagination } = await library()
  expect([list[0].id, list[0].type, pagination.total]).toEqual([done.media_id, 'video', total + 1])
  expect((await begin()).data).toMatchObject({ media_id: done.media_id, reused: true })
  expect(await credits()).toBe(230)

  // The transfer still remembers the deleted file's id, but the library no longer has it. The same
  // link therefore starts a new, paid import.
  await noor.send('DELETE', `/v1/media-library/${done.media_id}`)
  expect((await begin()).data).toMatchObject({ status: 'queued', reused: false })
  expect(await credits()).toBe(220)
})

it('refunds the credits if the video can’t be fetched', async () => {
  // Has to be in place before the transfer is due, since the rule is looked up at that moment.
  await control(server, 'rules', { match: 'JOB /transfers/*' })
  const { id } = (await begin()).data
  expect(await credits()).toBe(230)
  now += 12_000
  expect((await noor.get(`${TRANSFERS}/${id}`)).data.status).toBe('failed')
  expect(await credits()).toBe(240)
})

it.each([
  {
    why: 'the price has changed',
    credits: { import_price: 12 },
    errorKey: 'LINK_IMPORT_PRICE_CHANGED',
    http: 409,
  },
  {
    why: 'the user has too few credits',
    credits: { balance: 5 },
    errorKey: 'INSUFFICIENT_CREDIT',
    http: 402,
  },
  {
    why: 'the link leads to pictures',
    facts: { share_text: 'https://www.douyin.com/note/7' },
    errorKey: 'THIRD_PARTY_CONTENT_IMAGE_POST_UNSUPPORTED',
    http: 422,
  },
])(
  'refuses an import without charging for it if $why',
  async ({ credits: told = {}, facts, errorKey, http }) => {
    await control(server, 'credits', told)
    // Read after the setup above, so in the second case the baseline is 5.
    const before = await credits()
    expect(await begin(facts)).toMatchObject({ errorKey, http })
    expect(await credits()).toBe(before)
  },
)
