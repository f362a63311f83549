/*
 * Pins down the texts that a lyrics draft shows: its heading, stanzas, copied lyrics and duration.
 * The cases are plain draft objects, so no setup is needed.
 */
import { expect, it } from 'vitest'
import type { LyricsDraft } from '@/utils/chat/types'
import {
  draftDuration,
  draftHeading,
  draftLyricsToCopy,
  draftStanzas,
  firstStanzas,
} from './draftTexts'

it.each([
  [{}, undefined],
  [{ continuation: {} }, 'New song plan'],
  [
    { title: 'A', continuation: { intent: 'revise', source: { song_id: 0, title: 'B' } } },
    'Modification plan · B',
  ],
  [
    { continuation: { intent: 'reference', source: { song_id: 1, title: 'B' } } },
    'New song · Style referring to "B"',
  ],
] as [LyricsDraft, string | undefined][])('a draft with %j is headed %s', (draft, heading) => {
  expect(draftHeading(draft)).toBe(heading)
})

it('shows an array of lines unchanged, copies only the sung words, and names the duration', () => {
  const lyrics = ['[Verse]', 'One (oh)']
  expect(draftStanzas({ lyrics })).toEqual([lyrics])
  // The same two lines as one string lose the section tag and the bracketed "(oh)", whereas the
  // array above keeps both.
  expect(draftStanzas({ lyrics: lyrics.join('\n') })).toEqual([['One']])
  expect(draftLyricsToCopy({ lyrics })).toBe('One')
  // 184 seconds are 3 × 60 + 4, and the seconds are padded to two digits.
  expect(draftDuration({ duration: 184 })).toBe('Target duration 3:04')
})

it('separates the verses, even if only the first lines are shown', () => {
  // The "(softly)" line disappears without splitting its stanza.
  const stanzas = draftStanzas({ lyrics: '[Verse]\nOne\n(softly)\nTwo\n\n[Chorus]\nThree\nFour' })
  expect(stanzas).toEqual([
    ['One', 'Two'],
    ['Three', 'Four'],
  ])
  // The limit counts lines, not stanzas: three lines are the first stanza's two and one of the
  // second. With a limit of two, no empty stanza is left behind.
  expect(firstStanzas(stanzas, 3)).toEqual([['One', 'Two'], ['Three']])
  expect(firstStanzas(stanzas, 2)).toEqual([['One', 'Two']])
})
