/*
 * Checks that clips are brought within their limits, first when a clip is read as given, then when
 * it is stretched or moved. Both tests share limits of 10 to 40 seconds in a song of 100, which
 * some rows replace to try short, unlimited or invalid lengths.
 */
import { expect, it } from 'vitest'
import { moveRange, moveRangeHandle, normalizeAudioRange } from './audioRange'

const limits = { duration: 100, minDuration: 10, maxDuration: 40 }
const range = (start: number, end: number) => ({ start, end })

// For [90, 95] the length 5 is raised to 10, and the start may be at most 100 − 10 = 90.
it.each([
  { given: [0, 0], becomes: [0, 30] },
  { given: [5, 5], in: { ...limits, duration: 20 }, becomes: [0, 20] },
  { given: [3, 4], in: { ...limits, duration: 8 }, becomes: [0, 8] },
  { given: [10, 60], becomes: [10, 50] },
  { given: [90, 95], becomes: [90, 100] },
  { given: [60, 20], becomes: [20, 60] },
  {
    given: [12.34, 31.26],
    in: { duration: 100, minDuration: 1, maxDuration: 0 },
    becomes: [12.3, 31.3],
  },
  { given: [Number.NaN, 20], in: { ...limits, duration: -1 }, becomes: [0, 0] },
])('a clip of $given becomes $becomes', ({ given, in: within = limits, becomes }) => {
  const [start, end] = given as [number, number]
  expect(normalizeAudioRange(range(start, end), within)).toEqual(range(becomes[0]!, becomes[1]!))
})

it('stretches a clip within its limits, and moves it within the song', () => {
  const clip = range(10, 40)
  expect(moveRangeHandle(clip, 'start', 35, limits)).toEqual(range(30, 40))
  expect(moveRangeHandle(clip, 'start', -5, limits)).toEqual(range(0, 40))
  expect(moveRangeHandle(clip, 'end', 12, limits)).toEqual(range(10, 20))
  expect(moveRangeHandle(clip, 'end', 99, limits)).toEqual(range(10, 50))
  expect(moveRange(clip, -15, limits)).toEqual(range(0, 30))
  // The clip keeps its 30 seconds, so it can't begin after 70.
  expect(moveRange(clip, 85, limits)).toEqual(range(70, 100))
})
