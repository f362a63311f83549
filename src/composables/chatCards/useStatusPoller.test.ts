/*
 * Runs the status poller on simulated time, with answers that each test supplies. A helper starts
 * a poller in its own effect scope and hands back the refs that steer it, so tests can change the
 * id, deactivate the card or stop the scope. Counting the calls of the fake request shows when the
 * poller asked, and when it stayed silent.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { refreshStatus, useStatusPoller } from './useStatusPoller'

// Must come before a poller starts, so that its timers and Date.now() share the simulated clock.
beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

interface Preparation {
  status: string
}

function follow(answer: (id: string) => Promise<Preparation> | Preparation) {
  const id = ref('m1')
  const isActive = ref(true)
  // The async wrapper turns an answer that throws into a rejected request, as a network failure
  // would be.
  const fetch = vi.fn<(id: string) => Promise<Preparation>>(async (id) => answer(id))
  // Stands in for a component: the poller registers its cleanup here, and owner.stop() triggers
  // it.
  const owner = effectScope()
  const poller = owner.run(() =>
    useStatusPoller(
      () => id.value,
      fetch,
      () => isActive.value,
      ({ status }) => status === 'ready',
    ),
  )!
  return { ...poller, id, isActive, fetch, owner }
}

/** Returns the waits between the requests, in seconds. */
async function waitsOf(fetch: ReturnType<typeof follow>['fetch'], count: number) {
  const times: number[] = [Date.now()]
  while (times.length <= count) {
    const calls = fetch.mock.calls.length
    // Moves time in steps of half a second until a new call appears, so waits are measured to 0.5
    // s.
    while (fetch.mock.calls.length === calls) await vi.advanceTimersByTimeAsync(500)
    times.push(Date.now())
  }
  return times.slice(1).map((time, index) => (time - times[index]!) / 1000)
}

// While processing, the wait grows by 2 s after every third poll, up to 8 s. Failures double it
// from 4 s, and the fourth would give 32 s but is capped at 30 s.
it.each([
  { status: 'processing', waits: [2, 2, 4, 4, 4, 6, 6, 6, 8, 8] },
  { status: 'needs_input', waits: [30, 30] },
  { status: 'offline', waits: [4, 8, 16, 30, 30] },
])('asks again after $waits seconds while the status is "$status"', async ({ status, waits }) => {
  const { fetch, error, owner } = follow(() => {
    if (status === 'offline') throw new Error(status)
    return { status }
  })
  await vi.advanceTimersByTimeAsync(0)
  expect(await waitsOf(fetch, waits.length)).toEqual(waits)
  expect(Boolean(error.value)).toBe(status === 'offline')
  owner.stop()
})

it('stops at the final status, and resumes if a refresh finds another one', async () => {
  let status = 'ready'
  const { fetch, refresh, state, owner } = follow(() => ({ status }))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(fetch).toHaveBeenCalledTimes(1)
  status = 'processing'
  await refresh()
  expect(state.value).toEqual({ status })
  // Only two polls are done by now, so the wait is still the shortest one, 2 s.
  await vi.advanceTimersByTimeAsync(2000)
  expect(fetch).toHaveBeenCalledTimes(3)
  owner.stop()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(fetch).toHaveBeenCalledTimes(3)
})

it('refreshes all cards with the same id, and ignores answers requested before that', async () => {
  const answers: ((state: Preparation) => void)[] = []
  const pending = () => new Promise<Preparation>((resolve) => answers.push(resolve))
  const first = follow(pending)
  const second = follow(() => ({ status: 'needs_input' }))
  await vi.advanceTimersByTimeAsync(0)
  const refreshed = refreshStatus('m1')
  // This answer belongs to the request made before the refresh, so it is dropped and the poller
  // asks again, which creates answers[1].
  answers[0]!({ status: 'needs_input' })
  await vi.advanceTimersByTimeAsync(0)
  answers[1]!({ status: 'ready' })
  await refreshed
  expect(first.state.value).toEqual({ status: 'ready' })
  expect(second.fetch).toHaveBeenCalledTimes(2)
})

it('ignores the status of an earlier id, and stops while the card is inactive', async () => {
  const { id, isActive, state, fetch } = follow(async (id) => ({ status: id }))
  // The request for m1 is already under way, so the two calls expected below are that one and the
  // one for m2.
  id.value = 'm2'
  await vi.advanceTimersByTimeAsync(0)
  expect(state.value).toEqual({ status: 'm2' })
  isActive.value = false
  await vi.advanceTimersByTimeAsync(60_000)
  expect(fetch).toHaveBeenCalledTimes(2)
})
