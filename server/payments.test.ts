/** The app's own purchases at this server: what is paid is granted once, whatever a wallet says. */
import { beforeEach, expect, it, vi } from 'vitest'
import { sell } from '@/composables/payments/sell'
import { mayPayAgain, paidLater, rememberUnclearOrder } from '@/composables/payments/unclearOrders'
import { useAuth } from '@/composables/useAuth'
import { setDeviceProfile } from '@/runtime/device'
import { setOriginMap } from '@/runtime/http'
import { resetAppStore } from '@/runtime/payment'
import { setOutcome } from '@/runtime/simulation'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { buyInAppStore, settleAppStore } from '@/services/payments/appStore'
import { createGooglePlayOrder } from '@/services/payments/googlePlay'
import { payByWallet } from '@/services/payments/payByWallet'
import type { PaymentMethod } from '@/services/payments/types'
import { restoreGooglePlayPurchases } from '@/services/googlePlayPurchases'
import { paymentService } from '@/services/paymentService'
import { writeAuthToken } from '@/utils/authToken'
import { createLocalServer, type LocalServer } from './app'
import { creditPacks } from './areas/membership'
import { pick, randomFrom } from './random'
import { demoAccount } from './seed/people'
import { control } from './testing'

const PACK = 101
const YEAR_OF_ARTIST = 4

const TAKES_MONEY = new Set(['paid', 'pending', 'lost', 'paidTwice'])

function breakOnce(paths: string[], address: string): void {
  const place = paths.findIndex((part) => address.includes(part))
  if (place < 0) return
  paths.splice(place, 1)
  throw new TypeError('fetch failed')
}

vi.mock('@/utils/passTime', () => ({ passTime: async () => {} }))

let server: LocalServer
/** Paths whose answers get lost. */
let lost: string[]
/** Paths that nothing arrives at. */
let unreachable: string[]
/** The orders that a wallet or store has taken money for, in its own words. */
let taken: string[]
let clock: number

beforeEach(async () => {
  storage.clear()
  lost = []
  unreachable = []
  taken = []
  clock = 0
  server = createLocalServer({ log: () => {}, pace: 0, now: () => Date.now() + clock })
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const address = url.startsWith('/') ? `http://localhost${url}` : url
    if (address.includes('/simulation/payments')) {
      const payment = await new Request(address, init).json()
      if (TAKES_MONEY.has(payment.outcome)) taken.push(JSON.stringify(payment.order))
    }
    breakOnce(unreachable, address)
    const answer = await server.fetch(new Request(address, init))
    breakOnce(lost, address)
    return answer
  })
  setOriginMap({ 'https://api.qova.example': 'http://localhost' })
  const { email: account, password } = demoAccount
  unwrap(await authService.login({ account, password }))
  return () => setDeviceProfile({ os: 'android' })
})

const credit = async () => (await useAuth().loadUser(true))!.credit!
const order = (id: number, method: PaymentMethod) => async () =>
  unwrap(await paymentService.createOrder(id, method))

it.each([
  { outcome: 'paid', ends: 'paid', credits: 340 },
  { outcome: 'cancelled', ends: 'cancelled', credits: 240 },
  { outcome: 'lost', ends: 'paid', credits: 340 },
])('a wallet that says "$outcome" ends as $ends', async ({ outcome, ends, credits }) => {
  const forget = setOutcome('wallet', outcome)
  expect(await payByWallet('alipay', order(PACK, 'alipay'))).toBe(ends)
  forget()
  expect(await credit()).toBe(credits)
})

it('says that a payment failed only when the server says so', async () => {
  const forget = setOutcome('wallet', 'failed')
  await expect(payByWallet('wechat', order(PACK, 'wechat'))).rejects.toThrow('Payment failed')
  lost.push('/status')
  expect(await payByWallet('wechat', order(PACK, 'wechat'))).toBe('pending')
  forget()
})

it('runs one payment at a time', async () => {
  const forget = setOutcome('wallet', 'paid')
  const [first, second] = await Promise.allSettled([
    payByWallet('wechat', order(PACK, 'wechat')),
    payByWallet('wechat', order(PACK, 'wechat')),
  ])
  forget()
  expect([first.status, second.status]).toEqual(['fulfilled', 'rejected'])
  expect(await credit()).toBe(340)
})

it('asks what became of an unclear payment before the same thing is paid for again', async () => {
  const forget = setOutcome('douyinPay', 'paid')
  await control(server, 'rules', { match: 'GET */orders/*/status', data: { status: 'open' } })
  const onOrder = vi.fn<(tradeNo: string) => void>()
  const paying = payByWallet('douyin_app', order(PACK, 'douyin_app'), { order: onOrder })
  expect(await paying).toBe('pending')
  forget()
  rememberUnclearOrder(PACK, { tradeNo: onOrder.mock.lastCall![0], credits: 240 })
  expect(await paidLater(PACK)).toBeUndefined()
  expect(await mayPayAgain(PACK)).toBe(false) // nobody has said so
  await control(server, 'rules/clear', {})
  expect(await paidLater(PACK)).toMatchObject({ credits: 240 })
  expect(await paidLater(PACK)).toBeUndefined()
  expect(await mayPayAgain(PACK)).toBe(true)
})

