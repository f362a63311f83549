/*
 * Runs the lyrics clock against a real playback state, which the tests move by hand while fake
 * timers stand for the passing time. All tests share that state and, except for the last one, a
 * single clock, so the setup before each test loads and starts the player anew.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { usePlayer } from './usePlayer'
import { useLyricsClock } from './lyricsClock'
import type { createPlaybackState } from './playbackState'

// The factory imports the state itself because vi.mock is hoisted above the file's imports. It
// returns one object for every call, so the tests steer the same state that the clock reads.
vi.mock('./usePlayer', async () => {
  const { createPlaybackState } = await import('./playbackState')
  const state = createPlaybackState()
  return { usePlayer: () => state }
})

const player = usePlayer() as unknown as ReturnType<typeof createPlaybackState>
const lines = [{ time: 3 }, { time: 10 }, { time: 20 }]
const isFollowing = ref(true)
const scope = effectScope()
let clock: ReturnType<typeof useLyricsClock>

/** Reports a position, and returns the line that shows then. */
async function report(position: number) {
  // The clock's watcher runs only after the tick, so the line must not be read earlier.
  player.place(position, 30)
  await nextTick()
  return clock.sungIndex.value
}

beforeEach(async () => {
  vi.useFakeTimers()
  isFollowing.value = true
  player.apply('load')
  player.place(0, 30)
  player.apply('play')
  // Created once, after the fake timers are in place, and inside a scope because the clock
  // registers a clean-up.
  clock ??= scope.run(() =>
    useLyricsClock(
      () => lines,
      () => isFollowing.value,
    ),
  )!
  await nextTick()
})
afterEach(() => {
  vi.useRealTimers()
})

it('highlights a line on time between two position reports, and scrolls to it earlier', async () => {
  expect(await report(9.4)).toBe(0)
  vi.advanceTimersByTime(100)
  expect([clock.sungIndex.value, clock.scrollIndex.value]).toEqual([0, 1])
  vi.advanceTimersByTime(290)
  expect([clock.sungIndex.value, clock.scrollIndex.value]).toEqual([1, 1])
})

it('follows the playback speed, and corrects itself with the next position report', async () => {
  // At double speed 600 ms lead from 8.5 to 9.7, just before the line changes. After the report of
  // 9.4, 180 ms reach 9.76 and 20 more reach 9.8.
  player.playbackRate.value = 2
  await report(8.5)
  vi.advanceTimersByTime(600)
  expect(clock.sungIndex.value).toBe(0)
  await report(9.4)
  vi.advanceTimersByTime(180)
  expect(clock.sungIndex.value).toBe(0)
  vi.advanceTimersByTime(20)
  expect(clock.sungIndex.value).toBe(1)
  // The setup doesn't restore the speed, and later tests share the state.
  player.playbackRate.value = 1
})

it.each([
  { back: 9.6, line: 1, what: 'a slightly earlier position' },
  { back: 8.8, line: 0, what: 'a seek backwards' },
])('shows line $line after $what', async ({ back, line }) => {
  expect(await report(9.8)).toBe(1)
  expect(await report(back)).toBe(line)
})

it.each([
  { what: 'the sound stalls', stop: () => player.apply('buffer') },
  { what: 'the sound is paused', stop: () => player.apply('pause') },
  { what: 'following is switched off', stop: () => (isFollowing.value = false) },
])('stays on its line while $what', async ({ stop }) => {
  await report(9.7)
  stop()
  await nextTick()
  vi.advanceTimersByTime(60_000)
  // The timer count shows that no update is left pending, not merely that the line stayed.
  expect([clock.sungIndex.value, vi.getTimerCount()]).toEqual([0, 0])
})

it('highlights nothing in lyrics without times', () => {
  const plain = scope.run(() => useLyricsClock(() => [{ time: 0 }, { time: 0 }]))!
  expect(plain.sungIndex.value).toBe(-1)
})
