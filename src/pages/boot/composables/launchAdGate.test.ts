/*
 * Runs the gate on fake timers, so that its time limits can be checked to the millisecond. Each
 * test starts a gate through the helper below, moves the clock, and then looks at when and with
 * what ready was called. The permission is a function, as the gate asks for it both at the start
 * and at the end.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createLaunchAdGate } from './launchAdGate'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function start({ adAfter = 0, isAllowed = (): boolean => true } = {}) {
  const ready = vi.fn<(ad?: string) => void>()
  // Stands for an ad that takes adAfter ms to load; it never rejects.
  const prepare = vi.fn<() => Promise<string>>(
    () => new Promise((resolve) => setTimeout(() => resolve('ad'), adAfter)),
  )
  const gate = createLaunchAdGate({ isAllowed, prepare, ready })
  gate.start()
  return { gate, ready, prepare }
}

describe('the splash', () => {
  // 799 and 801 lie on either side of the gate's limit of 800 ms for the ad. The splash lasts
  // equally long in each case.
  it.each([
    { adAfter: 100, shows: 'ad' },
    { adAfter: 799, shows: 'ad' },
    { adAfter: 801, shows: undefined }, // too late: the app no longer waits
  ])('lasts 1,500 ms with an ad that takes $adAfter ms', async ({ adAfter, shows }) => {
    const { ready } = start({ adAfter })
    await vi.advanceTimersByTimeAsync(1_499)
    expect(ready).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(ready).toHaveBeenCalledExactlyOnceWith(shows)
  })

  it('lasts 1,500 ms as well when ads are not allowed, and loads none', async () => {
    const { ready, prepare } = start({ isAllowed: () => false })
    await vi.advanceTimersByTimeAsync(1_500)
    expect(ready).toHaveBeenCalledExactlyOnceWith(undefined)
    expect(prepare).not.toHaveBeenCalled()
  })

  // The ad is there almost at once, but it is held until 1,500 ms. The permission is withdrawn at
  // 1,000 ms, so only the second check can drop it.
  it('drops a loaded ad if ads are no longer allowed when it ends', async () => {
    let isAllowed = true
    const { ready } = start({ isAllowed: () => isAllowed })
    await vi.advanceTimersByTimeAsync(1_000)
    isAllowed = false
    await vi.advanceTimersByTimeAsync(500)
    expect(ready).toHaveBeenCalledExactlyOnceWith(undefined)
  })

  it('never calls `ready` after it was cancelled', async () => {
    const { gate, ready } = start()
    await vi.advanceTimersByTimeAsync(1_000)
    gate.cancel()
    await vi.advanceTimersByTimeAsync(10_000)
    expect(ready).not.toHaveBeenCalled()
  })
})
