/** Loads a shared song and plays it alone. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import type { PlayTrackingOptions } from '@/composables/player/playTracking'
import { usePlayer } from '@/composables/player/usePlayer'
import { failureText } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { latestOnly } from '@/utils/latestOnly'

export interface SharedSongOptions {
  initialSongId: () => string
  /** True if the song was opened from a picture post, for which the server has an endpoint of its own. */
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
  // An answer that arrives after the page was left must not interrupt the user's next song.
  onScopeDispose(begin)
  const isLoaded = ref(false)
  /** The reason for a failure; empty while there is none. */
  const failure = ref('')
  /** The id of the song that is loaded or loading. */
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
      requestedId = '' // allows another try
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
    /** Undefined until the shared song has loaded. Then the player's song, which may be another one by now. */
    song: computed(() => (isLoaded.value ? player.currentSong.value : undefined)),
    failure,
    loadSong,
  }
}
