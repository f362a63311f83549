/*
 * Builds the songs that the world starts with, and the comments below them. Texts from five lists
 * are interleaved and turned into songs with likes, plays and comments. Some songs then get a
 * second take, sketches fill up the demo account, and a last pass marks the songs made as a
 * member. The order matters, as later stages count or copy what earlier ones produced. Random
 * values come from generators seeded with a song's id, so the same lists and `now` give the same
 * songs, but a text inserted in the middle shifts the ids after it.
 */
import { arrange } from '../media/arrangement'
import { coverColorOf, type CoverDesign } from '../media/covers'
import { between, pick, randomFrom, type Random } from '../random'
import { demoAccount, type PersonName } from '../seed/people'
import { remarks, replies } from '../seed/remarks'
import { songsAsia } from '../seed/songsAsia'
import { songsAtHome } from '../seed/songsAtHome'
import { songsEurope } from '../seed/songsEurope'
import { songsOnTheWay } from '../seed/songsOnTheWay'
import { songsWithoutWords } from '../seed/songsWithoutWords'
import { inSingingOrder, stanzasOf, type SongText } from '../seed/songText'
import { longTalk, numbered } from './seedComments'
import { seedSketches } from './seedSketches'
import { timelineOf, withoutTimes } from './timeline'
import type { Comment, Song, User } from './types'

const HOUR = 3_600_000
const FIRST_SONG_ID = 20_481_101
/** The demo account's oldest songs were made without a membership. */
const WORKS_BEFORE_MEMBERSHIP = 12

/** Takes a song from each list in turn, so that neighbours in "newest first" differ in language and sound. */
function mixed(): SongText[] {
  const lists = [songsAtHome, songsAsia, songsOnTheWay, songsEurope, songsWithoutWords]
  const longest = Math.max(...lists.map((list) => list.length))
  // Exhausted lists give `[]`, which `flatMap` drops: lists of 3 and 1 songs yield a0, b0, a1, a2.
  return Array.from({ length: longest }, (_, row) =>
    lists.flatMap((list) => list[row] ?? []),
  ).flat()
}

/** Added to the title of a song's second take, by language. */
const takeNames: Record<string, string> = {
  'zh-Hans': '（现场）',
  'zh-Hant': '（現場）',
  ja: '（弾き語り）',
  ko: ' (라이브)',
}

/** The demo account likes most songs, so that its list has several pages. */
function likes({ id, username }: User, { userId }: Pick<Song, 'userId'>, random: Random): boolean {
  // Drawn before the author is checked, so that every call takes exactly one number from the
  // generator.
  const taste = random()
  return id !== userId && taste < (username === demoAccount.person ? 0.75 : 0.35)
}

