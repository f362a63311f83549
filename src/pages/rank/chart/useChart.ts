/** The chart of a week: its places load at once, their songs page by page. */
import { computed, ref } from 'vue'
import type { PlayOptions } from '@/composables/player/usePlayer'
import { usePagedList } from '@/composables/usePagedList'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSongs } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { asRecord, numberOf, positiveWhole, type ServerRecord } from '@/utils/serverFields'

interface Place {
  songId: number
  rank: number
  trend: 'up' | 'down' | 'same'
  points: number
}
export interface ChartRow extends Place {
  id: string
  song: ClientSong
}

interface Reading {
  week: number
  places: Place[]
  /** Index of the first place whose song hasn't been requested. */
  next: number
}

const LENGTH = 100

/** Removes a place from an older week, as the rest of the app shows this week's place beside a song. */
const withoutPlace = (song: ServerRecord) => ({ ...song, ranking_data: undefined })

/** The reason why a song of the chart can't be played or shared any more. */
export function unavailabilityOf(song: ClientSong): 'deleted' | 'private' | 'other' | undefined {
  const reason = song.isUnavailable ? song.unavailableReason || 'other' : undefined
  if (song.isDeleted || song.status === 0 || reason === 'deleted') return 'deleted'
  if (!song.isPublic || reason === 'private') return 'private'
  return reason === undefined ? undefined : 'other'
}

function readPlaces(list: unknown): Place[] {
  if (!Array.isArray(list)) return []
  return list.map(asRecord).flatMap(({ song_id, rank, trend, wave_value }, index) => {
    const songId = positiveWhole(song_id)
    if (!songId) return []
    const points = Math.max(0, Math.floor(numberOf(wave_value) ?? 0))
    const way = trend === 'up' || trend === 'down' ? trend : 'same'
    return { songId, rank: positiveWhole(rank) || index + 1, trend: way, points }
  })
}

export function useChart() {
  const week = ref(0)
  /** The loaded part of the chart on the screen. Choosing another week replaces it. */
  let reading: Reading = { week: 0, places: [], next: 0 }

  async function loadSongs(places: Place[], rankingWeekOffset: number): Promise<ChartRow[]> {
    const ids = places.map(({ songId }) => songId)
    const options = { includeUnavailablePlaceholders: true, rankingWeekOffset }
    const answer = unwrap(await songService.getBasicInfoBatch(ids, options))
    const told = Array.isArray(answer) ? answer.map(asRecord) : []
    const facts = rankingWeekOffset === 0 ? told : told.map(withoutPlace)
    const songs = new Map(mapSongs(facts).map((song) => [Number(song.id), song]))
    return places.flatMap((place) => {
      const song = songs.get(place.songId)
      return song ? Object.assign({ id: song.id, song }, place) : []
    })
  }

  const list = usePagedList<ChartRow>(async (page, pageSize) => {
    if (page === 1) {
      const own: Reading = (reading = { week: week.value, places: [], next: 0 })
      const query = { limit: LENGTH, offset: 0, week_offset: own.week }
      own.places = readPlaces(unwrap(await songService.getWeekRanking(query)).ranking)
      return loadNext(own, pageSize)
    }
    return loadNext(reading, pageSize)
  })

  /** Skips pages on which the server knows none of the songs any more. */
  async function loadNext(from: Reading, pageSize: number) {
    let rows: ChartRow[] = []
    while (!rows.length && from.next < from.places.length) {
      rows = await loadSongs(from.places.slice(from.next, from.next + pageSize), from.week)
      from.next += pageSize
    }
    return { list: rows, hasMore: from.next < from.places.length }
  }

  const playable = computed(() =>
    list.items.value.map(({ song }) => song).filter((song) => !unavailabilityOf(song)),
  )

  return {
    list,
    week,
    playable,
    /** The queue for the player, which doesn't go on past the loaded songs. */
    queue: (): PlayOptions => ({ source: 'rank', newQueue: playable.value }),
    choose(offset: number): void {
      if (offset === week.value) return
      week.value = offset
      list.reset()
      void list.refresh()
    },
  }
}
