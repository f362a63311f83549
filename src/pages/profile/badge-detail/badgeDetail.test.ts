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
])('asked for level %s it shows the nearest that there is', (wanted, known, code) =>
  expect(chooseLevel(known, wanted)?.code).toBe(code),
)

describe('the way to a level', () => {
  it('leads from an owned one to the next that is locked', () => {
    expect(progressOf(series, levels, owned)).toMatchObject({ level: locked, share: 0.15 })
    expect(progressOf(series, levels, claimable)).toMatchObject({ value: 150, share: 1 })
  })

  it('is shown only where something is counted', () => {
    expect(progressOf({ ...series, acquisition_type: 'task' }, levels, locked)).toBeUndefined()
    expect(progressOf(series, [owned], owned)).toBeUndefined()
  })
})

it.each([
  ['累计播放 1000 次即可点亮', ''],
  ['累计播放即可点亮', '累计播放即可点亮'],
  ['For 1000 evenings', 'For 1000 evenings'],
])('a description “%s” of what the state says already is shown as “%s”', (description, shown) =>
  expect(explanationOf({ ...series, description }, locked)).toBe(shown),
)

it('says what is still to do in the unit of the series', () => {
  expect(stateText(series, locked, false)).toBe('Reach 1000 times played to light up')
  expect(stateText(series, owned, true)).toBe('Wearing')
})
