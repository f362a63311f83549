/** Fills the demo account's profile, so that it has several pages, private songs and a recycle bin. */
import { arrange } from '../media/arrangement'
import { coverColorOf } from '../media/covers'
import { randomFrom } from '../random'
import { discarded, sketchLooks, sketchTitles } from '../seed/sketches'
import { RECYCLE_DAYS } from './recycleDays'
import { timelineOf } from './timeline'
import type { Song, User } from './types'

/**
 * Adds short tunes to the demo account, towards a total of 45 songs that aren't deleted, 9 of them
 * private, and then some deleted ones for the recycle bin. `seedSketches` counts what the account
 * already owns, so it must run after its other songs exist. `sketch` derives a tune from its id,
 * and the `facts` it gets override the defaults.
 */
const HOUR = 3_600_000
/**
 * The songs and second takes in seedSongs.ts number on from 20481101, so there is room for 900
 * before their ids would clash with these.
 */
const FIRST_SKETCH_ID = 20_482_001
const WORKS = 45
const PRIVATE_WORKS = 9

function sketch(author: User, index: number, facts: Partial<Song>): Song {
  const id = FIRST_SKETCH_ID + index
  const { style, scene, tag } = sketchLooks[index % sketchLooks.length]!
  const arrangement = arrange(String(id), style, [])
  const cover = { scene, variant: 20 + index }
  const likes = Math.floor(randomFrom(`sketch ${id}`)() * 12)
  return {
    id,
    sessionId: `seed-${id}`,
    userId: author.id,
    title: '',
    language: '',
    style,
    styleText: 'A short tune, no voice',
    tags: ['sketch', tag],
    mood: 'Found while looking for something else',
    prompt: '',
    cover,
    coverUrl: `https://media.qova.example/covers/${id}.svg`,
    coverColor: coverColorOf(cover),
    lyrics: '',
    arrangement,
    createdAt: 0,
    likedBy: new Set(),
    otherLikes: likes,
    plays: likes * 7,
    fullPlays: likes * 3,
    shares: 0,
    countedPlays: new Set(),
    isPublic: true,
    allowRemix: true,
    allowDownload: true,
    madeAsMember: false,
    timeline: { revisions: [timelineOf(arrangement, '', false)], current: 1 },
    ...facts,
  }
}

export function seedSketches(author: User, songs: Song[], now: number): Song[] {
  const own = songs.filter((song) => song.userId === author.id && !song.deletedAt)
  const hidden = PRIVATE_WORKS - own.filter((song) => !song.isPublic).length
  // Every fourth title from index 1 is private until the quota is met: with `hidden` at 7, indexes
  // 1 to 25. The author may own at most 45 songs here, as `slice` counts a negative end from the
  // back.
  const kept = sketchTitles.slice(0, WORKS - own.length).map((title, index) =>
    sketch(author, index, {
      title,
      createdAt: now - (61 + index * 83) * HOUR,
      ...(index % 4 === 1 && index < hidden * 4 && { isPublic: false, otherLikes: 0, plays: 0 }),
    }),
  )
  // Ids go on after all titles, used or not, so they can't clash with the kept ones. With
  // `hoursLeft` at 5, the song was deleted 163 hours ago, out of 168.
  const gone = discarded.map(({ title, hoursLeft }, index) =>
    sketch(author, sketchTitles.length + index, {
      title,
      createdAt: now - (RECYCLE_DAYS * 24 + 40 + index) * HOUR,
      deletedAt: now - (RECYCLE_DAYS * 24 - hoursLeft) * HOUR,
    }),
  )
  return [...kept, ...gone]
}
