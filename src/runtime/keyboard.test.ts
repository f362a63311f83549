// @vitest-environment jsdom
import { h } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setDeviceProfile } from './device'
import { followKeyboard } from './keyboard'
import { mountPage, resetRuntime } from './testing'

let unfollow = () => {}
beforeEach(() => {
  resetRuntime()
  unfollow = followKeyboard()
})
afterEach(() => unfollow())

it('moves a page above the keyboard, and back even when another page has come over it', async () => {
  setDeviceProfile({ keyboardHeight: 300 })
  const { element } = await mountPage({ render: () => h('input') })
  const page = element.closest<HTMLElement>('.stage-page')!
  element.querySelector('input')!.focus()
  await vi.waitFor(() => expect(page.style.translate).toBe('0 -300px'))

  await mountPage({ render: () => h('p') })
  element.querySelector('input')!.blur()
  await vi.waitFor(() => expect(page.style.translate).toBe(''))
})
