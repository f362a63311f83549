/*
 * Checks how a wall's series are reduced to one summary each, and how those are worded and sorted
 * into sections. Most cases pass a small wall through summarize() and look at the result, because
 * levelLine and sectionsOf work on summaries. The width of a text is tested on its own.
 */
import { describe, expect, it } from 'vitest'
import type { BadgeLevel, BadgeSeries } from '@/utils/badges'
import { levelLine, sectionsOf, summarize, textDisplayWidth } from './badgeSections'

const level = (level_no: number, facts: Partial<BadgeLevel> = {}): BadgeLevel => ({
  code: `b${level_no}`,
  level_no,
  ...facts,
})
/**
 * The levels are out of order, so nothing here may depend on the order in which a wall lists them.
 */
const series = (facts: Partial<BadgeSeries>): BadgeSeries => ({
  code: 'x',
  name: 'X',
  category: 'plays',
  acquisition_type: 'milestone',
  levels: [level(3), level(1), level(2)],
  ...facts,
})

// The picture is that of an owned level before a claimable one, so owning 1 with 2 claimable gives
// b1. With none owned it is the higher claimable level, and with none reached the first. The line
// counts owned levels alone, hence LV.0 with two claimable.
it.each([
  ['no level reached', [], 'b1', 'LV.0/LV.3'],
  [
    'the first level owned and the second claimable',
    [level(1, { owned: true }), level(2, { claimable: true })],
    'b1',
    'LV.1/LV.3',
  ],
  [
    'two claimable levels',
    [level(1, { claimable: true }), level(2, { claimable: true })],
    'b2',
    'LV.0/LV.3',
  ],
])(
  'chooses the picture for a series with %s, and shows others only the owned level',
  (_, own, picture, line) => {
    // Puts the given levels in place of the plain ones with the same number, from the highest to
    // the lowest.
    const levels = [level(3), level(2), level(1)].map(
      (one) => own.find(({ level_no }) => level_no === one.level_no) ?? one,
    )
    const [summary] = summarize({ series: [series({ levels })] })
    expect([summary!.badge.code, levelLine(summary!, true)]).toEqual([picture, line])
    // Other people see just the part before the slash, such as "LV.1" of "LV.1/LV.3".
    expect(levelLine(summary!, false)).toBe(line.split('/')[0])
  },
)

// Both levels are owned, so the medal shown is b2. Wearing b1 therefore leaves the series
// unmarked.
it.each([
  ['b2', true],
  ['b1', false],
])('marks the series as worn if the shown medal is worn, not with %s: %s', (code, isEquipped) => {
  const levels = [level(1, { owned: true }), level(2, { owned: true })]
  const [summary] = summarize({
    series: [series({ levels })],
    equipped_badge: { code } as BadgeLevel,
  })
  expect(summary!.isEquipped).toBe(isEquipped)
})

describe('the sections of badges', () => {
  const keys = (all: BadgeSeries[], hasWave = false) =>
    sectionsOf(summarize({ series: all }), hasWave).map(({ key }) => key)

  it('put events under "limited" whatever their category, and unknown categories last', () => {
    const festival = series({ category: 'festival' })
    const event = series({ category: 'creation', acquisition_type: 'event' })
    // The event goes to "limited" despite its category 'creation'. The festival series is a
    // milestone by type, but its category has no section, so it ends up in "unassigned".
    expect(keys([festival, event, series({})])).toEqual(['milestone', 'limited', 'unassigned'])
  })

  it('include the milestones if there is only the chart’s medal', () => {
    expect(keys([], true)).toEqual(['milestone'])
    // A series without levels has no medal to show and opens no section.
    expect(keys([series({ levels: [] })])).toEqual([])
  })
})

it('counts an East Asian character as two Latin letters', () => {
  // 音 and 粒 count two each, the space and Ü one each, which makes 6. A letter outside ASCII isn't
  // wide for that reason alone.
  expect([textDisplayWidth('Heard'), textDisplayWidth('音粒 Ü')]).toEqual([5, 6])
})
