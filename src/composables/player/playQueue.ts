/** Chooses the queue in which a song is played, and finds songs by their ids. */
import type { ClientSong } from '@/services/songMapper'
import { withoutDeleted } from '@/services/songRecords'

/** The kind of list that a queue comes from. */
export type PlaySource =
  | 'recommend'
  | 'liked'
  | 'following'
  | 'category'
  | 'mine'
  | 'rank'
  | 'playlist'
  | 'album'
  | 'tag'
  | 'fm'

/** Enough of a song to find it by. */
export type SongIdentity = Partial<Pick<ClientSong, 'id' | 'backendId'>>

const asKey = (id: unknown): string => String(id ?? '')

/** Returns all ids of a song, as two copies may share only one of them. */
export function songIdentityKeys(song?: SongIdentity): string[] {
  return [...new Set([asKey(song?.id), asKey(song?.backendId)])].filter(Boolean)
}

/** Returns the server's id of a song as text, or the app's own id until the server knows the song. */
export const songKey = (song?: SongIdentity): string => asKey(song?.backendId ?? song?.id)

/** Returns the server's id of a song as a number, or 0 for a song that the server doesn't know. */
export function songNumber(song?: SongIdentity): number {
  const number = Number(songKey(song))
  return Number.isSafeInteger(number) && number > 0 ? number : 0
}

/** True for a song with sound that its owner hasn't deleted. */
export const isPlayable = ({ audioUrl, isDeleted }: ClientSong): boolean =>
  Boolean(audioUrl?.trim()) && !isDeleted

/** Returns -1 if the list doesn't contain the song. */
export function findSongIndex(list: readonly SongIdentity[], song?: SongIdentity): number {
  const keys = songIdentityKeys(song)
  if (!keys.length) return -1
  return list.findIndex((entry) => songIdentityKeys(entry).some((key) => keys.includes(key)))
}

export interface QueueRequest {
  song: ClientSong
  activeQueue: ClientSong[]
  newQueue?: ClientSong[]
  /** "standalone": the song alone, whatever lists there are. */
  policy?: 'auto' | 'standalone'
}

export interface ResolvedQueue {
  queue: ClientSong[]
  currentIndex: number
  shouldReplaceQueue: boolean
  reason:
    | 'standalone'
    | 'provided_queue'
    | 'provided_queue_mismatch'
    | 'active_queue'
    | 'active_queue_mismatch'
}

/** Uses the new queue if there is one, else the active one. A song that isn't in it is played alone. */
export function resolvePlayQueue(request: QueueRequest): ResolvedQueue {
  const { song, activeQueue, newQueue, policy = 'auto' } = request
  const alone = { queue: [song], currentIndex: 0, shouldReplaceQueue: true }
  if (policy === 'standalone') return { ...alone, reason: 'standalone' }

  const queue = newQueue ? withoutRepeats(withoutDeleted(newQueue)) : activeQueue
  const currentIndex = findSongIndex(queue, song)
  const reason = newQueue ? 'provided_queue' : 'active_queue'
  if (currentIndex < 0) return { ...alone, reason: `${reason}_mismatch` }
  return { queue, currentIndex, shouldReplaceQueue: Boolean(newQueue), reason }
}

function withoutRepeats(songs: ClientSong[]): ClientSong[] {
  const seen = new Set<string>()
  return songs.filter((song) => {
    const keys = songIdentityKeys(song)
    if (keys.some((key) => seen.has(key))) return false
    keys.forEach((key) => seen.add(key))
    return true
  })
}
