/** Tests proofs of creation on this server through the app's own client and composables. */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { payForProof, type ProofPayment } from '@/composables/evidence/payForProof'
import { setLocalePreference } from '@/locales/translate'
import { setDeviceProfile } from '@/runtime/device'
import * as messages from '@/runtime/feedback/messages'
import { setOriginMap } from '@/runtime/http'
import { setOutcome } from '@/runtime/simulation'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import { createLocalServer, type LocalServer } from './app'
import { demoAccount, people } from './seed/people'
import { closeQuestions, control, lastCode } from './testing'

// Vitest moves these mocks above the imports, so the app's code already gets a `passTime` that
// resolves at once.
vi.mock('@/utils/passTime', () => ({ passTime: async () => {} }))
closeQuestions(messages)
// Rendering a whole song would take seconds.
vi.mock('./media/recording', async (load) => ({
  ...(await load<object>()),
  recordingOf: () => ({ whole: async () => new Uint8Array(8) }),
}))

let server: LocalServer
/** Paths whose requests are lost. */
let cut: string[]
/**
 * Milliseconds added to the real time. The server calls `now` anew whenever it needs the time, so
 * a test can move it forward midway.
 */
let clock: number

// Each test gets its own server, and the app's requests go straight to it without a network. The
// returned function runs after the test and restores the device, which some tests turn into an
// iPhone or a Play store phone.
beforeEach(() => {
  storage.clear()
  cut = []
  clock = 0
  const now = () => Date.now() + clock
  server = createLocalServer({ log: () => {}, pace: 0, now })
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    // A `Request` needs a full address here, so a bare path gets a host.
    const address = url.startsWith('/') ? `http://localhost${url}` : url
    // Fails as `fetch` does when the network is down, before the server sees the request.
    if (cut.some((part) => address.includes(part))) throw new TypeError('fetch failed')
    return server.fetch(new Request(address, init))
  })
  setOriginMap({ 'https://api.qova.example': 'http://localhost' })
  return () => setDeviceProfile({ os: 'android', channel: 'standard' })
})

const signIn = async () => {
  const { email: account, password } = demoAccount
  unwrap(await authService.login({ account, password }))
}

async function signInByCode(phone: string) {
  unwrap(await authService.sendCode({ phone, country_code: '86' }))
  const code = await lastCode(server)
  unwrap(await authService.loginByCode({ phone, country_code: '86', code, password: '' }))
}

/**
 * The tests below change single digits of this number to get it refused.
 */
const sample = { realName: 'Mara Sample', documentNumber: '990101199001011234' }

const quotaOf = async (songId: number) => unwrap(await evidenceApi.getQuota(songId))
const recordOf = async (songId: number) => unwrap(await evidenceApi.getRecordBySong(songId)).record
const candidates = async (group?: 'member' | 'full') =>
  unwrap(await evidenceApi.getEvidenceBatchCandidates(1, 50, group))
const eligible = async (group?: 'member' | 'full') =>
  (await candidates(group)).items.filter((one) => one.eligible).map(({ song_id }) => song_id)

async function preview(songIds: number[], method = 'alipay') {
  return unwrap(await evidenceApi.previewEvidenceBatch(songIds, method))
}

/**
 * Previews once and returns a function that places the order. Calling it again sends the same
 * token and key, so the server answers with the same batch; the tests use this to learn the
 * batch's id after paying.
 */
async function order(songIds: number[], key: string, method = 'alipay') {
  const { preview_token } = await preview(songIds, method)
  return () =>
    evidenceApi
      .createEvidenceBatch({
        songIds,
        previewToken: preview_token!,
        idempotencyKey: key,
        selectionMode: 'manual',
        paymentMethod: method,
      })
      .then(unwrap)
}

/**
 * Fills in what most payments here share. `isSettled` says no by default, so the result has to
 * come from the payment itself.
 */
const toPay = (facts: Partial<ProofPayment> & Pick<ProofPayment, 'makeOrder'>): ProofPayment => ({
  songIds: [],
  method: 'alipay',
  isSettled: async () => false,
  onPaymentPage() {},
  ...facts,
})

