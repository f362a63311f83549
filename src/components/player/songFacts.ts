/** What the server tells of the song in sight beside its record: its cover's colour and its place in a chart. */
import { ref, watch } from 'vue'
import { songKey } from '@/composables/player/playQueue'
import { translate } from '@/locales/translate'
import type { RgbText } from '@/render/playerGround'
import { isSuccess } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import type { ServerRecord } from '@/utils/serverFields'
import { latestOnly } from '@/utils/latestOnly'
import { DEFAULT_COVER_COLOR, readCoverColor } from './coverColor'

export interface SongChartRanking {
  /** "golden", "new", "star", "week_wave" */
  type: string
  typeName: string
  /** 1 to 100. */
  rank?: number
  displayText: string
  wave_value?: unknown
}

/** Undefined for a song that no chart knows. */
export function readRanking(data: ServerRecord = {}): SongChartRanking | undefined {
  const { wave_value } = data
  const type = data.type || 'week_wave'
  const typeName = data.typeName || ''
  const rank = Number(data.rank)
  if (!Number.isInteger(rank) || rank < 1 || rank > 100) {
    return Number(wave_value) ? { type, typeName, displayText: '', wave_value } : undefined
  }
  const text = String(data.displayText ?? '')
  const displayText =
    data.type === 'week_wave'
      ? translate('profile.home.weekly_rank', { value1: rank })
      : /null|undefined/.test(text)
        ? ''
        : text
  return { type, typeName, rank, displayText, wave_value }
}

export function useSongRanking(song: () => ClientSong | undefined) {
  const ranking = ref<SongChartRanking>()
  const begin = latestOnly()
  watch(
    () => songKey(song()),
    async (id) => {
      const isLatest = begin()
      ranking.value = undefined
      if (!id) return
      try {
        const answer = await songService.getSongRanking(id)
        if (isLatest() && isSuccess(answer)) ranking.value = readRanking(answer.data)
      } catch (error) {
        console.warn('[Player] the ranking did not load', error)
      }
    },
    { immediate: true },
  )
  return ranking
}

export function useCoverColor(song: () => ClientSong | undefined) {
  const color = ref<RgbText>(DEFAULT_COVER_COLOR)
  const begin = latestOnly()

  async function fetchColor(id: number): Promise<string | undefined> {
    try {
      const answer = await songService.getCoverColor(id)
      return isSuccess(answer) ? answer.data?.cover_color : undefined
    } catch (error) {
      console.warn('[Player] the cover colour did not load', error)
      return undefined
    }
  }

  watch(
    () => song()?.coverUrl,
    async (url) => {
      const isLatest = begin()
      const { coverColor, backendId } = song() ?? {}
      if (!url) return
      const text = coverColor || (backendId && (await fetchColor(backendId))) || DEFAULT_COVER_COLOR
      if (isLatest()) color.value = readCoverColor(text) ?? color.value
    },
    { immediate: true },
  )
  return color
}
