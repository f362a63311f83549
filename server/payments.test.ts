/** Tests the app's purchases against this server: each one is granted once, whatever the wallet reports. */
import { beforeEach, expect, it, vi } from 'vitest'
import { randomUUID } from 'node:crypto'
import { effectScope, ref } from 'vue'
import type { EvidenceBatchDraft } from '@/composables/evidence/batchDraft'
import { payForProof } from '@/composables/evidence/payForProof'
import { sell } from '@/composables/payments/sell'
import { usePurchase } from '@/composables/payments/usePurchase'
import { useAuth } from '@/composables/useAuth'
import { type MembershipPlan, useMembershipData } from '@/composables/membership/useMembershipData'
import { submitBatch } from '@/pages/song-extra/evidenceBatch/submitBatch'
import { useProofPayment } from '@/pages/song-extra/proof/useProofPayment'
import { setDeviceProfile } from '@/runtime/device'
import * as messages from '@/runtime/feedback/messages'
import { setOriginMap } from '@/runtime/http'
import { resetAppStore } from '@/runtime/payment'
import { setOutcome } from '@/runtime/simulation'
import { createMemoryStore, type TextStore, useTextStore } from '@/runtime/storage'
import { saveToken } from '@/services/auth/session'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import { invoiceApi } from '@/services/invoiceApi'
import { buyInAppStore, restoreAppStore, settleAppStore } from '@/services/payments/appStore'
import { askForOrder } from '@/services/payments/askForOrder'
import { restoreGooglePlayPurchases } from '@/services/payments/googlePlayPurchases'
import type { PaymentMethod } from '@/services/payments/methods'
import { payByWallet } from '@/services/payments/payByWallet'
import { paymentService } from '@/services/paymentService'
import { storeProductId } from '@/utils/systemInfo'
import { createLocalServer, type LocalServer } from './app'
import { creditPacks, products } from './world/membership'
import { pick, randomFrom } from './random'
import { demoAccount } from './seed/people'
import { closeQuestions, control, signIn } from './testing'

/**
 * A purchase of this pack adds 100 credits, which is why the tests expect 240 to become 340.
 */
const PACK = 101
const YEAR_OF_ARTIST = 4
const MONTH_OF_HUNTER = 1

/**
 * The outcomes that count as a charge. With "lost" and "silent" the money is gone although the app
 * isn't told, which is the case that tempts a user to pay twice.
 */
const TAKES_MONEY = new Set(['paid', 'pending', 'lost', 'silent', 'paidTwice'])

/**
 * Fails one request for each entry: it removes the first entry that the address contains and
 * throws what `fetch` throws when the network fails. Three equal entries therefore break three
 * requests. It changes the array that it is given.
 */
function breakOnce(paths: string[], address: string): void {
  const place = paths.findIndex((part) => address.includes(part))
  if (place < 0) return
  paths.splice(place, 1)
  throw new TypeError('fetch failed')
}

// Pauses end at once, so waiting between repeated questions to the server costs the tests no time.
vi.mock('@/utils/passTime', () => ({ passTime: async () => {} }))

/** Pays again only if no money was taken yet. */
closeQuestions(messages, () => (taken.length === 0 ? 1 : undefined))

const ORIGINS = { 'https://api.qova.example': 'http://localhost' }

let server: LocalServer
/** The phone's storage. */
let stored: TextStore
/** Paths whose answers are lost. */
let lost: string[]
/** Paths whose requests never arrive. */
let unreachable: string[]
/** Orders that a wallet or store has taken money for, as JSON in its own format. */
let taken: string[]
let clock: number

