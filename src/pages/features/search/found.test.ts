/*
 * Checks how server records become rows of search results: the choice of short tags, the headings
 * and ids of mixed results, and whose name a row shows. The functions are pure, so plain records
 * go in and nothing is stubbed.
 */
import { expect, it } from 'vitest'
import { readAllKinds, readFound, shortTagsOf } from './found'

// In the third case the comma makes "folk with a guitar" a single tag, which is longer than 6
// characters and is dropped. "rock loud" has no separator and is split at the space. In the second
// case "夜晚" is short enough, but comes third.
it.each([
  { record: { tags: 'lo-fi, Lo-Fi/ambient·rain' }, tags: ['lo-fi', 'rain'] }, // "ambient" is too long
  {
    record: { recommend_tags: ['民谣', ' '], tags: ['民谣'], styles: '治愈、夜晚' },
    tags: ['民谣', '治愈'],
  },
  { record: { tags: ['folk'], styles: 'folk with a guitar, warm' }, tags: ['folk', 'warm'] },
  { record: { styles: 'rock loud' }, tags: ['rock', 'loud'] },
  { record: {}, tags: [] },
])('returns at most two short tags: $tags', ({ record, tags }) => {
  expect(shortTagsOf(record, 2)).toEqual(tags)
})

it('adds headings only to kinds with results, and skips records without an id', () => {
  const rows = readAllKinds({
    songs: [{ id: 1 }, { title: 'no id' }],
    users: [{ id: 1 }],
    albums: [],
  })
  // The kind in front of the number keeps song 1 and user 1 apart, as both have the id 1 on the
  // server.
  expect(rows.map(({ id }) => id)).toEqual(['song', 'song:1', 'user', 'user:1'])
})

// A song prefers `creator` and a list prefers `user`. The short form `user_nickname` serves when
// neither is there.
it('reads the creator of a song and the owner of a list from different fields', () => {
  const record = { id: 1, creator: { nickname: 'Author' }, user: { nickname: 'Owner' } }
  expect(readFound('song', [record])[0]).toMatchObject({ by: 'Author' })
  expect(readFound('album', [record])[0]).toMatchObject({ by: 'Owner' })
  expect(readFound('playlist', [{ id: 1, user_nickname: 'Short' }])[0]).toMatchObject({
    by: 'Short',
  })
})
