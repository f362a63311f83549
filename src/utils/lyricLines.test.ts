/*
 * Checks how written lyrics are sorted into sung lines, section marks and remarks, and how each
 * kind is shown. The expected labels are the English messages, so these tests also depend on the
 * translations.
 */
import { expect, it } from 'vitest'
import {
  cleanLyricsForCard,
  expandLinesText,
  lyricLineDisplayText,
  lyricSectionLabel,
  lyricTextLines,
  parseLyricLines,
} from './lyricLines'

it('recognises section marks, remarks and empty lines, and numbers the sung lines', () => {
  const text = '[Verse 1]\r\nOne (oh)\n\n(softly)\n[副歌]\n[Intro: piano]\nTwo'
  const lines = parseLyricLines(text).map((line) =>
    line.type === 'lyrics' ? [line.lyricsIndex, line.content] : [line.type, line.displayText],
  )
  // Only Latin names without other punctuation count as sections, so `[副歌]` and `[Intro: piano]`
  // are styles. The index skips all lines that aren't sung.
  expect(lines).toEqual([
    ['section', 'Verse 1'],
    [0, 'One (oh)'],
    ['empty', ''],
    ['mood', 'softly'],
    ['style', '副歌'],
    ['style', 'Intro: piano'],
    [1, 'Two'],
  ])
})

it.each([
  ['Chorus 2', 'Chorus 2'],
  ['副歌2', 'Chorus 2'],
  ['Fade Out', 'Fade out'],
  ['Final Chorus', 'Final Chorus'],
])('the section %s is called %s', (name, label) => {
  // "Final Chorus" isn't a known name, so it stays as written.
  expect(lyricSectionLabel(name)).toBe(label)
})

it.each([
  ['[Bridge] (build up)', 'style', 'Bridge (build up)'],
  ['[Bridge] (build up)', 'section', 'Bridge'],
  ['[Bridge', 'lyrics', 'Bridge'],
] as const)('the line "%s" of the type "%s" is shown as "%s"', (line, type, text) => {
  expect(lyricLineDisplayText(line, type)).toBe(text)
})

it.each([
  ['\n\n[Intro]\nla\n\n\n（soft】\n da\n\n', 'la\n\n da'],
  [['a', '', '', 'b'], 'a\n\nb'],
  ['a\r\nb', 'a\nb'],
  [undefined, ''],
])('a card shows the lyrics %j as %j', (lyrics, text) => {
  // A gap is written only once a further line follows, so empty lines at either end vanish. The
  // brackets of a removed line needn't match.
  expect(cleanLyricsForCard(lyrics)).toBe(text)
})

it('returns only the sung words of lyrics', () => {
  expect(lyricTextLines('[Verse]\n One (oh) \n(soft)[x]\n\nTwo')).toEqual(['One', 'Two'])
  expect(lyricTextLines(5)).toEqual([])
})

it('uses the singular for one line', () => {
  expect([1, 7].map(expandLinesText)).toEqual([
    'Expand full content (1 line)',
    'Expand full content (7 lines)',
  ])
})
