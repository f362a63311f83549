/*
 * Makes the first playlists and albums from a table of descriptions. `seedPlaylists` runs each
 * entry's `holds` over the songs, keeps the ids that pass in the order of the given songs, and
 * derives the dates, counts and list id from the entry's place in the table. Inserting or moving
 * an entry therefore changes those values for its neighbours. The songs must be made first, as
 * their ids are what a list stores.
 */
import { demoAccount, type PersonName } from '../seed/people'
import type { Playlist, Song, User } from './types'

const HOUR = 3_600_000

interface ListText {
  by: PersonName
  type: Playlist['type']
  title: string
  description: string
  holds: (song: Song) => boolean
  /**
   * If left out, `slice` gets undefined as its end and takes every song that passes.
   */
  mostSongs?: number
  isPublic?: boolean
  /** The demo account has saved this list. */
  isCollected?: boolean
}

/** A playlist for each month. */
const monthLists = [
  'January, indoors',
  'February, still',
  'March with mud',
  'April, no umbrella',
  'May at last',
  'June, windows open',
  'July on the roof',
  'August, nobody home',
  'September trains',
  'October light',
  'November soup',
  'December, both gloves',
]

/** A description of the greatest length allowed. */
const longStory = 'Every song that was in the room when it mattered. '.repeat(6)

/**
 * One shared tag is enough, but tags are compared exactly, so a list has to name each spelling and
 * language it wants. Private songs never match.
 */
const tagged =
  (...tags: string[]) =>
  (song: Song) =>
    song.isPublic && song.tags.some((tag) => tags.includes(tag))

const lists: ListText[] = [
  {
    by: 'noor',
    type: 'playlist',
    title: 'Night drives',
    description: 'Windows down, phone in the glovebox.',
    holds: tagged('night', 'road', 'synthwave', 'nuit', '夜晚', '夜'),
  },
  {
    by: 'noor',
    type: 'playlist',
    title: 'Songs my mother hums',
    description: '',
    holds: tagged('family', 'familia', 'عائلة', 'pamilya', '亲情'),
    isPublic: false,
  },
  {
    by: 'noor',
    type: 'album',
    title: 'Roofs',
    description: 'Everything I wrote up there, in the order it happened.',
    // Leaves the sketches to “Kitchen Sketches” below, so that no song is in both albums.
    holds: (song) => song.isPublic && song.userId === 1001 && !song.tags.includes('sketch'),
  },
  {
    by: 'ines',
    type: 'album',
    title: 'Salt on the Window',
    description: 'Five songs between two tides.',
    holds: (song) => song.userId === 1002,
    isCollected: true,
  },
  {
    by: 'studio',
    type: 'playlist',
    title: 'Rain, in nine languages',
    description: 'The QOVA team’s wet-weather friends.',
    isCollected: true,
    holds: tagged('rain', 'pluie', '雨', 'lofi', 'ローファイ', 'लोफ़ाई'),
  },
  {
    by: 'studio',
    type: 'playlist',
    title: 'No words needed',
    description: 'Music for reading, cooking and thinking.',
    isCollected: true,
    holds: tagged('instrumental', '纯音乐'),
  },
  {
    by: 'xiaoman',
    type: 'playlist',
    title: '慢一点也没关系',
    description: '给赶路的人。',
    holds: tagged('治愈', '怀旧', '城市', 'piano', 'waltz'),
  },
  ...monthLists.map((title, month): ListText => ({
    by: 'ines',
    type: 'playlist',
    title,
    description: '',
    // The remainder puts each public song in exactly one month: id 20481101 leaves 5 when divided
    // by 12, so it goes to June.
    holds: (song) => song.isPublic && song.id % monthLists.length === month,
  })),
  {
    by: 'noor',
    type: 'playlist',
    title: 'For the wedding',
    description: '',
    // Stays empty, which also leaves it without collects and plays.
    holds: () => false,
  },
  {
    by: 'noor',
    type: 'playlist',
    title: 'Everything, in order',
    description: longStory,
    holds: (song) => song.isPublic && !song.deletedAt,
    mostSongs: 64,
  },
  {
    by: 'noor',
    type: 'album',
    title: 'Kitchen Sketches',
    description: 'One take each, kettle included.',
    holds: (song) => song.isPublic && song.userId === 1001 && song.tags.includes('sketch'),
    mostSongs: 6,
  },
  {
    by: 'noor',
    type: 'album',
    title: 'The Other Side',
    description: '',
    holds: () => false,
  },
  {
    by: 'xiaoman',
    type: 'playlist',
    title: '🌊⛵🐚🦀🐟🐠🦑🐙🦞🦐🐬🐳🐋🦈🌅🌙⭐🍋🍊🍇',
    description: '',
    holds: tagged('morning'),
    isCollected: true,
  },
  {
    by: 'studio',
    type: 'playlist',
    title: 'أغانٍ لآخر الليل',
    description: 'لمن لا ينام.',
    holds: tagged('night', 'oud'),
    isCollected: true,
  },
]

/**
 * Throws if `users` lacks a person named in `by` or, for a collected list, the demo account.
 */
export function seedPlaylists(
  users: Map<PersonName, User>,
  songs: Song[],
  now: number,
): Playlist[] {
  return lists.map((text, index) => {
    const songIds = songs
      .filter(text.holds)
      .slice(0, text.mostSongs)
      .map((song) => song.id)
    // Private and empty lists have no audience. A heard list at index 0 gets 17 * 3 = 51 collects
    // and 211 * 2 = 422 plays; it was made 30 hours ago and changed 2 hours ago.
    const isHeard = text.isPublic !== false && songIds.length > 0
    return {
      id: 501 + index,
      userId: users.get(text.by)!.id,
      type: text.type,
      title: text.title,
      description: text.description,
      isPublic: text.isPublic ?? true,
      coverUrl: '',
      songIds,
      collectedBy: new Set(text.isCollected ? [users.get(demoAccount.person)!.id] : []),
      otherCollects: isHeard ? 17 * (index + 3) : 0,
      plays: isHeard ? 211 * (index + 2) : 0,
      createdAt: now - (index * 90 + 30) * HOUR,
      updatedAt: now - (index * 31 + 2) * HOUR,
    }
  })
}
