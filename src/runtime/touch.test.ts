// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it } from 'vitest'
import { installMouseTouches, keepTouches } from './touch'

let uninstall = () => {}
let heard: string[] = []
let card: HTMLElement

beforeEach(() => {
  // The handlers sit on the window and outlive the replaced body, so afterEach has to remove them,
  // or the next test would get each touch event twice.
  uninstall = installMouseTouches()
  heard = []
  document.body.innerHTML = '<button id="card"></button><p></p>'
  card = document.querySelector<HTMLElement>('#card')!
  for (const name of ['touchstart', 'touchmove', 'touchend', 'click']) {
    card.addEventListener(name, (event) => {
      // A click has no `changedTouches`, so it is recorded by its name alone. Touch events carry
      // their x, which shows which mouse event each was made from.
      const [touch] = (event as TouchEvent).changedTouches ?? []
      heard.push(touch ? `${name} ${touch.clientX}` : name)
    })
  }
})
afterEach(() => uninstall())

function drag(pointerType: string): void {
  // `buttons: 1` matters for the move: with 0, `moved` would take it for a release. `detail: 1`
  // marks a click made by a pointer, as `clicked` lets those with 0 through.
  const mouse = (name: string, target: Element, clientX: number) =>
    target.dispatchEvent(
      new MouseEvent(name, { bubbles: true, cancelable: true, clientX, buttons: 1, detail: 1 }),
    )
  // This has to come before the mousedown, as `pressed` relies on the pointer type noted here.
  card.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType }))
  mouse('mousedown', card, 1)
  mouse('mousemove', document.querySelector('p')!, 2)
  mouse('mouseup', document.querySelector('p')!, 3)
  mouse('click', card, 3)
}

it('sends the touch events of a mouse drag to the element where it began', () => {
  drag('mouse')
  expect(heard).toEqual(['touchstart 1', 'touchmove 2', 'touchend 3', 'click'])
})

// With the pointer type "touch", `pressed` returns before it sets a target, so the move and the
// release find none and do nothing.
it('makes no touch events from the mouse events that follow a real touch', () => {
  drag('touch')
  expect(heard).toEqual(['click'])
})

it('drops the click if a handler has cancelled the touch', () => {
  card.addEventListener('touchstart', (event) => event.preventDefault())
  drag('mouse')
  expect(heard).not.toContain('click')
})

it('passes touch events on to the surrounding elements if the touched element is removed', () => {
  const stop = keepTouches()
  document.body.innerHTML = '<section><p><b></b></p></section>'
  const section = document.querySelector('section')!
  const line = document.querySelector('b')!
  const ends: number[] = []
  section.addEventListener('touchend', ({ changedTouches }) => {
    ends.push(changedTouches[0]!.clientX)
  })
  const touch = (name: string, clientX: number, fingers: number) => {
    const touches = Array.from({ length: fingers }, () => ({ clientX }))
    const lists = { touches, targetTouches: touches, changedTouches: [{ clientX }] }
    line.dispatchEvent(Object.assign(new UIEvent(name, { bubbles: true }), lists))
  }
  touch('touchstart', 1, 1)
  touch('touchend', 2, 0)
  touch('touchstart', 3, 1)
  touch('touchstart', 4, 2)
  // This also takes the `<b>` out of the section, so its later events no longer bubble up there by
  // themselves.
  document.querySelector('p')!.remove()
  touch('touchend', 5, 1)
  touch('touchend', 6, 0)
  touch('touchend', 7, 0)
  // 2 bubbles up normally. 5 and 6 are passed on to the section, the nearest ancestor still in the
  // document. 6 leaves no finger on the element, which ends the following, so 7 goes nowhere.
  expect(ends).toEqual([2, 5, 6])
  stop()
})
