/*
 * Checks deleting and inserting at a cursor whose positions count UTF-16 units, as string lengths
 * do. Deletion must remove a whole visible sign, with or without `Intl.Segmenter`.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { deleteBefore, insertText } from './editText'

const at = (start: number, end = start) => ({ start, end })
afterEach(() => vi.unstubAllGlobals())

describe.each(['this phone', 'a phone without `Intl.Segmenter`'])('on %s', (phone) => {
  // The family emoji has 11 units, four pairs and three joiners, so after "Hi" the cursor stands
  // at 13.
  it.each([
    { text: 'ab', selection: at(1), left: 'b', cursor: 0 },
    { text: 'ab', selection: at(0), left: 'ab', cursor: 0 },
    { text: 'abcd', selection: at(1, 3), left: 'ad', cursor: 1 },
    { text: 'Hi👨‍👩‍👧‍👦', selection: at(13), left: 'Hi', cursor: 2 },
    { text: '🇩🇪🇫🇷', selection: at(8), left: '🇩🇪', cursor: 4 },
    { text: '👍🏽!', selection: at(4), left: '!', cursor: 0 },
    { text: 'a🔥', selection: at(2), left: 'a', cursor: 1 }, // between the two halves of the emoji
    { text: 'ne\u0301', selection: at(3), left: 'n', cursor: 1 },
  ])(
    'deletes at position $selection.start of "$text" and leaves "$left"',
    ({ text, selection, left, cursor }) => {
      // An empty `Intl` has no `Segmenter`, yet the results must be the same.
      if (phone !== 'this phone') vi.stubGlobal('Intl', {})
      expect(deleteBefore(text, selection)).toEqual({ text: left, selection: at(cursor) })
    },
  )
})

// "✨" is one unit and reaches exactly 500; "👍" is two and would make 501, so `insertText` returns
// nothing.
it.each([
  { length: 499, added: '✨', fits: true },
  { length: 499, added: '👍', fits: false },
])('accepts $added after $length of 500 characters: $fits', ({ length, added, fits }) => {
  const text = 'a'.repeat(length)
  expect(insertText(text, at(length), added, 500)?.text).toBe(fits ? text + added : undefined)
})
