/*
 * Drives a song job through its whole life with a faked server and clock: opening, asking,
 * confirming, polling and failing. `read` and `start` play the server's two answers, and `openJob`
 * builds the job in an effect scope and does the first check. The tests then change what the fakes
 * return and move the clock, so the order matters: an answer must be set before the step that
 * fetches it. State is shared through the module's mocks, which `beforeEach` sets to a song
 * without a job.
 */
import { afterEach, beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import * as feedback from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import type { ApiResponse } from '@/services/base/unwrap'
import * as access from './downloadAccess'
import { useSongJob } from './useSongJob'

// Vitest moves this call above the imports, so `useSongJob` receives these stubs and no membership
// request or dialog is started.
vi.mock('./downloadAccess', () => ({
  mayOrder: vi.fn<() => unknown>(),
  renewMembership: vi.fn<() => unknown>(),
  showTierGate: vi.fn<() => unknown>(),
  showCreditGate: vi.fn<() => unknown>(),
}))
vi.mock('@/composables/useAuth', () => ({
  useAuth: () => ({ isAuthenticated: () => true }),
}))

interface Job {
  status?: 'running' | 'done' | 'failed'
}

const feature = { enabled: true, require_vip: true, credit_cost: 50, min_tier_level: 1 }
/**
 * Without an argument the record has no status, which `stateOf` below turns into 'none'.
 */
const told = (status?: Job['status']): ApiResponse<Job> => ({ status: 20000, data: { status } })
const read = vi.fn<() => Promise<ApiResponse<Job>>>()
const start = vi.fn<() => Promise<ApiResponse<Job>>>()
let toast: MockInstance
let owner: EffectScope

/**
 * Leaves the scope in `owner` so that `afterEach` can stop it. Otherwise effects of one test could
 * live on into the next.
 */
async function openJob() {
  owner = effectScope()
  const job = owner.run(() =>
    useSongJob<Job>({
      ...{ feature: () => feature, gate: 'stem_two', read, start, every: 1000, limit: 3 },
      stateOf: ({ status }) => status ?? 'none',
      texts: {
        unstarted: 'song.download.processing_failed',
        late: 'song.download.processing_timeout_please_check_later',
      },
    }),
  )!
  await job.refresh() // the page appears
  return job
}
/**
 * The async variant also lets pending promises settle between timers, which a check needs before
 * its answer reaches the state.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  // Permission is granted by default, so `confirm` gets as far as `start`.
  vi.mocked(access.mayOrder).mockReset().mockResolvedValue(true)
  vi.mocked(access.renewMembership).mockResolvedValue(undefined)
  vi.mocked(access.showTierGate).mockReset()
  vi.mocked(access.showCreditGate).mockReset()
  read.mockReset().mockResolvedValue(told())
  start.mockReset().mockResolvedValue(told('running'))
  toast = vi.spyOn(feedback, 'showToast').mockReturnValue()
})
afterEach(() => {
  owner.stop()
  vi.useRealTimers()
})

it('asks before it starts the job, starts it once, and checks it until it is done', async () => {
  const job = await openJob()
  // The second tap arrives while the first still waits for `mayOrder`, and `isChecking` turns it
  // away. Nothing has been started yet, hence 0 calls.
  await Promise.all([job.ask(), job.ask()])
  expect([job.isAsking, start.mock.calls.length]).toEqual([true, 0])
  read.mockResolvedValue(told('running'))
  // The first call sets `isStarting` before its first await, so the second already sees the state
  // 'running' and returns. That keeps a double tap from paying twice.
  await Promise.all([job.confirm(), job.confirm()])
  expect([job.isAsking, job.state, start.mock.calls.length]).toEqual([false, 'running', 1])
  read.mockResolvedValue(told('done'))
  await pass(1000)
  expect(job.state).toBe('done')
  // A finished job is no longer open for ordering, so asking changes nothing.
  await job.ask()
  expect(job.isAsking).toBe(false)
})

it('stops checking a slow job after a while, and tells the user', async () => {
  read.mockResolvedValue(told('running'))
  const job = await openJob()
  await pass(10_000)
  // Without the limit of 3, ten seconds at one check per second would bring about ten more reads.
  const looks = read.mock.calls.length
  expect(looks).toBeLessThan(6)
  expect(toast).toHaveBeenCalledOnce()
  expect(job.state).toBe('running')
  read.mockResolvedValue(told('done'))
  await job.refresh() // the page is shown again
  expect(job.state).toBe('done')
})

it('follows a job that has started although the response was lost', async () => {
  const job = await openJob()
  start.mockRejectedValue(new Error('cut'))
  // The job's record decides here: it says 'running', so the error of `start` isn't shown.
  read.mockResolvedValue(told('running'))
  await job.confirm()
  expect(job.state).toBe('running')
  expect(toast).not.toHaveBeenCalled()
})

it('reports a failed start, but keeps checking whether the job is running after all', async () => {
  const job = await openJob()
  start.mockRejectedValue(new Error('cut'))
  // With both requests failing, the state is unknown. The user gets one message, and polling
  // begins, so the read a second later finds the job.
  read.mockRejectedValue(new Error('offline'))
  await job.confirm()
  expect(job.state).toBe('none')
  expect(toast).toHaveBeenCalledOnce()
  read.mockResolvedValue(told('running'))
  await pass(1000)
  expect(job.state).toBe('running')
})

it.each([
  { errorKey: 'NEED_TIER_UPGRADE', gate: access.showTierGate },
  { errorKey: 'INSUFFICIENT_CREDIT', gate: access.showCreditGate },
])('offers what is missing after $errorKey, even with HTTP 200', async ({ errorKey, gate }) => {
  // A refusal can come as a normal response with an error status or as a rejected request. Both
  // must lead to the same gate and to no toast.
  for (const refuse of [
    async () => ({ status: 40300, errorKey, data: {} }) as ApiResponse<Job>,
    () => Promise.reject(new ApiError('no', { errorKey, data: { errorKey } })),
  ]) {
    const job = await openJob()
    start.mockImplementation(refuse)
    await job.confirm()
    expect(job.state).toBe('none')
    expect(gate).toHaveBeenCalledOnce()
    // Clears the count so that `toHaveBeenCalledOnce` also holds for the second form of refusal.
    vi.mocked(gate).mockReset()
    owner.stop()
  }
  expect(toast).not.toHaveBeenCalled()
})