// Each test starts with an empty phone and a new server, signed in to the demo account.
beforeEach(async () => {
  stored = createMemoryStore()
  useTextStore(stored)
  lost = []
  unreachable = []
  taken = []
  clock = 0
  server = createLocalServer({ log: () => {}, pace: 0, now: () => Date.now() + clock })
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    // Request needs a full address here, since there is no page that a relative one could refer
    // to.
    const address = url.startsWith('/') ? `http://localhost${url}` : url
    if (address.includes('/simulation/payments')) {
      // Reads the body from a Request of its own, because a body can be read only once and the
      // server needs it below.
      const payment = await new Request(address, init).json()
      if (TAKES_MONEY.has(payment.outcome)) taken.push(JSON.stringify(payment.order))
    }
    // This break comes before the server sees the request, so nothing has happened there. The one
    // after the answer comes when the server has already done its work and only the app doesn't
    // know. Swapping the two would change what the tests prove.
    breakOnce(unreachable, address)
    const answer = await server.fetch(new Request(address, init))
    breakOnce(lost, address)
    return answer
  })
  setOriginMap(ORIGINS)
  const { email: account, password } = demoAccount
  unwrap(await authService.login({ account, password }))
  // Vitest runs a function returned from beforeEach after the test, so a test may change the
  // device without putting it back.
  return () => setDeviceProfile({ os: 'android', region: 'CN' })
})

const become = async (as: string) =>
  saveToken((await control<{ token: string }>(server, 'sign-in', { as })).token)

const credit = async () => (await useAuth().loadUser(true))!.credit!
/**
 * Returns a function and not an order: the payment code decides when the order is created, and if
 * it is at all.
 */
const order = (id: number, method: PaymentMethod) => async () =>
  unwrap(await paymentService.createOrder(id, method))

/**
 * Goes through `sell`, as the pages do, and not straight to a wallet. Without a second argument it
 * buys the first pack.
 */
const buy = (method: PaymentMethod, { id, code } = creditPacks[0]!) =>
  sell({ kind: 'pack', tierId: id, appleProductId: code, method, isWanted: () => true })

it.each([
  { outcome: 'paid', ends: 'paid', credits: 340 },
  { outcome: 'cancelled', ends: 'cancelled', credits: 240 },
  { outcome: 'lost', ends: 'paid', credits: 340 },
])(
  'a payment whose outcome in the wallet is "$outcome" ends as "$ends"',
  async ({ outcome, ends, credits }) => {
    // The returned function takes the simulated outcome back. Without that call the outcome would
    // stay set for the purchases that follow.
    const forget = setOutcome('wallet', outcome)
    expect(await payByWallet('alipay', order(PACK, 'alipay'))).toBe(ends)
    forget()
    expect(await credit()).toBe(credits)
  },
)

it('reports a payment as failed only if the server confirms it', async () => {
  const forget = setOutcome('wallet', 'failed')
  await expect(payByWallet('wechat', order(PACK, 'wechat'))).rejects.toThrow('Payment failed')
  // With three status answers lost, the server hasn't confirmed the failure that the wallet
  // reports. The payment then has to stay open, since calling it failed would invite a second one.
  lost.push('/status', '/status', '/status')
  expect(await payByWallet('wechat', order(PACK, 'wechat'))).toBe('pending')
  forget()
})

it('runs one payment at a time', async () => {
  const forget = setOutcome('wallet', 'paid')
  // Both start before either has finished. A balance of 340 shows that the rejected one wasn't
  // booked later either.
  const [first, second] = await Promise.allSettled([buy('wechat'), buy('alipay')])
  forget()
  expect([first.status, second.status]).toEqual(['fulfilled', 'rejected'])
  expect(await credit()).toBe(340)
})

it('opens no wallet if the user has left while the order was being created', async () => {
  const forget = setOutcome('wallet', 'paid')
  const sale = { kind: 'pack', tierId: PACK, method: 'alipay', isWanted: () => false } as const
  await expect(sell(sale)).rejects.toMatchObject({ cancelled: true })
  forget()
  // The rejection alone would not be enough: this shows that no wallet was asked for money.
  expect(taken).toEqual([])
})

it('grants a plan with its credits', async () => {
  const forget = setOutcome('wallet', 'paid')
  await payByWallet('wechat', order(YEAR_OF_ARTIST, 'wechat'))
  forget()
  const records = unwrap(await paymentService.getUserMemberships())
  expect(records.find(({ tier_id: id }) => id === YEAR_OF_ARTIST)?.status).toBe('active')
  expect(unwrap(await paymentService.getCreditHistory()).items![0]).toMatchObject({
    credit: 18_000,
  })
})

