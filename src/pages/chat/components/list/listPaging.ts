/**
 * Loads older messages of a conversation page by page, without a jump. A new page is first drawn out of
 * sight. Once its height is known and the list is at rest, it joins the others, and the text on the screen
 * stays in place.
 */
import {
  computed,
  nextTick,
  onScopeDispose,
  reactive,
  type Ref,
  ref,
  shallowReactive,
  watch,
} from 'vue'
import type { PlainMessageKey } from '@/locales/translate'
import type { ChatMessage } from '@/utils/chat/types'
import {
  canFlushOlderPage,
  mergeOlderMessages,
  shouldLoadOlderHistory,
} from '../../composables/chatHistoryWindow'
import type { ChatViewportController, HistoryAnchor } from './viewportController'

/**
 * A page of older messages on its way into the list. It starts staged, is measured until ready,
 * and is then merged into the conversation by flush, after which it only groups its messages by
 * id.
 */
interface HistoryRenderPage {
  id: string
  messageIds: string[]
  /** The page's messages, used until the conversation contains them. */
  fallbackMessages: ChatMessage[]
  /** Drawn, but not yet part of the conversation. */
  staged: boolean
  ready: boolean
  measuredHeight: number
}

export interface ShownPage {
  id: string
  staged: boolean
  messages: ChatMessage[]
}

export interface ScrollState {
  scrollTop: number
  scrollHeight: number
  clientHeight: number
}

export interface PagingInputs {
  /** The conversation's messages; changed when a page joins them. */
  messages: { value: ChatMessage[] }
  viewport: ChatViewportController
  /** Set while a page joins the conversation. */
  isPrepending: Ref<boolean>
  /** The list is on screen and shows its own conversation. */
  canAct(): boolean
  isRequesting(): boolean
  hasMore(): boolean
  loadOlder(): Promise<ChatMessage[]>
  measurePage(id: string): Promise<number | undefined>
  measureFirstAnchor(): Promise<HistoryAnchor | undefined>
}

/**
 * Time in ms without a scroll event after which the list counts as at rest.
 */
const SETTLES_AFTER = 160
/** Delay in ms, about two frames. */
const MEASURES_AFTER = 32
const MEASURES = 6
const BUTTONS_STAY = 1_000
const AT_BOTTOM = 24
const AT_TOP = 8
const SCROLLED_AWAY = 80
const LEAST_THRESHOLD = 960
const STANDARD_HEIGHT = 667

/** Runs the work after a wait, which begins anew with each `start`. */
function delayed(ms: number, work: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  onScopeDispose(stop)
  return {
    stop,
    start() {
      stop()
      timer = setTimeout(work, ms)
    },
  }
}

/**
 * Scrolling near the top makes loadOlderPage fetch messages and add them as a staged page, which
 * measureStaged measures. Once scrolling has paused, settle calls flush, which merges the page
 * into the conversation and restores the anchor. Changes of height go through placeViewport, which
 * waits while the user scrolls or a page joins. Call this inside an effect scope, as the timers
 * and the watcher are stopped with it.
 */
