/** Comments on songs. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { bodyOf, mapPage, pageOf, queryOf } from '../fields'
import { requireUser, userOf } from '../local'
import { profileRecord } from '../world/profile'
import { FIRST_WORDS } from '../seed/badges'
import { giveBadge } from '../world/badges'
import { notify } from '../world/notifications'
import { countAction } from '../world/tasks'
import type { Comment, User } from '../world/types'
import { commentsOf, hasBlocked, publicUser, serverTime, smallUser } from '../world/views'
import { newId } from '../world/world'
import { celebrationRecord } from './badges'
import { songOf } from './songs'

/** In UTF-16 units, as the app counts. */
const MOST_CHARACTERS = 500
/** The task "Say why" asks for a comment with this many words. */
const MANY_WORDS = 10
/** The status of comments with web addresses. They wait for a review, which never comes here. */
const HELD_FOR_REVIEW = 2
const webAddress = /https?:\/\/|www\./i

/**
 * Segments include spaces and punctuation, and isWordLike leaves those out: "Good song, really!"
 * counts as 3. Made once and shared by all requests.
 */
const words = new Intl.Segmenter(undefined, { granularity: 'word' })
/** Counts words, even in languages that write them without spaces. */
const wordsIn = (text: string) =>
  [...words.segment(text)].filter(({ isWordLike }) => isWordLike).length

/**
 * If a is pinned and b isn't, the first part is 0 - 1 = -1 and a comes first. If both are alike it
 * is 0, and the greater id wins, so "newest" rests on ids that grow with time and not on
 * createdAt.
 */
const newestFirst = (a: Comment, b: Comment) =>
  Number(b.isPinned) - Number(a.isPinned) || b.id - a.id

/**
 * The routes share the world's map of comments. Threads are two levels deep: a comment on the
 * song, and replies that carry its id as parentId. Lists pass through the viewer's block list and
 * then through record, which shapes each comment for the app.
 */
