// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { createSideSwipe } from './sideSwipe'

/**
 * The body plays the swipe area, with a paragraph, a field and a scrolling row as places to touch.
 */
const screen = document.body
screen.innerHTML = '<p>Words</p><input /><div style="overflow-x: auto"><b>Many</b></div>'
// jsdom does no layout, so the box is given. With edges of 32 px, a swipe has to begin between x
// 32 and 358, and no lower than 0.6 * 844 = 506.4.
screen.getBoundingClientRect = () => ({ left: 0, right: 390, top: 0, height: 844 }) as DOMRect
// `clientWidth` stays 0 in jsdom, so 900 makes the row count as wide. The touch lands on the `b`
// inside, so `isTaken` has to climb to find it.
Object.defineProperty(screen.querySelector('div'), 'scrollWidth', { value: 900 })

// The first swipe moves 100 across and 20 down, which passes 61 and 1.5 * 20. The short one stops
// at 60, and the steep one would need more than 150.
it.each([
  { what: 'to the left', from: [300, 200], to: [200, 220], ways: [1] },
  { what: 'to the right', from: [100, 200], to: [200, 220], ways: [-1] },
  { what: 'to the left in Arabic', dir: 'rtl', from: [300, 200], to: [200, 220], ways: [-1] },
  { what: 'that is too short', from: [300, 200], to: [240, 200], ways: [] },
  { what: 'that is too steep', from: [300, 200], to: [200, 300], ways: [] },
  { what: 'in the lower part of the screen', from: [300, 600], to: [200, 600], ways: [] },
  { what: 'from the edge, which goes back', from: [20, 200], to: [200, 200], ways: [] },
  { what: 'in a field', on: 'input', from: [300, 200], to: [200, 200], ways: [] },
  { what: 'in a row that scrolls', on: 'b', from: [300, 200], to: [200, 200], ways: [] },
])('for a swipe $what, reports $ways', ({ dir = 'ltr', from, to, on = 'p', ways }) => {
  screen.style.direction = dir
  const swiped = vi.fn()
  const { begin, end } = createSideSwipe(swiped)
  const target = screen.querySelector(on)!
  const at = ([clientX, clientY]: number[]) => [{ clientX, clientY }]
  begin({ touches: at(from), currentTarget: screen, target } as unknown as TouchEvent)
  end({ changedTouches: at(to), target } as unknown as TouchEvent)
  // An empty list proves that there was no call at all.
  expect(swiped.mock.calls.flat()).toEqual(ways)
})
