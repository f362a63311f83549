import { describe, expect, it } from 'vitest'
import type { BadgeLevel, BadgeSeries } from '@/utils/badges'
import { levelLine, sectionsOf, summarize, textDisplayWidth } from './badgeSections'

const level = (level_no: number, facts: Partial<BadgeLevel> = {}): BadgeLevel => ({
  code: `b${level_no}`,
  level_no,
  ...facts,
})
const series = (facts: Partial<BadgeSeries>): BadgeSeries => ({
  code: 'x',
  name: 'X',
  category: 'plays',
  acquisition_type: 'milestone',
  levels: [level(3), level(1), level(2)],
  ...facts,
})

it.each([
  ['nothing', [], 'b1', 'LV.0/LV.3'],
  [
    'the first owned and the second waiting',
    [level(1, { owned: true }), level(2, { claimable: true })],
    'b1',
    'LV.1/LV.3',
  ],
  [
    'two waiting',
    [level(1, { claimable: true }), level(2, { claimable: true })],
    'b2',
    'LV.0/LV.3',
  ],
])('a series with %s shows its level and how far it goes', (_, own, picture, line) => {
  const levels = [level(3), level(2), level(1)].map(
    (one) => own.find(({ level_no }) => level_no === one.level_no) ?? one,
  )
  const [summary] = summarize({ series: [series({ levels })] })
  expect([summary!.badge.code, levelLine(summary!, true)]).toEqual([picture, line])
  expect(levelLine(summary!, false)).toBe(line.split('/')[0])
})

describe('the sections', () => {
  const keys = (all: BadgeSeries[], hasWave = false) =>
    sectionsOf(summarize({ series: all }), hasWave).map(({ key }) => key)

  it('take events whatever their category, and leave the rest for the end', () => {
    const festival = series({ category: 'festival' })
    const event = series({ category: 'creation', acquisition_type: 'event' })
    expect(keys([festival, event, series({})])).toEqual(['milestone', 'limited', 'unassigned'])
  })

  it('have room for the chart’s medal alone', () => {
    expect(keys([], true)).toEqual(['milestone'])
    expect(keys([series({ levels: [] })])).toEqual([])
  })
})

it('measures titles in Latin letters', () => {
  expect([textDisplayWidth('Heard'), textDisplayWidth('音粒 Ü')]).toEqual([5, 6])
})
