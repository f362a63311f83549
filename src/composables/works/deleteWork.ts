/** Puts a work into the recycle bin, and out of every list that shows it. */
import { appEvents } from '@/runtime/events'
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { songNumber } from '../player/playQueue'

declare module '@/runtime/events' {
  interface AppEvents {
    'song:deleted': { songId: string }
    /** Works were moved to the recycle bin, or restored from it. */
    'recycle-bin-changed': undefined
  }
}

export async function deleteWork(song: ClientSong): Promise<void> {
  unwrap(await songService.delete(songNumber(song)))
  patchSong(song.id, { isDeleted: true, status: 0 })
  appEvents.emit('recycle-bin-changed')
  appEvents.emit('song:deleted', { songId: song.id })
}
