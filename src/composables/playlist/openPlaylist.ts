/** Opens a playlist or album, whose page starts with the data that is already known. */
import { openPage } from '@/services/openPage'
import { type Playlist, playlistUrl } from '@/services/playlistRecord'
import { usePagePayload } from '../navigation/usePagePayload'

export const OPENED_LIST = 'openedPlaylist'

export function openPlaylist(list: Playlist): void {
  usePagePayload().set(OPENED_LIST, list)
  void openPage(playlistUrl(list))
}
