/*
 * Checks the shared membership state against mocked services: what it shows after loading, after
 * failures, and when the user or the language changes during a request. The state lives in the
 * module and outlasts each test, so the setup signs in anew to clear the user's part. Delayed
 * promises let a test change the token or language before an answer arrives, and fake timers step
 * through the pauses after a purchase.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { type MembershipRecord, paymentService } from '@/services/paymentService'
import { readAuthToken, writeAuthToken } from '@/utils/authToken'
import { useAuth } from '../useAuth'
import { useMembershipData } from './useMembershipData'

/**
 * Called outside any effect scope, so the reload after a change of language isn't installed here;
 * the language test has to load the new plans itself.
 */
const data = useMembershipData()
const { membershipInfo, fetchData, refreshMembershipStatus, refreshAfterMembershipChange } = data

const success = <T>(value: T) => ({ status: 20000, data: value })
/**
 * Has no end_time, so it counts as running without end and doesn't expire as real time passes.
 */
const member = { id: 1, status: 'active', start_time: '2026-01-01', tier_name: 'A', tier_level: 2 }
const memberships = [{ ...member, auto_renew: true }] as MembershipRecord[]
const catalog = (name: string) => success({ subscriptions: [{ id: 1, code: 'a', name, price: 1 }] })

const getUser = vi.fn<typeof authService.getCurrentUser>()
const getProducts = vi.fn<typeof paymentService.getProducts>()
const getMemberships = vi.fn<typeof paymentService.getUserMemberships>()

/**
 * Hands out the resolve function of a promise, so that a test decides when the answer arrives.
 */
function later<T>() {
  let answer = (_value: T) => {}
  const promise = new Promise<T>((resolve) => (answer = resolve))
  return { promise, answer }
}

beforeEach(() => {
  storage.clear()
  setLocalePreference('en')
  // Passing through the signed-out state makes the next line a change of user even if the previous
  // test also ended with token a. That change clears credits and memberships.
  writeAuthToken('')
  writeAuthToken('a')
  getUser.mockReset().mockResolvedValue({ id: 1, nickname: '', avatar: '', credit: 30 })
  getProducts.mockReset().mockResolvedValue(catalog('Gold'))
  getMemberships.mockReset().mockResolvedValue(success(memberships))
  vi.spyOn(authService, 'getCurrentUser').mockImplementation(async () => {
    const token = readAuthToken()
    const user = await getUser()
    // Drops the user if the token changed while waiting. The copy gives each load a new object,
    // which the watcher on the user record notices even when the credits are equal.
    return user && readAuthToken() === token ? { ...user } : null
  })
  vi.spyOn(paymentService, 'getProducts').mockImplementation(getProducts)
  vi.spyOn(paymentService, 'getUserMemberships').mockImplementation(getMemberships)
})

it('loads credits, membership and plans once for simultaneous calls', async () => {
  await Promise.all([fetchData(), fetchData()])
  expect(getProducts).toHaveBeenCalledTimes(1)
  expect(data.userCredit.value).toBe(30)
  expect(membershipInfo).toMatchObject({ state: 'active', points: 30, tierLevel: 2 })
  expect(data.plans.value).toMatchObject([{ name: 'Gold' }])
  expect(data.isLoading.value).toBe(false)
})

it('treats the membership as unknown until it has been loaded', async () => {
  const { isStandingKnown, hasStandingFailed } = data
  getMemberships.mockRejectedValueOnce(new Error('offline'))
  await expect(refreshMembershipStatus(true)).rejects.toThrow('offline')
  expect([isStandingKnown.value, hasStandingFailed.value]).toEqual([false, true])
  await refreshMembershipStatus(true)
  expect([isStandingKnown.value, hasStandingFailed.value]).toEqual([true, false])
})

