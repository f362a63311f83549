/** The user's creation conversations, as the history drawer and the profile show them. */
import { ref } from 'vue'
import { translate } from '@/locales/translate'
import { type ApiResponse, isSuccess } from '@/services/base/unwrap'
import { type ServerSession, sessionsApi } from '@/services/sessionsService'
import { mergeRefreshedFirstPage } from '@/utils/mergeRefreshedFirstPage'
import { formatDateYmd, formatRelativeTime } from '@/utils/time'
import { clearRemixReferenceSnapshot } from './quotedSong'

export interface ChatSessionSummary {
  id: string
  title: string
  /** "2026-03-05" */
  date: string
  /** "5 minutes ago" */
  timestamp: string
  sortKey: string
  isPinned: boolean
}

export interface SessionPage {
  list: ChatSessionSummary[]
  hasMore: boolean
  page: number
}

export const chatHistory = ref<ChatSessionSummary[]>([])
let generation = 0

function readSession(session: ServerSession): ChatSessionSummary {
  const { session_id: id, title, last_active_at: lastActive } = session
  return {
    id,
    title: title || translate('profile.moments.unnamed_session'),
    date: formatDateYmd(lastActive),
    get timestamp() {
      return formatRelativeTime(lastActive) // in the language, and as long ago, as it is read
    },
    sortKey: String(lastActive ?? ''),
    isPinned: Boolean(session.is_pinned),
  }
}

/** Null when the list did not load, or when nobody waits for this page any more. */
export async function loadRecentSessions(
  page = 1,
  limit = 20,
  reset = false,
  preserve = false,
  isCurrent: () => boolean = () => true,
): Promise<SessionPage | null> {
  const startsAnew = reset || page === 1
  const own = startsAnew ? ++generation : generation
  try {
    const answer = await sessionsApi.getRecent(limit, page)
    if (!isSuccess(answer) || !isCurrent() || own !== generation) return null
    const list = answer.data.list.map(readSession)
    const hasMore = list.length >= limit
    if (startsAnew) {
      chatHistory.value =
        preserve && hasMore
          ? mergeRefreshedFirstPage(chatHistory.value, list, ({ id }) => id)
          : list
    } else {
      const known = new Set(chatHistory.value.map(({ id }) => id))
      chatHistory.value = [...chatHistory.value, ...list.filter(({ id }) => !known.has(id))]
    }
    return { list, hasMore, page }
  } catch (error) {
    console.warn('[Chat] the conversations did not load', error)
    return null
  }
}

/** Answers whether the server did it; screens say what failed. */
async function attempt(request: Promise<ApiResponse>, done: () => void): Promise<boolean> {
  try {
    const isDone = isSuccess(await request)
    if (isDone) done()
    return isDone
  } catch (error) {
    console.warn('[Chat] a conversation was not changed', error)
    return false
  }
}

export const deleteHistorySession = (id: string): Promise<boolean> =>
  attempt(sessionsApi.delete(id), () => {
    chatHistory.value = chatHistory.value.filter((session) => session.id !== id)
    clearRemixReferenceSnapshot(id)
  })

export const renameSession = (id: string, title: string): Promise<boolean> =>
  attempt(sessionsApi.rename(id, title), () => {
    const session = chatHistory.value.find((known) => known.id === id)
    if (session) session.title = title
  })

export async function togglePinSession(id: string): Promise<boolean> {
  try {
    const answer = await sessionsApi.togglePin(id)
    if (!isSuccess(answer)) return false
    const session = chatHistory.value.find((known) => known.id === id)
    if (session) session.isPinned = Boolean(answer.data.is_pinned)
    chatHistory.value = chatHistory.value.toSorted(
      (a, b) =>
        Number(b.isPinned) - Number(a.isPinned) ||
        (b.sortKey || b.date).localeCompare(a.sortKey || a.date),
    )
    return true
  } catch (error) {
    console.warn('[Chat] a conversation was not pinned', error)
    return false
  }
}

export function dropSessionList(): void {
  generation++
  chatHistory.value = []
}
