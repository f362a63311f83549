/**
 * Keeps one record for each song. Lists, the queue and the player share it, so that every change of a song
 * shows everywhere. A record exists as long as something uses it.
 */
import { shallowReactive } from 'vue'
import { onUserChanged } from '@/utils/authToken'
import type { ClientSong, SongCreator } from './songMapper'

const records = new Map<string, WeakRef<ClientSong>>()

export const findSong = (id: number | string): ClientSong | undefined =>
  records.get(String(id))?.deref()

/** Creates the record of a song. */
export function addSong(song: ClientSong): ClientSong {
  const record = shallowReactive(song)
  records.set(song.id, new WeakRef(record))
  return record
}

/** Updates a song on all screens. */
export function patchSong(id: number | string, facts: Partial<ClientSong>): void {
  const song = findSong(id)
  if (song) Object.assign(song, facts)
}

/** Looks for a person among the creators of the songs in memory. */
export function findCreator(userId: number): SongCreator | undefined {
  for (const id of records.keys()) {
    const creator = findSong(id)?.creator
    if (creator?.id === userId) return creator
  }
  return undefined
}

const songsBy = (userId: number): ClientSong[] =>
  [...records.keys()].flatMap((id) => {
    const song = findSong(id)
    return song?.creator?.id === userId ? song : []
  })

/** Updates a user's name or picture on all their songs. */
export function patchCreator(userId: number, facts: Partial<SongCreator>): void {
  for (const song of songsBy(userId)) song.creator = { ...song.creator!, ...facts }
}

/** Removes a person's songs from all lists and from the queue. */
export function dropSongsBy(userId: number): void {
  for (const song of songsBy(userId)) song.isDeleted = true
}

/** Removes songs that were deleted after their list was loaded. */
export const withoutDeleted = (songs: ClientSong[]): ClientSong[] =>
  songs.filter((song) => !song.isDeleted)

/** Fields that depend on the signed-in user. */
const personal = {
  isLiked: false,
  isOwner: false,
  authorFeedbackState: undefined,
  authorFeedbackId: null,
  authorFeedbackExt: null,
  downloadRights: undefined,
} satisfies Partial<ClientSong>

onUserChanged(() => {
  for (const id of records.keys()) patchSong(id, personal)
})
