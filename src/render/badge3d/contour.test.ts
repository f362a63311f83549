/*
 * Checks that a nearly circular outline is evened out in its upper part only, and that a polygon
 * grows outwards whichever way its points run.
 */
import { describe, expect, it } from 'vitest'
import { circleCorrection, offsetPolygon } from './contour'
import type { Point } from './outlines'

describe('a plaque’s outline', () => {
  /** A circle, except for one point that lies a little too far out. */
  const points = Array.from({ length: 72 }, (_, index): Point => {
    // Point 9 of 72 lies at 45 degrees, thus in the upper part that gets corrected.
    const angle = (index / 72) * 2 * Math.PI
    const radius = index === 9 ? 0.42 : 0.4
    return [radius * Math.cos(angle), radius * Math.sin(angle)]
  })

  it('is rounded to a circle in its upper part, and stays the same below', () => {
    const { mapPoint } = circleCorrection(points)
    // Two digits allow a difference below 0.005, so the uncorrected radius of 0.42 would fail.
    expect(Math.hypot(...mapPoint(...points[9]!))).toBeCloseTo(0.4, 2)
    expect(mapPoint(0.2, -0.25)).toEqual([0.2, -0.25])
    expect(mapPoint(0.1, 0.1)).toEqual([0.1, 0.1])
  })

  it('can’t be rounded without an arc in its upper part', () => {
    const line = points.map(([x]): Point => [x, 0])
    expect(() => circleCorrection(line)).toThrow('Insufficient upper-arc points')
  })

  const square: Point[] = [
    [0, 0],
    [1, 0],
    [1, 1],
    [0, 1],
  ]
  it.each([
    ['counter-clockwise', square],
    ['clockwise', square.toReversed()],
  ])('grows outwards when it runs %s', (_way, outline) => {
    const xs = offsetPolygon(outline, 0.1).map(([x]) => x)
    // Growing by 0.1 turns the range 0 to 1 into -0.1 to 1.1; growing inwards would give 0.1 to
    // 0.9.
    expect([Math.min(...xs), Math.max(...xs)].map((x) => Number(x.toFixed(3)))).toEqual([-0.1, 1.1])
  })
})
