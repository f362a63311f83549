/** The lyrics of the song that a player shows. */
import { computed, onScopeDispose, readonly, ref, watch } from 'vue'
import { onReachable } from '@/runtime/network'
import type { ClientSong } from '@/services/songMapper'
import { getLyricDisplayLines } from '@/utils/lrc'
import { useConfig } from '../useConfig'
import { type LyricsOptions, onLyricsUpdated, useLyricsLoader } from './lyricsLoader'
import { songNumber } from './playQueue'

interface ShownLyrics {
  /** 0 for none. */
  songId: number
  /**
   * May also be plain text without times, namely the song's own lyrics after a failed load.
   */
  rawLrc: string
  hasSrt: boolean
  isPureMusic: boolean
}

const nothing: ShownLyrics = { songId: 0, rawLrc: '', hasSrt: false, isPureMusic: false }

/** @param options `scope`: "public" for the lyrics that everybody sees */
export function useSongLyrics(song: () => ClientSong | undefined, options: LyricsOptions = {}) {
  const { getConfigValue } = useConfig()
  const { load, cancelPending } = useLyricsLoader()
  const shown = ref(nothing)
  const songId = computed(() => songNumber(song()))
  const isLoading = ref(false)
  let hasFailed = false

  async function loadLyrics(id: number): Promise<void> {
    hasFailed = false
    isLoading.value = true
    // Clears the text only when the song changes. A reload of the same song keeps the old lyrics
    // on screen until the new ones arrive.
    if (shown.value.songId !== id) shown.value = nothing
    try {
      const payload = await load(id, options)
      // Leaves the loading flag alone, so a superseded load that returns nothing can't end the
      // loading state of a newer one.
      if (!payload) return
      isLoading.value = false
      shown.value = {
        songId: id,
        rawLrc: payload.lrcLyrics,
        hasSrt: payload.hasSrt,
        isPureMusic: !payload.hasLyrics,
      }
    } catch (error) {
      hasFailed = true
      isLoading.value = false
      console.warn('[Player] the lyrics did not load', error)
      const known = getConfigValue('lyrics_editor_enabled', false) ? '' : song()?.lyrics
      // Stores the id despite the failure, so a retry counts as a reload and this text stays
      // visible meanwhile.
      shown.value = { ...nothing, songId: id, rawLrc: known ?? '' }
    }
  }

  watch(
    songId,
    (id) => {
      if (id) return void loadLyrics(id)
      // Without a song no new load follows that would reset the state, so the pending one is
      // dropped and the flag cleared here.
      cancelPending()
      isLoading.value = false
      shown.value = nothing
    },
    { immediate: true },
  )
  onLyricsUpdated((update) => {
    // The first check matters when no song is shown: Number('') is 0 and would equal the missing
    // song's id.
    if (songId.value && Number(update.songId) === songId.value) void loadLyrics(songId.value)
  })
  /** Loads the lyrics again if they have failed to load. */
  function retry(): void {
    if (hasFailed && songId.value) void loadLyrics(songId.value)
  }
  // Harmless after a success, as retry loads only if the last attempt has failed.
  onReachable(retry)
  onScopeDispose(cancelPending)

  return {
    lyrics: readonly(shown),
    isLoading: readonly(isLoading),
    retry,
    displayLines: computed(() => getLyricDisplayLines(shown.value.rawLrc)),
  }
}
