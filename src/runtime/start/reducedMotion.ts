/**
 * Skips the frames that every `<Transition>` takes, however short it is, for people who asked for less
 * motion. Closed elements disappear at once and can't be tapped again.
 */
import { Transition } from 'vue'
import { prefersReducedMotion } from '../measure'

export function followReducedMotion(): void {
  const { css } = Transition.props as { css: { default: unknown } }
  css.default = () => !prefersReducedMotion.value
}
