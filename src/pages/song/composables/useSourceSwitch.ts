/** The player's tabs: each list continues where the user left it. */
import { onScopeDispose, watch } from 'vue'
import type { SourceTab } from '@/components/player/sourceTabs'
import { findSongIndex, type PlaySource } from '@/composables/player/playQueue'
import { loadPlaylistPage, type QueueLoadConfig } from '@/composables/player/playlistLoader'
import { mayAct, renewSession } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { useMinorMode } from '@/composables/useMinorMode'
import { defaultPageSize } from '@/composables/usePagedList'
import { usePlayer } from '@/composables/player/usePlayer'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { withoutDeleted } from '@/services/songRecords'
import { latestOnly } from '@/utils/latestOnly'

/**
 * Sources whose lists are kept; the player may report others, which isKept sorts out.
 */
type Source = 'recommend' | 'liked' | 'mine'

const isKept = (source: PlaySource): source is Source =>
  ['recommend', 'liked', 'mine'].includes(source)

export function useSourceSwitch() {
  const player = usePlayer()
  const minorMode = useMinorMode()
  const { currentUser, loadUser } = useAuth()
  // Each begin() makes the checks of earlier switches fail. Calling it once more when the scope
  // ends makes a pending switch stale, so a late answer neither starts a song nor shows a toast.
  const begin = latestOnly()
  onScopeDispose(begin)
  /** The lists as the user left them, kept while the page is open. */
  const lists = new Map<Source, ClientSong[]>()
  // Kept lists belong to one account, so they are dropped as soon as the user's id changes.
  watch(
    () => currentUser.value?.id,
    () => lists.clear(),
  )

  const eventOf = (action: string) => ({
    action,
    page: 'song_detail_page',
    object_type: 'song',
    object_id: player.currentSong.value?.id ?? '',
    current_song_id: player.currentSong.value?.id ?? '',
  })

  // Saves what is left behind: the queue for the three kept sources, and the song with its time
  // for whichever source is playing. Without a current song nothing is saved.
  function keepCurrent(): void {
    const song = player.currentSong.value
    const source = player.playSource.value
    if (!song) return
    if (isKept(source)) {
      const queue = player.queue.value
      const place = findSongIndex(queue, song)
      // The player's own song object replaces the queue's entry: with b playing, [a, b, c] is kept
      // as [a, current b, c]. with() copies, so the player's queue stays as it is. A song outside
      // the queue becomes a list of one.
      lists.set(source, place < 0 ? [song] : queue.with(place, song))
    }
    player.recordSourceState(source, song.id, player.currentTime.value)
  }

  /** Returns undefined if loading fails, after telling the user, or if another tab was chosen meanwhile. */
  async function loadSongs(
    source: Source,
    loadConfig: QueueLoadConfig,
    isLatest: () => boolean,
  ): Promise<ClientSong[] | undefined> {
    try {
      const { list: songs } = await loadPlaylistPage(loadConfig, 1)
      // An outdated answer is dropped before it is tracked.
      if (!isLatest()) return undefined
      logservClient.track('song_detail_source_load_success', {
        ...eventOf('source_data_loaded'),
        source,
        song_count: songs.length,
      })
      return songs
    } catch (error) {
      if (!isLatest()) return undefined
      console.error('[SongDetail] the list did not load', error)
      logservClient.track('song_detail_source_load_error', {
        ...eventOf('source_data_load_failed'),
        source,
        error: (error as Error).message || 'Unknown error',
      })
      if (!renewSession(error)) showToast(translate('song.detail.switching_failed'))
      return undefined
    }
  }

  return async function handleSwitchSource(tab: SourceTab): Promise<void> {
    // Comes before begin(), so a blocked tab doesn't cancel a switch that is still loading.
    if (tab !== 'fm' && minorMode.guard()) return
    const isLatest = begin()
    const source = tab === 'fm' ? 'recommend' : tab
    logservClient.track('song_detail_source_switch', {
      ...eventOf('switch_play_source'),
      from_source: player.playSource.value,
      to_source: tab,
    })
    // Must run before the first await and before handlePlaySong, while the player still holds the
    // song and source being left.
    keepCurrent()
    // Choosing the playing tab changes nothing, but begin() above has already cancelled a pending
    // switch to another one.
    if (player.playSource.value === source) return

    // Only fm goes on without a user; the other tabs try to load one first.
    const user = currentUser.value ?? (tab === 'fm' ? null : await loadUser())
    if (!user && tab !== 'fm') {
      if (isLatest() && mayAct()) showToast(translate('song.detail.switching_failed'))
      return
    }
    const userId = user?.id
    const configs: Record<Source, QueueLoadConfig> = {
      mine: { type: 'user_library', userId },
      liked: { type: 'liked', userId },
      recommend: { type: 'recommend', minorMode: minorMode.isEnabled.value },
    }
    const loadConfig = configs[source]
    const loaded = lists.get(source) ?? (await loadSongs(source, loadConfig, isLatest))
    if (!loaded || !isLatest()) return
    // Filtered on each visit, since songs may have been deleted after the list was kept.
    const songs = withoutDeleted(loaded)
    if (!songs.length) {
      logservClient.track('song_detail_source_empty', { ...eventOf('source_no_songs'), source })
      return showToast(translate('song.detail.no_songs_yet'))
    }
    lists.set(source, songs)

    // If b was left at 42 s and is still listed, it goes on from there. If b is gone, the first
    // song starts at 0.
    const left = player.getSourceState(source)
    const known = songs.find(({ id }) => id === left?.songId)
    // The page number is worked out from the list's length, as a kept list may span several pages:
    // with a page size of 20, 45 songs give page 2, and 15 give page 1.
    player.handlePlaySong(known ?? songs[0]!, true, {
      newQueue: songs,
      source,
      startTime: known ? left!.time : 0,
      loadConfig,
      currentPage: Math.max(1, Math.floor(songs.length / defaultPageSize)),
      currentPageSize: defaultPageSize,
    })
  }
}
