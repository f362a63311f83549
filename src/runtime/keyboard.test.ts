// @vitest-environment jsdom
import { h } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setDeviceProfile } from './device'
import { followKeyboard, getKeyboardHeight } from './keyboard'
import { mountPage, resetRuntime } from './testing'

let unfollow = () => {}
beforeEach(() => {
  resetRuntime()
  unfollow = followKeyboard()
})
afterEach(() => unfollow())

it('moves a page up for the keyboard, and back down even if another page covers it by then', async () => {
  setDeviceProfile({ keyboardHeight: 300 })
  const { element } = await mountPage({ render: () => h('input') })
  const page = element.closest<HTMLElement>('.stage-page')!
  element.querySelector('input')!.focus()
  // Nothing has a layout in jsdom, so each rectangle is 0. The field's bottom plus the gap of 12
  // lies 312 px below the keyboard's top edge at -300, and the shift is capped at the height, 300.
  await vi.waitFor(() => expect(page.style.translate).toBe('0 -300px'))

  await mountPage({ render: () => h('p') })
  // The other page is on top now, so only the remembered element leads back to the page that was
  // moved.
  element.querySelector('input')!.blur()
  await vi.waitFor(() => expect(page.style.translate).toBe(''))
})

it('uses the height of the keyboard in browsers that report it', async () => {
  const keyboard = Object.assign(new EventTarget(), {
    overlaysContent: false,
    boundingRect: { height: 0 },
  })
  vi.stubGlobal('navigator', { virtualKeyboard: keyboard })
  // `followKeyboard` looks up the browser's keyboard once, when it is called, so it has to start
  // again to find the stub.
  unfollow()
  unfollow = followKeyboard()
  expect(keyboard.overlaysContent).toBe(true)
  for (const height of [320, 0]) {
    keyboard.boundingRect = { height }
    keyboard.dispatchEvent(new Event('geometrychange'))
    expect(getKeyboardHeight()).toBe(height)
  }
  vi.unstubAllGlobals()
})
