/** Likes from the player's heart, a double tap and the phone's notification. */
import { songNumber } from '@/composables/player/playQueue'
import { mayAct } from '@/composables/renewSession'
import { useMinorMode } from '@/composables/useMinorMode'
import { useSocialState } from '@/composables/social/useSocialState'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'

/** Sends guests to the login and likes the song after it. Tells users in teen mode that they can't like songs. */
export function mayLike(songId: number): boolean {
  if (useMinorMode().guard()) return false
  const { isLiked, pressHeart } = useSocialState()
  return mayAct(() => isLiked(songId) || pressHeart(songId))
}

export function useSongLike() {
  const { isLiked, pressHeart } = useSocialState()

  async function toggleSongLike(songId: number): Promise<void> {
    if (!songId || !mayLike(songId)) return
    const result = await pressHeart(songId)
    if (result?.likes_count === undefined) return
    logservClient.track('player_toggle_like', {
      action: 'toggle_song_like',
      page: 'player_page',
      object_type: 'song',
      object_id: songId,
      song_id: songId,
      is_liked: result.liked,
    })
  }

  return {
    toggleSongLike,
    /** Likes the song, and never takes a like back. */
    like(song?: ClientSong): void {
      const songId = songNumber(song)
      if (!isLiked(songId)) void toggleSongLike(songId)
    },
  }
}
