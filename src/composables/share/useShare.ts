/** What the user is sharing right now: a page that is asked to share itself shares that. */
import { shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import type { SharePayload } from '@/runtime/lifecycle'
import { buildUrl } from '@/runtime/navigation'
import type { Playlist } from '@/services/playlistRecord'
import type { ClientSong } from '@/services/songMapper'
import { songKey } from '../player/playQueue'
import { useInvite } from '../useInvite'

const activeSong = shallowRef<ClientSong>()
const playlist = shallowRef<Playlist>()

const from = 'share'

function getPlaylistPayload(list: Playlist, userId?: number): SharePayload {
  const value1 = list.title
  const value2 = list.user.nickname || translate('search.musician')
  return {
    title:
      list.type === 'album'
        ? translate('discovery.home.album_share_caption', { value1, value2 })
        : translate('discovery.home.playlist_share_caption', { value1 }),
    path: useInvite().generateInvitePath(
      buildUrl(`/pages/${list.type}/detail`, { id: list.id, from }),
      userId,
    ),
    imageUrl: list.cover_url,
  }
}

/** By the user with this id, if it is known. */
function getSharePayload(userId?: number): SharePayload | undefined {
  const { generateInvitePath } = useInvite()
  if (playlist.value) return getPlaylistPayload(playlist.value, userId)
  const song = activeSong.value
  if (!song) return undefined
  return {
    title: song.title,
    path: generateInvitePath(buildUrl('/pages/song/share', { id: songKey(song), from }), userId),
    imageUrl: song.coverUrl,
    desc: translate('discovery.home.songwriting_slogan'),
  }
}

const share = {
  /** While its sheet is open. A private song is nobody else's business. */
  activateShareSong: (song: ClientSong) =>
    void (activeSong.value = song.isPublic === false ? undefined : song),
  deactivateShareSong: () => void (activeSong.value = undefined),
  setSharePlaylist: (list: Playlist) => void (playlist.value = list),
  clearSharePlaylist: () => void (playlist.value = undefined),
  getSharePayload,
  getPlaylistPayload,
}

export const useShare = () => share
