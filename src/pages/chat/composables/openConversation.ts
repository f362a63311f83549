/** Ways between conversations: each has one page, however often its user goes to and fro. */
import { onScopeDispose } from 'vue'
import { buildUrl, getOpenPages, navigateBack } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'

/** Which conversation a page shows, by the page's id. */
const shown = new Map<number, () => string>()

export function registerConversation(pageId: number, sessionId: () => string): void {
  shown.set(pageId, sessionId)
  onScopeDispose(() => shown.delete(pageId))
}

/** Back to its page where one is open, else to a new one above the others. */
export function openConversation(sessionId: string): Promise<void> {
  const pages = getOpenPages()
  const place = pages.findLastIndex(({ id }) => shown.get(id)?.() === sessionId)
  const isOpen = place >= 0 && place < pages.length - 1
  if (isOpen) return navigateBack(pages.length - 1 - place)
  return openPage(buildUrl('/pages/chat/chatdetail', { id: sessionId }))
}
