/** More data about the current song: its cover's colour and its place in a chart. */
import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { songKey } from '@/composables/player/playQueue'
import type { RgbText } from '@/render/playerGround'
import { onceDrawn } from '@/runtime/measure'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapRankingData, type SongRankingData } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { latestOnly } from '@/utils/latestOnly'
import { keepTrying } from '@/utils/keepTrying'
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
  const load = keepTrying('[Player] the ranking', async (id: string) => {
    const isLatest = begin()
    ranking.value = undefined
    if (!id) return
    const found = mapRankingData(unwrap(await songService.getSongRanking(id)))
    if (isLatest()) ranking.value = found
  })
  watch(() => songKey(song()), load, { immediate: true })
  return ranking
}

export function useCoverColor(song: () => ClientSong | undefined) {
  const color = ref<RgbText>(DEFAULT_COVER_COLOR)
  const begin = latestOnly()

  const load = keepTrying('[Player] the cover’s colour', async (url?: string) => {
    const isLatest = begin()
    const { coverColor, backendId } = song() ?? {}
    if (!url) return
    let text = coverColor
    try {
      if (!text && backendId) text = unwrap(await songService.getCoverColor(backendId))?.cover_color
    } finally {
      if (isLatest()) color.value = readCoverColor(text || DEFAULT_COVER_COLOR) ?? color.value
    }
  })
  watch(() => song()?.coverUrl, load, { immediate: true })
  return color
}
