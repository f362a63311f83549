/**
 * Connects the list on the screen with the scroll controller and the pages of history, and measures for
 * them.
 */
import { onMounted, ref, type Ref } from 'vue'
import { isRequesting } from '@/composables/chat/turnScope'
import { useChat } from '@/composables/chat/useChat'
import { measureAll, measureTogether, observeSize, type Scope } from '@/runtime/measure'
import type { ChatMessage } from '@/utils/chat/types'
import { createListPaging } from './listPaging'
import {
  type AnchorSnapshot,
  createChatViewportController,
  type HistoryAnchor,
} from './viewportController'

interface ChatListInputs {
  /** Contains the scroll area `.list`, its rows `#msg-…` and its pages `#history-page-…`. */
  root: Readonly<Ref<HTMLElement | null>>
  /** The content of the scroll area. */
  content: Readonly<Ref<HTMLElement | null>>
  isActive(): boolean
  identity(): string
  composerHeight(): number
  layoutInset(): string
  entryTargetId(): string
  hasMore(): boolean
  loadOlder(): Promise<ChatMessage[]>
}

/** Distance in px from the list's upper edge. */
const SPACE_ABOVE_SONGS = 12

const byId = (id: string) => `[id=${JSON.stringify(id)}]`

export function useChatList(list: ChatListInputs) {
  const { messages, submittedUserMessageId } = useChat()
  const isPrepending = ref(false)
  const scope = () => list.root.value as Scope

  async function measureElement(id: string): Promise<AnchorSnapshot | undefined> {
    const { view, element } = await measureTogether({ view: '.list', element: byId(id) }, scope())
    if (!view || !element) return undefined
    return { scrollTop: view.scrollTop, anchorTop: element.top - view.top }
  }

  async function measureFirstAnchor(): Promise<HistoryAnchor | undefined> {
    const { view } = await measureTogether({ view: '.list' }, scope())
    const rows = await measureAll('.chat-message-row--visible', scope())
    const at = view ? rows.findIndex((row) => row.bottom > view.top && row.top < view.bottom) : -1
    const message = messages.value[at]
    if (!view || !message) return undefined
    const { scrollTop, top } = view
    return { messageId: message.id, snapshot: { scrollTop, anchorTop: rows[at]!.top - top } }
  }

  let paging: ReturnType<typeof createListPaging> | undefined
  const viewport = createChatViewportController({
    active: list.isActive,
    identity: list.identity,
    streaming: () => messages.value.some(({ isStreaming }) => isStreaming),
    messageCount: () => messages.value.length,
    submittedUserMessageId: () => submittedUserMessageId.value,
    composerHeight: list.composerHeight,
    layoutInset: list.layoutInset,
    prepending: () => isPrepending.value,
    entryTargetId: list.entryTargetId,
    measureTarget: measureElement,
    measureAnchor: (messageId) => measureElement(`msg-${messageId}`),
    measureFirstAnchor,
    async measureBottom() {
      const newestSongs = '#history-page-live > :last-child .songs'
      const { view, songs } = await measureTogether({ view: '.list', songs: newestSongs }, scope())
      if (!view?.height || !view.scrollHeight) return undefined
      const end = view.scrollHeight - view.height
      if (!songs) return end
      // Finished songs stay in view, whatever is below them, unless the user has scrolled on.
      const top = view.scrollTop + songs.top - view.top - SPACE_ABOVE_SONGS
      return Math.min(end, Math.max(top, view.scrollTop))
    },
    onSuspend: () => paging?.suspend(),
  })
  paging = createListPaging({
    messages,
    viewport,
    isPrepending,
    canAct: list.isActive,
    isRequesting: () => isRequesting.value,
    hasMore: list.hasMore,
    loadOlder: list.loadOlder,
    async measurePage(id) {
      const { page } = await measureTogether({ page: byId(`history-page-${id}`) }, scope())
      return page?.height
    },
    measureFirstAnchor,
  })

  onMounted(() => {
    // Scrolls before the frame is painted, so that the end of a growing reply never lies below the screen.
    const content = list.content.value
    if (content) {
      observeSize([content, content.parentElement!], () => {
        if (viewport.followingTail.value) viewport.follow()
        else paging.layoutChanged()
        void paging.loadOlderPage()
      })
    }
  })

  return { viewport, paging }
}
