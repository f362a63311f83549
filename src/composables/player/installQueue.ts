/** Puts a song and its list into the play queue. */
import type { ClientSong } from '@/services/songMapper'
import { type PlaySource, resolvePlayQueue } from './playQueue'
import type { QueueLoadConfig } from './playlistLoader'
import { playlistManager } from './playlistManager'

export interface QueueOptions {
  /** The source of the song's list. */
  source?: PlaySource
  /** The song's list. Without it, the present queue stays. */
  newQueue?: ClientSong[]
  /** "standalone": the song alone. */
  queuePolicy?: 'auto' | 'standalone'
  /** Loads more of the list. Without it, the queue ends with its last song. */
  loadConfig?: QueueLoadConfig
  /** The last page of the list that `newQueue` contains. */
  currentPage?: number
  currentPageSize?: number
}

/** Returns true if the queue was replaced. */
export function installQueue(song: ClientSong, options: QueueOptions): boolean {
  const { newQueue, queuePolicy: policy, loadConfig, source = 'recommend' } = options
  const activeQueue = playlistManager.getQueue()
  const resolved = resolvePlayQueue({ song, activeQueue, newQueue, policy })
  const { currentIndex, reason, queue } = resolved
  if (reason === 'provided_queue_mismatch') {
    console.warn('[Player] the given queue lacks the song, which is played alone:', song.id)
  }
  if (reason !== 'provided_queue' && reason !== 'active_queue') {
    playlistManager.setStandaloneSong(song)
    return true
  }

  const isNew = resolved.shouldReplaceQueue || loadConfig !== undefined
  if (isNew) {
    const { currentPage: initialPage, currentPageSize: initialPageSize } = options
    const config = loadConfig && { source, loadConfig, initialPage, initialPageSize }
    playlistManager.setQueue(queue, config)
  }
  playlistManager.setCurrentIndex(currentIndex)
  return isNew
}
