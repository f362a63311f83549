/** Taps and sideways swipes on the player's pages. */
import { onScopeDispose } from 'vue'

const DOUBLE_TAP = 300

/** One tap acts when no second one follows. Of taps in quick succession all but the first are double taps. */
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
