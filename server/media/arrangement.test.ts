/*
 * Follows lyrics from stanzas through `arrange` to the words that `singLine` returns: lines must
 * keep their number and order, repeats included, and the words of a line, joined again, must give
 * back its exact text.
 */
import { expect, it } from 'vitest'
import { arrange, type Stanza } from './arrangement'
import { singLine } from './singing'

it('sings every line once, in the written order', () => {
  const stanzas: Stanza[] = [
    { kind: 'verse', lines: ['one', 'two'] },
    { kind: 'chorus', lines: ['three'] },
    { kind: 'verse', lines: ['four'] },
    { kind: 'chorus', lines: ['three'] },
  ]
  const { lines } = arrange('1', 'folk', stanzas)
  expect(lines.map(({ text }) => text)).toEqual(['one', 'two', 'three', 'four', 'three'])
})

it.each(['2025年的夏天', '“你好”，她说', 'At 9, “hello”'])('sings all of "%s"', (text) => {
  const arrangement = arrange('1', 'folk', [{ kind: 'verse', lines: [text] }])
  const words = singLine(arrangement, arrangement.lines[0]!)
  expect(words.map((word) => word.text).join('')).toBe(text)
})
