/** The player's like: from its heart, a double tap and the phone's notification. */
import { songNumber } from '@/composables/player/playQueue'
import { useLogserv } from '@/composables/useLogserv'
import { useMinorMode } from '@/composables/useMinorMode'
import { useSocialState } from '@/composables/useSocialState'
import { navigateTo } from '@/runtime/navigation'
import { authService } from '@/services/authService'
import type { ClientSong } from '@/services/songMapper'

export function useSongLike() {
  const { track } = useLogserv()
  const minorMode = useMinorMode()
  const { isLiked, toggleLike } = useSocialState()

  async function toggleSongLike(songId: number): Promise<void> {
    if (minorMode.guard()) return
    if (!authService.isAuthenticated()) return void navigateTo('/pages/auth/login')
    if (!songId) return
    const result = await toggleLike(songId)
    if (result?.likes_count === undefined) return
    track('player_toggle_like', {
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
    /** Never takes a like back. */
    like(song?: ClientSong): void {
      const songId = songNumber(song)
      if (!isLiked(songId)) void toggleSongLike(songId)
    },
  }
}
