/** Puts a work into the recycle bin, and out of every list that shows it, or restores it. */
import { appEvents } from '@/runtime/events'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { recordsOf } from '@/utils/serverFields'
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

export async function restoreWork(song: ClientSong): Promise<void> {
  const id = songNumber(song)
  await surely(
    `restore ${id}`,
    () => songService.restoreFromRecycleBin(id),
    async () => recordsOf(unwrap(await songService.getBasicInfoBatch([id])))[0],
  )
  patchSong(song.id, { isDeleted: false, status: 1 })
  appEvents.emit('recycle-bin-changed')
}