it('sends a store’s receipt to the server until it has arrived, and gets the purchase once', async () => {
  resetAppStore()
  setDeviceProfile({ os: 'ios' })
  // The store reports the purchase twice, and the answer to a receipt is lost as well. So the
  // server gets the receipt again although it has handled it, and the balance must still grow by
  // 100 only once.
  const forget = setOutcome('appStore', 'paidTwice')
  lost.push('/apple-verify')
  expect(await buyInAppStore('CREDIT_100', order(PACK, 'apple'))).toBe('pending')
  forget()
  // Names the products that were settled by this call. The second call finds nothing left to send.
  expect(await settleAppStore()).toEqual(['CREDIT_100'])
  expect(await settleAppStore()).toEqual([])
  expect(await credit()).toBe(340)
})

it('asks the user to update Douyin if the installed version can’t pay', async () => {
  const forget = setOutcome('douyinPay', 'missing')
  await expect(buy('douyin_app')).rejects.toThrow('Update Douyin to pay with it')
  forget()
})

it('refuses to restore a plan that another account has bought on the same phone', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  setDeviceProfile({ os: 'ios' })
  const forget = setOutcome('appStore', 'paid')
  await buyInAppStore('com.qova.artist_single', order(YEAR_OF_ARTIST, 'apple'))
  forget()
  expect(await restoreAppStore()).toMatchObject({ tier_name: 'Artist' })
  // Only the account changes. The store on the phone still holds the first account's plan.
  await become('ravi')
  await expect(restoreAppStore()).rejects.toThrow('belongs to another QOVA account')
})

it.each([
  { region: 'CN', price: { amount: 12, currency: 'CNY' }, isOffered: true },
  { region: 'US', price: { amount: 2.99, currency: 'USD' }, isOffered: false },
])('offers invoices for purchases in yuan only: $price', async ({ region, price, isOffered }) => {
  setDeviceProfile({ os: 'ios', region })
  let bought = ''
  const forget = setOutcome('appStore', 'paid')
  await buyInAppStore('CREDIT_100', order(PACK, 'apple'), {
    // Keeps the trade number of the order, so that the same purchase can be looked up in the list
    // for invoices.
    onOrder: ({ tradeNo }) => void (bought = tradeNo),
  })
  forget()
  expect(unwrap(await paymentService.getOrderStatus(bought))).toMatchObject(price)
  const { list = [] } = unwrap(await invoiceApi.getOrders())
  expect(list.some(({ trade_no }) => trade_no === bought)).toBe(isOffered)
})

it.each([
  { device: { os: 'android', channel: 'standard' }, flow: 'weixin', method: 'wechat' },
  { device: { os: 'ios', channel: 'standard' }, flow: 'appStore', method: 'apple' },
  { device: { os: 'android', channel: 'overseas_play' }, flow: 'playStore', method: 'google_play' },
] as const)(
  'sells a renewing plan once through $flow, though the phone didn’t learn of it at first',
  async ({ device, flow, method }) => {
    for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
    setDeviceProfile(device)
    await become('ravi')
    // The composable runs outside a component, so it gets an effect scope to hold its watchers and
    // computed values.
    const shop = effectScope().run(() => usePurchase({}))!
    const continuous = products.find(({ id }) => id === MONTH_OF_HUNTER)
    const buy = () => shop.buyPlan({ continuous } as MembershipPlan, method)
    const forget = setOutcome(flow, flow === 'weixin' ? 'done' : 'paid')
    // The plan is bought, but the app can't load it. This is the moment when it could offer the
    // plan again.
    await control(server, 'rules', { match: 'GET */user/memberships', http: 503 })
    await buy()
    const { refreshAfterMembershipChange, userMemberships } = useMembershipData()
    await refreshAfterMembershipChange().catch(() => {}) // until the app stops looking for it
    await control(server, 'rules/clear', {})
    // The server answers again by now, so this tap has to find the plan and not pay for it:
    // `taken` stays at one.
    await buy()
    forget()
    expect(taken).toHaveLength(1)
    expect(userMemberships.value).toMatchObject([{ tier_id: MONTH_OF_HUNTER, auto_renew: true }])
  },
)

