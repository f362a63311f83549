/** A playlist or album on its page, with its songs and the viewer's actions. */
import { computed, ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { hideLoading, showLoading, showToast } from '@/runtime/feedback'
import { onPageShow, usePage } from '@/runtime/lifecycle'
import { ApiError } from '@/services/base/apiError'
import { readRefusal } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { mapPlaylist, type Playlist } from '@/services/playlistRecord'
import { playlistService } from '@/services/playlistService'
import type { ClientSong } from '@/services/songMapper'
import { onUserChanged } from '@/utils/authToken'
import { latestOnly } from '@/utils/latestOnly'
import type { QueueLoadConfig } from '../player/playlistLoader'
import { songNumber } from '../player/playQueue'
import { applyPlaylistPatch, getPlaylistPatchRevision } from './playlistPatches'
import { useAction } from '../useAction'
import { useAuth } from '../useAuth'
import { usePagePayload } from '../navigation/usePagePayload'
import { usePlayableList } from '../player/usePlayableList'
import { usePlayer } from '../player/usePlayer'
import { useTimedLeave } from '../navigation/useTimedLeave'
import { OPENED_LIST } from './openPlaylist'
import { toggleCollect } from './usePlaylist'

/**
 * Beyond this age in milliseconds, a page that is shown again loads anew.
 */
const FRESH_FOR = 60_000
const READING_TIME = 1_000
/** The server's message when it refuses to delete an album with songs. It is always in Chinese. */
const HOLDS_SONGS = /专辑里还有歌曲|先把歌曲移出后再删除/

/**
 * The record and the songs load separately but are renewed together. Nothing is requested until
 * open sets the id. After that, events from other screens either patch the record in place or mark
 * everything stale.
 */
export function useListPage(type: Playlist['type']) {
  const isAlbum = type === 'album'
  const { currentUser, isAuthenticated } = useAuth()
  const { isVisible } = usePage()
  const leaveLater = useTimedLeave()

  const id = ref(0)
  const list = shallowRef<Playlist | null>(null)
  const error = shallowRef<unknown>(null)
  // A function rather than a value, because id is still 0 here and open sets it later.
  const config = (): QueueLoadConfig =>
    isAlbum ? { type: 'album', albumId: id.value } : { type: 'playlist', playlistId: id.value }
  const songs = usePlayableList(config)
  /** Deleted, or no longer open to its viewer. */
  const isGone = computed(() => readRefusal(error.value).errorKey === 'NOT_FOUND')
  const isOwner = computed(() => !!list.value && list.value.user_id === currentUser.value?.id)

  // Each load gets its own check from this. A load that was overtaken by a newer one changes
  // nothing, whether it succeeded or failed.
  const begin = latestOnly()
  // Stays 0 until the first renew, which keeps onPageShow from loading before a list is opened.
  let loadedAt = 0
  let isStale = false
  // Set while removeSong tells the others of its change, so that markStale ignores the page's own
  // event. This relies on emit calling its handlers before it returns.
  let isOwnChange = false

  async function loadFacts(): Promise<void> {
    const isLatest = begin()
    // Has to be read before the request. If it is 3 and a change is saved as revision 4 while the
    // answer is on its way, the answer may lack that change, and applyPlaylistPatch adds it.
    const asked = getPlaylistPatchRevision()
    try {
      const known = mapPlaylist(unwrap(await playlistService.getDetail(id.value)))
      if (!isLatest()) return
      if (!known) throw new Error('the list has no id')
      list.value = applyPlaylistPatch(known, asked)
      error.value = null
    } catch (failure) {
      if (!isLatest()) return
      error.value = failure
      // Other failures, such as a lost connection, leave the record and the songs on screen next
      // to the error. isGone is computed from error, so error has to be set first.
      if (!isGone.value) return
      // A private list seems to be gone once its owner has signed out.
      const isHidden = list.value && !isAuthenticated()
      if (isHidden) error.value = new ApiError(translate('errors.login_required'), { status: 401 })
      // Comes after isHidden, which needs to know whether a record was there before.
      list.value = null
      songs.reset()
    }
  }

  /** Loads the list again. The present one stays on screen meanwhile. */
  async function renew(): Promise<void> {
    if (!id.value) return
    isStale = false
    // Taken at the start of the load, so that showing the page again while it runs doesn't count
    // as old.
    loadedAt = Date.now()
    // loadFacts keeps its failure in error instead of rejecting, so a failed record doesn't cut
    // short the wait for the songs.
    await Promise.all([loadFacts(), songs.refresh({ whole: true })])
  }

  // A hidden page only remembers that it is stale and loads when it is shown again. This saves
  // requests for pages further back.
  function markStale() {
    if (isOwnChange) return
    isStale = true
    if (isVisible.value) void renew()
  }
  appEvents.on('playlist-data-changed', (change) => {
    if (!change) markStale()
    else if (change.id === id.value && change.action === 'updated' && list.value) {
      // Without a revision the stored change is applied whatever the record's age.
      // patchPlaylistCache stores it before it emits the event, so it is already there.
      list.value = applyPlaylistPatch(list.value)
    }
  })
  onUserChanged(markStale)
  onPageShow(() => {
    // Failed songs are tried again on the next show, however recent the load was.
    const isOld = isStale || songs.error.value || Date.now() - loadedAt > FRESH_FOR
    if (loadedAt && isOld) void renew()
  })

  const { run: collect, isBusy: isCollecting } = useAction(async () => {
    if (!list.value) return
    const key = isAlbum ? 'album.detail.collected_album' : 'album.detail.collected'
    const is_collected = await toggleCollect(list.value, key)
    // Undefined means that nothing was changed. The list is checked again, as a load may have
    // cleared it during the request. A new object is needed because a shallowRef doesn't notice
    // changes inside its value.
    if (is_collected !== undefined && list.value) list.value = { ...list.value, is_collected }
  }, 'song.share.operation_failed')

  const { run: removeSong } = useAction(
    async (song: ClientSong) => {
      if (!isAlbum) showLoading(translate('playlist.detail.deleting'))
      try {
        // The song leaves the screen only after the server has agreed, so a refusal needs no
        // undoing.
        unwrap(await playlistService.removeSongs(id.value, [songNumber(song)]))
      } finally {
        if (!isAlbum) hideLoading()
      }
      songs.change((items) => items.filter((one) => one.id !== song.id))
      if (list.value) {
        // Keeps the count in step with the songs without another request. A count that is already
        // 0 stays 0.
        list.value = { ...list.value, song_count: Math.max(0, list.value.song_count - 1) }
      }
      showToast(
        translate(isAlbum ? 'album.detail.removed_from_album' : 'playlist.detail.removed'),
        {
          icon: 'success',
        },
      )
      // Other screens reload on this event, while this page has already removed the song itself.
      isOwnChange = true
      appEvents.emit('playlist-data-changed', undefined)
      isOwnChange = false
    },
    isAlbum ? 'song.share.operation_failed' : 'playlist.detail.removal_failed',
  )

  const { run: removeList, isBusy: isRemoving } = useAction(
    async () => {
      if (!list.value) return
      try {
        unwrap(await playlistService.deletePlaylist(id.value))
      } catch (failure) {
        // Only this one refusal gets its own explanation. The others are thrown on to useAction.
        // Returning here also skips the event and the leaving, so the album stays open.
        if (!isAlbum || !HOLDS_SONGS.test(readRefusal(failure).serverMessage)) throw failure
        return showToast(translate('album.detail.there_are_still_songs_in_this'))
      }
      const ownerId = list.value.user_id
      // The id and the owner let other screens find the entry to drop. This page's own handler
      // does nothing on a deletion.
      appEvents.emit('playlist-data-changed', { action: 'deleted', id: id.value, type, ownerId })
      const key = isAlbum
        ? 'album.detail.album_deleted'
        : 'playlist.detail.the_playlist_has_been_deleted'
      showToast(translate(key), { icon: 'success' })
      leaveLater(READING_TIME)
    },
    isAlbum
      ? 'song.comments.delete_failed'
      : 'profile.voice_manager.deletion_failed_please_try_again_later',
  )

  return {
    list,
    songs,
    /** The reason why the list failed to load. The last data stays, unless the list is gone. */
    error,
    isGone,
    isOwner,
    async open(listId: number) {
      id.value = listId
      // shows the data of the tapped row at once
      const known = usePagePayload().get<Playlist>(OPENED_LIST)
      // The payload may belong to a list opened earlier, so its id has to match. renew then
      // replaces it with the full record.
      if (known?.id === listId) list.value = known
      await renew()
    },
    renew,
    playAll() {
      const [first] = songs.items.value
      if (!first) return
      usePlayer().handlePlaySong(first, true, songs.queue())
      playlistService.incrementPlayCount(id.value).catch(() => {}) // only a counter, so a failure doesn't matter
      // Raised without waiting for the server. The next successful load brings the real number.
      if (list.value) list.value = { ...list.value, play_count: list.value.play_count + 1 }
    },
    collect,
    isCollecting,
    removeSong,
    removeList,
    isRemoving,
  }
}
