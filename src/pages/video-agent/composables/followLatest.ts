/** Scrolls along with the newest message until the user scrolls back. */
import { nextTick, ref, watch } from 'vue'
import type { VideoDirectorMessage } from '../records'

interface ScrollState {
  scrollTop: number
  scrollHeight: number
  clientHeight: number
}

/** Smaller movements, in px, don't count as scrolling back. */
const MOVED = 6

export function createFollower(messages: () => VideoDirectorMessage[]) {
  const scrollTarget = ref('')
  const unseenUpdates = ref(false)
  let isFollowing = true
  let last = { top: 0, left: 0 }
  let risen = 0

  async function show(id: string): Promise<void> {
    scrollTarget.value = ''
    await nextTick()
    if (isFollowing) scrollTarget.value = id
  }

  /**
   * Detects scrolling back: the position moves up, and more content is left below. When a card gets shorter or
   * the keyboard closes, the position also moves up, but no more content is left below.
   */
  function handleScroll({ scrollTop, scrollHeight, clientHeight }: ScrollState): void {
    const left = scrollHeight - clientHeight - scrollTop
    const hasRisen = scrollTop < last.top && left > last.left
    risen = hasRisen ? risen + left - last.left : 0
    if (risen > MOVED) isFollowing = false
    last = { top: scrollTop, left }
  }

  function follow(): void {
    isFollowing = true
    unseenUpdates.value = false
  }

  watch(messages, (now, before) => {
    const newest = now.at(-1)
    if (!newest || before.some(({ id }) => id === newest.id)) return
    if (isFollowing) void show(`video-message-${newest.id}`)
    else unseenUpdates.value = true
  })

  return {
    scrollTarget,
    unseenUpdates,
    /** Call this when the user sends a message, to show its answer. */
    follow,
    handleScroll,
    handleReachBottom: follow,
    jumpToLatest(): void {
      follow()
      void show('video-bottom-anchor')
    },
    /** Shows a question that stands above the conversation, and afterwards the conversation's end again. */
    showQuestion(id: string): void {
      follow()
      void show(id || 'video-bottom-anchor')
    },
  }
}
