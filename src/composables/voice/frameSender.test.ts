/*
 * Checks that one late timer clears the queue: the clock jumps by 45 × 40 = 1,800 ms, so the times
 * of all 45 waiting frames have passed, and they go out without another pause.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { createFrameSender } from './frameSender'

afterEach(() => vi.useRealTimers())

it('sends all overdue frames at once if a busy phone runs its timer late', async () => {
  vi.useFakeTimers()
  const send = vi.fn<() => Promise<void>>(async () => {})
  const sender = createFrameSender({ onDrained() {}, onError() {} })
  sender.open({ send, close() {} })
  const speak = (frames: number) => {
    for (let frame = 0; frame < frames; frame++) sender.add(new Uint8Array(1_280))
  }
  speak(1)
  await vi.advanceTimersByTimeAsync(0)
  speak(45)
  vi.setSystemTime(Date.now() + 45 * 40) // nothing else has run meanwhile
  await vi.advanceTimersByTimeAsync(40)
  expect(send).toHaveBeenCalledTimes(46)
})
