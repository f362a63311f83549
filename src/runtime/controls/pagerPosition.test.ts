/*
 * Checks the arithmetic of swiping without a component. Positions count in pages and may be
 * fractions: a drag gives a position, which then settles on a whole one. In a ring, positions run
 * on past the ends instead of wrapping, so the movement keeps its direction.
 */
import { describe, expect, it } from 'vitest'
import { dragTo, nearest, placeInRing, settle } from './pagerPosition'

describe('where a swipe ends', () => {
  it.each([
    { what: 'a slow drag of 0.6 pages', start: 1, at: 1.6, speed: 0, ring: false, rests: 2 },
    { what: 'a slow drag of 0.4 pages', start: 1, at: 1.4, speed: 0, ring: false, rests: 1 },
    { what: 'a short flick', start: 1, at: 1.1, speed: 0.002, ring: false, rests: 2 },
    {
      what: 'a drag that is flicked back',
      start: 1,
      at: 1.4,
      speed: -0.002,
      ring: false,
      rests: 1,
    },
    { what: 'a flick past the last page', start: 2, at: 2.2, speed: 0.002, ring: false, rests: 2 },
    { what: "a flick past a ring's end", start: 2, at: 2.2, speed: 0.002, ring: true, rests: 3 },
    {
      what: 'a flick back from page 0 of a ring',
      start: 0,
      at: -0.3,
      speed: -0.002,
      ring: true,
      rests: -1,
    },
  ])('$what ends at position $rests', ({ start, at, speed, ring, rests }) => {
    // There are three pages, so 2 is the last. In a ring, 3 stands for page 0 reached forwards,
    // and -1 for page 2 reached backwards.
    expect(settle(start, at, speed, 3, ring)).toBe(rests)
  })
})

it('a drag moves by one page at most, and by less beyond the first and the last page', () => {
  // Beyond an end, a third of the movement remains: 0.6 becomes 0.2. A ring has no end, so there
  // the full 0.6 counts.
  expect(dragTo(0, -0.6, 3, false)).toBeCloseTo(-0.2)
  expect(dragTo(2, 0.6, 3, false)).toBeCloseTo(2.2)
  expect(dragTo(2, 0.6, 3, true)).toBeCloseTo(2.6)
  expect(dragTo(0, 2.5, 3, false)).toBe(1)
})

it('a ring turns the shorter way, and has a page on the side that the finger uncovers', () => {
  // From position 4, page 0 of five is one step ahead at 5, but four steps back at 0.
  expect(nearest(0, 4, 5)).toBe(5)
  expect(nearest(4, 5, 5)).toBe(4)
  // From -1, page 2 is three steps away at 2 but only two at -3.
  expect(nearest(2, -1, 5)).toBe(-3)
  // two pages: the other one lies on the side that the finger uncovers
  expect([placeInRing(0, 0, 2), placeInRing(1, 0, 2)]).toEqual([0, 1])
  // Page 1 moves from position 1 to -1 when the drag goes backwards.
  expect([placeInRing(0, -1, 2), placeInRing(1, -1, 2)]).toEqual([0, -1])
})
