/** Songs in lists: the ones a viewer may see, their order, and the answer for a page of them. */
import type { Context } from 'hono'
import { answer } from './answers'
import { mapPage, pageOf, queryOf } from './fields'
import { userOf, type Local } from './local'
import type { Song, User } from './world/types'
import { canOpen, hasBlocked, likesOf, songRecord } from './world/views'

/**
 * Without a viewer, canOpen() decides for somebody who is not signed in. The result keeps the
 * order of the world's map, so callers sort it themselves.
 */
export const songsFor = ({ world }: Local, viewer?: User): Song[] =>
  [...world.songs.values()].filter(
    (song) => canOpen(song, viewer) && !hasBlocked(viewer, song.userId),
  )

/**
 * Sorting is stable and starts from the newest first, so songs with equal likes or plays stay in
 * that order. An unknown name for the order also gives the newest first.
 */
export function sorted(songs: Song[], sort: string): Song[] {
  const newest = songs.toSorted((a, b) => b.createdAt - a.createdAt)
  if (sort === 'oldest') return newest.toReversed()
  if (['hot', 'hottest', 'popular', 'likes', 'likes_count'].includes(sort)) {
    return newest.toSorted((a, b) => likesOf(b) - likesOf(a))
  }
  return sort === 'plays' ? newest.toSorted((a, b) => b.plays - a.plays) : newest
}

export function sendSongs(local: Local, context: Context, list: Song[]): Response {
  const viewer = userOf(local, context)
  // The page is cut out before the records are built, so only its songs are converted for the
  // viewer.
  const page = pageOf(list, queryOf(context))
  return answer(
    context,
    mapPage(page, (song) => songRecord(local.world, song, viewer)),
  )
}
