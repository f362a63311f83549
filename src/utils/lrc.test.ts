/*
 * Checks the path of lyrics from text to screen. Timed text is parsed into ordered lines, and long
 * lines are split and share out their time. The window and list functions then show the result,
 * with fallbacks for text without times or words. Parsed lists stay in a cache that the tests here
 * share.
 */
import { describe, expect, it } from 'vitest'
import {
  cleanLyricLine,
  findFirstSungTime,
  getLyricDisplayLines,
  getLyricsWindow,
  hasTimedLyrics,
  parseLrc,
  parseLrcLines,
  splitLongLyricLine,
} from './lrc'

const INSTRUMENTAL = 'Instrumental — enjoy the music'

it.each([
  { lrc: '[00:12.5]Hello', lines: [[12.5, 'Hello']] },
  { lrc: '[01:02:345]Hello', lines: [[62.345, 'Hello']] },
  { lrc: '[00:01.05]Hello', lines: [[1.05, 'Hello']] },
  { lrc: '[1:2.5]Hello', lines: [] },
  {
    lrc: '[ar:Someone]\r\n\r\n[00:02]“Hello,” \r[00:01]you…',
    lines: [
      [1, 'you'],
      [2, 'Hello'],
    ],
  },
  {
    lrc: '[00:05.00]x[00:01.00]Chorus',
    lines: [
      [1, 'Chorus'],
      [5, 'Chorus'],
    ],
  },
  { lrc: '[00:01.00]...', lines: [] },
  { lrc: '[00:10.00]<00:10.00>Hel<00:10.50>lo!<00:11.00>', lines: [[10, 'Hello']] },
])('reads $lrc', ({ lrc, lines }) => {
  // The fraction is padded on the right: "5" means 500 ms, but "05" means 50 ms. `[1:2.5]` gives
  // no line because the seconds need two digits.
  expect(parseLrcLines(lrc).map(({ time, text }) => [time, text])).toEqual(lines)
})

it('keeps the time of each word, and the end of the last one', () => {
  const [line] = parseLrc('[00:10.00]<00:10.00> (Hel<00:10.50>lo there, you!<00:11.00>')
  expect(line).toMatchObject({ isEnhanced: true, text: 'Hello there, you' })
  expect(line!.words).toEqual([
    { time: 10, text: 'Hel' },
    { time: 10.5, text: 'lo there, you' },
    { time: 11, text: '' },
  ])
})

describe('a long line', () => {
  it.each([
    {
      text: '夜の海に浮かぶ，小さな船を見ていた頃',
      pieces: ['夜の海に浮かぶ，', '小さな船を見ていた頃'],
    },
    { text: '夜'.repeat(20), pieces: ['夜'.repeat(10), '夜'.repeat(10)] },
    { text: 'a short line in Latin letters', pieces: ['a short line in Latin letters'] },
    { text: '🌙'.repeat(17), pieces: ['🌙'.repeat(8), '🌙'.repeat(9)] },
    { text: 'سأكون أنا المتأخر هذه الليلة', pieces: ['سأكون أنا المتأخر هذه الليلة'] },
    { text: 'เปิดไฟหน้าบ้านทิ้งไว้ให้ฉันด้วยนะ', pieces: ['เปิดไฟหน้าบ้านทิ้งไว้ให้ฉันด้วยนะ'] },
    {
      text: "All that we said, we wouldn't say (no more now",
      pieces: ['All that we said, we ', "wouldn't say (no more now"],
    },
  ])('is split if it is too wide, but never within a word: $text', ({ text, pieces }) => {
    // The 17 emoji take up 34 UTF-16 units, so the middle is counted in whole characters, which
    // gives 8 and 9. The Thai text has no break and no wide letters, so it stays whole although it
    // is too wide.
    expect(splitLongLyricLine(text)).toEqual(pieces)
  })

  it('gives each piece its share of the time until the next line', () => {
    const lines = parseLrc(`[00:10.00]${'夜'.repeat(20)}\n[00:14.00]${'海'.repeat(20)}`)
    // The first line has 4 seconds until the next, so each half gets 2. The last line counts as 5
    // seconds long, so its second half starts at 14 + 2.5.
    expect(lines.map(({ time }) => time)).toEqual([10, 12, 14, 16.5])
  })
})

