import type { ObjectDirective } from 'vue'

type Press = (event: PointerEvent) => void
const delay = 350
/** Movement in px that still counts as a press, as a finger is never quite still. */
const slack = 10
const handlers = new WeakMap<HTMLElement, Press>()

/**
 * Use it as `v-long-press="open"`. No click follows, neither here nor on the element that opens under the
 * finger.
 */
export const vLongPress: ObjectDirective<HTMLElement, Press> = {
  mounted(element, { value }) {
    handlers.set(element, value)
    let timer: ReturnType<typeof setTimeout> | undefined
    let start = { x: 0, y: 0 }
    let wasLong = false
    const stop = () => clearTimeout(timer)

    element.addEventListener('pointerdown', (event) => {
      stop()
      wasLong = false
      if (event.button) return
      start = { x: event.clientX, y: event.clientY }
      timer = setTimeout(() => {
        wasLong = true
        handlers.get(element)?.(event)
      }, delay)
    })
    element.addEventListener('pointermove', ({ clientX, clientY }) => {
      if (Math.hypot(clientX - start.x, clientY - start.y) > slack) stop()
    })
    element.addEventListener('pointerup', stop)
    element.addEventListener('pointercancel', stop)
    element.addEventListener('touchend', (event) => wasLong && event.preventDefault())
    element.addEventListener(
      'click',
      (event) => {
        // `detail` is 0 for clicks by the keyboard
        if (wasLong && event.detail) event.stopImmediatePropagation()
      },
      { capture: true },
    )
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
