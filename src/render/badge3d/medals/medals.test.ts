import { describe, expect, it } from 'vitest'
import { presentationOf } from '../../../../server/media/plaque'
import type { BadgeModelLevel, MedalShape } from '../types'
import { shape as chartRank } from './chartRank'
import { shape as evidence } from './evidence'
import { shape as plaque } from './plaque'
import { shape as plays } from './plays'

/** With its engraving, a medal then takes sixteen draws a frame. */
const MOST_MATERIALS = 15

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

describe('the shape of a medal', () => {
  it.each(medals)('%s is whole, and joined by its materials', (_name, cut) => {
    const shape = cut()
    expect(Object.keys(shape).length).toBeLessThanOrEqual(MOST_MATERIALS)
    for (const { position, normal, color } of Object.values(shape)) {
      expect(position.length % 9).toBe(0)
      expect(normal).toHaveLength(position.length)
      expect([...position, ...normal, ...(color ?? [])].every(Number.isFinite)).toBe(true)
    }
    const { low, high } = boxOf(shape)
    expect(Math.max(...high, ...low.map((value) => -value))).toBeLessThan(2.2)
    expect(high[0]! + low[0]!).toBeCloseTo(0, 1) // it stands on its axis
    expect(high[2]).toBeGreaterThan(0.18)
  })

  it.each([
    [null],
    [{ contour_points: [[0, 0]] }],
    [{ contour_points: Array.from({ length: 24 }, () => 'x') }],
  ])('is refused for a plaque with the outline %j', (config) => {
    expect(() => plaque(config)).toThrow('festival_badge_contour_missing')
  })
})
