/**
 * Spares the people who asked for less motion the frames that every `<Transition>` takes, however short it is:
 * what leaves is gone at once, and nobody meets it a second time.
 */
import { Transition } from 'vue'
import { prefersReducedMotion } from '../measure'

export function followReducedMotion(): void {
  const { css } = Transition.props as { css: { default: unknown } }
  css.default = () => !prefersReducedMotion.value
}
