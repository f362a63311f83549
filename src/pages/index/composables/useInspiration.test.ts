/*
 * Runs `useInspiration` on a shared text ref with fake timers, so that typing advances only when a
 * test says so. Each test gets its own effect scope, and stopping it ends a ticker that is still
 * running.
 */
import { effectScope, ref } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useInspiration } from './useInspiration'

const text = ref('')
let scope = effectScope()
let idea: ReturnType<typeof useInspiration>

beforeEach(() => {
  vi.useFakeTimers()
  text.value = ''
  scope = effectScope()
  idea = scope.run(() => useInspiration(text))!
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

// "Snow" replaces "Rain" because the field still ends with it. After " in May" it doesn't, so the
// whole line counts as the user's own.
it('puts an idea below the user’s own text, and replaces only an unchanged earlier idea', () => {
  text.value = 'For Inês '
  idea.place('Rain')
  idea.place('Snow')
  expect(text.value).toBe('For Inês\nSnow')
  text.value += ' in May'
  idea.place('Sun')
  expect(text.value).toBe('For Inês\nSnow in May\nSun')
})

it('types an idea letter by letter, and stops when the user writes', () => {
  idea.typeOut('Rain')
  // At 30 ms a letter, 60 ms give two letters.
  vi.advanceTimersByTime(60)
  expect(text.value).toBe('Ra')
  text.value = 'Rag'
  vi.advanceTimersByTime(600)
  expect(text.value).toBe('Rag')
})

it.each([
  { meanwhile: undefined, left: 'Rain' },
  { meanwhile: '', left: '' }, // the text was sent
])(
  'completes a half-typed idea at once, unless the text has changed: "$left"',
  ({ meanwhile, left }) => {
    idea.typeOut('Rain')
    vi.advanceTimersByTime(60)
    if (meanwhile !== undefined) text.value = meanwhile
    idea.finishTyping()
    // Long enough to reveal a ticker that kept running after `finishTyping`.
    vi.advanceTimersByTime(600)
    expect(text.value).toBe(left)
  },
)