it('opens no wallet for who has left while the order was made', async () => {
  const forget = setOutcome('wallet', 'paid')
  const sale = { kind: 'pack', tierId: PACK, method: 'alipay', isWanted: () => false } as const
  await expect(sell(sale)).rejects.toMatchObject({ cancelled: true })
  forget()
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

it('brings a store purchase to the server until it has arrived, and grants it once', async () => {
  resetAppStore()
  setDeviceProfile({ os: 'ios' })
  const forget = setOutcome('appStore', 'paidTwice')
  lost.push('/apple-verify')
  expect(await buyInAppStore('CREDIT_100', order(PACK, 'apple'))).toBe('pending')
  forget()
  expect(await settleAppStore()).toEqual(['CREDIT_100'])
  expect(await settleAppStore()).toEqual([])
  expect(await credit()).toBe(340)
})

it('sells nothing again in the App Store while Apple still confirms it', async () => {
  resetAppStore()
  setDeviceProfile({ os: 'ios' })
  const forget = setOutcome('appStore', 'paid')
  const buy = () => buyInAppStore('CREDIT_100', order(PACK, 'apple'))
  const refuse = { errorKey: 'APPLE_AWAITING_NOTIFICATION', msg: '' }
  await control(server, 'rules', { match: 'POST */apple-verify', refuse })
  expect([await buy(), await buy()]).toEqual(['pending', 'pending'])
  expect(taken).toHaveLength(1)
  await control(server, 'rules/clear', {})
  expect(await buy()).toBe('paid')
  forget()
  expect(taken).toHaveLength(1)
  expect(await credit()).toBe(340)
})

it('says that a receipt was refused, and sells the next one all the same', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  resetAppStore()
  setDeviceProfile({ os: 'ios' })
  const forget = setOutcome('appStore', 'paid')
  const buy = () => buyInAppStore('CREDIT_100', order(PACK, 'apple'))
  const refuse = { errorKey: 'RECEIPT_INVALID', msg: 'no' }
  await control(server, 'rules', { match: 'POST */apple-verify', refuse })
  await expect(buy()).rejects.toThrow('Contact support')
  await control(server, 'rules/clear', {})
  await control(server, 'rules', { match: 'POST */apple-verify', refuse, times: 2 })
  expect(await buy()).toBe('paid')
  forget()
})

/** Each way to pay: the phone, the flow that plays it, how that ends, and the paths that may break. */
const ways = [
  {
    device: { os: 'android', channel: 'standard' },
    flow: 'wallet',
    outcomes: ['paid', 'pending', 'cancelled', 'failed', 'lost'],
    paths: ['/orders', '/status'],
    buy: ({ id }: Pack) => payByWallet('alipay', order(id, 'alipay')),
  },
  {
    device: { os: 'android', channel: 'standard' },
    flow: 'douyinPay',
    outcomes: ['paid', 'pending', 'cancelled', 'failed', 'lost', 'other', 'garbled'],
    paths: ['/orders', '/status'],
    buy: ({ id }: Pack) => payByWallet('douyin_app', order(id, 'douyin_app')),
  },
  {
    device: { os: 'ios', channel: 'standard' },
    flow: 'appStore',
    outcomes: ['paid', 'paidTwice', 'pending', 'cancelled', 'failed'],
    paths: ['/orders', '/apple-verify'],
    buy: ({ id, code }: Pack) => buyInAppStore(code, order(id, 'apple')),
  },
  {
    device: { os: 'android', channel: 'overseas_play' },
    flow: 'playStore',
    outcomes: ['paid', 'pending', 'cancelled', 'failed', 'busy', 'unknown'],
    paths: ['/google-play/create', '/google-play/verify'],
    buy: ({ id }: Pack) => createGooglePlayOrder(id),
  },
] as const
type Pack = (typeof creditPacks)[number]

it('grants each of 1,000 purchases once and to its buyer, whatever breaks on the way', async () => {
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockReturnValue()
  const random = randomFrom('purchases')
  const buyers = ['noor', 'ravi', 'clara'] as const
  const signIn = async (as: string) =>
    writeAuthToken((await control<{ token: string }>(server, 'sign-in', { as })).token)
  const had = new Map<string, number>()
  for (const name of buyers) {
    await signIn(name)
    had.set(name, await credit())
  }
  const bring = async () => {
    for (const { device } of ways.slice(2)) {
      setDeviceProfile(device)
      await (device.os === 'ios' ? settleAppStore() : restoreGooglePlayPurchases())
    }
  }
  const isWait = (text: string) => text.startsWith('Payment is being processed')

  for (let tap = 0; tap < 1000; tap++) {
    if (tap % 40 === 0) await signIn(pick(random, buyers))
    const way = pick(random, ways)
    const outcome = pick(random, way.outcomes)
    if (random() < 0.2) pick(random, [lost, unreachable]).push(pick(random, way.paths))
    setDeviceProfile(way.device)
    const forget = setOutcome(way.flow, outcome)
    const before = taken.length
    const pack = creditPacks[tap % 3]!
    const ends = await Promise.allSettled(
      Array.from({ length: random() < 0.2 ? 2 : 1 }, () => way.buy(pack)),
    )
    forget()
    const failures = ends.flatMap((end) => (end.status === 'rejected' ? [end.reason.message] : []))
    const paid = taken.length - before
    expect(paid).toBeLessThan(2)
    if (paid) expect(failures.filter((text) => !isWait(text))).toEqual([])
    if (tap % 100 === 0) await bring() // the app starts anew
  }

  lost = []
  unreachable = []
  type Ordered = { tradeNo: string; accountToken: string; userId: number; productId: number }
  const { orders } = await control<{ orders: Ordered[] }>(server, 'reports')
  for (const name of buyers) {
    await signIn(name)
    await bring()
    const { id } = (await useAuth().loadUser(true))!
    const bought = taken.map((told) => {
      const { userId, productId } = orders.find(
        ({ tradeNo, accountToken }) => told.includes(tradeNo) || told.includes(accountToken),
      )!
      const pack = creditPacks.find((candidate) => candidate.id === productId)!
      return userId === id ? pack.credit_planning.initial_grant : 0
    })
    expect(await credit()).toBe(had.get(name)! + bought.reduce((sum, amount) => sum + amount, 0))
  }
}, 120_000)
