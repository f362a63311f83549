/*
 * Drives the polling with fake timers and counts how often `work` is called. Visibility is a
 * shared ref that the tests switch, and an effect scope stands in for the component. A round is
 * due 1000 ms after the last answer, so the timers are advanced asynchronously, which lets
 * promises settle in between.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { usePolling } from './usePolling'

const isVisible = ref(true)
vi.mock('@/runtime/lifecycle', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ isVisible }),
}))
/**
 * vi.mock() is moved above the imports, and its factory reads this mock at once, so it has to be
 * hoisted as well. `isVisible` needn't be, as it is read only when usePage() is called.
 */
const renewSession = vi.hoisted(() => vi.fn(() => true))
vi.mock('./renewSession', () => ({ renewSession }))

beforeEach(() => {
  vi.useFakeTimers()
  isVisible.value = true
})
afterEach(() => vi.useRealTimers())

it('polls only while its page is visible and its scope is active', async () => {
  const work = vi.fn<() => Promise<void>>(async () => {})
  const owner = effectScope()
  const polling = owner.run(() => usePolling(work, 1000))!
  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

  polling.start()
  await pass(2000)
  expect(work).toHaveBeenCalledTimes(3)
  isVisible.value = false
  await pass(5000)
  expect(work).toHaveBeenCalledTimes(3)
  isVisible.value = true // asks at once
  // The fourth call has already begun above, so the rejection meets the fifth after 1000 ms, and
  // the sixth follows at 2000 ms.
  work.mockRejectedValueOnce(new Error('offline'))
  vi.spyOn(console, 'warn').mockReturnValue()
  await pass(2000) // and goes on after a failure
  expect(work).toHaveBeenCalledTimes(6)
  owner.stop()
  await pass(5000)
  expect(work).toHaveBeenCalledTimes(6)
})

it('never starts a second request while one is running', async () => {
  const work = vi.fn<() => Promise<void>>(() => new Promise(() => {}))
  const polling = effectScope().run(() => usePolling(work, 1000))!
  polling.start()
  polling.stop()
  polling.start()
  // The first call never settles, so the second start joins it instead of asking again.
  expect(work).toHaveBeenCalledTimes(1)
})

it('polls at once when refreshed, even between two rounds or while stopped', async () => {
  const work = vi.fn<() => Promise<void>>(async () => {})
  const polling = effectScope().run(() => usePolling(work, 1000))!
  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

  await polling.refresh() // stopped: once only
  await pass(5000)
  expect(work).toHaveBeenCalledTimes(1)

  polling.start()
  await pass(900)
  await polling.refresh()
  // The refresh at 900 ms moved the next round from 1000 to 1900 ms, so nothing is due by 1800.
  await pass(900)
  expect(work).toHaveBeenCalledTimes(3)
  await pass(100)
  expect(work).toHaveBeenCalledTimes(4)
  polling.stop()
})

it('opens the login once if the session has ended, and pauses until the page is shown again', async () => {
  const work = vi.fn<() => Promise<void>>()
  work.mockRejectedValue({ statusCode: 401 })
  vi.spyOn(console, 'warn').mockReturnValue()
  const polling = effectScope().run(() => usePolling(work, 1000))!
  const showAgain = async () => {
    // The watcher in usePolling() is synchronous, so it sees both switches; a batched one would
    // notice no change.
    isVisible.value = false
    isVisible.value = true
    await vi.advanceTimersByTimeAsync(5000)
  }

  polling.start()
  await vi.advanceTimersByTimeAsync(5000)
  await showAgain() // back without a sign-in
  expect(work).toHaveBeenCalledTimes(2)
  expect(renewSession).toHaveBeenCalledTimes(1)

  work.mockResolvedValue()
  await showAgain()
  expect(work.mock.calls.length).toBeGreaterThan(3)
  polling.stop()
})
