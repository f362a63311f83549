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

describe('tapping along', () => {
  it('times one line after the other, and settles all ends with the last', () => {
    let document = lyrics(null, null, null)
    for (const ms of [1000, 3000, 4500]) document = markNext(document, ms, 9000)!.document
    expect([starts(document), ends(document), document.timeline_state]).toEqual([
      [1000, 3000, 4500],
      [3000, 4500, 9000],
      'timed',
    ])
    const undone = unmark(document, 2)
    expect([starts(undone), ends(undone), undone.timeline_state]).toEqual([
      [1000, 3000, null],
      [null, null, null],
      'untimed',
    ])
  })

  it('refuses a line that would not come after the one before', () => {
    expect(markNext(lyrics(1000, null), 1000, 9000)).toBeUndefined()
  })
})

it.each([
  { what: 'back to its predecessor', index: 1, ms: 400, at: 1000 },
  { what: 'on to its successor', index: 1, ms: 9000, at: 3000 },
  { what: 'before the song', index: 0, ms: -50, at: 0 },
])('a line moves $what at most', ({ index, ms, at }) => {
  expect(starts(moveLine(lyrics(1000, 2000, 3000), index, ms))[index]).toBe(at)
})

it('moves a whole timeline, and leaves half a one alone', () => {
  expect(starts(moveAll(lyrics(500, 2000), -1000))).toEqual([0, 1000])
  expect(starts(moveAll(lyrics(500, null), 1000))).toEqual([500, null])
})

it('hands the name of a section on when its first line goes', () => {
  const { lines } = removeLine(lyrics(0, 1000, 2000), 0)
  expect(lines.map(({ id, section }) => [id, section])).toEqual([
    ['1', 'verse'],
    ['2', null],
  ])
})

it('puts a new line where the song plays, without a time while lines are marked', () => {
  expect(starts(insertLine(lyrics(1000, 3000), 1, 1500))).toEqual([1000, 1500, 3000])
  expect(starts(insertLine(lyrics(1000, null), 1, 1500))).toEqual([1000, null, null])
})

it('drops the words’ own times with the text that they belong to', () => {
  const document = lyrics(0)
  document.lines[0]!.words = [{ start_ms: 0, end_ms: 9, text: 'line' }]
  const written = writeLine(document, 0, 'new\r\nwords')
  expect(written.lines[0]).toMatchObject({ text: 'new words', words: [] })
  expect(writeLine(document, 0, 'line 0')).toBe(document)
})

it.each([
  { lines: lyrics(0, 1000), fault: undefined },
  { lines: lyrics(1000, 1000), fault: undefined }, // sung together
  { lines: lyrics(), fault: undefined },
  { lines: writeLine(lyrics(0, 1000), 1, '  '), fault: { index: 1 } },
  { lines: lyrics(0, null), fault: { key: 'ui.lyrics_timeline.the_timeline_is_not_finished_yet' } },
  { lines: lyrics(2000, 1000), fault: { index: 1 } },
])('finds what keeps lyrics from being saved: $fault', ({ lines, fault }) => {
  if (fault) expect(findFault(lines)).toMatchObject(fault)
  else expect(findFault(lines)).toBeUndefined()
})