export function seedSongs(
  users: Map<PersonName, User>,
  listeners: User[],
  now: number,
): { songs: Song[]; comments: Comment[] } {
  const everybody = [...users.values()]
  const writers = [...everybody, ...listeners]
  const comments: Comment[] = []
  const texts = mixed()
  const songs = texts.map((text, index): Song => {
    const id = FIRST_SONG_ID + index
    const random = randomFrom(`song ${id}`)
    const author = users.get(text.by)!
    const stanzas = stanzasOf(text.lyrics)
    const arrangement = arrange(String(id), text.style, inSingingOrder(stanzas))
    // The place sets the age: 5 hours, then 24, then 43. The random part stays below an hour, so
    // the newest-first order holds.
    const createdAt = now - (index * 19 + 5) * HOUR - Math.floor(random() * HOUR)
    // The variant counts earlier texts with the same scene, so the third song of a scene gets 2.
    const cover: CoverDesign = {
      scene: text.scene,
      variant: texts.slice(0, index).filter(({ scene }) => scene === text.scene).length,
    }
    const liking = everybody.filter(
      (user) => !text.isPrivate && likes(user, { userId: author.id }, random),
    )
    // The exponent spreads the likes from 30 to about 11,900; an exponent of 1.3 gives 599.
    // Private songs need 0, since `chart` in ranking.ts takes any `otherLikes` above 0 as a sign
    // that a song was public.
    const otherLikes = text.isPrivate ? 0 : Math.round(30 * 10 ** between(random, 0, 2.6))

    if (!text.isPrivate) {
      for (let number = Math.floor(between(random, 1, 7)); number > 0; number--) {
        // Provisional but unique: an answer takes the next number and is pushed too, so the length
        // keeps pace. `numbered` replaces it in the end.
        const commentId = 40_000 + comments.length
        const at = createdAt + random() * (now - createdAt)
        const writer = pick(random, writers)
        const remark = (facts: Partial<Comment>): Comment => ({
          id: commentId,
          songId: id,
          userId: writer.id,
          text: pick(random, remarks),
          createdAt: at,
          isPinned: false,
          likedBy: new Set(),
          otherLikes: Math.floor(random() * random() * 90),
          ...facts,
        })
        comments.push(remark({}))
        if (random() < 0.3) {
          const answer = { userId: author.id, text: pick(random, replies), parentId: commentId }
          comments.push(
            remark({ ...answer, id: commentId + 1, createdAt: at + random() * (now - at) }),
          )
        }
      }
    }

    const timeline = timelineOf(arrangement, text.language, index % 3 === 0)
    return {
      id,
      sessionId: `seed-${id}`,
      userId: author.id,
      title: text.title,
      language: text.language,
      style: text.style,
      styleText: text.sound,
      tags: text.tags,
      mood: text.mood,
      prompt: text.mood,
      cover,
      coverUrl: `https://media.qova.example/covers/${id}.svg`,
      coverColor: coverColorOf(cover),
      lyrics: stanzas.map(({ lines }) => lines.join('\n')).join('\n\n'),
      arrangement,
      createdAt,
      likedBy: new Set(liking.map((user) => user.id)),
      otherLikes,
      plays: Math.round(otherLikes * between(random, 6, 14)),
      fullPlays: Math.round(otherLikes * between(random, 3, 6)),
      shares: Math.round(otherLikes * between(random, 0.02, 0.1)),
      countedPlays: new Set(),
      isPublic: !text.isPrivate,
      allowRemix: !text.closedToRemix,
      allowDownload: true,
      madeAsMember: false,
      timeline: { revisions: [text.isUntimed ? withoutTimes(timeline) : timeline], current: 1 },
    }
  })

  const noor = users.get(demoAccount.person)!
  const open = songs.filter((song) => song.userId === noor.id && song.isPublic)
  // Pins the two newest public songs, 3 and 4 hours ago.
  for (const [index, song] of open.slice(0, 2).entries()) song.pinnedAt = now - (3 + index) * HOUR
  // Second takes come before the sketches, which only fill what is missing from the account's 45
  // works.
  const takes = [...songs, ...secondTakes(songs, texts, everybody, now)]
  const all = [...takes, ...seedSketches(noor, takes, now)]
  const own = all.filter((song) => song.userId === noor.id && !song.deletedAt)
  const byAge = own.toSorted((a, b) => a.createdAt - b.createdAt)
  // From the thirteenth oldest on, works count as made by a member, which proofs.ts and
  // seedEvidence.ts require of the songs they pick. Deleted songs stay false.
  for (const song of byAge.slice(WORKS_BEFORE_MEMBERSHIP)) song.madeAsMember = true
  // Both sets are numbered together, so that ids rise with time across all songs. The demo account
  // needs at least one public song, which gets the long talk.
  return {
    songs: all,
    comments: numbered([...comments, ...longTalk(open[0]!, writers, now)]),
  }
}

/** Every creation makes two songs. Returns the second one for half of the public songs. */
function secondTakes(firsts: Song[], texts: SongText[], everybody: User[], now: number): Song[] {
  const kept = firsts.filter((song, index) => song.isPublic && index % 2 === 0)
  const takes = kept.map((first, index): Song => {
    const id = FIRST_SONG_ID + firsts.length + index
    const random = randomFrom(`song ${id}`)
    // Relies on `firsts` and `texts` having the same order.
    const text = texts[firsts.indexOf(first)]!
    const style = text.style === 'folk' ? 'ballad' : 'folk'
    const arrangement = arrange(String(id), style, inSingingOrder(stanzasOf(text.lyrics)))
    const cover = { ...first.cover, variant: first.cover.variant + 1 }
    const otherLikes = Math.round(first.otherLikes * between(random, 0.3, 1.4))
    first.generationVersion = 1
    // This copies references, so the sets and the timeline are made anew; with a shared `likedBy`,
    // a like for one take would count for both. `sessionId` stays that of the first take and ties
    // the pair together. `pinnedAt` is cleared because two of the first takes are already pinned
    // by now.
    return Object.assign({}, first, {
      id,
      generationVersion: 2,
      title: first.title + (takeNames[first.language] ?? ' (Acoustic)'),
      style,
      cover,
      coverUrl: `https://media.qova.example/covers/${id}.svg`,
      coverColor: coverColorOf(cover),
      arrangement,
      createdAt: first.createdAt + 1_000,
      likedBy: new Set(everybody.filter((user) => likes(user, first, random)).map(({ id }) => id)),
      otherLikes,
      plays: otherLikes * 9,
      fullPlays: otherLikes * 4,
      shares: Math.round(otherLikes * 0.05),
      countedPlays: new Set(),
      pinnedAt: undefined,
      timeline: { revisions: [timelineOf(arrangement, text.language, false)], current: 1 },
    })
  })
  // Two popular songs have since been deleted or hidden, but stay on the charts of past weeks.
  const demoId = everybody.find(({ username }) => username === demoAccount.person)!.id
  // Picks the fourth and fifth takes by others. The demo account's are passed over, since a change
  // there would alter the counts in `seedSketches`.
  const [deleted, hidden] = takes.filter(({ userId }) => userId !== demoId).slice(3)
  Object.assign(deleted!, { otherLikes: 9_400, deletedAt: now - HOUR })
  Object.assign(hidden!, { otherLikes: 8_800, isPublic: false })
  return takes
}