describe('the demo account', () => {
  // Runs after the outer `beforeEach`, which has to create the server first.
  beforeEach(signIn)

  it('has four credits, and two more once an unpaid batch has expired', async () => {
    const rights = async () => unwrap(await evidenceApi.getQuotaPurchaseOptions())
    expect(await rights()).toMatchObject({ quota_balance: 4, reserved_quota_balance: 2 })
    expect(unwrap(await evidenceApi.getQuotaBatches()).items).toHaveLength(8)
    // 26 minutes are enough for the unpaid batch to expire. Its two reserved credits return to the
    // four free ones, which makes six.
    clock += 26 * 60_000
    expect(await rights()).toMatchObject({
      quota_balance: 6,
      reserved_quota_balance: 0,
      pending_evidence_batches: [],
    })
  })

  it('pays one credit for a song’s certificate, even if the request is repeated', async () => {
    const [songId] = await eligible()
    const create = () => evidenceApi.createEvidence({ songId: songId!, paymentMethod: 'wechat' })
    const first = unwrap(await create())
    expect(first.need_pay).toBe(false)
    // The repeated request returns the same record, and the balance below is 3 rather than 2: four
    // credits minus one.
    expect(unwrap(await create()).record_id).toBe(first.record_id)
    expect(await quotaOf(songId!)).toMatchObject({ quota_balance: 3 })
    expect(await recordOf(songId!)).toMatchObject({ id: first.record_id, status: 'completed' })
  })

  it('shares certificates with everybody who knows their address, but not the records behind them', async () => {
    const [work] = unwrap(await evidenceApi.getCertifiedWorks()).items
    const { hostname, pathname } = new URL(work!.certificate_image_urls[0]!)
    expect(hostname).toBe('media.qova.example')
    // The server hands out the files of the media host under `/media`, so only the path of the
    // address is used.
    const answer = await server.fetch(new Request(`http://localhost/media${pathname}`))
    // Bytes 1 to 3 of a PNG file are the letters P, N and G, so this shows that a real picture
    // came back.
    expect([...new Uint8Array(await answer.arrayBuffer()).slice(1, 4)]).toEqual([80, 78, 71])
    expect(answer.headers.get('Cache-Control')).toBe('no-store')

    // The certificate's address depends on the language of the request. English is set again
    // afterwards, because the new server of the next test doesn't reset the app's language.
    setLocalePreference('zh-Hans')
    const [inChinese] = unwrap(await evidenceApi.getCertifiedWorks()).items
    expect(inChinese!.certificate_image_urls[0]).toMatch(/-zh\.png$/)
    setLocalePreference('en')

    // From here on the requests come from another user, for whom the record must look as if it
    // didn't exist.
    await signInByCode(people.ravi.phone)
    const others = await evidenceApi.getRecordById(work!.record_id)
    expect(others).toMatchObject({ errorKey: 'NOT_FOUND' })
    expect(await recordOf(work!.song_id)).toBeNull()
  })

  it('pays only for the songs of a batch that its credits don’t cover, and sees that one song has failed', async () => {
    const songIds = (await eligible()).slice(0, 10)
    const makeOrder = await order(songIds, 'k1')
    // Ten songs minus four credits leave six to buy, for 60 in total.
    expect(await preview(songIds)).toMatchObject({ purchase_quantity: 6, total_amount: 60 })
    // Decides how the simulated wallet ends a payment, until `forget` is called.
    const forget = setOutcome('wallet', 'paid')
    expect(await payForProof(toPay({ makeOrder }))).toBe('paid')
    forget()
    const { batch_id: id } = await makeOrder() // the key is the same, so this returns the same batch
    expect(unwrap(await evidenceApi.getEvidenceBatch(id!))).toMatchObject({
      status: 'partial_failed',
      completed_count: 9,
      failed_count: 1,
    })
    // A song that has been through the batch is no longer offered for another one.
    expect(await eligible()).not.toContain(songIds[0])
  })

  it('isn’t charged again for songs whose payment is still unclear, and gets their batch once it is paid', async () => {
    const songIds = (await eligible()).slice(0, 5)
    const onArrived = vi.fn<NonNullable<ProofPayment['onArrived']>>()
    const makeOrder = vi.fn(await order(songIds, 'k1'))
    const pay = (works: number[]) => payForProof(toPay({ songIds: works, makeOrder, onArrived }))
    const forget = setOutcome('wallet', 'lost')
    // The wallet loses the result and the server can't be asked for the order's status, so nobody
    // knows whether the first payment went through. The second attempt contains some of the same
    // songs and is therefore put off instead of ordered.
    await control(server, 'rules', { match: 'GET */orders/*/status', http: 503 })
    expect([await pay(songIds), await pay(songIds.slice(2))]).toEqual(['pending', 'deferred'])
    await control(server, 'rules/clear', {})
    // With the status available again, the earlier payment is found. One order was made in all,
    // and the batch has the five songs of the first attempt, though this call names only three.
    expect(await pay(songIds.slice(2))).toBe('arrived')
    forget()
    expect(makeOrder).toHaveBeenCalledTimes(1)
    const { batchId } = onArrived.mock.lastCall![0]
    expect(unwrap(await evidenceApi.getEvidenceBatch(batchId!)).song_count).toBe(5)
  })

  it('gets credits if it pays for a batch that was cancelled meanwhile', async () => {
    const songIds = (await eligible()).slice(0, 5)
    const makeOrder = await order(songIds, 'k1')
    const { batch_id: id } = await makeOrder()
    // Cancels the batch after it has been ordered but before `payForProof` gets the order, so the
    // payment arrives for a cancelled batch. The key is the same as above, so no second batch is
    // created.
    const late = async () => {
      const ordered = await makeOrder()
      unwrap(await evidenceApi.cancelEvidenceBatch(id!))
      return ordered
    }
    const forget = setOutcome('wallet', 'paid')
    await payForProof(toPay({ makeOrder: late }))
    forget()
    expect(unwrap(await evidenceApi.getEvidenceBatch(id!)).status).toBe('cancelled')
    // Five songs need one credit more than the four at hand. With the batch cancelled, the bought
    // credit joins them, which makes five.
    expect(await quotaOf(songIds[0]!)).toMatchObject({ quota_balance: 5 })
  })

  it('gets credits if the Play store sells too few for the batch', async () => {
    setDeviceProfile({ os: 'android', channel: 'overseas_play' })
    // Six songs minus four credits leave two to buy, but the store sells fewer. The batch isn't
    // carried out, and the one credit that was sold raises the balance to five.
    const songIds = (await eligible()).slice(0, 6)
    const makeOrder = await order(songIds, 'k1', 'google_play')
    const forget = setOutcome('playStore', 'fewer')
    await payForProof(toPay({ method: 'google_play', makeOrder }))
    forget()
    const { batch_id: id } = await makeOrder()
    expect(unwrap(await evidenceApi.getEvidenceBatch(id!))).toMatchObject({
      status: 'revalidation_required',
      failure_reason_code: 'GOOGLE_PLAY_QUANTITY_SHORTFALL',
    })
    expect(await quotaOf(songIds[0]!)).toMatchObject({ quota_balance: 5 })
  })
})

