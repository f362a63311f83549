/*
 * Checks how lengths, highlights and song parts are read from server records with varying
 * spellings and units, and how unusable input ends in 0, null or an empty record.
 */
import { expect, it } from 'vitest'
import {
  findHighlightRange,
  findVerseChorusRange,
  formatClock,
  isAudioScopeApplied,
  manifestFileOfType,
  parseDurationMs,
} from './songClips'

// "1:2" gives 0, as a clock needs two digits after each colon and the text is no plain number
// either.
it.each([
  ['3:05', 185_000],
  ['1:02:03', 3_723_000],
  ['200.5', 200_500],
  ['1:2', 0],
  ['', 0],
  [0, 0],
  [-3, 0],
])('reads a length of "%s" as %i ms', (text, ms) => expect(parseDurationMs(text)).toBe(ms))

// Part seconds are cut off, not rounded, and minutes run past 59 because there are no hours.
it('writes a time as a clock', () => {
  expect([65_999, 6_000_000, -1, '5'].map(formatClock)).toEqual([
    '01:05',
    '100:00',
    '--:--',
    '--:--',
  ])
})

/**
 * The first climax lasts only 500 ms and is passed over; the second gives its times in ms.
 */
const climax = [
  { start: 10, end: 10.5 },
  { start_ms: 20_000, end_ms: 45_000 },
]
// With a length of 40 s, the climax ending at 45 s doesn't fit, but it does with "1:00". A climax
// of exactly one second still counts.
it.each([
  {
    song: { music_structure: { ranges: { highlight: { start: 12.5, end: 42 } } } },
    is: [12.5, 42],
  },
  { song: { duration_sec: 40, climax_segments: climax }, is: null },
  { song: { duration: '1:00', climaxSegments: JSON.stringify(climax) }, is: [20, 45] },
  { song: { climax_segments: [{ start: 1, end: 2 }] }, is: [1, 2] },
  { song: { climax_segments: 'no list' }, is: null },
])('finds the highlight of $song at $is', ({ song, is }) => {
  const clip = is && { start: is[0]! * 1000, end: is[1]! * 1000 }
  expect(findHighlightRange(song)).toEqual(clip)
})

const part = (label: string, start: number, end: number) => ({ label, start, end })
// The chorus at 25 s starts before the verse ends at 30 s, so the one starting at exactly 30 s is
// taken.
it.each([
  { segments: [part('verse', 10, 30), part('chorus', 25, 40), part('chorus', 30, 55)], end: 55 },
  { segments: [part('chorus', 0, 10), part('verse', 10, 30)], end: undefined },
])(
  'finds the part from the first verse to the end of the following chorus: $end',
  ({ segments, end }) => {
    expect(findVerseChorusRange({ segments })).toEqual(
      end ? { start: 10_000, end: end * 1000 } : null,
    )
  },
)

it('knows whether a project uses a part of its song, and finds the first visible file', () => {
  const clip = { start: 0, end: 9000 }
  // A full scope without a stored end matches, as the clip's own end is assumed.
  expect(isAudioScopeApplied({ audio_scope: 'full' }, 'full', clip)).toBe(true)
  expect(isAudioScopeApplied({ audio_scope: 'clip', audio_end_ms: 8000 }, 'clip', clip)).toBe(false)
  const files = [
    { media_type: 'image', role: 'semantic_carrier', url: 'a' },
    { media_type: 'image', url: 'b' },
  ]
  expect(manifestFileOfType({ file_manifest: { files } }, 'image').url).toBe('b')
  expect(manifestFileOfType({}, 'image')).toEqual({})
})
