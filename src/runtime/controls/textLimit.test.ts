/*
 * Checks which text `limitText` keeps and where the cursor ends up, first counting UTF-16 units,
 * then characters. The cursor is in UTF-16 units in both groups.
 */
import { expect, it } from 'vitest'
import { limitText } from './textLimit'

// In "aXXXbc" two units are too many, so units 2 and 3, right before cursor 4, go. With the cursor
// at 1 and a surplus of 3, the end is cut instead.
it.each([
  { what: 'it fits', text: 'abc', max: 3, cursor: 1, left: 'abc', at: 1 },
  { what: 'there is no limit', text: 'abcdef', max: -1, cursor: 6, left: 'abcdef', at: 6 },
  { what: 'too much was typed at the end', text: 'abcd', max: 3, cursor: 4, left: 'abc', at: 3 },
  { what: 'too much was pasted inside', text: 'aXXXbc', max: 4, cursor: 4, left: 'aXbc', at: 2 },
  { what: 'the cut would split an emoji', text: 'ab😀', max: 3, cursor: 4, left: 'ab', at: 2 },
  { what: 'the cursor is near the start', text: 'abcdef', max: 3, cursor: 1, left: 'abc', at: 1 },
])('limits a text by its UTF-16 units: $what', ({ text, max, cursor, left, at }) => {
  expect(limitText(text, max, cursor)).toEqual({ text: left, cursor: at })
})

// In the second row the "a" before cursor 3 goes, which leaves the cursor at 2, after the first
// emoji.
it.each([
  { what: 'an emoji counts as one', text: '😀😀', max: 2, cursor: 4, left: '😀😀', at: 4 },
  { what: 'one letter too many was typed', text: '😀a😀', max: 2, cursor: 3, left: '😀😀', at: 2 },
  { what: 'the cursor is near the start', text: '😀😀😀', max: 1, cursor: 2, left: '😀', at: 2 },
])('limits a text by its characters: $what', ({ text, max, cursor, left, at }) => {
  expect(limitText(text, max, cursor, true)).toEqual({ text: left, cursor: at })
})
