/** The weekly chart: the most loved public songs, a little different every week. */
import { randomFrom } from '../random'
import type { Song } from './types'
import type { World } from './world'

/** Half of this small world: a place on the chart is something to show. */
const CHART_LENGTH = 30

export interface ChartPlace {
  song: Song
  rank: number
  heat: number
}

export function chart(world: World, weekOffset = 0): ChartPlace[] {
  return [...world.songs.values()]
    .filter((song) => song.isPublic && !song.deletedAt)
    .map((song) => {
      const mood = weekOffset === 0 ? 1 : 0.6 + randomFrom(`${song.id} ${weekOffset}`)()
      return { song, heat: Math.round((song.otherLikes + song.likedBy.size * 40) * mood) }
    })
    .toSorted((a, b) => b.heat - a.heat || a.song.id - b.song.id)
    .slice(0, CHART_LENGTH)
    .map(({ song, heat }, index) => ({ song, heat, rank: index + 1 }))
}

export function rankingOf(world: World, song: Song, weekOffset = 0) {
  const place = chart(world, weekOffset).find((candidate) => candidate.song === song)
  if (!place) return null
  const { rank, heat } = place
  const type = rank <= 3 ? 'golden' : rank <= 10 ? 'star' : 'week_wave'
  const typeName = { golden: 'Golden chart', star: 'Star chart', week_wave: 'Weekly chart' }[type]
  return { rank, type, typeName, displayText: `${typeName} No. ${rank}`, wave_value: heat }
}
