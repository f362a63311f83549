/** What the server tells of the song in sight beside its record: its cover's colour and its place in a chart. */
import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { songKey } from '@/composables/player/playQueue'
import type { RgbText } from '@/render/playerGround'
import { isSuccess } from '@/services/base/unwrap'
import { type ClientSong, mapRankingData, type SongRankingData } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { latestOnly } from '@/utils/latestOnly'
import { DEFAULT_COVER_COLOR, readCoverColor } from './coverColor'

/** ms */
const SETTLED_AFTER = 160

/** The song once it has been there for a moment, so that no frame has to take all that is told of it. */
export function useSettledSong(song: () => ClientSong | undefined) {
  const settled = shallowRef<ClientSong>()
  let timer: ReturnType<typeof setTimeout> | undefined
  watch(
    () => songKey(song()),
    () => {
      clearTimeout(timer)
      settled.value = undefined
      timer = setTimeout(() => (settled.value = song()), SETTLED_AFTER)
    },
  )
  onScopeDispose(() => clearTimeout(timer))
  return settled
}

/** As the chart has it now; the song's own record may be older. */
export function useSongRanking(song: () => ClientSong | undefined) {
  const ranking = ref<SongRankingData>()
  const begin = latestOnly()
  watch(
    () => songKey(song()),
    async (id) => {
      const isLatest = begin()
      ranking.value = undefined
      if (!id) return
      try {
        const answer = await songService.getSongRanking(id)
        if (isLatest() && isSuccess(answer)) ranking.value = mapRankingData(answer.data)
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
