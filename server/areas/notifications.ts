/** The notification centre: lists by category, and unread counts. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, mapPage, pageOf, queryOf } from '../fields'
import { requireUser, type Local } from '../local'
import {
  categories,
  type Notification,
  type NotificationCategory,
  notifications,
  wordsOf,
} from '../world/notifications'
import type { User } from '../world/types'
import { hasBlocked, serverTime } from '../world/views'
import { texts } from '../texts'

/** A snapshot keeps a list unchanged while the user loads its pages. Beyond this number, the oldest is dropped. */
const MOST_SNAPSHOTS = 50
/**
 * The key is the snapshot id that the client sends back. The lists hold the notifications
 * themselves, not copies, so one marked as read shows as read on later pages although the choice
 * of entries stays fixed.
 */
const snapshots = areaState(() => new Map<string, { userId: number; list: Notification[] }>())

const buttons = {
  follow: texts('Follow', '关注', 'Folgen', 'متابعة'),
  followed: texts('Following', '已关注', 'Gefolgt', 'تتابعه'),
  reply: texts('Reply', '回复', 'Antworten', 'رد'),
}
const personAndDeed = texts('{0} {1}', '{0} {1}', '{0} {1}', '{0} {1}')

/**
 * Looks the text up among the known categories, which also narrows its type. Anything else refuses
 * the request, so callers need no check of their own.
 */
function categoryIn(text: string): NotificationCategory {
  const category = categories.find((name) => name === text)
  if (!category) throw new Refusal('INVALID_REQUEST')
  return category
}

/** A user's notifications, without those about people whom they have blocked since. */
const ownNotifications = (local: Local, user: User): Notification[] =>
  notifications(local).filter(
    ({ userId, fromUserId }) => userId === user.id && !hasBlocked(user, fromUserId),
  )

/**
 * The total and the counts come from the same filtered list, so people whom the user has blocked
 * are missing from both. A category with nothing unread is still there, with 0.
 */
function unreadCounts(local: Local, user: User) {
  const unread = ownNotifications(local, user).filter(({ isRead }) => !isRead)
  const count = (category: NotificationCategory) =>
    unread.filter((notification) => notification.category === category).length
  return {
    total: unread.length,
    categories: Object.fromEntries(categories.map((category) => [category, count(category)])),
  }
}

const navigate = (url: string) => ({ type: 'navigate', url })

/**
 * Builds one of two shapes. A notice returns early with the system layout and has no actor or
 * song; everything else goes on to look up both.
 */
function record(local: Local, notification: Notification, viewer: User) {
  const { world } = local
  const { id, category, kind, notice, text = '', isRead, createdAt } = notification
  const [title, words] = wordsOf(world, notification)
  const common = { id, category, status: isRead ? 1 : 0, created_at: serverTime(createdAt) }
  if (kind === 'notice') {
    // Without an address this is falsy, and the spread below then adds no `action` key at all.
    const action = notice?.url && navigate(notice.url)
    return { ...common, text: words, ...(action && { action }), presentation: { layout: 'system' } }
  }

  // A missing sender or song is looked up as id 0. If nothing is found, the links stay undefined
  // and the parts that need them are left out.
  const person = world.users.get(notification.fromUserId ?? 0)
  const song = world.songs.get(notification.songId ?? 0)
  const toPerson = person && navigate(`/pages/profile/user?id=${person.id}`)
  const isTalk = category === 'comments'
  // A comment leads to the song with its comments open: song 12 gives
  // `/pages/song/detail?id=12&open_comments=1`.
  const toSong =
    song && navigate(`/pages/song/detail?id=${song.id}${isTalk ? '&open_comments=1' : ''}`)
  // Read from the viewer's present follows, not from the time of the notification, so the button
  // is right even after they followed the person elsewhere.
  const isFollowing = person !== undefined && viewer.following.has(person.id)
  // Spreading `false` or `undefined` adds nothing, so each optional part appears only when its
  // condition holds.
  return {
    ...common,
    text: personAndDeed.with(title, words),
    actor: { avatar: person?.avatarUrl ?? '', action: toPerson },
    action: kind === 'follow' ? toPerson : toSong,
    presentation: {
      layout: kind === 'follow' ? 'follow' : isTalk ? 'comment' : 'work',
      title,
      title_action: toPerson,
      description: words,
      ...(isTalk && { content: text }),
      ...(song && {
        target: {
          cover_url: song.coverUrl,
          cover_url_small: song.coverUrl,
          title: song.title,
          action: toSong,
        },
      }),
      ...(kind === 'follow' &&
        person && {
          cta: {
            label: isFollowing ? buttons.followed : buttons.follow,
            success_label: buttons.followed,
            disabled: isFollowing,
            action: isFollowing ? null : { type: 'follow', user_id: person.id },
          },
        }),
      ...(isTalk && toSong && { cta: { label: buttons.reply, disabled: false, action: toSong } }),
    },
  }
}

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/notifications/unread_count', (context) =>
    answer(context, { unread: unreadCounts(local, requireUser(local, context)).total }),
  )
  routes.get('/notification-center/unread-counts', (context) =>
    answer(context, unreadCounts(local, requireUser(local, context))),
  )

  routes.get('/notification-center', (context) => {
    const user = requireUser(local, context)
    const query = queryOf(context)
    const category = categoryIn(query.text('category'))
    const known = snapshots(local)
    let id = query.text('snapshot_id')
    // A snapshot counts only for the user it was made for. An unknown id, a dropped one and one of
    // another user all give `undefined` and lead to a new snapshot.
    let list = known.get(id)?.userId === user.id ? known.get(id)!.list : undefined
    // Page 1 takes a new snapshot even if the id is known, so reloading shows what has arrived
    // since. A later page whose snapshot is gone is cut from a new list instead of failing.
    if (!list || query.number('page', 1) <= 1) {
      list = ownNotifications(local, user).filter((one) => one.category === category)
      id = `${category}-${user.id}-${local.now()}-${known.size}`
      known.set(id, { userId: user.id, list })
      // A Map iterates in order of insertion, so its first key is the oldest snapshot. A request
      // adds at most one, so dropping one is enough: the 51st entry pushes out the first.
      if (known.size > MOST_SNAPSHOTS) known.delete(known.keys().next().value!)
    }
    const page = mapPage(pageOf(list, query), (notification) => record(local, notification, user))
    // On page 2 of 3, 2 < 3 tells the client to go on; on page 3 it stops. The client needs
    // `snapshot_id` to get its next page from the same list.
    const { page: number, total_pages: pages, total } = page.pagination
    return answer(context, {
      list: page.list,
      pagination: { total, has_more: number < pages, snapshot_id: id },
      unread_counts: unreadCounts(local, user),
    })
  })

  routes.post('/notification-center/read-category', async (context) => {
    const user = requireUser(local, context)
    const category = categoryIn((await bodyOf(context)).text('category'))
    // Goes through the whole list and not `ownNotifications`, so entries about blocked people are
    // marked too and don't come back as unread after an unblock.
    for (const notification of notifications(local)) {
      if (notification.userId === user.id && notification.category === category) {
        notification.isRead = true
      }
    }
    // Counted after the loop, so the category just read is already at 0.
    return answer(context, { unread_counts: unreadCounts(local, user) })
  })
  return routes
})
