import type { ObjectDirective } from 'vue'

type Press = (event: PointerEvent) => void
const delay = 350
/** A finger is never quite still. */
const slack = 10
const handlers = new WeakMap<HTMLElement, Press>()

/** `v-long-press="open"`. The click after it still arrives. */
export const vLongPress: ObjectDirective<HTMLElement, Press> = {
  mounted(element, { value }) {
    handlers.set(element, value)
    let timer: ReturnType<typeof setTimeout> | undefined
    let start = { x: 0, y: 0 }
    const stop = () => clearTimeout(timer)

    element.addEventListener('pointerdown', (event) => {
      stop()
      if (event.button) return
      start = { x: event.clientX, y: event.clientY }
      timer = setTimeout(() => handlers.get(element)?.(event), delay)
    })
    element.addEventListener('pointermove', ({ clientX, clientY }) => {
      if (Math.hypot(clientX - start.x, clientY - start.y) > slack) stop()
    })
    for (const end of ['pointerup', 'pointercancel', 'pointerleave'])
      element.addEventListener(end, stop)
    // the browser's own menu would cover what the long press opens
    element.addEventListener('contextmenu', (event) => event.preventDefault())
  },
  updated(element, { value }) {
    handlers.set(element, value)
  },
  beforeUnmount(element) {
    handlers.delete(element)
  },
}
