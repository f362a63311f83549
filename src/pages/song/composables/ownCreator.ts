/** Fills in the user as the creator of a new song that came without one. */
import { watch } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { usePlayer } from '@/composables/player/usePlayer'
import { patchSong } from '@/services/songRecords'

export function useOwnCreator(): void {
  const { currentUser } = useAuth()
  watch(
    [usePlayer().currentSong, currentUser],
    ([song, user]) => {
      const id = Number(user?.id)
      if (!song || song.creator || !id || song.userId !== id) return
      const avatar = user?.avatar_small || user?.avatar || ''
      patchSong(song.id, { creator: { id, nickname: user?.nickname ?? '', avatar } })
    },
    { immediate: true },
  )
}
