/** The weekly chart: the most loved public songs, a little different every week. */
import { randomFrom } from '../random'
import { texts } from '../texts'
import type { Song } from './types'
import type { World } from './world'

/** Includes most songs of this small world, so that the chart has several pages. */
const CHART_LENGTH = 60

export interface ChartPlace {
  song: Song
  rank: number
  heat: number
}

function heatOf(song: Song, weekOffset: number): number {
  const mood = weekOffset === 0 ? 1 : 0.6 + randomFrom(`${song.id} ${weekOffset}`)()
  return Math.round((song.otherLikes + song.likedBy.size * 40) * mood)
}

/** Past weeks also show songs that have since been deleted or made private. Their likes tell that they were public. */
const wasPublic = ({ otherLikes }: Song) => otherLikes > 0

export function chart(world: World, weekOffset = 0): ChartPlace[] {
  return [...world.songs.values()]
    .filter((song) => (song.isPublic && !song.deletedAt) || (weekOffset > 0 && wasPublic(song)))
    .map((song) => ({ song, heat: heatOf(song, weekOffset) }))
    .toSorted((a, b) => b.heat - a.heat || a.song.id - b.song.id)
    .slice(0, CHART_LENGTH)
    .map(({ song, heat }, index) => ({ song, heat, rank: index + 1 }))
}

const chartNames = {
  golden: texts('Golden chart', '金曲榜', 'Goldene Charts', 'القائمة الذهبية'),
  star: texts('Star chart', '新星榜', 'Star-Charts', 'قائمة النجوم'),
  week_wave: texts('Weekly chart', '本周音粒榜', 'Wochencharts', 'قائمة الأسبوع'),
}
const placeOn = texts('{0} No. {1}', '{0}第 {1} 名', '{0}, Platz {1}', '{0}، المرتبة {1}')

export function rankingOf(world: World, song: Song, weekOffset = 0) {
  const place = chart(world, weekOffset).find((candidate) => candidate.song === song)
  if (!place) return null
  const { rank, heat } = place
  const type = rank <= 3 ? 'golden' : rank <= 10 ? 'star' : 'week_wave'
  const typeName = chartNames[type]
  return { rank, type, typeName, displayText: placeOn.with(typeName, rank), wave_value: heat }
}

/** Songs off the chart also get a standing, with the distance to its last place. */
export function standingOf(world: World, song: Song, weekOffset = 0) {
  const places = chart(world, weekOffset)
  const lowest = places.at(-1)?.heat ?? 0
  const ranking = rankingOf(world, song, weekOffset)
  const wave_value = ranking?.wave_value ?? heatOf(song, weekOffset)
  return {
    ...(ranking ?? {
      rank: null,
      type: 'week_wave',
      typeName: chartNames.week_wave,
      displayText: '',
    }),
    wave_value,
    distance_to_rank: ranking ? 0 : Math.max(1, lowest - wave_value),
    rank_100_wave_value: lowest,
  }
}
