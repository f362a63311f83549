/** What screens ask the server about playlists and albums. */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { authService } from '@/services/authService'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import { openPage } from '@/services/openPage'
import { mapPlaylist, type Playlist } from '@/services/playlistRecord'
import { playlistService } from '@/services/playlistService'
import type { Id } from '@/utils/serverFields'

const OWN_LIST = 1001

export interface PlaylistQuery {
  type?: 'created' | 'collected' | 'all'
  /** Both kinds without it. */
  playlistType?: Playlist['type']
  page: number
  pageSize: number
}

/** Rejects with the reason, so that a list can say it and try again. */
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

/** Whether the list is among the user's now. Rejects when the server refuses. */
export async function toggleCollect(id: Id): Promise<boolean | undefined> {
  if (!authService.isAuthenticated()) return void openPage('/pages/auth/login')
  const answer = await playlistService.toggleCollect(id)
  if (!isSuccess(answer) && answer.status === OWN_LIST) {
    const standard = translate('ui.playlist.you_cannot_save_your_own_playlist')
    return void showToast(answer.msg || standard)
  }
  const isCollected = Boolean(unwrap(answer).is_collected)
  const key = isCollected ? 'ui.playlist.collection_successful' : 'album.detail.favorites_canceled'
  showToast(translate(key), { icon: 'success' })
  return isCollected
}
