/*
 * Checks which moments of a song get a mark and how near a finger must come to be caught by one.
 * Most cases use a song of 180 s: 0.6 % of that is 1.08 s, so the lower limit of 1.2 s is its snap
 * radius.
 */
import { describe, expect, it } from 'vitest'
import { findProgressMarks, nearestMark, snapRadius } from './progressMarks'

const clip = (start: number, end: number, more = {}) => ({ start, end, ...more })

describe('the marks of a song of 180 seconds', () => {
  it.each([
    [
      'the two clips with the best ranks, best first',
      [clip(9, 20, { rank: 3 }), clip(60, 80, { rank: 2 }), clip(30, 40, { rank: 1 })],
      [30, 60],
    ],
    ['no clip of less than a second', [clip(10, 10.8)], []],
    ['no clip that ends before it starts', [clip(20, 10)], []],
    ['the end of the song for an anchor beyond it', [clip(170, 900, { anchor: 500 })], [180]],
    ['the start of a clip whose anchor is before it', [clip(50, 70, { anchor: 12 })], [50]],
  ])('show %s', (_, segments, anchors) => {
    expect(findProgressMarks(180, segments).map(({ anchor }) => anchor)).toEqual(anchors)
  })

  // The singing must start after 1.5 s, so 1.5 itself is too early, and before 179, the last
  // second of the song. Second 59 is only 1 s from the highlight, within the radius of 1.2.
  it.each([
    [1.5, false],
    [12, true],
    [59, false], // the highlight at 60 is close enough
    [179.5, false],
  ])('include the start of the singing at second %d: %s', (start, isShown) => {
    const marks = findProgressMarks(180, [clip(60, 80)], start)
    expect(marks.some(({ type }) => type === 'vocal_start')).toBe(isShown)
  })

  // 58.7 is 1.3 s from the mark and just out of reach, while 61.1 is 1.1 s from it and is caught.
  it.each([
    [59, 60],
    [58.7, undefined],
    [61.1, 60],
  ])('catch a finger at second %d (mark at %s)', (time, anchor) => {
    expect(nearestMark(findProgressMarks(180, [clip(60, 80)]), time, 180)?.anchor).toBe(anchor)
  })
})

// 300 s give 0.006 * 300 = 1.8. At 900 s the product of 5.4 is cut to 2.6, and without a duration
// nothing is caught.
it.each([
  [0, 0],
  [200, 1.2],
  [300, 1.8],
  [900, 2.6],
])('the marks of a song of %d seconds catch a finger within %d seconds', (duration, radius) => {
  expect(snapRadius(duration)).toBeCloseTo(radius)
})
