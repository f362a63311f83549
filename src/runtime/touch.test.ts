// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it } from 'vitest'
import { installMouseTouches } from './touch'

let uninstall = () => {}
let heard: string[] = []
let card: HTMLElement

beforeEach(() => {
  uninstall = installMouseTouches()
  heard = []
  document.body.innerHTML = '<button id="card"></button><p></p>'
  card = document.querySelector<HTMLElement>('#card')!
  for (const name of ['touchstart', 'touchmove', 'touchend', 'click']) {
    card.addEventListener(name, (event) => {
      const [touch] = (event as TouchEvent).changedTouches ?? []
      heard.push(touch ? `${name} ${touch.clientX}` : name)
    })
  }
})
afterEach(() => uninstall())

function drag(pointerType: string): void {
  const mouse = (name: string, target: Element, clientX: number) =>
    target.dispatchEvent(
      new MouseEvent(name, { bubbles: true, cancelable: true, clientX, buttons: 1, detail: 1 }),
    )
  card.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType }))
  mouse('mousedown', card, 1)
  mouse('mousemove', document.querySelector('p')!, 2)
  mouse('mouseup', document.querySelector('p')!, 3)
  mouse('click', card, 3)
}

it('tells the touched element the whole way of the mouse', () => {
  drag('mouse')
  expect(heard).toEqual(['touchstart 1', 'touchmove 2', 'touchend 3', 'click'])
})

it('leaves the mouse events alone that a finger makes', () => {
  drag('touch')
  expect(heard).toEqual(['click'])
})

it('drops the click of a refused touch', () => {
  card.addEventListener('touchstart', (event) => event.preventDefault())
  drag('mouse')
  expect(heard).not.toContain('click')
})
