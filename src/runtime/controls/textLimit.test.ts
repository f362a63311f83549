import { expect, it } from 'vitest'
import { limitText } from './textLimit'

it.each([
  { what: 'fits', text: 'abc', max: 3, cursor: 1, left: 'abc', at: 1 },
  { what: 'no limit', text: 'abcdef', max: -1, cursor: 6, left: 'abcdef', at: 6 },
  { what: 'typed at the end', text: 'abcd', max: 3, cursor: 4, left: 'abc', at: 3 },
  { what: 'pasted into the middle', text: 'aXXXbc', max: 4, cursor: 4, left: 'aXbc', at: 2 },
  { what: 'half a sign would stay', text: 'ab😀', max: 3, cursor: 4, left: 'ab', at: 2 },
  { what: 'too long behind the cursor', text: 'abcdef', max: 3, cursor: 1, left: 'abc', at: 1 },
])('a text that is limited: $what', ({ text, max, cursor, left, at }) => {
  expect(limitText(text, max, cursor)).toEqual({ text: left, cursor: at })
})

it.each([
  { what: 'pictures count once', text: '😀😀', max: 2, cursor: 4, left: '😀😀', at: 4 },
  { what: 'one letter more', text: '😀a😀', max: 2, cursor: 3, left: '😀😀', at: 2 },
  { what: 'too long behind the cursor', text: '😀😀😀', max: 1, cursor: 2, left: '😀', at: 2 },
])('a text whose signs are counted: $what', ({ text, max, cursor, left, at }) => {
  expect(limitText(text, max, cursor, true)).toEqual({ text: left, cursor: at })
})
