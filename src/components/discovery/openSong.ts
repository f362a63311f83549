import { type PlayOptions, usePlayer } from '@/composables/player/usePlayer'
import { buildUrl } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'
import type { ClientSong } from '@/services/songMapper'

/** Plays a song of a list, which becomes the queue, and opens the song's page. */
export function openSong(song: ClientSong, queue: PlayOptions): void {
  usePlayer().handlePlaySong(song, true, queue)
  void openPage(buildUrl('/pages/song/detail', { id: song.id, source: queue.source }))
}
