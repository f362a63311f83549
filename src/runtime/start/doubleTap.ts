/** Each of these is drawn for itself: a page, a popup, a dialog. */
const SURFACES = '.stage-page, #stage-overlays > *, .feedback > *, #stage-messages > *'

/**
 * A double tap on something that opens or closes a page, a popup or a dialog: the second tap is not
 * meant for what has come under the finger meanwhile.
 */
export function dropStrayTaps(stage: HTMLElement): void {
  let tapped: Element | null

  stage.addEventListener(
    'click',
    (event) => {
      const surface = (event.target as Element).closest(SURFACES)
      if (event.detail < 2) tapped = surface
      if (surface === tapped) return
      event.preventDefault()
      event.stopPropagation()
    },
    { capture: true },
  )
}
