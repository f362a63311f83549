/** Taps and sideways swipes on the player's pages. */
import { onScopeDispose } from 'vue'

const DOUBLE_TAP = 300

/** One tap acts when no second one follows. */
/** Taps that follow each other quickly: all but the first are double taps. */
export function useTapGesture(onDoubleTap: (event: Event) => void, isPlain: () => boolean) {
  let pending: ReturnType<typeof setTimeout> | undefined
  let tappedAt = -Infinity

  function forget() {
    clearTimeout(pending)
    pending = undefined
  }
  onScopeDispose(forget)

  /** With plain taps each one acts at once. */
  return function handleTapGesture(event: Event, action: () => void) {
    if (isPlain()) return action()
    const isQuick = Date.now() - tappedAt < DOUBLE_TAP
    tappedAt = Date.now()
    forget()
    if (isQuick) return onDoubleTap(event)
    pending = setTimeout(action, DOUBLE_TAP)
  }
}

/** Swipes from here inwards go back. */
const EDGE = 32

interface SideSwipeOptions {
  /** px across from which it counts. */
  distance?: number
  /** How much further across than down. */
  ratio?: number
  /** The part of the height, from the top, in which it has to begin. */
  zone?: number
}

/** A swipe across: 1 to what comes next in reading order, -1 back. */
export function createSideSwipe(
  onSwipe: (way: 1 | -1) => void,
  { distance = 61, ratio = 1.5, zone = 0.6 }: SideSwipeOptions = {},
) {
  let start: { x: number; y: number } | undefined
  return {
    begin({ touches, currentTarget }: TouchEvent) {
      const touch = touches[0]
      const { left, right, top, height } = (currentTarget as Element).getBoundingClientRect()
      const isInside =
        touch &&
        touches.length === 1 &&
        touch.clientY - top <= zone * height &&
        touch.clientX > left + EDGE &&
        touch.clientX < right - EDGE
      start = isInside ? { x: touch.clientX, y: touch.clientY } : undefined
    },
    end({ changedTouches, target }: TouchEvent) {
      const touch = changedTouches[0]
      if (!start || !touch) return
      const across = touch.clientX - start.x
      const down = touch.clientY - start.y
      start = undefined
      if (Math.abs(across) < distance || Math.abs(across) <= ratio * Math.abs(down)) return
      const isForward = across < 0 !== (target as Element).matches(':dir(rtl)')
      onSwipe(isForward ? 1 : -1)
    },
  }
}
