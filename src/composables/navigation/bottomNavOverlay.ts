/** Overlays that cover the whole screen hide the bottom bar while they are open. */
import { computed, shallowReactive } from 'vue'

const overlays = shallowReactive(new Set<symbol>())

export const isBottomNavOverlayActive = computed(() => overlays.size > 0)

/** Hides the bottom bar until the returned function is called. */
export function registerBottomNavOverlay(): () => void {
  const overlay = Symbol('overlay')
  overlays.add(overlay)
  return () => void overlays.delete(overlay)
}
