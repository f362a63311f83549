/** Spreads the work for a row of a long list over two frames, as long as the row is outside the screen. */
import { inject, type InjectionKey, onScopeDispose, readonly, ref } from 'vue'
import { onNextFrame } from '../measure'

/** True in rows that are drawn before they come into view. */
export const isRowAhead: InjectionKey<boolean> = Symbol('is row ahead')

/** Returns whether to draw the rest of the row. Keep its room free until then. */
export function useRestOfRow() {
  const isDue = ref(!inject(isRowAhead, false))
  if (!isDue.value) onScopeDispose(onNextFrame(() => (isDue.value = true)))
  return readonly(isDue)
}
