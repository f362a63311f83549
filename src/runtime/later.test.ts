/*
 * Runs the loaders on fake timers, so that pauses of many seconds pass at once and calls can be
 * counted at exact times. Each load is a mock that fails or succeeds on demand, and the outcome is
 * read from its call count, the toast or the layers on the stage. These belong to the runtime and
 * outlive a test, hence the reset before and after each one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { setDeviceProfile } from './device'
import { toast } from './feedback/messages'
import { fetchAhead, hasArrived, loadLater } from './later'
import { codeGone } from './missingCode'
import { stageLayers } from './stage/layers'
import { resetRuntime } from './testing'

beforeEach(() => {
  vi.useFakeTimers()
  resetRuntime()
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => {
  resetRuntime()
  vi.useRealTimers()
})

it('tries to load code again after growing pauses, and at once when the network returns', async () => {
  setDeviceProfile({ network: 'none' })
  const load = vi.fn<() => Promise<string>>().mockRejectedValue(new Error('offline'))
  const loaded = loadLater(load)
  // The calls come at 0, 2 and 6 seconds. The next would be due at 14, so after 13 there are
  // three, and the last pause is still running.
  await vi.advanceTimersByTimeAsync(2_000 + 4_000 + 7_000)
  expect(load).toHaveBeenCalledTimes(3)
  // This has to precede the change of network, which ends the pause and calls `load` at once.
  load.mockResolvedValue('code')
  setDeviceProfile({ network: 'wifi' })
  await expect(loaded).resolves.toBe('code')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load).toHaveBeenCalledTimes(4)
})

it('shows a toast if the code for a tap doesn’t load, and tries again at the next tap', async () => {
  // Only the first call fails; after that the mock returns undefined, which counts as loaded.
  const load = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('offline'))
  expect(await hasArrived(load)).toBe(false)
  expect(toast.value?.text).toBe('This page couldn’t open')
  expect(await hasArrived(load)).toBe(true)
})

it('offers to reopen the app if a new release has removed the code for a tap', async () => {
  expect(await hasArrived(() => Promise.reject(codeGone('/assets/old.js')))).toBe(false)
  expect(stageLayers.map(({ props }) => props)).toEqual([{ reason: 'outdated' }])
  expect(toast.value).toBeUndefined()
})

it('loads the code for taps in advance, but not if the component is removed first', async () => {
  const loads = [
    vi.fn<() => Promise<void>>().mockRejectedValue(new Error('offline')),
    vi.fn<() => Promise<void>>().mockResolvedValue(),
  ]
  const scope = effectScope()
  scope.run(() => fetchAhead(...loads))
  // The timer of 1,000 ms starts after two frames, so nothing is due at 900 ms, but all is by
  // 1,200.
  await vi.advanceTimersByTimeAsync(900)
  expect(loads[0]).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(300)
  // The failure of the first load doesn't keep the second from running.
  expect(loads[1]).toHaveBeenCalledOnce()

  const left = effectScope()
  left.run(() => fetchAhead(...loads))
  left.stop()
  await vi.advanceTimersByTimeAsync(5_000)
  expect(loads[1]).toHaveBeenCalledOnce()
})
