/*
 * Checks the short texts about a song's place on the chart, its honour and what tells it apart
 * from works with the same title. Raw records go through mapRankingData first, so the expected
 * texts cover that mapping together with the text functions.
 */
import { expect, it } from 'vitest'
import { type ClientSong, mapRankingData } from '@/services/songMapper'
import { formatMoment } from '@/utils/time'
import { chartText, standingText, useDifferences } from './workFacts'

// Places up to 10 are named. Rank 15 shows just its waves, or the chart's name if it has none.
it.each([
  [{ rank: 3, wave_value: 12_345 }, 'QOVA Chart · No. 3 · ♪ 1.2w Waves'],
  [{ rank: 3 }, 'QOVA Chart · No. 3'],
  [{ rank: 15, wave_value: 800 }, '♪ 800 Waves'],
  [{ rank: 15 }, 'QOVA Chart'],
  [{ rank: 101 }, ''],
  [{ rank: null, type: 'week_wave' }, 'QOVA Chart'],
])('describes the ranking %j as "%s", but not for a private song', (record, text) => {
  const ranking = mapRankingData(record)
  expect(chartText(ranking, true)).toBe(text)
  expect(chartText(ranking, false)).toBe('')
})

it.each([
  [{ type: 'golden', displayText: 'Golden chart' }, 'Golden chart'],
  [{ type: 'golden', displayText: 'No. null' }, ''],
  [{ type: 'week_wave', displayText: 'No. 4', rank: 4 }, ''],
])('reads the honour of %j as "%s"', (record, text) => {
  // The function has no check of its own for a text such as "No. null", so that row depends on the
  // mapping.
  expect(standingText(mapRankingData(record))).toBe(text)
})

it('tells works of one title apart by what they don’t share', () => {
  const work = (generationVersion: number, tag: string, createdAt: string) =>
    ({ title: 'Salt', generationVersion, recommendTags: ['folk', tag], createdAt }) as ClientSong
  const time = '2026-03-01 12:00:00'
  const later = '2026-03-02 12:00:00'
  const other = { ...work(1, 'piano', time), title: 'Tin' }
  const all = [work(1, 'piano', time), work(2, 'piano', time), work(1, 'piano', later), other]
  // The first and third work share the kind "#1 · folk · piano", so their times replace the tags.
  // The second differs by its version, and "Tin" has no namesake.
  expect(all.map(useDifferences(() => all))).toEqual([
    `#1 · ${formatMoment(time)}`,
    '#2 · folk · piano',
    `#1 · ${formatMoment(later)}`,
    '',
  ])
})
