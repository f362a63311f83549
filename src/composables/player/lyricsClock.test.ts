import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { usePlayer } from '../usePlayer'
import { useLyricsClock } from './lyricsClock'

const lines = [{ time: 3 }, { time: 10 }, { time: 20 }]
const scope = effectScope()
const position = reactive({ currentTime: 0, duration: 30, isPlaying: true, isDragging: false })
let clock: ReturnType<typeof useLyricsClock>

/** What the player reports, and what shows once it has sunk in. */
async function report(change: Partial<typeof position>) {
  Object.assign(position, change)
  await nextTick()
  return clock.sungIndex.value
}

beforeEach(async () => {
  vi.useFakeTimers()
  clock ??= scope.run(() =>
    useLyricsClock(
      () => lines,
      () => position,
    ),
  )!
  await report({ currentTime: 0, duration: 30, isPlaying: true, isDragging: false })
})
afterEach(() => {
  vi.useRealTimers()
})

it('lights a line when it is due, between two reports, and the list moves before', async () => {
  expect(await report({ currentTime: 9.4 })).toBe(0)
  vi.advanceTimersByTime(100)
  expect([clock.sungIndex.value, clock.scrollIndex.value]).toEqual([0, 1])
  vi.advanceTimersByTime(290)
  expect([clock.sungIndex.value, clock.scrollIndex.value]).toEqual([1, 1])
})

it('keeps to the sound at another speed, and after a report that came late', async () => {
  usePlayer().setPlaybackRate(2)
  await report({ currentTime: 8.5 })
  vi.advanceTimersByTime(600)
  expect(clock.sungIndex.value).toBe(0)
  await report({ currentTime: 9.4 })
  vi.advanceTimersByTime(180)
  expect(clock.sungIndex.value).toBe(0)
  vi.advanceTimersByTime(20)
  expect(clock.sungIndex.value).toBe(1)
  usePlayer().setPlaybackRate(1)
})

it.each([
  { back: 9.6, line: 1, what: 'an imprecise report' },
  { back: 8.8, line: 0, what: 'a seek' },
])('$what leaves line $line', async ({ back, line }) => {
  expect(await report({ currentTime: 9.8 })).toBe(1)
  expect(await report({ currentTime: back })).toBe(line)
})

it('does not run on when the sound stalls, stands or is dragged', async () => {
  await report({ currentTime: 9.1 })
  vi.advanceTimersByTime(60_000)
  expect([clock.sungIndex.value, vi.getTimerCount()]).toEqual([0, 0])
  for (const still of [{ isPlaying: false }, { isPlaying: true, isDragging: true }]) {
    await report({ currentTime: 9.7, ...still })
    vi.advanceTimersByTime(1000)
    expect([clock.sungIndex.value, vi.getTimerCount()]).toEqual([0, 0])
  }
})

it('lights nothing in lyrics without times', () => {
  const plain = scope.run(() =>
    useLyricsClock(
      () => [{ time: 0 }, { time: 0 }],
      () => position,
    ),
  )!
  expect(plain.sungIndex.value).toBe(-1)
})
