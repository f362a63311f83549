/*
 * Checks which parts of a title count as remarks, marked here with a star: innermost pairs of
 * matching brackets do, unclosed or mixed ones don't.
 */
import { expect, it } from 'vitest'
import { splitTitleSegments } from './titleSegments'

it.each([
  ['Song (Live) {Remix}', ['Song ', '*(Live)', ' ', '*{Remix}']],
  ['晚风借过（现场）', ['晚风借过', '*（现场）']],
  ['Half (open', ['Half (open']],
  ['Mixed (up}', ['Mixed (up}']],
  ['Deep ((inner))', ['Deep (', '*(inner)', ')']],
  ['', ['']],
])('finds the remarks in "%s"', (title, segments) => {
  const marked = splitTitleSegments(title).map(({ text, isRemark }) =>
    isRemark ? `*${text}` : text,
  )
  expect(marked).toEqual(segments)
})