/** Each way to pay: the phone, the simulated flow, its possible outcomes, and the paths that may fail. */
const ways = Object.values({
  alipay: {
    device: { os: 'android', channel: 'standard' },
    flow: 'wallet',
    outcomes: ['paid', 'pending', 'cancelled', 'failed', 'lost'],
    paths: ['/orders', '/status'],
    method: 'alipay',
  },
  wechat: {
    device: { os: 'android', channel: 'standard' },
    flow: 'wallet',
    outcomes: ['paid', 'pending', 'cancelled', 'failed', 'lost'],
    paths: ['/orders', '/status'],
    method: 'wechat',
  },
  douyin_app: {
    device: { os: 'android', channel: 'standard' },
    flow: 'douyinPay',
    outcomes: ['paid', 'pending', 'cancelled', 'failed', 'lost', 'other', 'garbled'],
    paths: ['/orders', '/status'],
    method: 'douyin_app',
  },
  apple: {
    device: { os: 'ios', channel: 'standard' },
    flow: 'appStore',
    outcomes: ['paid', 'paidTwice', 'pending', 'cancelled', 'failed'],
    paths: ['/orders', '/apple-verify'],
    method: 'apple',
  },
  google_play: {
    device: { os: 'android', channel: 'overseas_play' },
    flow: 'playStore',
    outcomes: ['paid', 'pending', 'cancelled', 'failed', 'busy', 'unknown'],
    paths: ['/google-play/create', '/google-play/verify'],
    method: 'google_play',
  },
} as const satisfies Record<PaymentMethod, object>)

/**
 * Payments that stay unconfirmed at first: their outcome in each wallet or store, and how the server answers meanwhile.
 * "silent" wallets never answer, so the app is closed while it still waits.
 */
const doubts = [
  {
    name: 'the server stops answering',
    outcomes: { wallet: 'lost', douyinPay: 'lost', appStore: 'paid', playStore: 'paid' },
    rules: [
      { match: 'GET */orders/*/status', http: 503 },
      { match: 'POST */orders/*verify', cut: true },
    ],
  },
  {
    name: 'the server refuses the receipt',
    outcomes: { appStore: 'paid', playStore: 'paid' },
    rules: [{ match: 'POST */orders/*verify', refuse: { status: 400, msg: 'No' } }],
  },
  {
    name: 'the payment is not booked yet',
    outcomes: { wallet: 'pending', douyinPay: 'pending', appStore: 'paid', playStore: 'pending' },
    rules: [
      { match: 'GET */orders/*/status', data: { status: 'open' } },
      { match: 'POST */google-play/verify', data: { state: 'pending' } },
      { match: 'POST */apple-verify', refuse: { errorKey: 'APPLE_AWAITING_NOTIFICATION' } },
    ],
  },
  {
    name: 'the app is closed while paying',
    outcomes: { wallet: 'silent', douyinPay: 'silent', playStore: 'silent' },
    rules: [{ match: 'GET */orders/*/status', http: 503 }],
  },
]

/**
 * Combines every doubt with the ways to pay whose flow has an outcome in it. The flow "wallet"
 * stands for both Alipay and WeChat, so the first doubt gives five cases from four flows. A doubt
 * that leaves out a flow gives no case for it.
 */
const cells = doubts.flatMap(({ name, outcomes, rules }) =>
  Object.entries(outcomes).flatMap(([flow, outcome]) =>
    ways.filter((way) => way.flow === flow).map((way) => ({ way, name, outcome, rules })),
  ),
)

