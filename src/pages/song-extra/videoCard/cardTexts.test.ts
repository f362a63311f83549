/** Tests the texts on a card, their times, and the names of the card's files. */
import { expect, it } from 'vitest'
import { createCardOutputFile, escapeConcatPath } from './cardFiles'
import { isLongTitle, titleMarqueeOffset } from './cardTitle'
import { buildVideoLyricTimeline } from './lyricTimeline'

// The limit is 12 and must be exceeded: 21 letters "a" are 21 × 0.55 = 11.55 wide, 22 are 12.1,
// and twelve Chinese characters are exactly 12.
it.each([
  { title: 'W'.repeat(13), isLong: true },
  { title: 'a'.repeat(21), isLong: false },
  { title: 'a'.repeat(22), isLong: true },
  { title: '窗外的雨还在下个不停啊呀', isLong: false },
])('the title $title scrolls: $isLong', ({ title, isLong }) => {
  expect(isLongTitle(title)).toBe(isLong)
  // At 2 seconds the rest has just ended; one second later the title has moved 30 px.
  expect([2, 3].map((second) => titleMarqueeOffset(title, second))).toEqual([0, isLong ? 30 : 0])
})

// Replaced characters and spaces merge into one underscore, so "///" becomes "_" and is not empty;
// only an empty title gets the default name.
it.each([
  { title: 'Лето / лето: 10%?', name: 'Лето_лето_10%_' },
  { title: '///', name: '_' },
  { title: '', name: 'QOVA_Music' },
])('the video of the song $title is saved as $name', ({ title, name }) => {
  expect(createCardOutputFile(title)).toMatch(new RegExp(`/${name}_\\d+_QOVA\\.mp4$`))
})

it('escapes the quotes in a path for a concat list', () => {
  expect(escapeConcatPath("_doc/a 'b'.jpg")).toBe(String.raw`/app/_doc/a '\''b'\''.jpg`)
})

it('shows lines slightly early, the first one from the start, and joins repeated ones', () => {
  const lrc = '[00:12.00]One\n[00:20.00]Two\n[00:22.00]Two\n[00:40.00]Three'
  // Lines come 0.22 s early: 20.00 becomes 19.78. In the second clip, 40 − 0.22 − 39.75 leaves
  // 0.03, compared loosely because of rounding.
  expect(buildVideoLyricTimeline(lrc, 0, 30)).toEqual([
    { text: 'One', start: 0, end: 19.78 },
    { text: 'Two', start: 19.78, end: 30 },
  ])
  expect(buildVideoLyricTimeline(lrc, 39.75, 10)).toEqual([
    { text: 'Three', start: expect.closeTo(0.03), end: 10 },
  ])
  expect(buildVideoLyricTimeline('No times', 0, 30)).toEqual([])
})
