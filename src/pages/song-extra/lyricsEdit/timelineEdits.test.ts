/*
 * Checks the edits of timed lyrics on small documents built by `lyrics`. Most tests compare just
 * the starts or ends of the lines, which `starts` and `ends` extract. Lines with a time get an end
 * 500 ms after their start, so a test sees other ends only where an edit has set or cleared them.
 */
import { describe, expect, it } from 'vitest'
import { type LyricsDocument, normalizeLyricsDocument } from '@/utils/lyricsDocument'
import {
  findFault,
  insertLine,
  markNext,
  moveAll,
  moveLine,
  removeLine,
  unmark,
  writeLine,
} from './timelineEdits'

/** Builds lines from their starts in ms; null for a line without a time. */
const lyrics = (...starts: (number | null)[]): LyricsDocument =>
  normalizeLyricsDocument({
    lines: starts.map((start_ms, index) => ({
      id: `${index}`,
      text: `line ${index}`,
      start_ms,
      end_ms: start_ms === null ? null : start_ms + 500,
      section: index === 0 ? 'verse' : '',
    })),
  })
const starts = ({ lines }: LyricsDocument) => lines.map(({ start_ms }) => start_ms)
const ends = ({ lines }: LyricsDocument) => lines.map(({ end_ms }) => end_ms)

describe('tapping at the start of each line', () => {
  it('sets one start with each tap and all ends with the last tap, which can be undone', () => {
    let document = lyrics(null, null, null)
    // Each tap works on the result of the one before, because `markNext` returns a new document
    // and finds the next line without a time by itself.
    for (const ms of [1000, 3000, 4500]) document = markNext(document, ms, 9000)!.document
    // The third tap completes the starts, so each line ends where the next one starts and the last
    // ends with the song at 9000.
    expect([starts(document), ends(document), document.timeline_state]).toEqual([
      [1000, 3000, 4500],
      [3000, 4500, 9000],
      'timed',
    ])
    // Clears the ends of the other lines as well, since they depended on a complete set of starts.
    const undone = unmark(document, 2)
    expect([starts(undone), ends(undone), undone.timeline_state]).toEqual([
      [1000, 3000, null],
      [null, null, null],
      'untimed',
    ])
  })

  it('does nothing until the song has passed the start of the previous line', () => {
    // A tap at exactly 1000 is still refused; it has to be later than the previous start.
    expect(markNext(lyrics(1000, null), 1000, 9000)).toBeUndefined()
  })
})

// The neighbours start at 1000 and 3000 for the middle line. The first line has no previous one,
// so its lower limit is 0.
it.each([
  { what: 'the previous line', index: 1, ms: 400, at: 1000 },
  { what: 'the next line', index: 1, ms: 9000, at: 3000 },
  { what: 'the start of the song', index: 0, ms: -50, at: 0 },
])('a line cannot be moved past $what', ({ index, ms, at }) => {
  expect(starts(moveLine(lyrics(1000, 2000, 3000), index, ms))[index]).toBe(at)
})

it('moves all lines together, but only if all of them have times', () => {
  // The first line would start at -500 and is held at 0, while the second moves by the full
  // second.
  expect(starts(moveAll(lyrics(500, 2000), -1000))).toEqual([0, 1000])
  expect(starts(moveAll(lyrics(500, null), 1000))).toEqual([500, null])
})

it('keeps the name of a section when its first line is removed', () => {
  const { lines } = removeLine(lyrics(0, 1000, 2000), 0)
  expect(lines.map(({ id, section }) => [id, section])).toEqual([
    ['1', 'verse'],
    ['2', null],
  ])
})

it('starts a new line at the song’s position, or without a time if another line has none', () => {
  expect(starts(insertLine(lyrics(1000, 3000), 1, 1500))).toEqual([1000, 1500, 3000])
  expect(starts(insertLine(lyrics(1000, null), 1, 1500))).toEqual([1000, null, null])
})

it('drops the times of the words when the text of their line changes', () => {
  const document = lyrics(0)
  document.lines[0]!.words = [{ start_ms: 0, end_ms: 9, text: 'line' }]
  const written = writeLine(document, 0, 'new\r\nwords')
  // The Windows line break becomes one space, not two.
  expect(written.lines[0]).toMatchObject({ text: 'new words', words: [] })
  // `toBe` compares identity: unchanged text must return the same document, not a copy.
  expect(writeLine(document, 0, 'line 0')).toBe(document)
})

it.each([
  { lines: lyrics(0, 1000), fault: undefined },
  { lines: lyrics(1000, 1000), fault: undefined }, // two lines may start together
  { lines: lyrics(), fault: undefined },
  { lines: writeLine(lyrics(0, 1000), 1, '  '), fault: { index: 1 } },
  { lines: lyrics(0, null), fault: { key: 'ui.lyrics_timeline.the_timeline_is_not_finished_yet' } },
  { lines: lyrics(2000, 1000), fault: { index: 1 } },
])('finds what keeps lyrics from being saved: $fault', ({ lines, fault }) => {
  // Compares only the listed fields, so a case can name the index or the key alone.
  if (fault) expect(findFault(lines)).toMatchObject(fault)
  else expect(findFault(lines)).toBeUndefined()
})
