/*
 * Checks the texts on cards: how tags from several sources are split, merged and limited, and how
 * counts are shortened.
 */
import { expect, it } from 'vitest'
import { cardTagsOf, formatTenThousands, songTagsOf } from './songCardText'

// The first spelling found is kept, so the recommended "pop" wins over "Pop". "Live (2024)" keeps
// its brackets because it has no Chinese character.
it.each([
  {
    what: 'recommended ones first, none twice',
    card: {
      tags: ['Pop', 'soft'],
      songData: { recommendTags: ['pop'], styles: '', tags: 'Pop, Hard rock' },
    },
    shown: ['pop', 'soft', 'Hard rock'],
  },
  {
    what: 'split at spaces if there is no comma',
    card: { tags: [], songData: { styles: 'lofi  rain', tags: '雨，夜晚' } },
    shown: ['lofi', 'rain', '雨', '夜晚'],
  },
  {
    what: 'Chinese ones without brackets',
    card: {
      tags: ['民谣 (慢)', '治愈（轻）', 'Live (2024)', ' '],
      songData: { styles: '', tags: '' },
    },
    shown: ['民谣', '治愈', 'Live (2024)'],
  },
])('a card shows its tags: $what', ({ card, shown }) => {
  expect(cardTagsOf(card)).toEqual(shown)
})

// The first source with a tag wins, and a blank text counts as none. In the third song the second
// "pop" is dropped as a repeat and "late" as the fourth tag.
it.each([
  { song: { recommendTags: ['Dusk'], tags: 'pop', styles: '' }, shown: ['Dusk'] },
  { song: { tags: '["slow","low key"]', styles: 'folk' }, shown: ['slow', 'low key'] },
  { song: { tags: '#pop、soul\n#rain；pop|late', styles: 'lofi' }, shown: ['pop', 'soul', 'rain'] },
  { song: { tags: ' ', styles: '["lofi, slow", "#dusk"]' }, shown: ['lofi', 'slow', 'dusk'] },
])('a song shows up to three tags: $shown', ({ song, shown }) => {
  expect(songTagsOf(song)).toEqual(shown)
})

// Rounding can reach the next step: 99,999 / 10,000 is 9.9999, shown as "10.0w".
it.each([
  [9_999, 'plain', '9999'],
  [9_999, 'grouped', '9,999'],
  [10_000, 'plain', '1.0w'],
  [12_345, 'grouped', '1.2w'],
  [99_999, 'plain', '10.0w'],
] as const)('writes the count %d in the form "%s" as %s', (count, below, text) => {
  expect(formatTenThousands(count, below)).toBe(text)
})
