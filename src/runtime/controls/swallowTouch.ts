import type { ObjectDirective } from 'vue'

function swallow(event: Event) {
  event.stopPropagation()
  if (event.cancelable) event.preventDefault()
}

/** Keeps a drag or a wheel on a backdrop from scrolling the content below. */
export const vSwallowTouch: ObjectDirective<HTMLElement> = {
  mounted(element) {
    element.addEventListener('touchmove', swallow, { passive: false })
    element.addEventListener('wheel', swallow, { passive: false })
  },
}
