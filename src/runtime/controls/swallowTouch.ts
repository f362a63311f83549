import type { ObjectDirective } from 'vue'

function swallow(event: Event) {
  event.stopPropagation()
  if (event.cancelable) event.preventDefault()
}

/** For backdrops: a drag or a wheel on them neither scrolls what lies below nor passes on. */
export const vSwallowTouch: ObjectDirective<HTMLElement> = {
  mounted(element) {
    element.addEventListener('touchmove', swallow, { passive: false })
    element.addEventListener('wheel', swallow, { passive: false })
  },
}