it.each([
  { next: '', who: 'the user has signed out' },
  { next: 'b', who: 'another user has signed in' },
])('drops an answer that arrives after $who', async ({ next }) => {
  const slow = later<Awaited<ReturnType<typeof paymentService.getUserMemberships>>>()
  getMemberships.mockReturnValueOnce(slow.promise)
  const running = [fetchData(), refreshMembershipStatus(true)]
  // Changes the token while both loads are still waiting, so both answers belong to the previous
  // user.
  writeAuthToken(next)
  slow.answer(success(memberships))
  await Promise.allSettled(running)
  expect(membershipInfo).toMatchObject({ state: 'non-member', points: 0 })
  expect(data.isLoading.value).toBe(false)
})

it('resets the credits for the next user, even if that user has the same number', async () => {
  await fetchData()
  writeAuthToken('b')
  expect(data.userCredit.value).toBe(0)
  await useAuth().loadUser()
  expect(data.userCredit.value).toBe(30)
})

it('drops plans in the old language after a change, even if they arrive later', async () => {
  await fetchData()
  const slow = later<Awaited<ReturnType<typeof paymentService.getProducts>>>()
  getProducts.mockReturnValueOnce(slow.promise)
  const running = fetchData()
  setLocalePreference('ja')
  await vi.waitFor(() => expect(data.plans.value).toEqual([]))
  // The new load must start its own request although the first is still open; the old answer is
  // released only after the new plans are in place.
  getProducts.mockResolvedValue(catalog('ゴールド'))
  await fetchData(false)
  slow.answer(catalog('Gold'))
  await running
  expect(data.plans.value).toMatchObject([{ name: 'ゴールド' }])
})

it('shows the last known plans and credit while the server fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  await fetchData()
  getProducts.mockResolvedValue({ status: 50000, msg: 'Closed', data: {} })
  // One null user shows both policies: fetchData keeps the 30 credits, while
  // refreshMembershipStatus rejects.
  getUser.mockResolvedValue(null)
  await fetchData()
  expect(data.plans.value).toHaveLength(1)
  expect(data.userCredit.value).toBe(30)
  expect(data.productsLoadError.value).toBe('Closed')
  await expect(refreshMembershipStatus(true)).rejects.toThrow(/./)
})

it('keeps the membership if the answer is not a list', async () => {
  await fetchData()
  getMemberships.mockResolvedValue(success({} as MembershipRecord[]))
  await fetchData()
  await fetchData()
  expect(membershipInfo.state).toBe('active')
  expect(data.productsLoadError.value).toBe('')
})

it('reloads the membership after a purchase until it has changed', async () => {
  vi.useFakeTimers()
  getMemberships.mockResolvedValue(success([]))
  await fetchData()
  // The first check comes at once and still finds nothing; the second, after 800 ms, finds the
  // purchase. With the initial load that makes three requests.
  getMemberships.mockResolvedValueOnce(success([]))
  getMemberships.mockResolvedValueOnce(success(memberships))
  const done = refreshAfterMembershipChange()
  await vi.advanceTimersByTimeAsync(799)
  expect(membershipInfo.state).toBe('non-member')
  await vi.advanceTimersByTimeAsync(1)
  await done
  expect(membershipInfo.state).toBe('active')
  expect(getMemberships).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})

it('does not mistake an older membership for the purchase if none was loaded before', async () => {
  vi.useFakeTimers()
  // Loads only the credits, so the starting point holds 30 points and no membership. The active
  // membership found by the first check is therefore not taken for the purchase; the rise to 130
  // at 800 ms ends the wait.
  await useAuth().loadUser(true)
  const done = refreshAfterMembershipChange()
  await vi.advanceTimersByTimeAsync(799)
  expect(membershipInfo).toMatchObject({ state: 'active', points: 30 })
  getUser.mockResolvedValue({ id: 1, nickname: '', avatar: '', credit: 130 })
  await vi.advanceTimersByTimeAsync(1)
  expect((await done).points).toBe(130)
  vi.useRealTimers()
})