export default area(API, (local) => {
  const routes = new Hono()

  // Searches all comments of the world for each call, and record calls it for each comment it
  // shapes. The delete route passes no viewer, so that nobody's block list decides which replies
  // go.
  const answersTo = ({ id }: Comment, viewer?: User): Comment[] =>
    [...local.world.comments.values()].filter(
      ({ parentId, userId }) => parentId === id && !hasBlocked(viewer, userId),
    )

  // The result depends on the viewer: reply_count leaves out people they blocked, and liked is
  // false for guests. likes_count adds a plain number to the users in likedBy, so 12 other likes
  // and 3 users make 15. Where both spreads of user share a key, profileRecord wins.
  function record(comment: Comment, viewer?: User) {
    const { world } = local
    // Taken as present: a comment whose author is gone from the users would make this method
    // throw, and with it the whole list.
    const author = world.users.get(comment.userId)!
    const answered = comment.repliedUserId && world.users.get(comment.repliedUserId)
    return {
      id: comment.id,
      song_id: comment.songId,
      user_id: author.id,
      user: { ...smallUser(world, author), ...profileRecord(local, author) },
      content: comment.text,
      created_at: serverTime(comment.createdAt),
      status: 1,
      parent_id: comment.parentId ?? 0,
      replied_user: answered ? smallUser(world, answered) : null,
      reply_count: answersTo(comment, viewer).length,
      liked: viewer ? comment.likedBy.has(viewer.id) : false,
      likes_count: comment.otherLikes + comment.likedBy.size,
      is_pinned: comment.isPinned,
      pinned_at: comment.pinnedAt ? serverTime(comment.pinnedAt) : null,
      user_region: publicUser(world, author).location,
    }
  }

  // Finds a comment by its id alone, without regard to the song in the path; the pin route
  // compares the song itself.
  function commentOf(context: Context, name = 'comment'): Comment {
    const comment = local.world.comments.get(Number(context.req.param(name)))
    if (!comment) throw new Refusal('NOT_FOUND', { status: 404 })
    return comment
  }

  routes.get('/songs/:id{\\d+}/comments', (context) => {
    const viewer = userOf(local, context)
    // Holds replies as well, and comments_count is taken from it: three comments with two replies
    // between them count as 5, while the pages list 3.
    const all = commentsOf(local.world, songOf(local, context, viewer), viewer)
    const top = all.filter(({ parentId }) => !parentId).toSorted(newestFirst)
    const page = mapPage(pageOf(top, queryOf(context)), (comment) => record(comment, viewer))
    return answer(context, { ...page, comments_count: all.length })
  })

  routes.get('/songs/:id{\\d+}/comments/:comment{\\d+}/replies', (context) => {
    const viewer = userOf(local, context)
    // The song isn't used further. The call stands here so that a refusal from songOf comes before
    // any reply is read.
    songOf(local, context, viewer)
    const replies = answersTo(commentOf(context), viewer).toSorted(newestFirst)
    return answer(
      context,
      mapPage(pageOf(replies, queryOf(context)), (reply) => record(reply, viewer)),
    )
  })

  routes.post('/songs/:id{\\d+}/comments', async (context) => {
    const { world } = local
    const viewer = requireUser(local, context)
    const song = songOf(local, context, viewer)
    const fields = await bodyOf(context)
    const text = fields.text('content')
    // Turns 0 into undefined, which fits record: it sends parent_id 0 for a comment that answers
    // no other.
    const parentId = fields.number('parent_id') || undefined
    const parent = parentId ? world.comments.get(parentId) : undefined
    if (parentId && !parent) throw new Refusal('NOT_FOUND', { status: 404 })
    // The parent must belong to this song and must not be a reply itself, which keeps threads at
    // two levels. To answer someone within a thread, the app sends the top comment as parent_id
    // and the person as replied_user_id.
    const isAnswerable = !parent || (parent.songId === song.id && !parent.parentId)
    if (!text || text.length > MOST_CHARACTERS || !isAnswerable) {
      throw new Refusal('INVALID_REQUEST')
    }
    const owner = world.users.get(song.userId)
    const repliedUserId = parentId && (fields.number('replied_user_id') || undefined)
    // The person addressed: the one named in the request, or else the author of the parent. For a
    // comment on the song itself neither exists, and the id 0 stands for nobody.
    const asked = world.users.get(repliedUserId ?? parent?.userId ?? 0)
    // Here the question runs the other way than in the lists: it matters whether the song's owner
    // or the person addressed has blocked the writer.
    if ([owner, asked].some((person) => hasBlocked(person, viewer.id))) throw new Refusal('BLOCKED')
    const comment: Comment = {
      id: newId(world),
      songId: song.id,
      userId: viewer.id,
      text,
      createdAt: local.now(),
      parentId,
      repliedUserId,
      isPinned: false,
      likedBy: new Set(),
      otherLikes: 0,
    }
    const isHeld = webAddress.test(text)
    let isFirst = false
    // A held comment is shown to its writer in the answer but isn't stored, so it brings no task
    // progress, notice or badge and doesn't raise comments_count.
    if (!isHeld) {
      // Must come before the comment is stored, or the search would find the new comment and
      // isFirst would be false every time.
      isFirst = ![...world.comments.values()].some(({ userId }) => userId === viewer.id)
      world.comments.set(comment.id, comment)
      countAction(local, viewer, 'comment_created')
      if (wordsIn(text) >= MANY_WORDS) {
        countAction(local, viewer, 'qualified_comment_created')
      }
      if (asked) notify(local, { to: asked, kind: 'reply', from: viewer, song, comment })
      // If the owner is also the person addressed, the reply notice above is enough and no second
      // one is sent.
      if (owner && owner !== asked) {
        notify(local, { to: owner, kind: 'comment', from: viewer, song, comment })
      }
    }
    const celebration = isFirst ? giveBadge(local, viewer, `${FIRST_WORDS}_1`) : undefined
    // The status is spread after the record, so that it replaces the 1 which record gives to every
    // comment.
    return answer(context, {
      ...record(comment, viewer),
      ...(isHeld && { status: HELD_FOR_REVIEW }),
      comments_count: commentsOf(world, song, viewer).length,
      badge_celebrations: celebration ? [celebrationRecord(celebration)] : [],
    })
  })

  routes.post('/comments/:comment{\\d+}/like', (context) => {
    const viewer = requireUser(local, context)
    const { likedBy, otherLikes } = commentOf(context)
    // delete tells whether the user was in the set, so one call both takes a like back and detects
    // a missing one. On a first like it returns false, liked becomes true and the next line adds
    // the user; a second request undoes this.
    const liked = !likedBy.delete(viewer.id)
    if (liked) likedBy.add(viewer.id)
    return answer(context, { liked, likes_count: otherLikes + likedBy.size })
  })

  routes.delete('/comments/:comment{\\d+}/delete', (context) => {
    const { world } = local
    const viewer = requireUser(local, context)
    const comment = commentOf(context)
    const song = world.songs.get(comment.songId)!
    // Two people may delete: the author of the comment and the owner of the song it stands on.
    if (comment.userId !== viewer.id && song.userId !== viewer.id) throw new Refusal('NOT_ALLOWED')
    // Replies go with their comment, since they would otherwise stay in the map under a parent
    // that no longer exists. For a reply, the list of answers is empty and it goes alone.
    for (const { id } of [comment, ...answersTo(comment)]) world.comments.delete(id)
    return answer(context, { comments_count: commentsOf(world, song, viewer).length })
  })

  routes.put('/songs/:id{\\d+}/comments/:comment{\\d+}/pin', async (context) => {
    const viewer = requireUser(local, context)
    const song = songOf(local, context, viewer)
    const comment = commentOf(context)
    const isPinned = (await bodyOf(context)).flag('is_pinned')
    if (song.userId !== viewer.id) throw new Refusal('NOT_ALLOWED')
    if (comment.songId !== song.id || comment.parentId) throw new Refusal('INVALID_REQUEST')
    // Keeps at most one pinned comment per song. Pinning goes over all of them, sets this one and
    // clears the rest; unpinning skips the others and clears this one. Pinning a pinned comment
    // again renews its time.
    for (const other of commentsOf(local.world, song)) {
      if (other !== comment && !isPinned) continue
      other.isPinned = other === comment && isPinned
      other.pinnedAt = other.isPinned ? local.now() : undefined
    }
    return answer(context, {
      comment_id: comment.id,
      is_pinned: comment.isPinned,
      pinned_at: comment.pinnedAt ? serverTime(comment.pinnedAt) : null,
    })
  })
  return routes
})
