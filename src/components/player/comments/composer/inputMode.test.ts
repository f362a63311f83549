/*
 * Plays a phone's keyboard against the real input mode and checks that the room below the field
 * neither jumps nor stays reserved for nothing. Fake timers step over the 90 ms settling delay and
 * the 1,500 ms limit, so the order of reports and clock steps decides the result.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createCommentInputMode } from './inputMode'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** `report` sets the keyboard's height. `below` returns the height of keyboard and emoji panel together. */
function openInput() {
  const input = createCommentInputMode()
  let keyboard = 0
  return {
    input,
    below: () => keyboard + input.panelHeight.value,
    report(height: number) {
      keyboard = height
      input.keyboardChanged(height)
    },
  }
}

it('keeps the field in place while the keyboard and the emoji panel replace each other', () => {
  const { input, below, report } = openInput()
  input.focus()
  report(280)
  vi.advanceTimersByTime(90)
  input.requestEmoji()
  for (const height of [280, 120, 0]) {
    report(height)
    expect(below()).toBe(280)
  }
  vi.advanceTimersByTime(90)
  input.requestText()
  for (const height of [0, 130, 280]) {
    report(height)
    expect(below()).toBe(280)
  }
  // Settling at 280 marks the keyboard as seen and frees the held room. Only after that does a
  // report of 0 count as closing, which ends in mode `none`.
  vi.advanceTimersByTime(90)
  report(0)
  expect(below()).toBe(0)
  vi.advanceTimersByTime(90)
  expect(input.mode.value).toBe('none')
})

it('opens a panel of 300 px if no keyboard was seen yet, and frees that room if none appears', () => {
  const { input, below } = openInput()
  input.requestEmoji()
  expect(below()).toBe(300)
  // No height is ever reported here, so the panel's 300 px stay held until the limit.
  input.requestText()
  vi.advanceTimersByTime(1_499)
  expect(below()).toBe(300)
  vi.advanceTimersByTime(1)
  expect(below()).toBe(0)
})
