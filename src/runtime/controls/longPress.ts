import type { ObjectDirective } from 'vue'

type Press = (event: PointerEvent) => void
const delay = 350
/** A finger is never quite still. */
const slack = 10
const handlers = new WeakMap<HTMLElement, Press>()

/** `v-long-press="open"`. The click after it still arrives, on every kind of screen. */
export const vLongPress: ObjectDirective<HTMLElement, Press> = {
  mounted(element, { value }) {
    handlers.set(element, value)
    let timer: ReturnType<typeof setTimeout> | undefined
    let start = { x: 0, y: 0 }
    let owesClick = false
    const stop = () => {
      clearTimeout(timer)
      owesClick = false
    }

    element.addEventListener('pointerdown', (event) => {
      stop()
      if (event.button) return
      start = { x: event.clientX, y: event.clientY }
      timer = setTimeout(() => {
        owesClick = true
        handlers.get(element)?.(event)
      }, delay)
    })
    element.addEventListener('pointermove', ({ clientX, clientY }) => {
      if (Math.hypot(clientX - start.x, clientY - start.y) > slack) stop()
    })
    element.addEventListener('pointercancel', stop)
    element.addEventListener('click', () => (owesClick = false), { capture: true })
    element.addEventListener('pointerup', () => {
      clearTimeout(timer)
      // touch screens drop the click after about half a second
      if (owesClick) setTimeout(() => owesClick && element.click(), 50)
    })
    // the browser's own menu and its text selection would cover what the long press opens
    element.addEventListener('contextmenu', (event) => event.preventDefault())
    element.style.userSelect = 'none'
    element.style.setProperty('-webkit-touch-callout', 'none')
  },
  updated(element, { value }) {
    handlers.set(element, value)
  },
  beforeUnmount(element) {
    handlers.delete(element)
  },
}