/** Starts the app with nothing but the phone's storage. */
async function startApp(device: (typeof ways)[number]['device']) {
  // Makes the imports below load new copies of the app's modules, so whatever they held in memory
  // is gone, as after a restart. The phone's storage and the server live in this file and carry
  // on.
  vi.resetModules()
  const runtime = await import('@/runtime/storage')
  // The storage has to be in place before other modules look into it. It must be set through the
  // newly imported module, because the copy imported at the top belongs to the old app.
  runtime.useTextStore(stored)
  ;(await import('@/runtime/device')).setDeviceProfile(device)
  ;(await import('@/runtime/http')).setOriginMap(ORIGINS)
  const simulation = await import('@/runtime/simulation')
  const { resetFeedback } = await import('@/runtime/feedback')
  const shown = await import('@/runtime/feedback/messages')
  closeQuestions(shown)
  // Hides the function of the same name from the top of the file, which would save the token for
  // the old copy of the app.
  const { saveToken } = await import('@/services/auth/session')
  const shop = await import('@/composables/payments/sell')
  const { welcomePayments } = await import('@/composables/payments/welcomePayments')
  const auth = (await import('@/composables/useAuth')).useAuth()
  return {
    async signIn(as: string) {
      // Logs out first, so the next user starts as on a shared phone, with whatever the app leaves
      // in the storage.
      auth.logout()
      saveToken((await control<{ token: string }>(server, 'sign-in', { as })).token)
      return (await auth.loadUser())!.credit!
    },
    credit: async () => (await auth.loadUser(true))!.credit!,
    /** Returns the outcome, or the reason of the failure. */
    async buy({ flow, method }: (typeof ways)[number], outcome = 'paid'): Promise<string> {
      const forget = simulation.setOutcome(flow, outcome)
      const { id: tierId, code: appleProductId } = creditPacks[0]!
      const sale = { kind: 'pack', tierId, appleProductId, method, isWanted: () => true } as const
      // A failure becomes its message, so the tests can compare outcomes and failures in the same
      // way. The simulated outcome is taken back in both cases.
      return shop
        .sell(sale)
        .catch(({ message }: Error) => message)
        .finally(forget)
    },
    async welcome() {
      // Clears older messages, so the text returned below can only come from this welcome.
      resetFeedback()
      await welcomePayments()
      return shown.toast.value?.text
    },
  }
}

it.each(cells)('charges once through $way.method if $name', async ({ way, outcome, rules }) => {
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockReturnValue()
  let app = await startApp(way.device)
  const had = await app.signIn('noor')
  for (const rule of rules) await control(server, 'rules', rule)
  // Not awaited yet: with "silent" this promise doesn't settle, and the test goes on as soon as
  // the money has been taken.
  const first = app.buy(way, outcome)
  if (outcome === 'silent') await vi.waitFor(() => expect(taken).toHaveLength(1))
  else {
    // The app may say that it doesn't know, but not that the payment was cancelled or failed,
    // because the money has been taken.
    expect(await first).not.toMatch(/cancelled|failed, please try again/)
    // The simulated wallet would pay this time, so a second charge would show up here and in
    // `taken`.
    expect(await app.buy(way)).not.toBe('paid')
  }
  app = await startApp(way.device)
  // Tried right after the restart, then again after logging out and in: neither may make the app
  // forget the open payment.
  expect(await app.buy(way)).not.toBe('paid')
  await app.signIn('noor')
  expect(await app.buy(way)).not.toBe('paid')
  expect(taken).toHaveLength(1)

  await control(server, 'rules/clear', {})
  const hadOther = await app.signIn('ravi')
  // Another user of the same phone hears nothing of the open payment and isn't held up by it. That
  // makes the second charge that is counted below.
  expect(await app.welcome()).toBeUndefined()
  expect(await app.buy(way)).toBe('paid')
  expect(await app.credit()).toBe(hadOther + 100)

  await app.signIn('noor')
  // The first tap after the trouble ends finds the old payment and charges nothing, so the balance
  // has grown by 100 and not 200. The tap at the end shows that buying is possible again.
  expect(await app.buy(way)).toBe('arrived')
  expect(await app.credit()).toBe(had + 100)
  expect(taken).toHaveLength(2)
  expect(await app.buy(way)).toBe('paid')
})

