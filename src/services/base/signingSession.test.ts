/*
 * Runs the session manager against two mocked endpoints, one that issues sessions and one that
 * tells the time, while fake timers move the hours. The simulated server time follows
 * `performance.now()`, so setting the phone's date leaves it alone. Sessions are compared by
 * identity: `toBe` passes only if the manager returned the very object it holds.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { SigningSessionManager } from './signingSession'

const HOUR = 3600
const serverNow = () => Date.UTC(2026, 0, 1) / 1000 + performance.now() / 1000

const issue = vi.fn<() => Promise<unknown>>()
const fetchTime = vi.fn<() => Promise<unknown>>()
let manager: SigningSessionManager
let issued = 0

/**
 * Builds an answer that passes `checkSession`; `changes` come last so that a test can spoil a
 * single field. Successive calls repeat another digit 48 times as the id.
 */
function session(changes: Record<string, unknown> = {}) {
  return {
    session_id: String(issued++ % 10).repeat(48),
    session_key: 'a'.repeat(64),
    sign_version: '1',
    expires_at: serverNow() + 12 * HOUR,
    server_time: serverNow(),
    renew_before: HOUR,
    ...changes,
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  issue.mockReset().mockImplementation(async () => session())
  fetchTime.mockReset().mockImplementation(async () => ({ server_time: serverNow() }))
  manager = new SigningSessionManager(issue, fetchTime)
  // Vitest runs a function returned from `beforeEach` as the cleanup after the test.
  return () => vi.useRealTimers()
})

const passSeconds = (seconds: number) => vi.advanceTimersByTime(seconds * 1000)

it('issues one session for requests that start together', async () => {
  const [first, second] = await Promise.all([manager.get(), manager.get()])
  expect(first).toBe(second)
  expect(issue).toHaveBeenCalledTimes(1)
})

it('renews the session in its last hour, and keeps the old one while that fails', async () => {
  const first = await manager.get()
  // Leaves 3599 of the 43,200 seconds, one less than `renew_before`, so `get` tries to renew. The
  // failure is swallowed because the old session is still valid.
  passSeconds(11 * HOUR + 1)
  issue.mockRejectedValue(new Error('offline'))
  expect(await manager.get()).toBe(first)
  passSeconds(29)
  expect(await manager.get()).toBe(first)
  expect(issue).toHaveBeenCalledTimes(2) // not again for 30 seconds
  // Now 31 seconds after the failure, so the pause of 30 is over and `get` tries again.
  passSeconds(2)
  issue.mockImplementation(async () => session())
  expect(await manager.get()).not.toBe(first)
})

it('fails if the session has expired and can’t be renewed', async () => {
  await manager.get()
  // A session is valid only while `expires_at > now`, so at exactly 12 hours there is none to fall
  // back on and the error of `issue` gets through.
  passSeconds(12 * HOUR)
  issue.mockRejectedValue(new Error('offline'))
  await expect(manager.get()).rejects.toThrow('offline')
})

it.each([{ renew_before: 1800 }, { session_key: 'A'.repeat(64) }, { expires_at: 1 }])(
  'refuses a session with %o',
  async (changes) => {
    issue.mockImplementation(async () => session(changes))
    await expect(manager.get()).rejects.toThrow('SIGN_SESSION_INVALID')
  },
)

it("fetches the server's time again after the phone's clock was set", async () => {
  await manager.get()
  // The wall clock jumps 31 s while the monotonic one stands still. That exceeds the allowed drift
  // of 30 s, so `now()` gives undefined and `get` syncs before it judges the session.
  vi.setSystemTime(Date.now() + 31_000)
  await manager.get()
  expect(fetchTime).toHaveBeenCalledTimes(1)
  expect(manager.clock.now()).toBeCloseTo(serverNow())
})

it('refuses a server time that took too long to arrive', async () => {
  fetchTime.mockImplementation(async () => {
    // Just over the 10,000 ms that `sync` accepts as a round trip.
    passSeconds(10.001)
    return { server_time: serverNow() }
  })
  await expect(manager.syncTime()).rejects.toThrow('SIGN_TIME_SYNC_FAILED')
})
