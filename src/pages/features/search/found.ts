/** Search results, read from the server's records into the rows of the page. */
import type { FoundKind, SearchData } from '@/services/searchService'
import { pickSongCoverUrl } from '@/services/songMapper'
import {
  asRecord,
  countOf,
  firstFilled,
  parseBoolFlag,
  positiveWhole,
  type ServerRecord,
} from '@/utils/serverFields'
import { distinctTags } from '@/utils/songCardText'

interface FoundSong {
  kind: 'song'
  title: string
  coverUrl: string
  mood: string
  by: string
  isInstrumental: boolean
  tags: string[]
}
export interface FoundPerson {
  kind: 'user'
  name: string
  avatar: string
  followers: number
  songs: number
  isFollowing: boolean
}
interface FoundPlaylist {
  kind: 'playlist' | 'album'
  title: string
  coverUrl: string
  by: string
  songs: number
}
/** `id` is unique among all rows, `number` is the server's id. */
type Numbered<Facts> = Facts & { id: string; number: number }
export type Found = Numbered<FoundSong> | Numbered<FoundPerson> | Numbered<FoundPlaylist>
/** The heading above the results of one kind. Its button opens the tab of this kind. */
export interface FoundHeading {
  kind: 'heading'
  id: string
  of: FoundKind
}
export type FoundRow = Found | FoundHeading

const MOST_TAGS = 2
const LONGEST_TAG = 6
const SEPARATOR = /[,，、·|/]/

const textOf = (...values: unknown[]) => String(firstFilled(...values) ?? '').trim()

/** Splits a text into tags. Splits it at spaces only if it has no separators, as tags may contain spaces. */
const wordsOf = (text: string) => text.split(SEPARATOR.test(text) ? SEPARATOR : /\s+/)

/** Returns short tags only, as they share a line with the creator's name. */
export function shortTagsOf({ recommend_tags, tags, styles }: ServerRecord, most: number) {
  const words = [recommend_tags, tags, styles].flatMap((value) =>
    Array.isArray(value) ? value.map(String) : wordsOf(String(value ?? '')),
  )
  return distinctTags(words)
    .filter((word) => word.length <= LONGEST_TAG)
    .slice(0, most)
}

function factsOf(kind: FoundKind, record: ServerRecord): FoundSong | FoundPerson | FoundPlaylist {
  const creator = asRecord(record.creator).nickname
  const user = asRecord(record.user).nickname
  if (kind === 'song') {
    const isInstrumental = parseBoolFlag(record.is_instrumental, false)
    return {
      kind,
      title: textOf(record.title),
      coverUrl: pickSongCoverUrl(record),
      mood: textOf(record.mood_summary),
      by: textOf(creator, user, record.user_nickname),
      isInstrumental,
      tags: shortTagsOf(record, isInstrumental ? MOST_TAGS - 1 : MOST_TAGS),
    }
  }
  if (kind === 'user') {
    return {
      kind,
      name: textOf(record.nickname),
      avatar: textOf(record.avatar),
      followers: countOf(record.followers_count),
      songs: countOf(record.song_count),
      isFollowing: parseBoolFlag(record.is_following, false),
    }
  }
  return {
    kind,
    title: textOf(record.title),
    coverUrl: textOf(record.cover_url),
    by: textOf(user, creator, record.user_nickname),
    songs: countOf(record.song_count),
  }
}

/** Skips records without an id, as they can't be opened. */
export function readFound(kind: FoundKind, list: unknown): Found[] {
  if (!Array.isArray(list)) return []
  return list.map(asRecord).flatMap((record) => {
    const number = positiveWhole(record.id)
    return number ? Object.assign(factsOf(kind, record), { id: `${kind}:${number}`, number }) : []
  })
}

/** Puts the results of each kind under a heading. */
export function readAllKinds(data: SearchData): FoundRow[] {
  const lists: Record<FoundKind, unknown> = {
    song: data.songs,
    user: data.creators ?? data.users,
    playlist: data.playlists,
    album: data.albums,
  }
  const rows: FoundRow[] = []
  for (const kind of Object.keys(lists) as FoundKind[]) {
    const found = readFound(kind, lists[kind])
    if (found.length) rows.push({ kind: 'heading', id: kind, of: kind }, ...found)
  }
  return rows
}
