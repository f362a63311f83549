import { expect, it } from 'vitest'
import { arrange, type Stanza } from './arrangement'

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