type Way = (typeof ways)[number]

/** Troubles with the server's answers. Each lasts until the user has tapped again, or only until then. */
const troubles: Record<string, { rules: object[]; isShort?: boolean }> = {
  'nothing goes wrong': { rules: [] },
  'the order is lost': {
    rules: ['orders', 'google-play/create', 'evidence/create', 'evidence/batches'].map((path) => ({
      match: `POST */${path}`,
      after: 0,
      cut: true,
      times: 1,
    })),
  },
  'it is booked later': {
    rules: [
      { match: 'GET */orders/*/status', data: { status: 'open' } },
      { match: 'POST */google-play/verify', data: { state: 'pending' } },
      { match: 'POST */apple-verify', refuse: { errorKey: 'APPLE_AWAITING_NOTIFICATION' } },
    ],
    isShort: true,
  },
  'its result is lost': {
    rules: [
      { match: 'GET */orders/*/status', cut: true },
      { match: 'POST */orders/*verify', cut: true },
    ],
  },
  'a gateway answers': {
    rules: [
      { match: 'GET */orders/*/status', html: true },
      { match: 'POST */orders/*verify', html: true },
    ],
  },
  'the balance fails to load': {
    rules: [
      { match: 'GET */auth/me', http: 503, times: 3 },
      { match: 'GET */user/memberships', http: 503, times: 3 },
    ],
  },
}

/** Sells credits or a plan as their pages do. Returns true once the user has got it. */
async function shopOf(buy: (shop: ReturnType<typeof usePurchase>) => Promise<unknown>) {
  // Stays true once the purchase has been reported, so later taps can't hide it.
  let isBought = false
  const shop = effectScope().run(() => usePurchase({ onBought: () => (isBought = true) }))!
  // Each call is one tap on the same open page, which keeps its state from tap to tap.
  return async () => {
    await buy(shop)
    return isBought
  }
}

/** Returns songs that have no proof yet. */
async function songsToProve(count: number): Promise<number[]> {
  const papers = { realName: 'Mara Sample', documentNumber: '990101199001011234' }
  // Comes before the candidates are read, as proofs are issued to a verified person.
  unwrap(await evidenceApi.submitVerification(papers))
  const { items } = unwrap(await evidenceApi.getEvidenceBatchCandidates())
  const songIds = items.filter(({ eligible }) => eligible).map(({ song_id }) => song_id)
  if (songIds.length >= count) return songIds.slice(0, count)
  // Proofs use songs up, so after many cases too few are left. The server then starts afresh, and
  // Ravi signs in again. `count` must not be more than he has at the start, or this would repeat
  // without end.
  await control(server, 'reset', {})
  await become('ravi')
  return songsToProve(count)
}
/**
 * Null as long as the song has no proof. The goods below use this to ask the server, not the page,
 * if the user got something.
 */
const recordOf = async (songId: number) => unwrap(await evidenceApi.getRecordBySong(songId)).record

/** Each thing for sale, with its buyer. The function buys it, and returns true once the user has got it. */
const goods: Record<
  string,
  { as: 'noor' | 'ravi'; open(way: Way): Promise<() => Promise<boolean>> }
