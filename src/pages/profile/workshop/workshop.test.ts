/*
 * Checks the progress line for records of the three kinds, with statuses given as numbers, numeric
 * strings and words.
 */
import { expect, it } from 'vitest'
import { workshopStatusLine } from './workshop'

// An unlisted status such as 'paused' falls back to "Not generated", whereas a stems record
// without a status gives an empty line.
it.each([
  { kind: 'scores', record: { status: 2 }, line: 'Completed' },
  { kind: 'midis', record: { status: 'transcoding' }, line: 'Generating' },
  { kind: 'midis', record: { status: '3' }, line: 'Generation failed' },
  { kind: 'scores', record: { status: 'paused' }, line: 'Not generated' },
  { kind: 'stems', record: { two_status: 2 }, line: 'Vocal/Accompaniment: Completed' },
  {
    kind: 'stems',
    record: { two_status: 2, full_status: 'running' },
    line: 'Vocal/Accompaniment: Completed · Full Stems: Generating',
  },
  { kind: 'stems', record: {}, line: '' },
] as const)('$record of $kind reads "$line"', ({ kind, record, line }) => {
  expect(workshopStatusLine(kind, { id: 1, song_id: 1, ...record })).toBe(line)
})
