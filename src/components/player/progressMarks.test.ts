import { describe, expect, it } from 'vitest'
import { findProgressMarks, nearestMark, snapRadius } from './progressMarks'

const clip = (start: number, end: number, more = {}) => ({ start, end, ...more })

describe('the marks of a song of 180 seconds', () => {
  it.each([
    [
      'the two best ranks, best first',
      [clip(9, 20, { rank: 3 }), clip(60, 80, { rank: 2 }), clip(30, 40, { rank: 1 })],
      [30, 60],
    ],
    ['no clip of less than a second', [clip(10, 10.8)], []],
    ['no clip that ends before it starts', [clip(20, 10)], []],
    ['a clip that outlasts the song', [clip(170, 900, { anchor: 500 })], [180]],
    ['an anchor before its clip moves to the start', [clip(50, 70, { anchor: 12 })], [50]],
  ])('show %s', (_, segments, anchors) => {
    expect(findProgressMarks(180, segments).map(({ anchor }) => anchor)).toEqual(anchors)
  })

  it.each([
    [1.5, false],
    [12, true],
    [59, false], // the highlight at 60 is close enough
    [179.5, false],
  ])('with singing from second %d show its start: %s', (start, isShown) => {
    const marks = findProgressMarks(180, [clip(60, 80)], start)
    expect(marks.some(({ type }) => type === 'vocal_start')).toBe(isShown)
  })

  it.each([
    [59, 60],
    [58.7, undefined],
    [61.1, 60],
  ])('catch a finger at second %d: %s', (time, anchor) => {
    expect(nearestMark(findProgressMarks(180, [clip(60, 80)]), time, 180)?.anchor).toBe(anchor)
  })
})

it.each([
  [0, 0],
  [200, 1.2],
  [300, 1.8],
  [900, 2.6],
])('a song of %d seconds catches the finger within %d', (duration, radius) => {
  expect(snapRadius(duration)).toBeCloseTo(radius)
})
