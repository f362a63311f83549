/*
 * Checks the lyrics document from reading to editing. Loose input is first normalised to whole
 * milliseconds and fixed fields; the functions that create, shift and end lines then work on that
 * form. Many rows pin down limits, such as the shortest length of a line, so changing one of these
 * limits breaks the expected numbers.
 */
import { describe, expect, it } from 'vitest'
import {
  createTimelineLine,
  finalizeLineEndTimes,
  formatLyricTime,
  type LyricsLine,
  normalizeLyricsDocument,
  normalizeLyricsTimelineResponse,
  serializeLyricsDocument,
  shiftLyricLine,
} from './lyricsDocument'

/**
 * Without a second argument the line has no end, which several functions have to fill in.
 */
const line = (start_ms: number | null, end_ms: number | null = null): LyricsLine => ({
  id: `at ${start_ms}`,
  start_ms,
  end_ms,
  text: 'la',
  section: 'chorus',
  words: [],
})
const document = (...lines: unknown[]) => normalizeLyricsDocument({ lines })

it.each(['{', null, [], 42])('reads %j as a document without lines', (value) => {
  expect(normalizeLyricsDocument(value)).toEqual({
    schema_version: 1,
    timeline_state: 'untimed',
    language: null,
    alignment_mode: null,
    lines: [],
  })
})

it.each([
  { given: { start: 12.3456 }, start: 12_346 },
  { given: { start: null }, start: 0 },
  { given: { start_ms: -5 }, start: 0 },
  { given: { start_ms: 90_000_000 }, start: 86_400_000 },
  { given: { start_ms: '' }, start: null },
  { given: {}, start: null },
])('reads the start of $given as $start', ({ given, start }) => {
  // The first line has a start, so the state depends on the given one: a single line without a
  // start makes the whole document untimed. A start of null counts as 0, but an empty text counts
  // as missing.
  const { lines, timeline_state } = document({ start_ms: 1 }, given)
  expect(lines[1]!.start_ms).toBe(start)
  expect(timeline_state).toBe(start === null ? 'untimed' : 'timed')
})

it('replaces line breaks within a line by spaces, and drops incomplete words', () => {
  const words = [
    { start: 1, end: 2, text: 'one' },
    { start_ms: 2000, end_ms: 2000, text: 'two' },
    { start_ms: 2000, end_ms: 3000, text: '' },
    { start_ms: '', end_ms: 3000, text: 'three' },
  ]
  const [read] = document({ id: 7, text: 'one\r\ntwo\nthree', words }).lines
  expect(read).toMatchObject({ id: '7', text: 'one two three' })
  // "two" is dropped because it ends when it starts, the others because they lack a text or a
  // start.
  expect(read!.words).toEqual([{ start_ms: 1000, end_ms: 2000, text: 'one' }])
})

it('writes equal documents as equal texts', () => {
  const text = '{"lines":[{"words":null,"text":"la","start":1,"id":"a","section":""}],"extra":1}'
  const same = { language: '', lines: [{ id: 'a', start_ms: 1000, text: 'la' }] }
  expect(serializeLyricsDocument(text)).toBe(serializeLyricsDocument(same))
})

describe('a new line', () => {
  const before = line(10_000)
  it.each([
    { previous: before, next: line(20_000), currentMs: 25_000, times: [15_000, 20_000] },
    { previous: before, next: line(20_000), currentMs: 12_000.4, times: [12_000, 20_000] },
    { previous: before, times: [12_000, 14_000] },
    { previous: line(10_000, 10_050), times: [10_100, 12_100] },
    { next: line(50), times: [25, 125] },
  ])('gets the times $times', ({ times, ...place }) => {
    // A position beyond the next line is replaced by the middle between the neighbours, here
    // 15,000. Without a next line the new one lasts 2 seconds. Before a line at 50 it starts at 25
    // and still lasts 100 ms, although this overlaps.
    const { start_ms, end_ms } = createTimelineLine({ index: 1, timed: true, ...place })
    expect([start_ms, end_ms]).toEqual(times)
  })

  it('has no times in an untimed document, but takes over the previous section', () => {
    const created = createTimelineLine({ index: 1, timed: false, previous: before, currentMs: 5 })
    expect(created).toMatchObject({ start_ms: null, end_ms: null, section: 'chorus', text: '' })
  })
})

it('moves a line with its words, but none of them to before the start of the song', () => {
  const words = [{ start_ms: 5000, end_ms: 5050, text: 'la' }]
  // The line moves back by 5500 ms, which would put its word at -500 to -450. The word is held at
  // 0 and keeps a length of 1 ms.
  expect(shiftLyricLine({ ...line(6000), words }, 500)).toMatchObject({
    start_ms: 500,
    end_ms: 2500,
    words: [{ start_ms: 0, end_ms: 1, text: 'la' }],
  })
  expect(shiftLyricLine(line(null), 500)).toEqual(line(null))
})

it.each([
  { lines: [line(1000), line(1050)], position: 9000, ends: [1100, 9000] },
  { lines: [line(1000), line(5000)], position: Number.NaN, ends: [5000, 8000] },
  { lines: [line(1000, 7), line(null)], position: 9000, ends: [7, null] },
])('ends the lines at $ends', ({ lines, position, ends }) => {
  // The lines are put in after normalising, so they arrive as written. An end that is already set
  // stays, even 7. The first line ends at 1100, not at 1050, because it lasts at least 100 ms;
  // without a usable position the last one gets 3 seconds.
  const ended = finalizeLineEndTimes({ ...document(), lines }, position)
  expect(ended.lines.map((entry) => entry.end_ms)).toEqual(ends)
})

it.each([
  [null, '--:--.-'],
  [83_456, '01:23.4'],
  [-3, '00:00.0'],
  [6_000_000, '100:00.0'],
])('writes the time %j as %s', (ms, text) => {
  // Tenths are cut off, not rounded: 456 ms give ".4".
  expect(formatLyricTime(ms)).toBe(text)
})

it('fills in the missing fields of an incomplete answer', () => {
  const data = { lyrics_revision: 3, publish_status: 'not_required', can_restore_auto: '1' }
  const answer = normalizeLyricsTimelineResponse({ status: 20000, data }, '12')
  expect(answer).toMatchObject({
    song_id: 12,
    current_revision: 3,
    auto_revision: null,
    review_status: 'none',
    can_restore_auto: true,
    is_owner: false,
  })
  // `toMatchObject` ignores additional fields, so the absence of `song` needs a check of its own.
  expect(answer).not.toHaveProperty('song')
})
