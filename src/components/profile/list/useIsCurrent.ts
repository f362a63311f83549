/** Tells whether a row's song is the current one. */
import { usePlayer } from '@/composables/player/usePlayer'
import type { ClientSong } from '@/services/songMapper'

export function useIsCurrent() {
  const { currentSong, isPlaying } = usePlayer()
  const isCurrent = ({ id }: ClientSong) => currentSong.value?.id === id
  return { isCurrent, isPlaying: (song: ClientSong) => isCurrent(song) && isPlaying.value }
}
