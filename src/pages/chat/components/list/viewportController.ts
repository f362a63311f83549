/**
 * Controls the scroll position of a conversation. The list follows the newest messages until the user scrolls,
 * then keeps what they are reading in place while the list changes around it. It also scrolls an entry target,
 * such as the song that the page was opened for, to the top. All measuring and moving is done by the caller.
 */
import { computed, nextTick, onScopeDispose, readonly, ref, shallowRef, watch } from 'vue'

/** The scroll position in px, and the distance from the list's upper edge to the element. */
export interface AnchorSnapshot {
  scrollTop: number
  anchorTop: number
}
export interface HistoryAnchor {
  messageId: string
  snapshot: AnchorSnapshot
}

export interface ViewportInputs {
  /** True while the list is on screen and shows its own conversation. */
  active(): boolean
  /** Names the user and the conversation. */
  identity(): string
  streaming(): boolean
  messageCount(): number
  /** Changes whenever the user sends something. */
  submittedUserMessageId(): string
  composerHeight(): number
  /** Changes with anything else that resizes the list. */
  layoutInset(): string
  /** True while older messages are being inserted above. */
  prepending(): boolean
  /** Element id of the message that the page was opened for. */
  entryTargetId(): string
  measureTarget(id: string): Promise<AnchorSnapshot | undefined>
  measureAnchor(messageId: string): Promise<AnchorSnapshot | undefined>
  /** Measures the first visible message. */
  measureFirstAnchor(): Promise<HistoryAnchor | undefined>
  /** Measures the offset at which the list ends. */
  measureBottom(): Promise<number | undefined>
  onSuspend(): void
}

type Mode = 'tail' | 'reading' | 'restoring' | 'suspended'

/** Interval in ms for following growth that nobody has reported. */
const FOLLOW_EVERY = 500
const BOTTOM_ANCHOR = 'bottom-anchor'

const offsetOf = (top: number) => (Number.isFinite(top) ? Math.max(0, top) : 0)

