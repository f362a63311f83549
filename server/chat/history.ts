/** The messages of a conversation, newest page first and older pages on demand. */
import type { Fields } from '../fields'
import type { Local } from '../local'
import type { User } from '../world/types'
import { canOpen } from '../world/views'
import { findSession, type Session, type StoredMessage } from './sessions'
import { findTask } from './tasks'

const LONGEST_PAGE = 100

/** Messages of a page come oldest first. `next_cursor` is the id of its first message: the next page ends before it. */
export function messagePage(local: Local, user: User, sessionId: string, query: Fields) {
  // Without a session the list is empty, so the page is empty too and messageRecord is never
  // called with a missing session.
  const session = findSession(local, user, sessionId)
  const messages = session?.messages ?? []
  // Without before_id, the largest safe integer excludes nothing, which gives the newest page.
  const before = query.number('before_id', Number.MAX_SAFE_INTEGER)
  // The limit is 10 by default and is held between 1 and 100: 500 becomes 100, and 0 becomes 1.
  // The lower bound matters because slice(-0) would return all messages.
  const limit = Math.min(LONGEST_PAGE, Math.max(1, query.number('limit', 10)))
  const older = messages.filter(({ id }) => id < before)
  // With 25 messages and a limit of 10, the page holds the 16th to the 25th. More remain, so the
  // cursor is the id of the 16th, and the next page ends with the 15th.
  const page = older.slice(-limit)
  const hasMore = older.length > page.length
  const songId = query.number('anchor_song_id')
  // The search covers the whole conversation, not just this page, so the anchor may be a message
  // that the reader has yet to load.
  const holder = messages.find(({ taskId }) => holds(local, taskId, songId))
  return {
    session_id: sessionId,
    messages: page.map((message) => messageRecord(local, session!, message)),
    has_more: hasMore,
    next_cursor: hasMore ? page[0]!.id : null,
    anchor: holder ? { message_id: holder.id, song_id: songId } : null,
  }
}

/**
 * A message without a task, a request without an anchor song and a task that can't be found all
 * count as no match.
 */
function holds(local: Local, taskId: number | undefined, songId: number): boolean {
  if (!taskId || !songId) return false
  return findTask(local, taskId)?.songs.some(({ id }) => id === songId) ?? false
}

/** Adds title, cover and author to a quoted song. Without access to the song, the reader only gets what was quoted. */
function shownQuote(local: Local, reader: number, quoted: StoredMessage['quotedSong']) {
  const { songs, users } = local.world
  const song = songs.get(Number(quoted?.songId))
  if (!quoted || !canOpen(song, users.get(reader))) return quoted
  // The quoted values are spread last, so they win over the song's current title, cover and
  // author, which only fill in what the quote lacks.
  const { title, coverUrl, userId } = song
  return { title, coverUrl, authorName: users.get(userId)?.nickname, ...quoted }
}

function messageRecord(local: Local, { source, userId }: Session, message: StoredMessage) {
  const { id, role, content, requestId, ext, attachments = [], quotedSong, isInherited } = message
  const urls = (type: string) =>
    attachments.filter((attachment) => attachment.type === type).map(({ url }) => url)
  // The session holds a single receipt. It is attached to messages whose content has the source
  // selector, so their cards can show the choice and its status.
  const receipt = source.selection_receipt
  return {
    id,
    role,
    content,
    request_id: requestId,
    extras: { ext },
    image_url: urls('image'),
    audio_url: urls('audio'),
    video_url: urls('video'),
    doc_url: urls('file'),
    link_url: urls('link'),
    attachment_items: attachments,
    referenced_song: shownQuote(local, userId, quotedSong),
    ...(role === 'assistant' && content.includes('"lyrics_viewer"')
      ? { draft_reference: { message_id: id, revision: 0 } }
      : {}),
    ...(receipt && content.includes('"creation_source_selector"')
      ? { continuation_choice: receipt }
      : {}),
    ...(isInherited ? { inherited: true } : {}),
  }
}
