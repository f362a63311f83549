/** The user's conversations page by page, for every screen that lists them. */
import { watch } from 'vue'
import { translate } from '@/locales/translate'
import { onLogout } from '../useAuth'
import { usePagedList } from '../usePagedList'
import type { ChatSessionSummary } from './sessionList'
import { useChat } from './useChat'

export function useSessionHistory() {
  const { chatHistory, loadRecentSessions } = useChat()
  const pages = usePagedList<ChatSessionSummary>(async (page, pageSize) => {
    const loaded = await loadRecentSessions(page, pageSize, page === 1, true)
    if (!loaded) throw new Error(translate('search.loading_failed_try_again_later'))
    return loaded
  })
  onLogout(pages.reset)
  // Deleted, or loaded anew by another screen: the next page follows from the rows that are left.
  watch(chatHistory, (now) => {
    const left = new Set(now.map(({ id }) => id))
    const isGone = ({ id }: ChatSessionSummary) => !left.has(id)
    if (pages.isLoading.value || !pages.items.value.some(isGone)) return
    pages.change((known) => known.filter((session) => !isGone(session)))
  })
  // The shared list, in which a conversation may be renamed, pinned or deleted.
  return { ...pages, items: chatHistory }
}
