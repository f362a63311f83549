import { type PlayOptions, usePlayer } from '@/composables/usePlayer'
import { buildUrl } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'
import type { ClientSong } from '@/services/songMapper'

/** A tap on a song of a list: it plays, with the list after it, and its page opens. */
export function openSong(song: ClientSong, queue: PlayOptions): void {
  usePlayer().handlePlaySong(song, true, queue)
  void openPage(buildUrl('/pages/song/detail', { id: song.id, source: queue.source }))
}