> = {
  credits: {
    as: 'noor',
    open: ({ method }) => shopOf((shop) => shop.buyPack(creditPacks[0]!, method)),
  },
  'a plan': {
    as: 'noor',
    open({ method }) {
      const single = products.find(({ id }) => id === YEAR_OF_ARTIST)
      return shopOf((shop) => shop.buyPlan({ single } as MembershipPlan, method))
    },
  },
  'a proof': {
    as: 'ravi',
    async open({ method }) {
      const [id] = await songsToProve(1)
      const { price } = unwrap(await evidenceApi.getQuota(id!))
      const offer = {
        song: { id },
        payState: ref('vip_paid'),
        productId: ref(storeProductId(price)),
        payment: { getSelectedPaymentMethod: () => method },
      }
      const on = { context: () => ({}), paymentPage() {}, started() {} }
      // The casts let the test pass just these few fields in place of the page's full objects.
      const { run } = effectScope().run(() => useProofPayment(offer as never, on as never))!
      return async () => {
        await run()
        return (await recordOf(id!)) !== null
      }
    },
  },
  'proofs of several songs': {
    as: 'ravi',
    async open({ method }) {
      const songIds = await songsToProve(3)
      return async () => {
        // Every tap makes a new preview and a draft with a new key. So the key can't be what
        // prevents a second charge when the user taps again.
        const preview = unwrap(await evidenceApi.previewEvidenceBatch(songIds, method))
        const draft = { key: randomUUID(), songIds, preview } as EvidenceBatchDraft
        await submitBatch(
          draft,
          { method, productId: storeProductId(preview.product) },
          {
            api: evidenceApi,
            pay: payForProof,
            isPaid: async (tradeNo) => (await askForOrder(tradeNo)) === 'paid',
            keep() {},
            tell() {},
            onPaymentPage() {},
          },
        )
        // The first song stands for the whole batch.
        return (await recordOf(songIds[0]!)) !== null
      }
    },
  },
}

it.each(Object.keys(goods))(
  'charges once for %s and shows it, whatever the wallet says, and whatever goes wrong',
  async (name) => {
    for (const level of ['info', 'warn', 'error'] as const)
      vi.spyOn(console, level).mockReturnValue()
    const { as, open } = goods[name]!
    const { userCredit } = useMembershipData()
    // Collects the combinations that fail instead of stopping at the first, so one run shows the
    // full pattern.
    const faults: string[] = []

    async function check(way: Way, outcome: string, trouble: string) {
      // The phone starts empty for each combination, but the server is the same for all of them,
      // with the balance and plans bought so far.
      useTextStore(createMemoryStore())
      setDeviceProfile(way.device)
      await become(as)
      taken = []
      const tap = await open(way)
      // Loads the balance before the trouble begins, so a stale number on the screen can be told
      // from one that was never loaded.
      await useMembershipData().refreshMembershipStatus(true)
      const { rules, isShort } = troubles[trouble]!
      for (const rule of rules) await control(server, 'rules', rule)
      const forget = setOutcome(way.flow, 'paid')
      // Applies to one payment only; later ones get "paid" from the line above. With "cancelled",
      // the first tap takes no money and the second one may.
      setOutcome(way.flow, outcome, 1)
      let isBought = await tap()
      // A short trouble ends before the second tap, the others before the third.
      if (isShort) await control(server, 'rules/clear', {})
      // Taps again only if the user hasn't got it yet. Tapping after that would be a new purchase
      // and rightly a second charge.
      isBought ||= await tap()
      await control(server, 'rules/clear', {})
      isBought ||= await tap()
      forget()
      // Asks the server with a separate sign-in, so the comparison doesn't depend on what the app
      // has stored.
      const { credit: owned } = (await (await signIn(server, as)).get('/v1/auth/me')).data
      // The app may refresh its balance shortly after the purchase, so it gets up to 300 ms. On a
      // timeout waitUntil rejects, which counts as not shown.
      const isShown = await vi
        .waitUntil(() => userCredit.value === owned, { interval: 1, timeout: 300 })
        .catch(() => false)
      if (taken.length === 1 && isBought && isShown) return
      faults.push(
        `${way.method}, "${outcome}", ${trouble}: charged ${taken.length} times, bought: ${isBought}, shown: ${isShown}`,
      )
    }

    for (const way of ways) {
      if (name === 'a proof' && way.method === 'google_play') continue // not sold there
      // The five ways have 28 outcomes together. With six troubles that makes 168 combinations for
      // most goods and 132 for a single proof, hence the long time limit.
      for (const outcome of way.outcomes) {
        for (const trouble of Object.keys(troubles)) await check(way, outcome, trouble)
      }
    }
    expect(faults).toEqual([])
  },
  120_000,
)

