/** The user's songs, and a preview of the part for the film. */
import { computed, shallowRef } from 'vue'
import { useAudioPreview } from '@/composables/player/useAudioPreview'
import { useAuth } from '@/composables/useAuth'
import { usePagedList } from '@/composables/usePagedList'
import { onPageHide } from '@/runtime/lifecycle'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSongs } from '@/services/songMapper'
import { songService } from '@/services/songService'
import type { VideoProject } from '@/services/videoAgentRecords'
import { manifestFileOfType, parseDurationMs, type SongClip } from '@/utils/songClips'
import type { DirectorState } from './directorState'

/**
 * Pages through the songs of the signed-in user. The caller drives it through findSongs, which
 * decides between a new search and the next page.
 */
export function useUserSongs() {
  let search = ''
  const list = usePagedList<ClientSong>(async (page, page_size) => {
    // Read at each load, not once at setup, so a change of user counts from the next page on.
    // Without a user the page is empty and no request is sent.
    const user_id = useAuth().currentUser.value?.id
    if (!user_id) return []
    const query = { user_id, search, page, page_size, shuffle: 0 }
    return mapSongs(unwrap(await songService.getList(query)).list)
  })

  return {
    songs: list.items,
    songsLoading: list.isLoading,
    songsHasMore: computed(() => !list.isEnd.value),
    /** Rejects when loading fails. The list then keeps its songs. */
    async findSongs(keyword = search, more = false): Promise<void> {
      if (!more) search = keyword // more songs are those of the last search, whatever was typed since
      await (more ? list.loadMore() : list.refresh())
      // The list keeps a failure in its error field, so it is thrown here for callers that await
      // the search.
      if (list.error.value) throw list.error.value
    },
  }
}

/**
 * Starts a preview's key. The closing colon ends the id: without it, a film with song 1 would also
 * match the key song:12:0:0 in the startsWith test below.
 */
const soundKey = ({ audio_selection, source_song_id }: Partial<VideoProject> = {}) =>
  `${audio_selection?.asset_id || `song:${source_song_id}`}:`

export function useFilmSound({ project }: DirectorState) {
  const selectedSong = shallowRef<ClientSong | null>(null)
  const preview = useAudioPreview()
  onPageHide(preview.stop)

  // Takes milliseconds and hands seconds to the player, so 1500 becomes 1.5.
  const play = (key: string, src: string, start = 0, end = 0) =>
    preview.toggle({
      key,
      src,
      startTime: start / 1000,
      endTime: end / 1000,
      showErrorToast: true,
    })

  /** Plays the given song, or else the music that the film already uses. */
  function previewMusic(song?: ClientSong | null, clip?: SongClip | null): void {
    const open = project.value ?? undefined
    const { url, duration_sec } = manifestFileOfType(open?.audio_asset, 'audio')
    const src = song ? song.audioUrl : url || selectedSong.value?.audioUrl
    // The clip's start wins. A given song otherwise starts at 0, the film's own music at its saved
    // start.
    const start = clip?.start ?? (song ? 0 : (open?.audio_start_ms ?? 0))
    const whole = parseDurationMs(song ? song.duration : duration_sec)
    // The same order for the end: a given song of 180000 ms without a clip ends at 180000, and the
    // film's music at audio_end_ms or, without one, at its full length.
    const end = clip?.end ?? (song ? whole : (open?.audio_end_ms ?? whole))
    const key = song ? `song:${song.id}:` : soundKey(open)
    // The range is part of the key, so another part of the same song counts as a different sound
    // when toggled.
    play(`${key}${start}:${end}`, src || '', start, end)
  }

  return {
    selectedSong,
    previewMusic,
    musicPreviewPlaying: computed(
      () =>
        preview.isPlaying.value &&
        preview.activeKey.value.startsWith(soundKey(project.value ?? undefined)),
    ),
    musicPreviewTime: preview.currentTime,
    playAudio: (url: string) => play(url, url),
    stopAudio: preview.stop,
  }
}
