/** Tells whose a song is. */
import { computed } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import { useAuth } from '../useAuth'

/**
 * The song's userId goes before its creator's id. A missing or non-numeric id gives 0, which
 * stands for unknown.
 */
export const creatorIdOf = (song?: ClientSong): number =>
  Number(song?.userId ?? song?.creator?.id) || 0

export function useIsOwnSong(song: () => ClientSong | undefined) {
  const { currentUser } = useAuth()
  // Without the check for 0, an unknown creator could match a user id that converts to 0.
  return computed(() => {
    const creatorId = creatorIdOf(song())
    return (
      song()?.isOwner === true || (creatorId !== 0 && creatorId === Number(currentUser.value?.id))
    )
  })
}
