/*
 * Checks the wording of a shared song's title and the state chosen for its chart data, using the
 * real translations and song mapper.
 */
import { expect, it } from 'vitest'
import { mapSong } from '@/services/songMapper'
import { buildChartRankShareText, buildSongShareTitle } from './shareTexts'

const standing = { waveValue: 0, distanceToTop100: null, rank100WaveValue: 0 }

it('shortens long names without splitting emoji, and adds the place in the chart', () => {
  const title = '🎵'.repeat(17)
  const song = mapSong({ id: 7, title, user: { id: 2, nickname: 'A name of many letters' } })
  // The name is cut after ten characters, the last being a space. Seventeen notes become sixteen
  // and an ellipsis.
  expect(buildSongShareTitle(song, { ...standing, rank: 3 })).toBe(
    `Musician A name of … released “${'🎵'.repeat(16)}…”｜No. 3 on this week’s QOVA Chart`,
  )
  expect(buildSongShareTitle(song)).not.toContain('No.')
})

// The rows straddle the limit: 100 still counts as ranked, 101 doesn't.
it.each([
  { told: { rank: 100 }, state: 'ranked' },
  { told: { rank: 101, distanceToTop100: 5 }, state: 'distance_available' },
  { told: { rank: null, waveValue: 8 }, state: 'wave_only' },
  { told: { rank: null }, state: 'no_ranking_data' },
])('gives the chart data $told the state "$state"', ({ told, state }) => {
  expect(buildChartRankShareText({ ...standing, ...told }).state).toBe(state)
})
