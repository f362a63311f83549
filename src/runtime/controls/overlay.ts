/** Shared by all overlays above the pages: their place in the document, and the focus. */

/** Popups go on the stage, above the pages; without a stage, into the body. */
export function overlayTarget(): HTMLElement {
  return document.querySelector<HTMLElement>('#stage-overlays') ?? document.body
}

const focusable =
  'a[href], button:not(:disabled), input:not(:disabled), textarea:not(:disabled), ' +
  'select:not(:disabled), iframe, [tabindex]:not([tabindex="-1"])'

/**
 * Moves the focus into `root`, which needs `tabindex="-1"`, and keeps it there.
 * The returned function gives it back to where it was.
 */
export function trapFocus(
  root: HTMLElement,
  /** The element that had the focus when the overlay was requested; a field inside it may have taken it since. */
  before = document.activeElement as HTMLElement | null,
): () => void {
  if (!root.contains(document.activeElement)) root.focus({ preventScroll: true })

  function walk(event: KeyboardEvent) {
    if (event.key !== 'Tab') return
    const stops = [...root.querySelectorAll<HTMLElement>(focusable)].filter(
      (stop) => stop.tabIndex >= 0 && stop.getClientRects().length > 0,
    )
    const edge = event.shiftKey ? stops[0] : stops.at(-1)
    const here = document.activeElement
    if (edge && here !== edge && !(event.shiftKey && here === root)) return
    event.preventDefault()
    const next = event.shiftKey ? stops.at(-1) : stops[0]
    next?.focus()
  }
  root.addEventListener('keydown', walk)

  return () => {
    root.removeEventListener('keydown', walk)
    const here = document.activeElement
    if (here && here !== document.body && !root.contains(here)) return
    // on a phone a text field would bring the keyboard up again
    const typed = before?.matches('input, textarea') && matchMedia('(pointer: coarse)').matches
    if (!typed) before?.focus({ preventScroll: true })
  }
}