export function createChatViewportController(list: ViewportInputs) {
  const scrollTop = ref(0)
  const verticalScrollTop = ref(0)
  const scrollIntoViewId = ref('')
  const followingTail = ref(true)
  const stableHistoryAnchor = shallowRef<HistoryAnchor>()
  const pendingEntry = ref(list.entryTargetId() !== '')
  let mode: Mode = 'tail'
  let saved: { identity: string; top: number; anchor?: HistoryAnchor } | undefined
  let isDisposed = false
  let timer: ReturnType<typeof setInterval> | undefined
  /** Movement that a touch has interrupted; undefined once the list has moved up with the finger. */
  let interrupted: { isFollowing: boolean; isEntryPending: boolean } | undefined
  // Async steps compare these counters after measuring, and stop if a newer step has begun.
  let epoch = 0
  let scrolls = 0
  let anchors = 0

  const isLive = () => !isDisposed && list.active()
  function bump() {
    interrupted = undefined
    epoch++
    scrolls++
    anchors++
  }
  function takeToken(): () => boolean {
    const own = epoch
    const identity = list.identity()
    return () => isLive() && own === epoch && identity === list.identity()
  }
  /** Starts a step that scrolls the list, and stops earlier ones. The result tells whether it may go on. */
  function takeScroll(): () => boolean {
    const isValid = takeToken()
    const own = ++scrolls
    return () => isValid() && own === scrolls
  }

  function write(top: number) {
    const offset = offsetOf(top)
    scrollIntoViewId.value = ''
    scrollTop.value = offset
    // Setting the same offset again would move nothing, though the list may have moved meanwhile.
    verticalScrollTop.value = offset === verticalScrollTop.value ? offset + 0.01 : offset
  }

  async function scrollToBottom(): Promise<void> {
    if (!isLive() || list.prepending() || pendingEntry.value) return
    followingTail.value = true
    mode = 'tail'
    stableHistoryAnchor.value = undefined
    scrollIntoViewId.value = ''
    const isNewest = takeScroll()
    const isWanted = () => isNewest() && followingTail.value
    await nextTick()
    if (!isWanted()) return
    const bottom = await list.measureBottom()
    if (!isWanted()) return
    if (bottom === undefined) scrollIntoViewId.value = BOTTOM_ANCHOR
    else write(Math.ceil(bottom))
  }

  async function placeEntryTarget(): Promise<boolean> {
    const target = list.entryTargetId()
    if (!pendingEntry.value || !target || !isLive()) return false
    const isValid = takeToken()
    const isNewest = takeScroll()
    await nextTick()
    const found = await list.measureTarget(target)
    if (!found || !isNewest() || !pendingEntry.value) return false
    pendingEntry.value = false
    followingTail.value = false
    mode = 'reading'
    write(found.scrollTop + found.anchorTop)
    await nextTick()
    if (isValid()) void refreshStableHistoryAnchor()
    return true
  }

  function follow(): void {
    if (pendingEntry.value) void placeEntryTarget()
    else if (followingTail.value && isLive() && !list.prepending()) void scrollToBottom()
  }
  function stopTimer() {
    clearInterval(timer)
    timer = undefined
  }
  function startFollowing() {
    if (!isLive() || !followingTail.value || timer !== undefined) return
    follow()
    timer = setInterval(follow, FOLLOW_EVERY)
  }
  const catchUp = () => (list.streaming() ? startFollowing() : follow())

  async function restore(anchor: HistoryAnchor | undefined, fallback?: number): Promise<boolean> {
    if (!isLive()) return false
    const isCurrent = takeScroll()
    mode = 'restoring'
    await nextTick()
    if (!isCurrent()) return false
    const now = anchor && (await list.measureAnchor(anchor.messageId))
    if (!isCurrent()) return false
    if (anchor && now) {
      const moved = now.anchorTop - anchor.snapshot.anchorTop
      const target = offsetOf(now.scrollTop + (Number.isFinite(moved) ? moved : 0))
      if (Math.abs(target - now.scrollTop) >= 0.5) write(target)
      else scrollTop.value = now.scrollTop
      // Keep the stored offset: rounding a new measurement each time would make the list drift.
      const { anchorTop } = anchor.snapshot
      const snapshot = { scrollTop: scrollTop.value, anchorTop }
      if (!followingTail.value) {
        stableHistoryAnchor.value = { messageId: anchor.messageId, snapshot }
      }
    } else if (fallback === undefined) {
      mode = followingTail.value ? 'tail' : 'reading'
      return false
    } else write(fallback)
    await nextTick()
    if (!isCurrent()) return false
    mode = followingTail.value ? 'tail' : 'reading'
    return true
  }

  async function refreshStableHistoryAnchor(): Promise<void> {
    const isWanted = () => isLive() && !followingTail.value && mode !== 'restoring'
    if (!isWanted()) return
    const isValid = takeToken()
    const own = ++anchors
    const anchor = await list.measureFirstAnchor()
    if (!isValid() || own !== anchors || !isWanted()) return
    stableHistoryAnchor.value = anchor
    if (anchor) scrollTop.value = anchor.snapshot.scrollTop
  }

  /**
   * Returns false while the list is covered or its position is being restored. The caller then ignores the
   * scrolling.
   */
  function recordScroll(top: number, atBottom: boolean): boolean {
    if (!isLive()) return false
    if (offsetOf(top) < scrollTop.value) interrupted = undefined
    scrollTop.value = offsetOf(top)
    if (mode === 'restoring') return false
    if (atBottom) {
      followingTail.value = true
      mode = 'tail'
      stableHistoryAnchor.value = undefined
      if (list.streaming()) startFollowing()
    }
    return true
  }

  /** Lets the user scroll. After a touch that hasn't moved the list, `endUserGesture` goes on as before. */
  function beginUserGesture(): void {
    const before = interrupted ?? {
      isFollowing: followingTail.value,
      isEntryPending: pendingEntry.value,
    }
    leavePlace()
    interrupted = before
  }

  function endUserGesture(): void {
    const before = interrupted
    interrupted = undefined
    if (!before) return
    pendingEntry.value = before.isEntryPending && list.entryTargetId() !== ''
    if (before.isFollowing) {
      followingTail.value = true
      mode = 'tail'
      stableHistoryAnchor.value = undefined
    }
    if (isLive()) catchUp()
  }

  function leavePlace(): void {
    bump()
    stopTimer()
    saved = undefined
    pendingEntry.value = false
    followingTail.value = false
    mode = isLive() ? 'reading' : 'suspended'
    scrollIntoViewId.value = ''
  }

  function suspend() {
    // During a restore the list is not where the user left it.
    if (mode !== 'restoring' && mode !== 'suspended') {
      const anchor = stableHistoryAnchor.value
      const top = scrollTop.value
      saved = {
        identity: list.identity(),
        top,
        anchor: anchor && {
          messageId: anchor.messageId,
          snapshot: {
            scrollTop: top,
            anchorTop: anchor.snapshot.anchorTop - (top - anchor.snapshot.scrollTop),
          },
        },
      }
    }
    endUserGesture()
    bump()
    stopTimer()
    mode = 'suspended'
    list.onSuspend()
  }

  async function resume() {
    if (!isLive()) return
    if (pendingEntry.value) return void placeEntryTarget()
    if (followingTail.value) {
      mode = 'tail'
      saved = undefined
      return catchUp()
    }
    mode = 'reading'
    if (saved?.identity !== list.identity()) return
    const isValid = takeToken()
    if (!(await restore(saved.anchor, saved.top)) || !isValid()) return
    saved = undefined
    if (!stableHistoryAnchor.value) void refreshStableHistoryAnchor()
  }

  watch(
    list.submittedUserMessageId,
    (id) => {
      if (!id || !isLive()) return
      bump()
      saved = undefined
      pendingEntry.value = false
      stableHistoryAnchor.value = undefined
      followingTail.value = true
      mode = 'tail'
      catchUp()
    },
    { flush: 'sync' },
  )
  watch(list.prepending, (isOn) => isOn || follow(), { flush: 'post' })
  watch(
    list.identity,
    () => {
      bump()
      stopTimer()
      saved = undefined
      stableHistoryAnchor.value = undefined
      followingTail.value = true
      scrollTop.value = verticalScrollTop.value = 0
      scrollIntoViewId.value = ''
      pendingEntry.value = list.entryTargetId() !== ''
      mode = isLive() ? 'tail' : 'suspended'
      follow()
    },
    { flush: 'sync' },
  )
  watch(
    list.entryTargetId,
    (id) => {
      pendingEntry.value = id !== ''
      follow()
    },
    { flush: 'post' },
  )
  watch(list.active, (isOn) => void (isOn ? resume() : suspend()), {
    immediate: true,
    flush: 'sync',
  })
  watch(list.streaming, (isOn) => {
    if (isOn) return startFollowing()
    stopTimer()
    follow()
  })
  watch([list.messageCount, list.composerHeight, list.layoutInset], follow, { flush: 'post' })
  onScopeDispose(() => {
    isDisposed = true
    bump()
    stopTimer()
  })

  return {
    scrollTop: readonly(scrollTop),
    verticalScrollTop: readonly(verticalScrollTop),
    scrollIntoViewId: readonly(scrollIntoViewId),
    followingTail: readonly(followingTail),
    stableHistoryAnchor: computed(() => stableHistoryAnchor.value),
    pendingEntry: readonly(pendingEntry),
    recordScroll,
    beginUserGesture,
    endUserGesture,
    follow,
    scrollToBottom,
    scrollToTop() {
      leavePlace()
      write(0)
    },
    async scrollToMessage(messageId: string) {
      leavePlace()
      await nextTick()
      scrollIntoViewId.value = `msg-${messageId}`
    },
    clearScrollTarget: () => void (scrollIntoViewId.value = ''),
    placeEntryTarget,
    refreshStableHistoryAnchor,
    restoreHistoryScrollAnchor: (messageId: string, snapshot: AnchorSnapshot | undefined) =>
      snapshot ? restore({ messageId, snapshot }) : Promise.resolve(false),
  }
}

export type ChatViewportController = ReturnType<typeof createChatViewportController>
