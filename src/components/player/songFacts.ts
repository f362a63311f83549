/** More data about the current song: its cover's colour and its place in a chart. */
import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { songKey } from '@/composables/player/playQueue'
import type { RgbText } from '@/render/playerGround'
import { onceDrawn } from '@/runtime/measure'
import { isSuccess } from '@/services/base/unwrap'
import { type ClientSong, mapRankingData, type SongRankingData } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { latestOnly } from '@/utils/latestOnly'
import { DEFAULT_COVER_COLOR, readCoverColor } from './coverColor'

/** Time in ms after which a song has settled, i.e. the user isn't just swiping past it. */
const SETTLED_AFTER = 280

/**
 * Spreads the work for a new song: it plays and appears first, then its lyrics are requested, and once it
 * has settled, everything else.
 */
export function useSongSteps(song: () => ClientSong | undefined) {
  const seenSong = shallowRef<ClientSong>()
  const settledSong = shallowRef<ClientSong>()
  let dropFrame = () => {}
  let timer: ReturnType<typeof setTimeout> | undefined
  function stop() {
    dropFrame()
    clearTimeout(timer)
  }
  watch(
    () => songKey(song()),
    () => {
      stop()
      seenSong.value = settledSong.value = undefined
      dropFrame = onceDrawn(() => (seenSong.value = song()))
      timer = setTimeout(() => (settledSong.value = song()), SETTLED_AFTER)
    },
  )
  onScopeDispose(stop)
  return { seenSong, settledSong }
}

/** The song's current place in the chart. The place in the song's record may be older. */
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
