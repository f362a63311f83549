/*
 * Builds the medals of each level and one plaque, and checks their geometry without drawing
 * anything. The medals are listed as functions, so that each is built inside its own test, after a
 * spy has been put on `MedalBuilder.prototype.cut`. The spy collects the outlines, which are
 * searched for crossing sides, while the returned buffers are checked for size, position and valid
 * numbers. The remaining tests give the plaque unusable outlines and very long ones.
 */
import type { Vector2 } from 'three'
import { describe, expect, it, vi } from 'vitest'
import { presentationOf } from '../../../../server/media/plaque'
import { MedalBuilder } from '../medalBuilder'
import type { BadgeModelLevel, MedalShape } from '../types'
import { shape as chartRank } from './chartRank'
import { shape as evidence } from './evidence'
import { shape as plaque } from './plaque'
import { shape as plays } from './plays'

/** Each material is one draw call a frame, and the engraving adds another. */
const MOST_MATERIALS = 15

/**
 * Positions are a flat list of x, y, z, so `index % 3` is the axis. With no positions the box
 * stays inside out, and the check on `high[2]` fails.
 */
function boxOf(shape: MedalShape) {
  const box = { low: [9, 9, 9], high: [-9, -9, -9] }
  for (const { position } of Object.values(shape)) {
    position.forEach((value, index) => {
      box.low[index % 3] = Math.min(box.low[index % 3]!, value)
      box.high[index % 3] = Math.max(box.high[index % 3]!, value)
    })
  }
  return box
}

const levels: BadgeModelLevel[] = [1, 2, 3]
const medals = [
  ...levels.map((level) => [`plays ${level}`, () => plays(level)] as const),
  ...levels.map((level) => [`evidence ${level}`, () => evidence(level)] as const),
  ...levels.map((level) => [`chart rank ${level}`, () => chartRank(level)] as const),
  ['plaque', () => plaque(presentationOf('moon'))] as const,
]

/** The first two sides that cross each other. */
function findCrossing(points: Vector2[]): string | undefined {
  const sides = points.map((from, index) => [from, points[(index + 1) % points.length]!] as const)
  // Tells on which side of the line from `a` to `b` the point `c` lies: 1 for left, -1 for right,
  // 0 for on the line.
  const turn = (a: Vector2, b: Vector2, c: Vector2) =>
    Math.sign((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x))
  for (const [index, [a, b]] of sides.entries()) {
    // Starting two further on skips the next side, which shares a corner. The last side shares a
    // corner with the first, but there one `turn` is 0, so it isn't reported.
    for (const [c, d] of sides.slice(index + 2)) {
      // Two sides cross when each has the ends of the other on opposite sides. Sides that only
      // touch give 0 and don't count.
      const isCrossed = turn(a, b, c) * turn(a, b, d) < 0 && turn(c, d, a) * turn(c, d, b) < 0
      if (isCrossed) return [a, c].map(({ x, y }) => `${x.toFixed(3)},${y.toFixed(3)}`).join(' ')
    }
  }
  return undefined
}

describe('the shape of a medal', () => {
  it.each(medals)(
    '%s has valid triangles, few materials, and outlines that never cross themselves',
    (_name, cut) => {
      // The spy still runs the real method, so the medal is built as usual. Its calls are read
      // before it is removed.
      const cuts = vi.spyOn(MedalBuilder.prototype, 'cut')
      const shape = cut()
      const outlines = cuts.mock.calls.map(([, outline]) => outline.extractPoints(32))
      cuts.mockRestore()
      const loops = outlines.flatMap(({ shape: outside, holes }) => holes.concat([outside]))
      expect(loops.flatMap((loop) => findCrossing(loop) ?? [])).toEqual([])
      expect(Object.keys(shape).length).toBeLessThanOrEqual(MOST_MATERIALS)
      for (const { position, normal, color } of Object.values(shape)) {
        // Three corners of three numbers make one triangle.
        expect(position.length % 9).toBe(0)
        expect(normal).toHaveLength(position.length)
        expect([...position, ...normal, ...(color ?? [])].every(Number.isFinite)).toBe(true)
      }
      const { low, high } = boxOf(shape)
      expect(Math.max(...high, ...low.map((value) => -value))).toBeLessThan(2.2)
      expect(high[0]! + low[0]!).toBeCloseTo(0, 1) // centred on its axis
      expect(high[2]).toBeGreaterThan(0.18)
    },
  )

  it.each([
    [null],
    [{ contour_points: [[0, 0]] }],
    [{ contour_points: Array.from({ length: 24 }, () => 'x') }],
  ])('can’t be made for a plaque with the outline %j', (config) => {
    // In order: no presentation at all, too few points, and enough entries that aren't points.
    expect(() => plaque(config)).toThrow('festival_badge_contour_missing')
  })

  it('has a limited number of corners, however many the server sends', () => {
    const round = (corners: number) => {
      const angles = Array.from(
        { length: corners },
        (_, corner) => (corner / corners) * 2 * Math.PI,
      )
      return {
        contour_points: angles.map((angle) => [0.4 * Math.cos(angle), 0.4 * Math.sin(angle)]),
      }
    }
    // 3,000 corners are thinned to every fifth one, which leaves 600. An outline of 600 keeps them
    // all, so both give equally many vertices.
    const { silver } = plaque(round(3_000))
    expect(silver!.position).toHaveLength(plaque(round(600)).silver!.position.length)
  })
})
