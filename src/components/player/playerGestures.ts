/** Tells a single tap on the player from a double tap. */
import { onScopeDispose } from 'vue'

const DOUBLE_TAP = 300

/** Runs a tap's action if no second tap follows. In a quick series all taps but the first are double taps. */
export function useTapGesture(onDoubleTap: (event: MouseEvent) => void, isPlain: () => boolean) {
  let pending: ReturnType<typeof setTimeout> | undefined
  let tappedAt = -Infinity

  function forget() {
    clearTimeout(pending)
    pending = undefined
  }
  onScopeDispose(forget)

  /** Doesn't wait for a second tap while `isPlain`, as double taps then do nothing. */
  return function handleTapGesture(event: MouseEvent, action: () => void) {
    if (isPlain()) return action()
    const isQuick = Date.now() - tappedAt < DOUBLE_TAP
    tappedAt = Date.now()
    forget()
    if (isQuick) return onDoubleTap(event)
    pending = setTimeout(action, DOUBLE_TAP)
  }
}
