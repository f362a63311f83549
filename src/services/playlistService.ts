/** Playlists and albums on the server. An album is a playlist of type "album". */
import type { Id, ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

type Params = Record<string, unknown>

const PLAYLISTS = '/serv/api/v1/playlists'

/**
 * The id is encoded so that a slash or question mark in it can't change the path. The part goes in
 * as it is, which lets "songs/reorder" keep its slash. Without a part, `&&` yields an empty string
 * and the path ends with the id.
 */
const playlistPath = (id: Id, part = '') =>
  `${PLAYLISTS}/${encodeURIComponent(id)}${part && `/${part}`}`

export const playlistService = {
  getUserPlaylists: (params: Params = {}) =>
    apiClient.get<ServerRecord>('/serv/api/v1/user/playlists', params),
  // Posts to the collection itself, as there is no id yet. The fields go out as given.
  createPlaylist: (fields: Params) => apiClient.post<ServerRecord>(PLAYLISTS, fields),
  getDetail: (id: Id) => apiClient.get<ServerRecord>(playlistPath(id)),
  updatePlaylist: (id: Id, fields: Params) => apiClient.put<ServerRecord>(playlistPath(id), fields),
  deletePlaylist: (id: Id) => apiClient.delete<ServerRecord>(playlistPath(id)),
  toggleCollect: (id: Id) => apiClient.post<ServerRecord>(playlistPath(id, 'collect')),
  incrementPlayCount: (id: Id) => apiClient.post<ServerRecord>(playlistPath(id, 'play')),

  getSongs: (id: Id, params: Params = {}) =>
    apiClient.get<ServerRecord>(playlistPath(id, 'songs'), params),
  // Shares its path with `getSongs` and `removeSongs`; only the HTTP method tells the three apart.
  addSongs: (id: Id, songIds: Id[]) =>
    apiClient.post<ServerRecord>(
      playlistPath(id, 'songs'),
      { song_ids: songIds },
      { repeatable: true },
    ),
  removeSongs: (id: Id, songIds: Id[]) =>
    apiClient.delete<ServerRecord>(playlistPath(id, 'songs'), { song_ids: songIds }),
  /** Expects the ids of the songs before and after the song's new position, if any. */
  reorderSong: (id: Id, songId: Id, previousId?: Id | null, nextId?: Id | null) =>
    apiClient.post<ServerRecord>(
      playlistPath(id, 'songs/reorder'),
      { song_id: songId, prev_song_id: previousId, next_song_id: nextId },
      { repeatable: true },
    ),
  // The list in the path is the one that the songs leave. The album that receives them is named in
  // the body.
  moveSongsToAlbum: (id: Id, targetAlbumId: Id, songIds: Id[]) =>
    apiClient.post<ServerRecord>(playlistPath(id, 'songs/move'), {
      target_album_id: targetAlbumId,
      song_ids: songIds,
    }),
}
