/*
 * Checks how `mapSong` turns server records with varying names and types into one shape of song,
 * and how the helpers sort, date and present the result. A song with a known id is updated in
 * place: mapping another record with that id returns the same object. Data from one call can
 * therefore show up in a later one, which the tests with id 700 rely on.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { writeAuthToken } from '@/utils/authToken'
import {
  type ClientSong,
  mapSong,
  mapSongs,
  songCreatedTimeMs,
  sortSongsNewestFirst,
  toDiscoverCard,
} from './songMapper'

// Fixes the language, so that texts built from translations don't depend on the machine's
// settings.
beforeEach(() => setLocalePreference('en'))

describe('a song record of the server', () => {
  // Each case has a name, a record and only the fields that it is about, as `toMatchObject`
  // ignores the others. Most records have no id, which is allowed. Some rows mark a limit: pin
  // position 2 is kept, but 3 becomes undefined, and " No " counts as false in spite of its spaces
  // and capital.
  const cases: [string, Record<string, unknown>, Partial<ClientSong>][] = [
    ['id as text', { id: '123' }, { id: '123', backendId: 123 }],
    ['other spelling of the id', { songId: 7 }, { id: '7', backendId: 7 }],
    ['id that isn’t a number', { id: 'draft' }, { id: 'draft', backendId: undefined }],
    ['counts as text', { likes_count: '12' }, { likesCount: 12, commentsCount: 0 }],
    ['counts that aren’t numbers', { play_count: 'many' }, { playCount: 0 }],
    [
      'flags as words',
      { is_public: ' No ', allow_remix: 'yes' },
      { isPublic: false, allowRemix: true },
    ],
    ['words as a list', { tags: ['a', 'b'], styles: null }, { tags: 'a,b', styles: '' }],
    ['flags as numbers', { is_public: 0, is_owner: 1 }, { isPublic: false, isOwner: true }],
    ['missing flags', {}, { isPublic: true, isDeleted: false, allowDownload: true }],
    [
      'camel case',
      { coverUrl: 'c', audioUrl: 'a', isPinned: '1' },
      { coverUrl: 'c', audioUrl: 'a', isPinned: true },
    ],
    ['snake case first', { cover_url: 'new', coverUrl: 'old' }, { coverUrl: 'new' }],
    ['empty text is no value', { cover_url: '', image_url: 'i' }, { coverUrl: 'i' }],
    ['times under both names', { createdAt: 't' }, { createdAt: 't', created_at: 't' }],
    ['no duration', {}, { duration: '03:10' }],
    ['status null', { status: null }, { status: 0 }],
    ['third pin position', { pin_position: 3 }, { pinPosition: undefined }],
    ['pin position as text', { pinPosition: '2' }, { pinPosition: 2 }],
    [
      'tags with commas of all kinds',
      { recommend_tags: 'a，b、 c' },
      { recommendTags: ['a', 'b', 'c'] },
    ],
    ['tags as JSON', { recommendTags: '["a b","c"]' }, { recommendTags: ['a b', 'c'] }],
    ['mood from the profile', { song_profile: { mood_summary: 'calm' } }, { moodSummary: 'calm' }],
  ]
  it.each(cases)('%s', (_name, record, expected) => {
    expect(mapSong(record)).toMatchObject(expected)
  })

  it('always gets a unique id, even if it is invalid', () => {
    // Neither entry is a record, yet each becomes a song. Only a missing list, as in the last
    // check, gives an empty result.
    const [one, other] = mapSongs([null, 'nonsense'])
    // The form of a random UUID, version 4: the third group starts with 4, the fourth with 8, 9, a
    // or b.
    expect(one!.id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
    expect(one!.id).not.toBe(other!.id)
    expect(one!.backendId).toBeUndefined()
    expect(mapSongs(null)).toEqual([])
  })

  it('contains the author’s feedback only if its state says that there is a comment', () => {
    const ext = '{"feedback_id":5,"is_like":1,"reasons":[" slow ",""]}'
    // The same JSON is read with both states, so the state alone decides: 2 lets the feedback
    // through, 1 gives null. On the way, " slow " is trimmed, the empty reason is dropped and the
    // missing comment becomes an empty string.
    const read = (state: number) =>
      mapSong({ author_feedback_state: state, author_feedback_ext: ext })
    expect(read(2)).toMatchObject({
      authorFeedbackId: 5,
      authorFeedbackExt: { isLike: 1, reasons: ['slow'], comment: '' },
    })
    expect(read(1)).toMatchObject({ authorFeedbackId: null, authorFeedbackExt: null })
  })

  it('keeps the two best highlights, and moves their best moment into the clip', () => {
    // The clip from 5 to 5 has no length and is dropped, although its rank number is the lowest.
    // Of the other three, ranks 1 and 2 stay, in this order. Anchor 99 lies behind its clip and
    // moves to the end, 20; the clip without an anchor gets its start, 50.
    const clips = [
      { start: 30, end: 40, rank: 3 },
      { start: 10, end: 20, rank: 1, anchor: 99 },
      { start: 5, end: 5, rank: 0 },
      { start: 50, end: 60, rank: 2 },
    ]
    const { climaxSegments } = mapSong({ climax_segments: JSON.stringify(clips) })
    expect(climaxSegments).toMatchObject([
      { rank: 1, anchor: 20 },
      { rank: 2, anchor: 50 },
    ])
    // Broken JSON means no highlights, not an exception that would lose the whole song.
    expect(mapSong({ climax_segments: '{' }).climaxSegments).toBeUndefined()
  })

  // Ranks 0 and 101 become null, while 100 is kept. Without a rank the text is empty, so "No.
  // null" is never shown. In the "week_wave" rows with a rank, the text must contain the 3, so the
  // server's "x" isn't enough; without a type, "No. 100" stays.
  it.each([
    [{ type: 'week_wave', rank: 3, displayText: 'x' }, 3, /3/],
    [{ type: 'week_wave', rank: '3', displayText: 'x' }, 3, /3/],
    [{ type: 'week_wave', rank: 0, displayText: 'x' }, null, /^$/],
    [{ rank: 101, displayText: 'No. null' }, null, /^$/],
    [{ rank: 100, displayText: 'No. 100' }, 100, /^No. 100$/],
  ])('with the ranking %j', (ranking_data, rank, text) => {
    const { rankingData } = mapSong({ ranking_data })
    expect(rankingData!.rank).toBe(rank)
    expect(rankingData!.displayText).toMatch(text)
  })
})

describe('a song that is known already', () => {
  // Several values differ from what a missing field would give, such as `is_public: 0`, where the
  // default is true. A field that fell back to its default would be noticed.
  const full = {
    id: 700,
    title: 'Rain',
    cover_url: 'c',
    lyrics: 'la',
    duration: '02:00',
    is_public: 0,
    is_liked: true,
    is_owner: 1,
    is_pinned: 1,
    pin_position: 2,
    likes_count: 3,
    album_info: { id: 4, title: 'Roofs' },
  }

  it('keeps the fields that a shorter record leaves out, and updates the others', () => {
    const song = mapSong(full)
    // A copy is needed because `mapSong` changes the known object itself; comparing the song with
    // itself would prove nothing.
    const before = { ...song }
    // "700" and 700 name the same song. Empty texts and a null title count as left out and erase
    // nothing.
    expect(mapSong({ id: '700', lyrics: '', cover_url: '', title: null })).toBe(song)
    expect(song).toEqual(before)
    // Here `false` and 0 are real values and replace the old ones. Unpinning also clears position
    // 2, and a null `album_info` removes the album, unlike the null title above.
    mapSong({
      id: 700,
      title: 'Sun',
      is_pinned: 0,
      is_liked: false,
      likes_count: 0,
      album_info: null,
    })
    const told = { title: 'Sun', pinPosition: undefined, isLiked: false, likesCount: 0 }
    expect(song).toMatchObject({ ...told, albumInfo: null, coverUrl: 'c', isPublic: false })
  })

  it('forgets whether the previous user liked or owned it', () => {
    const song = mapSong(full)
    // A different token means a different user. The song already held must then read as neither
    // liked nor owned, without being mapped again, while its title stays.
    writeAuthToken('somebody else')
    expect(song).toMatchObject({ isLiked: false, isOwner: false, title: 'Rain' })
  })
})

it('reads times without a zone as UTC+8', () => {
  const time = (created_at: string) => songCreatedTimeMs(mapSong({ created_at }))
  // 10:00 at UTC+8 is 02:00 UTC; with a "Z", 10:00 stays as it is. `Date.UTC` counts months from
  // 0, so 2 is March.
  expect(time('2026-03-01 10:00:00')).toBe(Date.UTC(2026, 2, 1, 2))
  expect(time('2026-03-01T10:00:00Z')).toBe(Date.UTC(2026, 2, 1, 10))
  // An unreadable time gives 0 and not NaN, which would make comparisons in a sort meaningless.
  expect(time('soon')).toBe(0)
})

it('sorts songs by time, then by id, with the newest first', () => {
  const time = '2026-03-01 10:00:00'
  // Songs 5 and 9 share a time, so the higher id goes first. Song 1 has no time and comes last.
  const songs = mapSongs([{ id: 1 }, { id: 5, created_at: time }, { id: 9, created_at: time }])
  expect(sortSongsNewestFirst(songs).map(({ id }) => id)).toEqual(['9', '5', '1'])
})

it('names a song’s maker on its card even without a nickname', () => {
  // The tags split at the space as well as at the comma, and only the first two of the three reach
  // the card. With no nickname, the name has to contain the user's id, 42.
  const card = toDiscoverCard(mapSong({ id: 1, user_id: 42, tags: 'a, b c' }))
  expect(card).toMatchObject({ id: 'd_1', tags: ['a', 'b'], user: { avatarUrl: '' } })
  expect(card.user.name).toContain('42')
})
