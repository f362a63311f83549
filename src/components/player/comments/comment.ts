/** A comment or a reply to one. */
import { reactive } from 'vue'
import {
  badgeKind,
  type DisplayBadge,
  getVisibleCommentBadges,
} from '@/components/badges/userBadge'
import { formatDay } from '@/utils/time'
import {
  asRecord,
  countOf,
  parseBoolFlag,
  positiveWhole,
  type ServerRecord,
} from '@/utils/serverFields'

export interface CommentAuthor {
  /** 0 if unknown. */
  id: number
  name: string
  avatar: string
  badges: DisplayBadge[]
}

export interface Comment {
  /** Negative until the server has given an id. */
  id: number
  songId: number
  author: CommentAuthor
  text: string
  /** The text for the time, e.g. "just now". */
  time: string
  region: string
  /** For a reply, the id of the comment at the top of its thread. */
  parentId: number
  /** The person whose comment is answered. */
  answered?: Pick<CommentAuthor, 'id' | 'name'>
  /** The loaded replies, newest first. */
  replies: Comment[]
  replyCount: number
  isLiked: boolean
  likesCount: number
  isPinned: boolean
}

const MOST_BADGES = 3
const BADGE_ORDER = ['membership', 'honor', 'achievement']
const rankOf = (badge: DisplayBadge) =>
  (BADGE_ORDER.indexOf(badgeKind(badge)) + BADGE_ORDER.length + 1) % (BADGE_ORDER.length + 1)

export function readAuthor(user: unknown): CommentAuthor {
  const { id, nickname, avatar } = asRecord(user)
  return {
    id: positiveWhole(id) ?? 0,
    name: String(nickname ?? ''),
    avatar: String(avatar ?? ''),
    badges: getVisibleCommentBadges(user)
      .toSorted((a, b) => rankOf(a) - rankOf(b))
      .slice(0, MOST_BADGES),
  }
}

/** Returns undefined for a record without a usable id. */
export function readComment(value: unknown, songId: number): Comment | undefined {
  const record: ServerRecord = asRecord(value)
  const id = positiveWhole(record.id)
  if (!id) return undefined
  const author = readAuthor(record.user)
  const answered = record.replied_user && readAuthor(record.replied_user)
  const replies = readComments(record.replies, songId)
  return reactive({
    id,
    songId,
    author: { ...author, id: author.id || (positiveWhole(record.user_id) ?? 0) },
    text: String(record.content ?? ''),
    time: String(record.display_time || formatDay(record.created_at)),
    region: String(record.user_region ?? ''),
    parentId: positiveWhole(record.parent_id) ?? 0,
    answered: answered?.name ? answered : undefined,
    replies,
    replyCount: Math.max(countOf(record.reply_count), replies.length),
    isLiked: parseBoolFlag(record.liked, false),
    likesCount: countOf(record.likes_count),
    isPinned: parseBoolFlag(record.is_pinned, false),
  })
}

export const readComments = (list: unknown, songId: number): Comment[] =>
  (Array.isArray(list) ? list : []).flatMap((record) => readComment(record, songId) ?? [])

/** True while the comment is being sent. It can't be liked, answered or deleted yet. */
export const isPending = ({ id }: Pick<Comment, 'id'>): boolean => id < 0

/** Sorts the pinned comment first, then those being sent, then the newest. */
export const sortComments = <One extends Pick<Comment, 'id' | 'isPinned'>>(list: One[]): One[] =>
  list.toSorted(
    (a, b) =>
      Number(b.isPinned) - Number(a.isPinned) ||
      Number(isPending(b)) - Number(isPending(a)) ||
      b.id - a.id,
  )
