// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type App, createApp, h, nextTick } from 'vue'
import SwipePager from './SwipePager.vue'

const WIDTH = 300
let app: App | undefined

beforeEach(() => {
  vi.useFakeTimers()
  // jsdom has no layout and would report a width of 0, which leaves nothing to measure a drag
  // against.
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(WIDTH)
  Element.prototype.setPointerCapture = () => {} // jsdom has none
})
afterEach(() => {
  app?.unmount()
  vi.useRealTimers()
})

function open(direction: string, circular: boolean) {
  document.body.innerHTML = '<div></div>'
  app = createApp(() =>
    h(
      SwipePager<string>,
      { itemKeys: ['a', 'b', 'c'], circular, duration: 0, style: { direction } },
      { default: () => [] },
    ),
  )
  app.mount(document.body.firstElementChild!)
}
function touch(type: string, clientX: number) {
  const event = new PointerEvent(type, { clientX, isPrimary: true })
  document.querySelector('.pager')!.dispatchEvent(event)
}
/** Returns the indexes of the pages that the keyboard and screen readers can reach. */
async function reached() {
  // Waits for Vue to render first, as `inert` follows the position only with the next update.
  await nextTick()
  const pages = [...document.querySelectorAll('.page')]
  return pages.flatMap((page, index) => (page.getAttribute('inert') === 'true' ? [] : [index]))
}

// In a left-to-right pager, dragging to the left uncovers the next page; right-to-left mirrors
// this. At page 0 a row has nothing before it and stays there, while a ring of three shows page 2.
it.each([
  { pager: 'a row', dir: 'ltr', to: 'left', seen: [0, 1], rests: 1 },
  { pager: 'a row', dir: 'ltr', to: 'right', seen: [0], rests: 0 },
  { pager: 'a row', dir: 'rtl', to: 'left', seen: [0], rests: 0 },
  { pager: 'a row', dir: 'rtl', to: 'right', seen: [0, 1], rests: 1 },
  { pager: 'a ring', dir: 'ltr', to: 'left', seen: [0, 1], rests: 1 },
  { pager: 'a ring', dir: 'ltr', to: 'right', seen: [0, 2], rests: 2 },
  { pager: 'a ring', dir: 'rtl', to: 'left', seen: [0, 2], rests: 2 },
])(
  'dragging $pager ($dir) to the $to makes the pages $seen interactive, and ends on page $rests',
  async ({ pager, dir, to, seen, rests }) => {
    open(dir, pager === 'a ring')
    expect(await reached()).toEqual([0])
    const way = to === 'left' ? -1 : 1
    touch('pointerdown', 150)
    touch('pointermove', 150 + way * 10)
    // The finger has now moved 190 of 300 px, about 0.63 of a page and so past the middle. Until
    // it lifts, the page it leaves and the one it uncovers are both reachable.
    touch('pointermove', 150 + way * 190)
    expect(await reached()).toEqual(seen)
    touch('pointerup', 150 + way * 190)
    // Lets whatever the pager has scheduled finish, so that only the page it rests on is still
    // reachable.
    await vi.runAllTimersAsync()
    expect(await reached()).toEqual([rests])
  },
)
