/** The user's creation conversations, as the history drawer and the profile show them: one list for all. */
import { effectScope, reactive } from 'vue'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { type ServerSession, sessionsApi } from '@/services/sessionsService'
import { formatDateYmd, formatRelativeTime } from '@/utils/time'
import { renewSession } from '../renewSession'
import { onLogout } from '../useAuth'
import { usePagedList } from '../usePagedList'
import { clearRemixReferenceSnapshot } from './quotedSong'

declare module '@/runtime/events' {
  interface AppEvents {
    /** The conversation was deleted, so the server answers no more turns of it. */
    'chat:sessionDeleted': { sessionId: string }
  }
}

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

function readSession(session: ServerSession): ChatSessionSummary {
  const { session_id: id, title, last_active_at: lastActive } = session
  return reactive({
    id,
    title: title || translate('profile.moments.unnamed_session'),
    date: formatDateYmd(lastActive),
    get timestamp() {
      return formatRelativeTime(lastActive) // a getter, so that the language and the time are always current
    },
    sortKey: String(lastActive ?? ''),
    isPinned: Boolean(session.is_pinned),
  })
}

const history = effectScope(true).run(() =>
  usePagedList<ChatSessionSummary>(async (page, size) =>
    unwrap(await sessionsApi.getRecent(size, page)).list.map(readSession),
  ),
)!

onLogout(history.reset)

export const useSessionHistory = () => history

const find = (id: string) => history.items.value.find((session) => session.id === id)

/**
 * Returns whether the server has accepted the request, or undefined if the user has to sign in again first. The
 * caller tells the user of a failure.
 */
async function attempt(work: () => Promise<void>): Promise<boolean | undefined> {
  try {
    await work()
    return true
  } catch (error) {
    console.warn('[Chat] a conversation was not changed', error)
    return renewSession(error) ? undefined : false
  }
}

export const deleteHistorySession = (id: string) =>
  attempt(async () => {
    unwrap(await sessionsApi.delete(id))
    history.change((known) => known.filter((session) => session.id !== id))
    clearRemixReferenceSnapshot(id)
    appEvents.emit('chat:sessionDeleted', { sessionId: id })
  })

export const renameSession = (id: string, title: string) =>
  attempt(async () => {
    unwrap(await sessionsApi.rename(id, title))
    const session = find(id)
    if (session) session.title = title
  })

export const togglePinSession = (id: string) =>
  attempt(async () => {
    const session = find(id)
    const wanted = !session?.isPinned
    const { is_pinned } = await surely(
      `pin conversation ${id} ${wanted}`,
      () => sessionsApi.togglePin(id),
      async () => {
        const { list } = unwrap(await sessionsApi.getRecent(history.items.value.length))
        const found = list.find(({ session_id }) => session_id === id)
        return Boolean(found?.is_pinned) === wanted ? { is_pinned: wanted } : undefined
      },
    )
    if (session) session.isPinned = Boolean(is_pinned)
    history.change((known) =>
      known.toSorted(
        (a, b) =>
          Number(b.isPinned) - Number(a.isPinned) ||
          (b.sortKey || b.date).localeCompare(a.sortKey || a.date),
      ),
    )
  })
