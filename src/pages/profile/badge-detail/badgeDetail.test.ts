/*
 * Checks which level a series shows, how far the user is towards a goal and how both are put into
 * words. The cases share one milestone series with an owned, a claimable and a locked level, and a
 * count of 150. Variations are spread into new objects, so the shared series stays the same for
 * the other cases.
 */
import { describe, expect, it } from 'vitest'
import type { BadgeLevel, BadgeSeries } from '@/utils/badges'
import { chooseLevel, explanationOf, progressOf, stateText } from './badgeDetail'

const levels: BadgeLevel[] = [
  { code: 'a', level_no: 1, owned: true, threshold: 10 },
  { code: 'b', level_no: 2, claimable: true, threshold: 100 },
  { code: 'c', level_no: 3, threshold: 1000 },
]
const [owned, claimable, locked] = levels as [BadgeLevel, BadgeLevel, BadgeLevel]
const series: BadgeSeries = {
  code: 'x',
  name: '',
  acquisition_type: 'milestone',
  metric_code: 'song_plays',
  metric_value: 150,
  levels,
}

it.each([
  [3, levels, 'c'],
  [9, levels, 'a'],
  [9, [claimable, locked], 'b'],
  [9, [locked], 'c'],
])(
  'shows level %s, or if it doesn’t exist the highest owned, a claimable or the first one',
  (wanted, known, code) => expect(chooseLevel(known, wanted)?.code).toBe(code),
)

describe('the progress to a level', () => {
  it('counts towards the next locked level if this one is owned', () => {
    // Level 1 is owned, so the goal moves on. The claimable level 2 is passed over as already
    // reached, which leaves 150 of 1000.
    expect(progressOf(series, levels, owned)).toMatchObject({ level: locked, share: 0.15 })
    // A claimable level is measured against itself: 150 / 100 is 1.5, capped at 1.
    expect(progressOf(series, levels, claimable)).toMatchObject({ value: 150, share: 1 })
  })

  it('is missing for badges without a count, and after the last level', () => {
    expect(progressOf({ ...series, acquisition_type: 'task' }, levels, locked)).toBeUndefined()
    expect(progressOf(series, [owned], owned)).toBeUndefined()
  })
})

// The goal is level 3 with its threshold of 1000. The second text lacks that number and the third
// has no goal word, so both stay.
it.each([
  ['累计播放 1000 次即可点亮', ''],
  ['累计播放即可点亮', '累计播放即可点亮'],
  ['For 1000 evenings', 'For 1000 evenings'],
])('hides a description only if it repeats the goal: “%s” becomes “%s”', (description, shown) =>
  expect(explanationOf({ ...series, description }, locked)).toBe(shown),
)

it('names the goal of a locked level, and says if the badge is being worn', () => {
  expect(stateText(series, locked, false)).toBe('Reach 1000 times played to light up')
  expect(stateText(series, owned, true)).toBe('Wearing')
})
