// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent } from 'vue'
import { windowResized } from '@/runtime/measure'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { useKeyboardInset } from './useKeyboardInset'

const full = 844

/**
 * Stubbing the sizes fires no event, so windowResized is run by hand afterwards, when all the new
 * values are in place. An absent stage element is skipped, and openPage calls this again after
 * mounting.
 */
function resize(height: number) {
  vi.stubGlobal('innerHeight', height)
  const stage = document.getElementById('stage')
  for (const [name, value] of Object.entries({ clientWidth: 390, clientHeight: height }))
    if (stage) Object.defineProperty(stage, name, { value, configurable: true })
  windowResized.run({ windowWidth: 390, windowHeight: height })
}

async function openPage() {
  resize(full)
  let inset!: ReturnType<typeof useKeyboardInset>
  const page = await mountPage(
    defineComponent(() => {
      inset = useKeyboardInset()
      return () => undefined
    }),
  )
  page.show()
  resize(full)
  // Lets the 400 ms settling timer run out, so that it can't take over a new full height in the
  // middle of a test.
  vi.advanceTimersByTime(400)
  return inset
}

beforeEach(() => {
  resetRuntime()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  resetRuntime()
})

// The inset is the keyboard's height less what the window gave up: 300 - 200 = 100. With 290 only
// 10 px remain, which is not above the limit of 24, so the inset is 0.
it.each([
  { shrinksBy: 0, covers: 300 },
  { shrinksBy: 200, covers: 100 },
  { shrinksBy: 290, covers: 0 }, // the rest is too little to move a page for
])('a 300 px keyboard covers $covers px of a window shrunk by $shrinksBy px', async (phone) => {
  const { keyboardInset, handleInputKeyboardHeightChange } = await openPage()
  handleInputKeyboardHeightChange({ height: 300 })
  resize(full - phone.shrinksBy)
  expect(keyboardInset.value).toBe(phone.covers)
})

it('counts the keyboard as open while the focus moves to another field', async () => {
  const { isKeyboardVisible, handleInputKeyboardHeightChange: follow } = await openPage()
  follow({ height: 300 })
  // This 0 starts the 32 ms closing timer, and the 300 that follows after 20 ms clears it.
  follow({ detail: { height: 0 } })
  vi.advanceTimersByTime(20)
  follow({ height: 300 })
  vi.advanceTimersByTime(100)
  expect(isKeyboardVisible.value).toBe(true)
  follow({ height: 0 })
  vi.advanceTimersByTime(32)
  expect(isKeyboardVisible.value).toBe(false)
})

it('measures from the new window height after the phone was turned', async () => {
  const { keyboardInset, handleInputKeyboardHeightChange } = await openPage()
  resize(390)
  // Without this wait the full height would still be 844, and the 454 px lost by turning would
  // hide the keyboard's 200.
  vi.advanceTimersByTime(400)
  handleInputKeyboardHeightChange({ height: 200 })
  expect(keyboardInset.value).toBe(200)
})
