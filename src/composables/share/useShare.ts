/** The song or list that the user is sharing. When the phone asks the page what to share, this comes first. */
import { shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import type { SharePayload } from '@/runtime/lifecycle'
import { buildUrl } from '@/runtime/navigation'
import { isSuccess } from '@/services/base/unwrap'
import type { Playlist } from '@/services/playlistRecord'
import type { ClientSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { songNumber } from '../player/playQueue'
import { useInvite } from './useInvite'

/**
 * Shallow, so that the song is stored as the very object passed in. A deep ref would hand back a
 * proxy, and the identity check in `renewSong` would fail for plain objects.
 */
const activeSong = shallowRef<ClientSong>()
const playlist = shallowRef<Playlist>()

/** Renews the song's title and cover before they are sent. */
async function renewSong(song: ClientSong): Promise<void> {
  const id = songNumber(song)
  // Without a usable number there is nothing to ask the server for, and the song is shared as it
  // is.
  if (!id) return
  try {
    const answer = await songService.getSongItemByFields(id, ['title', 'cover_url'])
    // The user may have closed the sheet or chosen another song during the request; a late answer
    // is then dropped.
    if (!isSuccess(answer) || activeSong.value !== song) return
    const { title, cover_url, audio_url, audio_wav_url } = answer.data ?? {}
    // Empty fields in the answer keep the known values, so a partial answer never blanks a title
    // or cover.
    patchSong(song.id, {
      title: title || song.title,
      coverUrl: cover_url || song.coverUrl,
      audioUrl: audio_url || song.audioUrl,
      audioWavUrl: audio_wav_url || song.audioWavUrl,
    })
  } catch (error) {
    // `activateShareSong` doesn't wait for this function, so an error has to end here or it would
    // become an unhandled rejection.
    console.warn('[Share] the song is shared as it was known', error)
  }
}

/** Sets the song to share while its sheet is open. Private songs are left out. */
function activateShareSong(song: ClientSong): void {
  // Only an explicit false excludes a song; an unknown visibility doesn't. A private song also
  // removes the one set before it.
  activeSong.value = song.isPublic === false ? undefined : song
  if (activeSong.value) void renewSong(song)
}

/**
 * `userId` is passed on even when undefined. `generateInvitePath` then counts it as given and adds
 * no inviter, instead of falling back to the person who invited this user.
 */
function getPlaylistPayload(list: Playlist, userId?: number): SharePayload {
  const value1 = list.title
  const value2 = list.user.nickname || translate('search.musician')
  return {
    title:
      list.type === 'album'
        ? translate('discovery.home.album_share_caption', { value1, value2 })
        : translate('discovery.home.playlist_share_caption', { value1 }),
    path: useInvite().generateInvitePath(
      buildUrl(`/pages/${list.type}/detail`, { id: list.id, from: 'share' }),
      userId,
    ),
    imageUrl: list.cover_url,
  }
}

const share = {
  activateShareSong,
  deactivateShareSong: () => void (activeSong.value = undefined),
  getActiveShareSong: () => activeSong.value,
  setSharePlaylist: (list: Playlist) => void (playlist.value = list),
  getSharePlaylist: () => playlist.value,
  // Needed when the list's page is left: `getSharePayload` looks at the list before the song, so a
  // remaining list would be shared instead.
  clearSharePlaylist: () => void (playlist.value = undefined),
  getPlaylistPayload,
}

export const useShare = () => share
