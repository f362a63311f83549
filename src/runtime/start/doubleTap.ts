/** Parts that are drawn separately: a page, a popup, a dialog. */
const SURFACES = '.stage-page, #stage-overlays > *, .feedback > *, #stage-messages > *'
/** Elements whose icon and text may change with a tap. */
const CONTROLS = 'button, a, label, [role]'

/** Time in ms during which a tap in the same place is meant for the same control. */
const SAME_TAP_WITHIN = 800
/** Distance in px between two taps of a hurried finger. */
const SAME_PLACE = 30

interface Tap {
  surface: Element | null
  control: Element
  x: number
  y: number
  time: number
}

const isUnder = (element: Element, { x, y }: Tap): boolean => {
  const { left, right, top, bottom } = element.getBoundingClientRect()
  return x >= left && x <= right && y >= top && y <= bottom
}

/**
 * Drops the second tap of a double tap if the first one has opened, closed, moved or replaced something, as
 * another element may be under the finger by then.
 */
export function dropStrayTaps(stage: HTMLElement): void {
  let first: Tap | undefined
  /** Number of touches since the first tap. More than one means that the user has scrolled meanwhile. */
  let touches = 0
  stage.addEventListener('pointerdown', () => touches++, { capture: true, passive: true })

  /** True if the first tap has moved its control away, as a comment's "Send" does when the emoji panel closes. */
  function hasSlippedAway({ clientX, clientY, timeStamp, target }: MouseEvent): boolean {
    if (!first || touches > 1 || timeStamp - first.time > SAME_TAP_WITHIN) return false
    const isThere = Math.hypot(clientX - first.x, clientY - first.y) <= SAME_PLACE
    return isThere && !first.control.contains(target as Element) && !isUnder(first.control, first)
  }

  stage.addEventListener(
    'click',
    (event) => {
      const target = event.target as Element
      const surface = target.closest(SURFACES)
      const isStill = first?.surface === surface && first.control.isConnected
      const isStray = isStill ? hasSlippedAway(event) : first && event.detail > 1
      touches = 0
      if (!isStray && event.detail < 2) {
        const control = target.closest(CONTROLS) ?? target
        first = { surface, control, x: event.clientX, y: event.clientY, time: event.timeStamp }
      }
      if (!isStray) return
      event.preventDefault()
      event.stopPropagation()
    },
    { capture: true },
  )
}
