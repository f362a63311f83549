/**
 * The loaded part of a conversation: its newest messages, back to the requested song and to the point up to
 * which the user had scrolled before.
 */
import { translate } from '@/locales/translate'
import { type ApiResponse, isSuccess } from '@/services/base/unwrap'
import type { HistoryPage } from '@/services/sessionsService'
import type { ChatMessage } from '@/utils/chat/types'

export const PAGE_SIZE = 10
/** The page size for going back to an older message: larger, so that fewer requests are needed. */
const FILL_SIZE = 100

export interface HistoryWindow extends HistoryPage {
  /** A remark for the user. */
  notice?: string
}

interface WindowRequest {
  sessionId: string
  songId?: number
  /** The oldest message of the previous load. */
  oldestMessageId?: number
  /** False when the result is no longer needed. */
  current(): boolean
}

type FetchPage = (
  limit: number,
  beforeId?: number,
  anchorSongId?: number,
) => Promise<ApiResponse<HistoryPage>>

/** Throws when the server failed or answered for another conversation. */
export function readHistoryPage(answer: ApiResponse<HistoryPage>, sessionId: string): HistoryPage {
  if (!isSuccess(answer) || String(answer.data?.session_id) !== sessionId) {
    const reason = isSuccess(answer) ? undefined : answer.msg
    throw new Error(reason || translate('chat.recovery.conversation_load_failed'))
  }
  return answer.data
}

/** Returns undefined when the result is no longer needed. */
export async function fetchHistoryWindow(
  fetchPage: FetchPage,
  { sessionId, songId, oldestMessageId, current }: WindowRequest,
): Promise<HistoryWindow | undefined> {
  async function read(...request: Parameters<FetchPage>): Promise<HistoryPage | undefined> {
    const answer = await fetchPage(...request)
    return current() ? readHistoryPage(answer, sessionId) : undefined
  }

  const first = await read(PAGE_SIZE, undefined, songId)
  if (!first) return undefined
  const wanted = [oldestMessageId, first.anchor?.message_id].filter((id) => Number(id) > 0)
  const target = wanted.length ? Math.min(...(wanted as number[])) : Infinity
  const known = new Set(first.messages.map(({ id }) => String(id)))
  const pages = [first.messages]
  const gathered = () => pages.toReversed().flat()
  let last = first
  while (last.has_more && last.next_cursor && last.next_cursor > target) {
    const cursor = last.next_cursor
    let page: HistoryPage | undefined
    try {
      page = await read(FILL_SIZE, cursor)
    } catch (error) {
      if (!current()) return undefined
      console.warn('[ChatDetail] older messages were not loaded', error)
      const notice = translate('chat.recovery.older_messages_unavailable')
      return { ...last, messages: gathered(), anchor: null, notice }
    }
    if (!page) return undefined
    if (page.has_more && !(page.next_cursor && page.next_cursor < cursor)) {
      throw new Error('the history does not go back any further')
    }
    pages.push(page.messages.filter(({ id }) => !known.has(String(id))))
    for (const { id } of page.messages) known.add(String(id))
    last = page
  }
  return { ...last, messages: gathered(), anchor: first.anchor }
}

export function historyMessageId(sessionId: string, messageId: unknown, index: number): string {
  const id = String(messageId ?? '').trim()
  return id ? `history-${id}` : `history-legacy-${sessionId}-${index}`
}

export const shouldLoadOlderHistory = (list: {
  scrollTop: number
  threshold: number
  hasMore: boolean
  /** Loaded, but not shown yet. */
  bufferedCount: number
  isLoading: boolean
}): boolean =>
  list.threshold > 0 &&
  Number.isFinite(list.threshold) &&
  list.scrollTop <= list.threshold &&
  Number.isFinite(list.scrollTop) &&
  list.hasMore &&
  list.bufferedCount === 0 &&
  !list.isLoading

export const canFlushOlderPage = (page: {
  bufferedCount: number
  isScrolling: boolean
  isPreRendered: boolean
  measuredHeight: number
}): boolean =>
  page.bufferedCount > 0 &&
  !page.isScrolling &&
  page.isPreRendered &&
  Number.isFinite(page.measuredHeight) &&
  page.measuredHeight > 0

const turnKey = ({ requestId, role }: ChatMessage) => requestId && `${role}:${requestId}`

/** Keeps each message once, even if it came both from its turn and from the history. */
export function mergeOlderMessages(existing: ChatMessage[], older: ChatMessage[]): ChatMessage[] {
  const ids = new Set(existing.map(({ id }) => id))
  const turns = new Set(existing.map(turnKey).filter(Boolean))
  const fresh = older.filter((message) => {
    const turn = turnKey(message)
    if (ids.has(message.id) || (turn && turns.has(turn))) return false
    ids.add(message.id)
    if (turn) turns.add(turn)
    return true
  })
  return [...fresh, ...existing]
}
