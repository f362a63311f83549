/** Records of the local server. `views.ts` turns them into the app's answers. */
import type { StyleName } from '../media/styles'
import type { Arrangement } from '../media/arrangement'
import type { CoverDesign } from '../media/covers'

export interface User {
  id: number
  username: string
  nickname: string
  qovaNo: string
  bio: string
  gender: number
  phone: string
  countryCode: string
  email: string
  /** A salted hash; empty while the account has no password. */
  passwordHash: string
  avatarUrl: string
  country: string
  timezone: string
  language: string
  region: 'domestic' | 'overseas'
  credit: number
  createdAt: number
  following: Set<number>
  blocked: Set<number>
  privacy: Record<string, unknown>
  changedAt: Partial<Record<'nickname' | 'qovaNo' | 'phone' | 'email', number>>
}

export interface Song {
  id: number
  sessionId: string
  userId: number
  title: string
  language: string
  style: StyleName
  /** The sound, in the author's own words. */
  styleText: string
  tags: string[]
  mood: string
  prompt: string
  cover: CoverDesign
  coverUrl: string
  coverColor: string
  lyrics: string
  arrangement: Arrangement
  createdAt: number
  /** The take's number within its conversation. */
  generationVersion?: number
  likedBy: Set<number>
  /** Time of each like, by user. Likes from before the server's start have none and count as older. */
  likedAt?: Map<number, number>
  /** Likes from people outside this small world. */
  otherLikes: number
  plays: number
  fullPlays: number
  shares: number
  countedPlays: Set<string>
  isPublic: boolean
  allowRemix: boolean
  allowDownload: boolean
  /** Decides the price of a proof: songs made without a membership cost more. */
  madeAsMember: boolean
  pinnedAt?: number
  deletedAt?: number
  feedback?: { id: number; isLike: number; reasons: string[]; comment: string; at: number }
  timeline: LyricsTimeline
}

export interface TimelineLine {
  id: string
  start_ms: number | null
  end_ms: number | null
  text: string
  section: string | null
  words: { start_ms: number; end_ms: number; text: string }[]
}

export interface LyricsDocument {
  schema_version: 1
  timeline_state: 'timed' | 'untimed'
  language: string | null
  alignment_mode: string | null
  lines: TimelineLine[]
}

export interface LyricsTimeline {
  /** One document per revision. The first was made with the song. */
  revisions: LyricsDocument[]
  current: number
}

export interface Comment {
  id: number
  songId: number
  userId: number
  text: string
  createdAt: number
  /** For replies: the comment that the thread belongs to. */
  parentId?: number
  /** The user that this reply is addressed to. */
  repliedUserId?: number
  isPinned: boolean
  pinnedAt?: number
  likedBy: Set<number>
  otherLikes: number
}

export interface Playlist {
  id: number
  userId: number
  type: 'playlist' | 'album'
  title: string
  description: string
  isPublic: boolean
  /** Chosen by the owner. If empty, the first song's cover is shown. */
  coverUrl: string
  songIds: number[]
  collectedBy: Set<number>
  otherCollects: number
  plays: number
  createdAt: number
  updatedAt: number
}
