/** The app's own purchases at this server: what is paid is granted once, whatever a wallet says. */
import { beforeEach, expect, it, vi } from 'vitest'
import { useAuth } from '@/composables/useAuth'
import { setDeviceProfile } from '@/runtime/device'
import { setOriginMap } from '@/runtime/http'
import { resetAppStore } from '@/runtime/payment'
import { setOutcome } from '@/runtime/simulation'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { buyInAppStore, settleAppStore } from '@/services/payments/appStore'
import { payByWallet } from '@/services/payments/payByWallet'
import type { PaymentMethod } from '@/services/payments/types'
import { paymentService } from '@/services/paymentService'
import { createLocalServer, type LocalServer } from './app'
import { demoAccount } from './seed/people'

const PACK = 101
const YEAR_OF_ARTIST = 4

vi.mock('@/utils/passTime', () => ({ passTime: async () => {} }))

let server: LocalServer
/** Paths whose answers get lost. */
let lost: string[]
let clock: number

beforeEach(async () => {
  storage.clear()
  lost = []
  clock = 0
  server = createLocalServer({ log: () => {}, pace: 0, now: () => Date.now() + clock })
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const address = url.startsWith('/') ? `http://localhost${url}` : url
    const answer = await server.fetch(new Request(address, init))
    const cut = lost.findIndex((part) => address.includes(part))
    if (cut < 0) return answer
    lost.splice(cut, 1)
    throw new TypeError('fetch failed')
  })
  setOriginMap({ 'https://api.qova.example': 'http://localhost' })
  const { email: account, password } = demoAccount
  unwrap(await authService.login({ account, password }))
  return () => setDeviceProfile({ os: 'android' })
})

const credit = async () => (await useAuth().loadUser(true))!.credit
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
