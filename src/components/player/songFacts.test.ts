/*
 * Checks how raw chart data is read. A rank may be a number or a string, but 0, 2.5 and 101 are
 * not accepted; the data then still counts if it has a wave value such as 12, but not with 0.
 */
import { expect, it } from 'vitest'
import { readRanking } from './songFacts'

it.each([
  [
    { rank: 7, type: 'week_wave' },
    { rank: 7, displayText: 'No. 7 on this week’s QOVA Chart' },
  ],
  [
    { rank: '3', type: 'new', displayText: 'Third' },
    { rank: 3, displayText: 'Third' },
  ],
  [
    { rank: 3, type: 'new', displayText: 'No. undefined' },
    { rank: 3, displayText: '' },
  ],
  [
    { rank: 101, wave_value: 12 },
    { type: 'week_wave', displayText: '', wave_value: 12 },
  ],
  [{ rank: 2.5, wave_value: 0 }, undefined],
  [{ rank: 0 }, undefined],
])('%o', (data, ranking) => {
  // Compares only the fields that a case names; others may be present.
  if (ranking) expect(readRanking(data)).toMatchObject(ranking)
  else expect(readRanking(data)).toBeUndefined()
})