it('keeps the parsed lines of texts that were used recently', () => {
  const lrc = (song: number) => `[00:01.00]Song ${song}`
  const first = parseLrc(lrc(0))
  for (let song = 1; song < 12; song++) parseLrc(lrc(song))
  // Songs 0 to 11 fill the 12 places, whatever was cached before. This read makes song 0 recent
  // again, as the later one does for song 1, which 12 newer songs then push out.
  expect(parseLrc(lrc(0))).toBe(first)
  const second = parseLrc(lrc(1))
  for (let song = 12; song < 24; song++) parseLrc(lrc(song))
  expect(parseLrc(lrc(1))).not.toBe(second)
})

const song = '[00:03.00]One\n[00:05.00]Two\n[00:09.00]Three'

it.each([
  { lyrics: song, time: 0, shown: ['', 'One', 'Two', 0] },
  { lyrics: song, time: 4.7, shown: ['', 'One', 'Two', 96] },
  { lyrics: song, time: 4.78, shown: ['One', 'Two', 'Three', 0] },
  { lyrics: song, time: 99, shown: ['Two', 'Three', '', 100] },
  { lyrics: song, time: Number.NaN, shown: ['', 'One', 'Two', 0] },
  { lyrics: ' Just this, \n\nand that', time: 9, shown: ['', 'Just this', 'and that', 0] },
  { lyrics: '', time: 9, shown: ['', 'Qova Music', '', 0] },
  { lyrics: '[ar:Someone]', time: 9, shown: ['', INSTRUMENTAL, '', 0] },
])('shows $shown at $time', ({ lyrics, time, shown }) => {
  // Lines light up 0.22 seconds early: 4.7 counts as 4.92, which is 96% of the way from 3 to 5,
  // and 4.78 already reaches "Two".
  const { lyricsWindow, currentPercent } = getLyricsWindow(lyrics, time)
  const { prev, current, next } = lyricsWindow
  expect([prev, current, next, Math.round(currentPercent)]).toEqual(shown)
})

it.each([
  { lyrics: song, lines: ['One', 'Two', 'Three'], timed: true },
  { lyrics: 'One.\r\n\r\nTwo!', lines: ['One', 'Two'], timed: false },
  { lyrics: ' \n', lines: [INSTRUMENTAL], timed: false },
])('lists the lines $lines, with times: $timed', ({ lyrics, lines, timed }) => {
  expect(getLyricDisplayLines(lyrics)).toEqual(lines)
  expect(hasTimedLyrics(lyrics)).toBe(timed)
})

it.each([
  { lyrics: '[00:00.80]Oh\n[00:12.00]Hello', start: 12 },
  { lyrics: '[00:10.00]<00:10.00> <00:11.50>Hello<00:12.00>', start: 11.5 },
  { lyrics: 'Hello', start: undefined },
])('finds that the singing starts at $start', ({ lyrics, start }) => {
  // "Oh" at 0.8 is within the ignored first 1.5 seconds. In the second text, the word at 10 is
  // only a space, so the next one counts.
  expect(findFirstSungTime(lyrics)).toBe(start)
})

it.each([
  [' — “Well, well…”', 'Well, well'],
  ['(Ooh, ooh!)', 'Ooh, ooh'],
  ['Hold on (hold on)…', 'Hold on (hold on)'],
  ['“(Hey) hold on!”', '(Hey) hold on'],
  ['等等（等等我）', '等等（等等我）'],
])('shows %s as %s', (line, shown) => {
  // Trimming takes the outer brackets too; one is put back only if its partner is still in the
  // line, as in "(Hey) hold on".
  expect(cleanLyricLine(line)).toBe(shown)
})
