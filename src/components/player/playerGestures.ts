/** Taps and sideways swipes on the player's pages. */
import { onScopeDispose } from 'vue'

const DOUBLE_TAP = 300

/** One tap acts when no second one follows. */
export function useTapGesture(onDoubleTap: (event: Event) => void, isPlain: () => boolean) {
  let pending: ReturnType<typeof setTimeout> | undefined

  function forget() {
    clearTimeout(pending)
    pending = undefined
  }
  onScopeDispose(forget)

  /** With plain taps each one acts at once. */
  return function handleTapGesture(event: Event, action: () => void) {
    if (isPlain()) return action()
    if (pending) {
      forget()
      return onDoubleTap(event)
    }
    pending = setTimeout(() => {
      pending = undefined
      action()
    }, DOUBLE_TAP)
  }
}

/** Swipes from here inwards go back. */
const EDGE = 32
const LEAST = 60
const ZONE = 0.6

/** A swipe across the upper part: 1 to what comes next in reading order, -1 back. */
export function createSideSwipe(onSwipe: (way: 1 | -1) => void) {
  let start: { x: number; y: number } | undefined
  return {
    begin({ touches, currentTarget }: TouchEvent) {
      const touch = touches[0]
      const { left, right, top, height } = (currentTarget as Element).getBoundingClientRect()
      const isInside =
        touch &&
        touches.length === 1 &&
        touch.clientY - top <= ZONE * height &&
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
      if (Math.abs(across) <= LEAST || Math.abs(across) <= 1.5 * Math.abs(down)) return
      const isForward = across < 0 !== (target as Element).matches(':dir(rtl)')
      onSwipe(isForward ? 1 : -1)
    },
  }
}
