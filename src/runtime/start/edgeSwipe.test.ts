// @vitest-environment jsdom
import { h } from 'vue'
import { beforeEach, expect, it } from 'vitest'
import { openPages } from '../stack'
import { mountPage, resetRuntime } from '../testing'
import { followEdgeSwipe } from './edgeSwipe'

let last: Awaited<ReturnType<typeof mountPage>>
beforeEach(resetRuntime)

// The second finger ends the swipe with a `touchstart`, which never goes back, so three pages
// stay. After `unload`, the swiped page is no longer on top, so lifting the finger closes no
// further one.
it.each([
  ['a second finger touches the screen', 3, () => touch('touchstart', 60, 200)],
  ['the page closes by itself', 2, () => last.unload()],
])('moves all pages back into place when %s during a swipe', async (_what, pagesLeft, happen) => {
  for (let count = 0; count < 3; count++) last = await mountPage(() => h('p'))
  const elements = openPages().map((page) => page.element.value!)
  followEdgeSwipe(document.querySelector('#stage')!)

  touch('touchstart', 5)
  // The finger has moved 55 px, beyond the 10 px at which a swipe begins to move pages.
  touch('touchmove', 60)
  expect(elements.map(isAside)).toEqual([false, true, true])
  happen()
  touch('touchmove', 70)
  touch('touchend')
  await new Promise((resolve) => setTimeout(resolve))
  expect(elements.map(isAside)).toEqual([false, false, false])
  expect(openPages()).toHaveLength(pagesLeft)
})

/**
 * `data-moving` is set to an empty string, so it is compared with undefined instead of being
 * tested for truth.
 */
const isAside = ({ style, dataset }: HTMLElement) =>
  style.transform !== '' || dataset.moving !== undefined

function touch(name: string, ...places: number[]): void {
  const touches = places.map((clientX) => ({ clientX, clientY: 0 }))
  const event = Object.assign(new UIEvent(name, { bubbles: true }), { touches })
  document.querySelector('#stage')!.dispatchEvent(event)
}
