/** Parts that are drawn separately: a page, a popup, a dialog. */
const SURFACES = '.stage-page, #stage-overlays > *, .feedback > *, #stage-messages > *'
/** Elements whose icon and text may change with a tap. */
const CONTROLS = 'button, a, label, [role]'

/**
 * Drops the second tap of a double tap if the first one has opened, closed or replaced something, as another
 * element may be under the finger by then.
 */
export function dropStrayTaps(stage: HTMLElement): void {
  let surface: Element | null
  let control: Element

  stage.addEventListener(
    'click',
    (event) => {
      const target = event.target as Element
      if (event.detail < 2) {
        surface = target.closest(SURFACES)
        control = target.closest(CONTROLS) ?? target
      }
      if (target.closest(SURFACES) === surface && control?.isConnected !== false) return
      event.preventDefault()
      event.stopPropagation()
    },
    { capture: true },
  )
}