it.each([
  { outcome: 'lost', ends: 'pending', told: 'Payment successful' },
  { outcome: 'paid', ends: 'paid', told: undefined }, // the user knew it before
])(
  'says "$told" once if a payment that ended as "$ends" is booked while the app is closed',
  async ({ outcome, ends, told }) => {
    const [way] = ways
    const app = await startApp(way.device)
    const had = await app.signIn('noor')
    // The app can't ask for the order's status, so a lost answer ends as "pending", while the
    // wallet's own "paid" is enough.
    await control(server, 'rules', { match: 'GET */orders/*/status', http: 503 })
    expect(await app.buy(way, outcome)).toBe(ends)
    await control(server, 'rules/clear', {})
    const { welcome, credit } = await startApp(way.device)
    // The second welcome has to be silent: the news is told once, and not at all if the user saw
    // the payment succeed.
    expect([await welcome(), await welcome()]).toEqual([told, undefined])
    expect(await credit()).toBe(had + 100)
  },
)

it('grants each of 1,000 purchases once and to its buyer, whichever requests fail', async () => {
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockReturnValue()
  const random = randomFrom('purchases')
  const buyers = ['noor', 'ravi', 'clara'] as const
  const had = new Map<string, number>()
  for (const name of buyers) {
    await become(name)
    had.set(name, await credit())
  }
  const bring = async () => {
    // The last two ways are the app stores. Their purchases can wait on the phone until the app
    // hands them to the server.
    for (const { device } of ways.slice(3)) {
      setDeviceProfile(device)
      await (device.os === 'ios' ? settleAppStore() : restoreGooglePlayPurchases())
    }
  }
  const isWait = (text: string) => text.startsWith('Payment is being processed')

  for (let tap = 0; tap < 1000; tap++) {
    // The buyer may change every 40 taps while payments of the one before are still open, which
    // tests that they aren't credited to the wrong account.
    if (tap % 40 === 0) await become(pick(random, buyers))
    const way = pick(random, ways)
    const outcome = pick(random, way.outcomes)
    // In about a fifth of the taps, one request or answer will fail. If this tap doesn't use that
    // path, the entry waits and hits a later one.
    if (random() < 0.2) pick(random, [lost, unreachable]).push(pick(random, way.paths))
    setDeviceProfile(way.device)
    const forget = setOutcome(way.flow, outcome)
    const before = taken.length
    const pack = creditPacks[tap % 3]!
    // About every fifth time the user taps twice at once. The check below allows one charge for
    // both taps together.
    const ends = await Promise.allSettled(
      Array.from({ length: random() < 0.2 ? 2 : 1 }, () => buy(way.method, pack)),
    )
    forget()
    const failures = ends.flatMap((end) => (end.status === 'rejected' ? [end.reason.message] : []))
    const paid = taken.length - before
    expect(paid).toBeLessThan(2)
    // Once money has been taken, the only failure that the user may see is the one that asks for
    // patience.
    if (paid) expect(failures.filter((text) => !isWait(text))).toEqual([])
    if (tap % 100 === 0) await bring() // the app does this at every start
  }

  // Failures that haven't struck yet are dropped, so that the last settling below can reach the
  // server.
  lost = []
  unreachable = []
  type Ordered = { tradeNo: string; accountToken: string; userId: number; productId: number }
  const { orders } = await control<{ orders: Ordered[] }>(server, 'reports')
  for (const name of buyers) {
    await become(name)
    await bring()
    const { id } = (await useAuth().loadUser(true))!
    // Each wallet reports its order in its own format, so the order is found by looking for its
    // trade number or account token anywhere in the text.
    const bought = taken.map((told) => {
      const { userId, productId } = orders.find(
        ({ tradeNo, accountToken }) => told.includes(tradeNo) || told.includes(accountToken),
      )!
      const pack = creditPacks.find((candidate) => candidate.id === productId)!
      // Charges to other buyers count as 0. The balance must then match exactly, which reveals a
      // purchase that was never granted, granted twice or given to somebody else.
      return userId === id ? pack.credit_planning.initial_grant : 0
    })
    expect(await credit()).toBe(had.get(name)! + bought.reduce((sum, amount) => sum + amount, 0))
  }
}, 120_000)
