/** Lists of songs: public ones, one person's, liked ones, and those by people whom the user follows. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { bodyOf, queryOf } from '../fields'
import { requireUser, userOf } from '../local'
import { ownerOf } from '../privacy'
import { randomFrom } from '../random'
import { sendSongs, songsFor, sorted } from '../songsInLists'
import { rankingOf } from '../world/ranking'
import type { Song } from '../world/types'
import { canOpen, likesOf, matches, pinnedSongs, songRecord, suitsYoung } from '../world/views'

/**
 * Answers requests for lists of songs and for many songs by id. The list routes start from what
 * songsFor gives the viewer, narrow it by owner, likes or follows, put it in order and leave the
 * sending to sendSongs. The look-up by id checks access song by song instead, because it can also
 * report songs that the viewer can't open.
 */
function shuffled(songs: Song[], seed: string): Song[] {
  // A weight comes from the seed and the song's id, not from its place in the list, so a request
  // with the same seed can repeat the order. Drawing the weights before sorting keeps the
  // comparisons consistent.
  const weights = new Map(songs.map((song) => [song, randomFrom(`${seed} ${song.id}`)()]))
  return songs.toSorted((a, b) => weights.get(a)! - weights.get(b)!)
}

/** Recommendations leave out songs with few likes, such as sketches. */
const isLoved = (song: Song) => likesOf(song) >= 20

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/songs', (context) => {
    const query = queryOf(context)
    // With an owner, private songs that songsFor lets through stay in the list; without one, only
    // public songs do.
    const owner = query.number('user_id')
    const visibility = query.text('visibility')
    const wanted = songsFor(local, userOf(local, context)).filter(
      (song) =>
        (owner ? song.userId === owner : song.isPublic) &&
        (!query.flag('public_only') || song.isPublic) &&
        (!query.flag('minor_mode') || suitsYoung(song)) &&
        (visibility !== 'public' || song.isPublic) &&
        (visibility !== 'private' || !song.isPublic) &&
        matches(query, song.title, ...song.tags, song.styleText),
    )
    const recommended = query.text('source') === 'recommend' || query.flag('shuffle')
    // A recommended list ignores `sort` and drops songs that aren't loved. Without a refresh_seed
    // the fixed word 'today' is the seed.
    let list = recommended
      ? shuffled(wanted.filter(isLoved), query.text('refresh_seed', 'today'))
      : sorted(wanted, query.text('sort'))
    if (query.text('pin_scope') === 'profile') {
      // Only pinned songs that passed the filters move to the front, so a pin can't bring back a
      // song that the query left out. With the list A, B, C and C pinned, the result is C, A, B.
      const pinned = pinnedSongs(local.world, owner).filter((song) => list.includes(song))
      list = [...pinned, ...list.filter((song) => !pinned.includes(song))]
    }
    return sendSongs(local, context, list)
  })

  routes.get('/songs/liked', (context) => {
    const owner = ownerOf(local, context, 'likes_visible')
    const visible = songsFor(local, userOf(local, context))
    const liked = visible.filter((song) => song.likedBy.has(owner.id))
    // A like without a recorded time counts as 0 and goes to the end. Sorting is stable, so such
    // songs keep the order that sorted gave them.
    const since = (song: Song) => song.likedAt?.get(owner.id) ?? 0
    const latestFirst = sorted(liked, '').toSorted((one, other) => since(other) - since(one))
    return sendSongs(local, context, latestFirst)
  })

  routes.get('/songs/following', (context) => {
    const viewer = requireUser(local, context)
    const followed = songsFor(local, viewer).filter((song) => viewer.following.has(song.userId))
    return sendSongs(local, context, sorted(followed, ''))
  })

  routes.post('/songs/batch-info', async (context) => {
    const fields = await bodyOf(context)
    const viewer = userOf(local, context)
    const week = fields.number('ranking_week_offset')
    const records = fields.ids('song_ids').flatMap((id): Record<string, unknown>[] => {
      const song = local.world.songs.get(id)
      const isOpen: boolean = canOpen(song, viewer)
      if (song && isOpen) {
        const ranking = rankingOf(local.world, song, week)
        return [{ ...songRecord(local.world, song, viewer), ranking_data: ranking }]
      }
      // An empty array drops the id, so without placeholders the answer can be shorter than the
      // request. The order of the ids is kept either way.
      if (!fields.flag('include_unavailable_placeholders')) return []
      // An id that doesn't exist is reported as deleted; a song that exists undeleted but can't be
      // opened is called private.
      const isDeleted = !song || song.deletedAt !== undefined
      const unavailable_reason = isDeleted ? 'deleted' : 'private'
      // Only songs that were on the chart still show their title.
      const title = song && rankingOf(local.world, song, week) ? song.title : undefined
      return [{ id, title, is_unavailable: true, is_deleted: isDeleted, unavailable_reason }]
    })
    return answer(context, records)
  })
  return routes
})
