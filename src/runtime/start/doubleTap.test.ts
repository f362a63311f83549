// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { dropStrayTaps } from './doubleTap'

// In jsdom each rectangle is all zeros and the taps are at 0, 0, so no button here counts as
// moved. Only the surface, the removed button and the click's `detail` decide.
it('ignores the second tap of a double tap if the first one has opened or replaced something', () => {
  document.body.innerHTML = `<div id="stage">
    <section class="stage-page"><button id="open"></button><button id="next"></button></section>
    <div id="stage-overlays"><div><i id="mask"></i></div></div>
  </div>`
  dropStrayTaps(document.querySelector<HTMLElement>('#stage')!)
  const heard: string[] = []
  for (const id of ['open', 'next', 'mask']) {
    document.getElementById(id)!.addEventListener('click', () => heard.push(id))
  }
  const tap = (id: string, detail: number) =>
    document.getElementById(id)!.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }))

  tap('open', 1)
  // Heard despite `detail` 2, because the first button is still connected and on the same page.
  tap('next', 2)
  // The popup is another surface than the page, so a `detail` above 1 makes this tap stray.
  tap('mask', 3)
  expect(heard).toEqual(['open', 'next'])
  // A `detail` of 1 starts a new tap, which counts on any surface.
  tap('mask', 1)
  expect(heard.at(-1)).toBe('mask')

  tap('open', 1)
  document.getElementById('open')!.remove() // and the next button has moved up
  tap('next', 2)
  expect(heard.at(-1)).toBe('open')
})

// Each row but the first breaks one condition for dropping: 100 px apart is more than 30, 900 ms
// is more than 800, and a scroll adds a second touch.
it.each([
  { second: 'at once', after: 100, at: 105, isHeard: false },
  { second: 'elsewhere', after: 100, at: 200, isHeard: true },
  { second: 'a moment later', after: 900, at: 105, isHeard: true },
  { second: 'after scrolling', after: 100, at: 105, scrolls: true, isHeard: true },
])(
  'once a tap has moved its button away, a tap on what is now there counts $second: $isHeard',
  ({ after, at, scrolls, isHeard }) => {
    document.body.innerHTML =
      '<div id="stage"><button id="send"></button><button id="heart"></button></div>'
    const stage = document.querySelector<HTMLElement>('#stage')!
    const [send, heart] = [...stage.children] as [Element, Element]
    dropStrayTaps(stage)
    const hear = vi.fn<() => void>()
    heart.addEventListener('click', hear)
    const tap = (target: Element, clientY: number, timeStamp: number) => {
      target.dispatchEvent(new Event('pointerdown', { bubbles: true }))
      const click = new MouseEvent('click', { bubbles: true, detail: 1, clientY })
      // An event's own `timeStamp` can't be assigned, so a property on the object hides it.
      target.dispatchEvent(Object.defineProperty(click, 'timeStamp', { value: timeStamp }))
    }
    tap(send, 100, 0)
    // The button now spans 300 to 344 px, so the first tap at 100 no longer lies on it.
    send.getBoundingClientRect = () => new DOMRect(0, 300, 44, 44)
    if (scrolls) heart.dispatchEvent(new Event('pointerdown', { bubbles: true }))
    tap(heart, at, after)
    expect(hear).toHaveBeenCalledTimes(isHeard ? 1 : 0)
  },
)
