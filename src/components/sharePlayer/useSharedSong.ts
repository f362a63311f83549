/** The song that somebody shared: loaded, and played as a queue of its own. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import type { PlayTrackingOptions } from '@/composables/player/playTracking'
import { usePlayer } from '@/composables/usePlayer'
import { failureText } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { latestOnly } from '@/utils/latestOnly'

export interface SharedSongOptions {
  initialSongId: () => string
  /** The link of a chat note opens songs that are not public. */
  isNote: () => boolean
  startsFromClimax: () => boolean
  tracking: PlayTrackingOptions
  onStart(songId: string): void
  onSuccess(song: ClientSong): void
  onError(songId: string, error: string): void
}

export function useSharedSong(options: SharedSongOptions) {
  const player = usePlayer()
  const begin = latestOnly()
  // What comes after the page was left must not play over what its user has chosen since.
  onScopeDispose(begin)
  const isLoaded = ref(false)
  /** Why there is no song; empty while it may still come. */
  const failure = ref('')
  /** As text: the one that is there or on its way. */
  let requestedId = ''

  async function loadSong(songId: string): Promise<ClientSong | null> {
    const isLatest = begin()
    requestedId = songId
    isLoaded.value = false
    failure.value = ''
    options.onStart(songId)
    try {
      const ask = options.isNote() ? songService.getNotePlayback : songService.getDetail
      const song = mapSong(unwrap(await ask(songId)))
      if (!isLatest()) return null
      const startTime = options.startsFromClimax() ? (song.climaxSegments?.[0]?.start ?? 0) : 0
      player.handlePlaySong(song, true, {
        startTime: Math.max(0, startTime),
        source: 'recommend',
        queuePolicy: 'standalone',
        playbackTracking: options.tracking,
      })
      isLoaded.value = true
      options.onSuccess(song)
      return song
    } catch (error) {
      if (!isLatest()) return null
      console.warn('[SharePlayer] the song did not load', error)
      requestedId = '' // it may be asked for again
      failure.value = failureText(error, 'song.share.failed_load_songs')
      options.onError(songId, failure.value)
      return null
    }
  }

  watch(
    options.initialSongId,
    (id) => {
      if (id && id !== requestedId) void loadSong(id)
    },
    { immediate: true },
  )

  return {
    /** Whatever plays since: but never another song in the place of the one that was shared. */
    song: computed(() => (isLoaded.value ? player.currentSong.value : undefined)),
    failure,
    loadSong,
  }
}
