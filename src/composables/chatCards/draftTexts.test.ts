import { expect, it } from 'vitest'
import type { LyricsDraft } from '@/utils/chat/types'
import { draftDuration, draftHeading, draftLyricLines, draftLyricsToCopy } from './draftTexts'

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

it('shows lines as they came, and copies what is sung', () => {
  const lyrics = ['[Verse]', 'One (oh)']
  expect(draftLyricLines({ lyrics })).toEqual(lyrics)
  expect(draftLyricLines({ lyrics: lyrics.join('\n') })).toEqual(['One'])
  expect(draftLyricsToCopy({ lyrics })).toBe('One')
  expect(draftDuration({ duration: 184 })).toBe('Target duration 3:04')
})
