// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import MarqueeText from './MarqueeText.vue'

const ROOM = 200

beforeEach(() => {
  resetRuntime()
  // jsdom does no layout and reports widths of 0, so the box gets its width here and the text gets
  // its own in each case.
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(ROOM)
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(private readonly tell: () => void) {}
      /**
       * Reports at once when observing starts, so the component measures itself without a real
       * change of size.
       */
      observe = () => this.tell()
      disconnect() {}
    },
  )
})
afterEach(() => {
  vi.unstubAllGlobals()
  resetRuntime()
})

// The first two cases fix the threshold: 202 px in a box of 200 px stands still, and 203 px
// scrolls.
it.each([
  { width: ROOM + 2, props: {}, lasts: '' },
  { width: ROOM + 3, props: {}, lasts: '8.9s' },
  { width: 236, props: { speed: 20 }, lasts: '15s' },
  { width: 236, props: { active: false }, lasts: '' },
])(
  'a text of $width px in a box of 200 px scrolls past in "$lasts", or stands still for "" (props: $props)',
  async ({ width, props, lasts }) => {
    vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(width)
    const { element } = await mountPage(
      defineComponent(() => () => h(MarqueeText, { text: 'Rain', ...props })),
    )
    await nextTick()
    const strip = element.querySelector<HTMLElement>('.moving .strip')
    // A text that stands still has no moving strip, so the missing element is read as an empty
    // duration.
    expect(strip?.style.animationDuration ?? '').toBe(lasts)
  },
)