export function createListPaging(list: PagingInputs) {
  const { viewport, messages, isPrepending } = list
  /** Oldest first. */
  const pages = shallowReactive<HistoryRenderPage[]>([])
  let pageCount = 0
  const stagedPage = () => pages.find(({ staged }) => staged)

  const isLoading = ref(false)
  const isScrolling = ref(false)
  const showsStatus = ref(false)
  const buttons = reactive({ canScrollTop: false, canScrollBottom: true, visible: false })
  let viewHeight = STANDARD_HEIGHT
  let isGesture = false
  let isTouched = false
  let wasScrolledAway = false
  // Set while a change of height still waits for the list to be put back in place; settle and
  // flush make up for it.
  let owesSettle = false
  // Counts the events that outdate a settle in progress. It compares the number after measuring
  // and stops if it has changed.
  let settles = 0

  const shownPages = computed<ShownPage[]>(() => {
    const known = new Map(messages.value.map((message) => [message.id, message]))
    const older = pages.map(({ id, staged, messageIds, fallbackMessages }) => {
      const own = messageIds.flatMap(
        (messageId) =>
          known.get(messageId) ??
          fallbackMessages.find((message) => message.id === messageId) ??
          [],
      )
      // Each page takes its messages out of the map, so none is drawn twice. What is left at the
      // end forms the live page.
      for (const messageId of messageIds) known.delete(messageId)
      return { id, staged, messages: own }
    })
    return [...older, { id: 'live', staged: false, messages: [...known.values()] }]
  })

  // Puts a new object into the array, as a shallow reactive array doesn't notice changes inside
  // its items. Does nothing if the page has gone meanwhile.
  const replacePage = (page: HistoryRenderPage, change: Partial<HistoryRenderPage>) => {
    const at = pages.findIndex(({ id }) => id === page.id)
    if (at >= 0) pages[at] = { ...pages[at]!, ...change }
  }

  /** Resolves true when the page's height is stable, or at least known. */
  async function measureStaged(): Promise<boolean> {
    const page = stagedPage()
    if (!page) return false
    replacePage(page, { ready: false })
    let before = 0
    // Stops when two heights in a row differ by less than 0.5: for 0, 410, 412 and 412.2 that is
    // at the fourth try. If the height never settles, the last one above 0 is used after six
    // tries.
    for (let attempt = 0; attempt < MEASURES; attempt++) {
      await nextTick()
      const height = (await list.measurePage(page.id)) ?? 0
      // The page may have been dropped or merged during the wait; its height is then of no use.
      if (stagedPage()?.id !== page.id) return false
      const isStable = height > 0 && Math.abs(height - before) < 0.5
      if (height > 0) before = height
      if (isStable) break
      await new Promise((resolve) => setTimeout(resolve, MEASURES_AFTER))
    }
    replacePage(page, { ready: before > 0, measuredHeight: before })
    return before > 0
  }

  const canFlush = () => {
    const page = stagedPage()
    return canFlushOlderPage({
      bufferedCount: page?.messageIds.length ?? 0,
      isScrolling: isScrolling.value,
      isPreRendered: page?.ready ?? false,
      measuredHeight: page?.measuredHeight ?? 0,
    })
  }

  async function flush(): Promise<void> {
    const page = stagedPage()
    if (isPrepending.value || !page || !canFlush()) return
    isPrepending.value = true
    try {
      viewport.clearScrollTarget()
      await nextTick()
      // Has to be measured before the merge, as it records where the text stands now. Afterwards
      // the new messages have already moved it.
      const anchor = await list.measureFirstAnchor()
      // The merge and the end of staging happen without an await between them, so the list is
      // drawn once with both. The fallback messages can go, since the conversation now holds them.
      messages.value = mergeOlderMessages(messages.value, page.fallbackMessages)
      replacePage(page, { staged: false, ready: false, fallbackMessages: [] })
      await nextTick()
      const isRestored =
        anchor && (await viewport.restoreHistoryScrollAnchor(anchor.messageId, anchor.snapshot))
      if (!isRestored) await viewport.refreshStableHistoryAnchor()
    } finally {
      isPrepending.value = false
      // placeViewport may have been held back while isPrepending was set.
      if (owesSettle) settleViewport.start()
    }
  }

  async function settle(): Promise<void> {
    const own = settles
    isScrolling.value = isGesture = false
    // With the finger still down, the gesture goes on even if the list has stopped moving.
    if (!isTouched) viewport.endUserGesture()
    if (stagedPage()) {
      await measureStaged()
      if (own !== settles || isScrolling.value) return
    }
    // Merging comes first, as flush restores the position itself and then starts a placement that
    // is still owed.
    if (canFlush()) await flush()
    else if (owesSettle) placeViewport()
    else await viewport.refreshStableHistoryAnchor()
  }
  const settling = delayed(SETTLES_AFTER, () => void settle())
  function settleSoon() {
    settles++
    settling.start()
  }

  /** Puts the list back in place after a change of height. */
  function placeViewport(): void {
    // Noted before the checks, so that a return for a covered list or a running scroll leaves the
    // work to a later call. It is cleared only when the placement can begin.
    owesSettle = true
    if (!list.canAct()) return
    if (viewport.pendingEntry.value) return void viewport.placeEntryTarget()
    const isFollowing = viewport.followingTail.value && !isPrepending.value
    if (!isFollowing && (isScrolling.value || isPrepending.value)) return
    owesSettle = false
    if (isFollowing) return void viewport.scrollToBottom()
    const anchor = viewport.stableHistoryAnchor.value
    if (!anchor) return void viewport.refreshStableHistoryAnchor()
    void viewport
      .restoreHistoryScrollAnchor(anchor.messageId, anchor.snapshot)
      .then((isRestored) => (isRestored ? undefined : viewport.refreshStableHistoryAnchor()))
  }
  const settleViewport = delayed(MEASURES_AFTER, placeViewport)
  const measureAgain = delayed(MEASURES_AFTER, () => {
    void measureStaged().then((isMeasured) => isMeasured && settleSoon())
  })
  const hideButtons = delayed(BUTTONS_STAY, () => (buttons.visible = false))

  // Older messages are wanted two views ahead, so that they can be ready before the user gets
  // there: a view of 667 gives 1334, while one of 400 gives the minimum of 960.
  function isOlderWanted(): boolean {
    return (
      list.canAct() &&
      !list.isRequesting() &&
      shouldLoadOlderHistory({
        scrollTop: viewport.scrollTop.value,
        threshold: Math.max(LEAST_THRESHOLD, 2 * viewHeight),
        hasMore: list.hasMore(),
        bufferedCount: stagedPage()?.messageIds.length ?? 0,
        isLoading: isLoading.value,
      })
    )
  }

  async function loadOlderPage(): Promise<void> {
    if (!isOlderWanted()) return
    isLoading.value = true
    try {
      const older = await list.loadOlder()
      const merged = mergeOlderMessages(messages.value, older)
      // Relies on the merge putting new messages in front. With 50 messages present and 20 loaded,
      // 3 of them known, the merged list has 67, and its first 17 are fresh.
      const fresh = merged.slice(0, merged.length - messages.value.length)
      if (!fresh.length) return
      // Goes to the front, as the pages are ordered from the oldest. The conversation itself stays
      // unchanged until flush.
      pages.unshift({
        id: `older-${++pageCount}`,
        messageIds: fresh.map(({ id }) => id),
        fallbackMessages: fresh,
        staged: true,
        ready: false,
        measuredHeight: 0,
      })
      await measureStaged()
      settleSoon()
    } catch (error) {
      console.error('[ChatContainer] older messages were not shown', error)
    } finally {
      isLoading.value = false
    }
  }

  function onScroll({ scrollTop: top, scrollHeight, clientHeight }: ScrollState): void {
    const isLong = scrollHeight > clientHeight
    const below = scrollHeight - top - clientHeight
    if (!viewport.recordScroll(top, isLong && below <= AT_BOTTOM)) return
    // Checked before wasScrolledAway is updated: the status line appears only when a gesture
    // returns to the top after the list had been more than 80 away from it.
    if (isGesture && wasScrolledAway && top <= AT_TOP) showsStatus.value = true
    if (top > SCROLLED_AWAY) wasScrolledAway = true
    // A height of 0 is ignored, and the last known one stays in use.
    viewHeight = clientHeight || viewHeight
    isScrolling.value = true
    // Each scroll event begins the wait anew, so settle runs only after the last one.
    settleSoon()
    void loadOlderPage()
    buttons.canScrollTop = top > 300
    buttons.canScrollBottom = isLong && below > 100
    // The buttons stay hidden while the list follows the newest messages, so that nothing covers them.
    if (viewport.followingTail.value) return
    if (isGesture) buttons.visible = true
    hideButtons.start()
  }

  function beginGesture(): void {
    // Makes a settle that is still measuring stop before it moves the list under the finger.
    settles++
    isGesture = isTouched = true
    viewport.beginUserGesture()
    isScrolling.value = true
  }
  function endGesture(): void {
    isTouched = false
    settleSoon()
  }

  /** Drops pages that have lost messages: the rest of their messages joins the newest ones. */
  watch(
    () => messages.value.map(({ id }) => id),
    (ids) => {
      // Staged pages are kept, as their messages aren't in the conversation yet and would look
      // lost.
      const known = new Set(ids)
      const kept = pages.filter(
        ({ staged, messageIds }) => staged || messageIds.every((id) => known.has(id)),
      )
      if (kept.length < pages.length) pages.splice(0, pages.length, ...kept)
    },
  )

  return {
    shownPages,
    isScrolling,
    buttons,
    /** The status line above the oldest message. */
    status: computed<PlainMessageKey | undefined>(() => {
      if (!showsStatus.value) return undefined
      if (isLoading.value) return 'chat.container.preparing_earlier_news'
      if (stagedPage()) return 'chat.container.pre_rendering_earlier_messages'
      return list.hasMore()
        ? 'chat.container.continue_scroll_down_view_earlier_news'
        : 'chat.container.already_earliest_news'
    }),
    onScroll,
    beginGesture,
    endGesture,
    loadOlderPage,
    scrollToTop() {
      if (wasScrolledAway) showsStatus.value = true
      viewport.scrollToTop()
    },
    /** Call this after a change of height: the text on the screen stays in place. */
    layoutChanged: settleViewport.start,
    cardChanged(messageId: string) {
      // A change inside the staged page makes its measured height outdated. Clearing ready keeps
      // flush from merging it until it has been measured again; other cards only need the list put
      // back in place.
      const page = stagedPage()
      if (!page?.messageIds.includes(messageId)) return settleViewport.start()
      replacePage(page, { ready: false })
      measureAgain.start()
    },
    /** Call this when the list is covered or shows another conversation. */
    suspend() {
      settles++
      settling.stop()
      settleViewport.stop()
      isScrolling.value = false
    },
    // pageCount isn't reset, so no id is used twice, and a measurement still running for an old
    // page can't be taken for that of a new one.
    reset() {
      showsStatus.value = isGesture = wasScrolledAway = false
      pages.splice(0)
    },
  }
}
