/** Notifications about other people's actions, and from the service. */
import { areaState } from '../areaState'
import { deviceReports } from '../areas/device'
import { push } from '../areas/simulation'
import type { Local } from '../local'
import type { Comment, Song, User } from './types'
import { newId, personNamed, type World } from './world'
import { type Text, texts } from '../texts'
import { hasBlocked } from './views'

/**
 * Stores notifications and sends them to phones. notify turns an event into an unread entry at the
 * head of the area's list, lets wordsOf put it into words, and pushes these to the phones bound to
 * the recipient. The kinds, their categories and the texts they need all follow from the table
 * categoryOf. The list begins with generated entries for one user, which follow a fixed pattern.
 */
export const categories = ['likes', 'follows', 'comments', 'system'] as const
export type NotificationCategory = (typeof categories)[number]

/** A notice from the service: its text, and the page that it leads to. */
export interface Notice {
  text: Text
  url?: string
}

/**
 * The keys define NotificationKind. A kind added here also needs a text in deeds, or the types no
 * longer match.
 */
const categoryOf = {
  like: 'likes',
  save: 'likes',
  follow: 'follows',
  comment: 'comments',
  reply: 'comments',
  notice: 'system',
} as const satisfies Record<string, NotificationCategory>
export type NotificationKind = keyof typeof categoryOf

export interface Notification {
  id: number
  userId: number
  kind: NotificationKind
  category: NotificationCategory
  /**
   * Missing for a notice, which carries its content in notice instead.
   */
  fromUserId?: number
  songId?: number
  text?: string
  notice?: Notice
  isRead: boolean
  createdAt: number
}

const HOUR = 3_600_000
const REMARKS = [
  'The last line of the chorus. How dare you.',
  'أغنية جميلة جدًا، أسمعها كل صباح',
  'Played it twice on the bus, and missed my stop both times.',
  '副歌一出来就起鸡皮疙瘩了。',
  'Who sings the second voice? It sounds like a summer that I never had.',
]

/**
 * Used in this order by firstNotifications, whose list runs from new to old, so the welcome at the
 * end becomes the oldest notice.
 */
const NOTICES: Notice[] = [
  {
    text: texts(
      'Your song is on the weekly chart.',
      '你的歌曲登上了周榜。',
      'Dein Lied steht in den Wochencharts.',
      'أغنيتك في قائمة الأسبوع.',
    ),
    url: '/pages/rank/rank',
  },
  {
    text: texts(
      'Your credits for this month have arrived.',
      '本月积分已到账。',
      'Deine Credits für diesen Monat sind da.',
      'وصلت أرصدتك لهذا الشهر.',
    ),
    url: '/pages/profile/credit-history',
  },
  {
    text: texts(
      'Welcome to QOVA. A line is enough to begin with.',
      '欢迎来到 QOVA，一句话就能开始。',
      'Willkommen bei QOVA. Ein Satz genügt für den Anfang.',
      'أهلًا بك في QOVA. سطر واحد يكفي للبداية.',
    ),
  },
]

