/** Requests about playlists and albums that several screens make. */
import { mayAct } from '@/composables/renewSession'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { hideLoading, showLoading, showToast } from '@/runtime/feedback'
import { authService } from '@/services/authService'
import { ApiError } from '@/services/base/apiError'
import { failureText } from '@/services/base/refusal'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { mapPlaylist, type Playlist } from '@/services/playlistRecord'
import { playlistService } from '@/services/playlistService'
import { mapSongs } from '@/services/songMapper'
import type { Id } from '@/utils/serverFields'
import { songNumber } from '../player/playQueue'
import { tellFailure } from '../useAction'

const OWN_LIST = 1001
const WHOLE_ALBUM = 500

export interface PlaylistQuery {
  type?: 'created' | 'collected' | 'all'
  /** Both kinds if missing. */
  playlistType?: Playlist['type']
  page: number
  pageSize: number
}

/** Rejects if the request fails, so that the caller's list can show the reason and try again. */
export async function fetchUserPlaylists(
  userId: Id,
  { type = 'created', playlistType, page, pageSize }: PlaylistQuery,
): Promise<{ list: Playlist[]; hasMore: boolean }> {
  const answer = unwrap(
    await playlistService.getUserPlaylists({
      user_id: userId,
      type,
      playlistType,
      page,
      page_size: pageSize,
      _t: Date.now(),
    }),
  )
  const found: unknown[] = Array.isArray(answer.list) ? answer.list : []
  return {
    list: found.flatMap((record) => mapPlaylist(record) ?? []),
    hasMore: found.length >= pageSize,
  }
}

/**
 * Adds a list to the user's collection or removes it. Returns whether it is there now, or undefined if
 * nothing was changed. Rejects if the server refuses.
 */
export async function toggleCollect(
  { id, is_collected }: Pick<Playlist, 'id' | 'is_collected'>,
  collectedKey: PlainMessageKey = 'ui.playlist.collection_successful',
): Promise<boolean | undefined> {
  if (!mayAct(() => collectOnce(id, collectedKey))) return
  const wanted = !is_collected
  let isCollected: boolean
  try {
    const answer = await surely(
      `collect ${id} ${wanted}`,
      () => playlistService.toggleCollect(id),
      async () => {
        const list = mapPlaylist(unwrap(await playlistService.getDetail(id)))
        return list?.is_collected === wanted ? list : undefined
      },
    )
    isCollected = Boolean(answer.is_collected)
  } catch (error) {
    if (!(error instanceof ApiError) || error.status !== OWN_LIST) throw error
    return void showToast(failureText(error, 'ui.playlist.you_cannot_save_your_own_playlist'))
  }
  const key = isCollected ? collectedKey : 'album.detail.favorites_canceled'
  showToast(translate(key), { icon: 'success' })
  return isCollected
}

/** Adds a list to the collection of a guest who has signed in for that. */
async function collectOnce(id: Id, collectedKey: PlainMessageKey): Promise<void> {
  try {
    const list = mapPlaylist(unwrap(await playlistService.getDetail(id)))
    if (list && !list.is_collected) await toggleCollect(list, collectedKey)
    appEvents.emit('playlist-data-changed', undefined)
  } catch (error) {
    tellFailure(error, 'song.share.operation_failed')
  }
}

/** Texts for adding songs to a list. */
export function getPlaylistActionCopy(listType: Playlist['type'] = 'playlist', songCount = 1) {
  if (listType !== 'album') {
    return {
      loading: translate('ui.playlist_action_copy.collecting'),
      success: translate('ui.playlist_action_copy.has_been_added_to_the_playlist'),
      failureKey: 'ui.playlist_action_copy.collection_failed',
    } as const
  }
  return {
    loading: translate('ui.playlist_action_copy.including'),
    success: translate(
      songCount > 1
        ? 'ui.playlist_action_copy.has_been_included_in_the_album'
        : 'ui.playlist_action_copy.already_included_in_the_album',
    ),
    failureKey: 'ui.playlist_action_copy.inclusion_failed',
  } as const
}

/** Adds songs to a list, and shows the progress. Returns false if that failed. */
export async function addSongsToPlaylist(
  id: Id,
  songIds: Id[],
  listType: Playlist['type'] = 'playlist',
): Promise<boolean> {
  if (!authService.isAuthenticated()) return false
  const { loading, success, failureKey } = getPlaylistActionCopy(listType, songIds.length)
  showLoading(loading)
  try {
    unwrap(await playlistService.addSongs(id, songIds.map(Number)))
    showToast(success, { icon: 'success' })
    return true
  } catch (error) {
    tellFailure(error, failureKey)
    return false
  } finally {
    hideLoading()
  }
}

/** Moves songs from one album to another. Rejects if the server refuses. */
export const moveSongs = (from: Id, to: Id, songIds: number[]): Promise<unknown> =>
  surely(
    `move ${songIds} to ${to}`,
    () => playlistService.moveSongsToAlbum(from, to, songIds),
    async () => {
      const { list } = unwrap(await playlistService.getSongs(to, { page_size: WHOLE_ALBUM }))
      const there = new Set(mapSongs(list).map(songNumber))
      return songIds.every((id) => there.has(id)) ? {} : undefined
    },
  )