describe('a user without a verified identity, credits or a membership', () => {
  let songs: number[]

  // The songs are looked up after signing in, because they must belong to this user.
  beforeEach(async () => {
    await signInByCode(people.ravi.phone)
    songs = await eligible()
  })

  it('must verify an identity with sample papers before paying for a certificate', async () => {
    const songId = songs[0]!
    expect(await quotaOf(songId)).toMatchObject({
      is_verified: false,
      has_quota: false,
      price: { amount: 30, is_member: false },
    })
    // The same request is made before and after the verification: refused at first, then accepted
    // with a payment due.
    const create = () => evidenceApi.createEvidence({ songId, paymentMethod: 'wechat' })
    expect(await create()).toMatchObject({ errorKey: 'EVIDENCE_VERIFICATION_REQUIRED' })
    const refused = async (documentNumber: string) =>
      (await evidenceApi.submitVerification({ ...sample, documentNumber })).errorKey
    // The two refusals differ. The first number has other leading digits than the sample, while
    // the second differs from it only in the last digit.
    expect(await refused('110101199001011234')).toBe('SAMPLE_PAPERS_ONLY')
    expect(await refused('990101199001011230')).toBe('EVIDENCE_VERIFICATION_FAILED')
    expect(unwrap(await evidenceApi.submitVerification(sample))).toMatchObject({
      is_verified: true,
      id_card_masked: '990******1234',
    })
    expect(unwrap(await create()).need_pay).toBe(true)
  })

  it('gets one certificate for each payment, even if a receipt arrives late', async () => {
    setDeviceProfile({ os: 'ios' })
    unwrap(await evidenceApi.submitVerification(sample))
    const pay = (songId: number) =>
      payForProof({
        songIds: [songId],
        method: 'apple',
        productId: 'CREDIT_EVIDENCE_FULL',
        // Orders one certificate for this song alone, so two calls of `pay` make two separate
        // payments.
        makeOrder: async () =>
          unwrap(await evidenceApi.createEvidence({ songId, paymentMethod: 'apple' })),
        // A payment counts as settled once the song has a record.
        isSettled: async () => Boolean(await recordOf(songId)),
        onPaymentPage() {},
      })
    const forget = setOutcome('appStore', 'paid')
    // The store takes the money, but the receipt never reaches the server, so the first payment
    // stays pending.
    cut = ['apple-verify']
    expect(await pay(songs[0]!)).toBe('pending')
    cut = []
    // Once receipts get through again, paying for the second song also settles the first. Both
    // songs must have a record afterwards, with exactly two payments on the server, so neither
    // receipt was used for the other song or counted twice.
    expect(await pay(songs[1]!)).toBe('paid')
    forget()
    expect(await recordOf(songs[0]!)).toBeTruthy()
    expect(await recordOf(songs[1]!)).toBeTruthy()
    expect((await control(server, 'reports')).payments).toHaveLength(2)
  })
})