/** The demo account's first seventy notifications, newest first. The first of each category is unread. */
function firstNotifications(world: World): Notification[] {
  const demo = personNamed(world, 'noor')
  const others = [...world.users.values()].filter((user) => user !== demo)
  const songs = [...world.songs.values()].filter(({ userId }) => userId === demo.id)
  const kinds: NotificationKind[] = ['like', 'follow', 'comment', 'notice', 'save', 'like', 'reply']
  const seen = new Set<NotificationCategory>()
  let notices = 0
  // The age grows with the square of the place: the first entry is 1 hour old, the eleventh 41
  // hours, and the last about 79 days.
  return Array.from({ length: 70 }, (_, place) => {
    let kind = kinds[place % kinds.length]!
    // The pattern of seven has a notice at places 3, 10 and 17. From place 24 on the three texts
    // are used up, and a like takes the turn.
    if (kind === 'notice' && notices >= NOTICES.length) kind = 'like'
    // Allows no more follows than there are other users, since the pattern has one follow in each
    // round of seven.
    if (kind === 'follow' && place / kinds.length >= others.length) kind = 'save'
    const category = categoryOf[kind]
    // Has to be read before the category is added to the set, or the first of each would count as
    // read too.
    const isRead = seen.has(category)
    seen.add(category)
    const isTalk = kind === 'comment' || kind === 'reply'
    return {
      id: newId(world),
      userId: demo.id,
      kind,
      category,
      ...(kind === 'notice'
        ? { notice: NOTICES[notices++] }
        : {
            fromUserId: others[Math.floor(place / kinds.length + (place % 3)) % others.length]!.id,
          }),
      ...(kind !== 'follow' && kind !== 'notice' && { songId: songs[place % songs.length]?.id }),
      ...(isTalk && { text: REMARKS[place % REMARKS.length] }),
      isRead,
      createdAt: world.startedAt - (place * place * 0.4 + 1) * HOUR,
    }
  })
}

export const notifications = areaState(firstNotifications)

export interface NotificationEvent {
  to: User
  kind: NotificationKind
  from?: User
  song?: Song
  comment?: Comment
  notice?: Notice
}

/** Notifies a user, on their phones too. Nobody is notified of their own actions, or of people whom they have blocked. */
export function notify(local: Local, event: NotificationEvent): void {
  const { to, kind, from, song, comment, notice } = event
  // Compares the objects and not their ids, so both users must be the ones held by the world. A
  // notice has no sender and can't match the recipient.
  if (from === to || hasBlocked(to, from?.id)) return
  const notification: Notification = {
    id: newId(local.world),
    userId: to.id,
    kind,
    category: categoryOf[kind],
    fromUserId: from?.id,
    songId: song?.id,
    text: comment?.text,
    notice,
    isRead: false,
    createdAt: local.now(),
  }
  // Put in front because the list is kept newest first, like the seeded entries.
  notifications(local).unshift(notification)

  const [title, content] = wordsOf(local.world, notification)
  const payload = {
    notification_id: notification.id,
    notification_category: notification.category,
    ...(notice?.url && { route: notice.url }),
  }
  // Keyed by phone, so a later binding replaces an earlier one: a phone bound to one user and then
  // to another gets only the second user's notifications.
  const phones = new Map(
    deviceReports(local).bindings.map((binding) => [String(binding.device_id ?? ''), binding]),
  )
  for (const [phone, { user_id, language }] of phones) {
    // Bindings without a device id all end up under the empty key, which is skipped here. The
    // language is the one in the phone's binding.
    if (phone && user_id === to.id) push(local, { title, content, payload }, phone, language)
  }
}

/**
 * Leaves out notices, which bring their own text.
 */
const deeds: Record<Exclude<NotificationKind, 'notice'>, Text> = {
  like: texts('liked your song', '赞了你的歌曲', 'hat dein Lied geliked', 'أعجب بأغنيتك'),
  save: texts('saved your song', '收藏了你的歌曲', 'hat dein Lied gespeichert', 'حفظ أغنيتك'),
  follow: texts('started following you', '关注了你', 'folgt dir jetzt', 'بدأ بمتابعتك'),
  comment: texts(
    'commented on your song',
    '评论了你的歌曲',
    'hat dein Lied kommentiert',
    'علّق على أغنيتك',
  ),
  reply: texts(
    'replied to your comment',
    '回复了你的评论',
    'hat auf deinen Kommentar geantwortet',
    'ردّ على تعليقك',
  ),
}

/** The other person's name and action; for a notice, "QOVA" and its text. */
export function wordsOf(
  world: World,
  { kind, fromUserId, notice }: Notification,
): [title: string, words: Text | string] {
  if (kind === 'notice') return ['QOVA', notice?.text ?? '']
  // The nickname is looked up at each call and not stored with the notification. An unknown sender
  // gives an empty title.
  return [world.users.get(fromUserId ?? 0)?.nickname ?? '', deeds[kind]]
}
