/** Moves between conversations. Each keeps a single page, however often the user goes back and forth. */
import { onScopeDispose } from 'vue'
import { buildUrl, getOpenPages, navigateBack } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'

/** The shown conversation, by the page's id. */
const shown = new Map<number, () => string>()

export function registerConversation(pageId: number, sessionId: () => string): void {
  shown.set(pageId, sessionId)
  onScopeDispose(() => shown.delete(pageId))
}

/** Returns to the conversation's page if it is open, else opens a new one on top. */
export function openConversation(sessionId: string): Promise<void> {
  const pages = getOpenPages()
  const place = pages.findLastIndex(({ id }) => shown.get(id)?.() === sessionId)
  const isOpen = place >= 0 && place < pages.length - 1
  if (isOpen) return navigateBack(pages.length - 1 - place)
  return openPage(buildUrl('/pages/chat/chatdetail', { id: sessionId }))
}
