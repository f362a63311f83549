/** Parts that are drawn separately: a page, a popup, a dialog. */
const SURFACES = '.stage-page, #stage-overlays > *, .feedback > *, #stage-messages > *'
/** Elements whose icon and text may change with a tap. */
const CONTROLS = 'button, a, label, [role]'

/**
 * A double tap on something that opens or closes a page, a popup or a dialog, or gives way to something
 * else: the second tap is not meant for what has come under the finger meanwhile.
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
