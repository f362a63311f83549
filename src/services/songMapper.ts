/** Reads the server's songs into the records that all screens share. */
import { translate } from '@/locales/translate'
import {
  asRecord,
  firstFilled,
  firstPresent,
  numberOf,
  parseBoolFlag,
  parseJson,
  parseRecord,
  recordOf,
  type ServerRecord,
} from '@/utils/serverFields'
import { parseDateTime } from '@/utils/time'
import { addSong, findSong } from './songRecords'

/**
 * The creator of a song is swapped as a whole object, both by `mapSong` and by `patchCreator`. The
 * shared record is only shallowly reactive, so a change inside this object would not reach the
 * screens.
 */
export interface SongCreator {
  id: number
  nickname: string
  avatar: string
  songCount?: number
}

/** The author's feedback on a generated song. */
export interface AuthorFeedbackExt {
  /**
   * Null when the server's id is not a whole number above 0, and the comment then still counts as
   * read.
   */
  feedbackId: number | null
  isLike?: 0 | 1
  reasons: string[]
  comment: string
  feedbackAt?: string
}

/**
 * These rights belong to the signed-in user, so songRecords resets them to undefined when the user
 * changes.
 */
export interface DownloadRights {
  hasEvidenceRecord: boolean
  usageRightOwnedByUser: boolean
  evidenceRecordId: number | null
  evidenceRecordStatus: string | null
  shouldPromptEvidence: boolean
}

export interface SongRankingData {
  /** 1 to 100. */
  rank: number | null
  type?: string
  /**
   * Empty when there is nothing to show, so screens can test this text alone.
   */
  displayText: string
  /**
   * The server's other ranking fields pass through unchanged and unchecked.
   */
  [field: string]: unknown
}

/** A highlight of the song, in seconds. */
export interface ClimaxSegment {
  /**
   * `mapClimaxSegments` lets a segment through only if 0 <= start < end, so a clip has a length
   * above 0.
   */
  start: number
  end: number
  /** The moment that matters most, within the clip. */
  anchor: number
  label: string
  kind: string
  source: string
  confidence?: number
  /**
   * The lowest rank comes first. A segment without a rank gets its place in the server's list,
   * counted from 1.
   */
  rank: number
  intensity?: unknown
}

/**
 * One such object per song is shared by all screens, so change it in place and don't replace it
 * with a copy. Only assignments to its own fields are noticed. Nested objects such as `creator` or
 * `authorFeedbackExt` must be assigned anew.
 */
export interface ClientSong {
  /** The server's id as text, or a made-up one until the server knows the song. */
  id: string
  /** Absent until the server knows the song. */
  backendId?: number
  sessionId?: string
  userId?: number
  likesCount: number
  commentsCount: number
  playCount: number
  playEndCount: number
  shareCount: number
  coverColor: string
  creator?: SongCreator
  title: string
  /** Words separated by commas or spaces, like `tags`. */
  styles: string
  tags: string
  coverUrl: string
  coverUrlSmall: string
  audioUrl: string
  audioWavUrl: string
  lyrics: string
  themeColor: string
  /** "03:10" */
  duration: string
  /** Server times; read them with `parseDateTime`. */
  createdAt: string
  /**
   * Holds the same value as `createdAt`, as the times of deletion do under their two spellings.
   * `patchSong` doesn't keep the pairs equal, so a caller that changes one must pass both.
   */
  created_at: string
  deletedAt: string
  deleted_at: string
  deleteExpireAt: string
  delete_expire_at: string
  remainingSeconds?: number
  remaining_seconds?: number
  isPublic: boolean
  status?: number
  /**
   * Also set by `dropSongsBy`, without an answer from the server. `withoutDeleted` filters lists
   * by it.
   */
  isDeleted: boolean
  isUnavailable: boolean
  unavailableReason?: string
  isOwner: boolean
  lyricsRevision?: number
  publicLyricsRevision?: number
  isPinned: boolean
  /**
   * Cleared together with `pinnedAt` as soon as a record says that the song isn't pinned.
   */
  pinPosition?: 1 | 2
  pinnedAt?: string
  isLiked: boolean
  /** 0: none, 1: liked, 2: has a comment (`authorFeedbackExt`). */
  authorFeedbackState?: 0 | 1 | 2
  authorFeedbackId: number | null
  authorFeedbackExt: AuthorFeedbackExt | null
  allowRemix: boolean
  allowDownload: boolean
  /** Numbers a conversation's songs: 1 and 2 from its first task, then 3 and 4 … */
  generationVersion?: number
  is_member_at_creation?: number
  rankingInfo?: any
  rankingData?: SongRankingData
  inspirationPrompt?: string
  /** The server's own record. */
  songProfile?: ServerRecord
  moodSummary?: string
  /** The best two at most. */
  climaxSegments?: ClimaxSegment[]
  recommendTags?: string[]
  /**
   * Null both for a song without an album and for one whose album the server hasn't told yet.
   */
  albumInfo: { id: number; title: string } | null
  downloadRights?: DownloadRights
}

/**
 * Updates a song's shared record with the server's data and returns it. Never fails: malformed fields are
 * ignored.
 */
export function mapSong(record: unknown): ClientSong {
  const song = asRecord(record)
  // The id may come under four names, and `firstPresent` picks in this order.
  const rawId = firstPresent(song.id, song.song_id, song.songId, song.songID)
  const backendId = numberOf(rawId)
  // A numeric id such as 42 becomes "42", the key under which `findSong` looks for both 42 and
  // "42". Text that isn't a number is kept as it is. A record without an id gets a random one, so
  // it matches no known song and each call creates a new record for it.
  const id = backendId ? String(backendId) : String(rawId ?? '') || crypto.randomUUID()
  const facts = readSong(song)
  // Leaving out undefined fields lets a short record update a richer one: Object.assign would
  // otherwise wipe the lyrics when a list sends only titles. Null, false, 0 and '' stay in, as
  // they are answers.
  const told = Object.fromEntries(Object.entries(facts).filter(([, fact]) => fact !== undefined))
  // Must follow the filter, which would drop these undefined values. A record that unpins a song
  // needn't mention the position, and the old one would otherwise remain.
  if (facts.isPinned === false) Object.assign(told, { pinPosition: undefined, pinnedAt: undefined })
  const known = findSong(id)
  // A known song keeps its object, so whoever holds it sees the update. For a new song the order
  // of the spreads matters: `facts` brings in all keys, some undefined, `untold` puts defaults
  // over them, and `told` puts the server's values over the defaults.
  return known
    ? Object.assign(known, told)
    : addSong({ id, backendId, ...facts, ...untold, ...told })
}

/** Defaults of a song of which only the id is known. */
const untold = {
  likesCount: 0,
  commentsCount: 0,
  playCount: 0,
  playEndCount: 0,
  shareCount: 0,
  coverColor: '',
  title: '',
  styles: '',
  tags: '',
  coverUrl: '',
  coverUrlSmall: '',
  audioUrl: '',
  audioWavUrl: '',
  lyrics: '',
  themeColor: '#8B5CF6',
  duration: '03:10',
  createdAt: '',
  created_at: '',
  deletedAt: '',
  deleted_at: '',
  deleteExpireAt: '',
  delete_expire_at: '',
  isPublic: true,
  isDeleted: false,
  isUnavailable: false,
  isOwner: false,
  isPinned: false,
  isLiked: false,
  authorFeedbackId: null,
  authorFeedbackExt: null,
  allowRemix: true,
  allowDownload: true,
  albumInfo: null,
} satisfies Partial<ClientSong>

/** Returns undefined for missing and empty fields, as short records have. */
const textOf = (...values: unknown[]): string | undefined => {
  const text = firstFilled(...values)
  return text && String(text) // a list becomes words with commas
}
/**
 * Keeps "not told" apart from "no". If a missing flag became false, a short record could turn off
 * a like or a pin that is already known.
 */
const flagOf = (...values: unknown[]): boolean | undefined => {
  const flag = firstPresent(...values)
  return flag === undefined ? undefined : parseBoolFlag(flag)
}

/** Reads a record. Missing fields are undefined, as a richer record may have filled them. */
function readSong(song: ServerRecord): Partial<ClientSong> {
  const profile = profileOf(song)
  const isDeleted = flagOf(song.is_deleted, song.isDeleted)
  // Only a clear "not deleted" gives '', which passes the filter in `mapSong` and so wipes the
  // deletion times of a restored song. When the flag is missing, undefined leaves the known times
  // alone.
  const notDeleted = isDeleted === false ? '' : undefined
  const createdAt = firstFilled(song.created_at, song.createdAt)
  // A time that the server does send wins over the blank, whatever the flag says.
  const deletedAt = firstFilled(song.deleted_at, song.deletedAt) ?? notDeleted
  const deleteExpireAt = firstFilled(song.delete_expire_at, song.deleteExpireAt) ?? notDeleted
  const remainingSeconds = numberOf(song.remaining_seconds) || undefined

  // For some fields null is an answer: a null `status` becomes 0, a null `is_liked` becomes false
  // and a null `album_info` removes the album. The same fields give undefined when missing, and
  // the shared record keeps what it had. `lyrics` counts only as text; otherwise `lyric` is used.
  return {
    sessionId: firstFilled(song.session_id, song.sessionId),
    userId: numberOf(song.user_id),
    likesCount: numberOf(song.likes_count),
    commentsCount: numberOf(song.comments_count),
    playCount: numberOf(song.play_count),
    playEndCount: numberOf(song.play_end_count),
    shareCount: numberOf(song.share_count),
    coverColor: firstFilled(song.cover_color),
    creator: mapCreator(song.user),
    title: textOf(song.title),
    styles: textOf(song.styles),
    tags: textOf(song.tags),
    coverUrl: firstFilled(song.cover_url, song.image_url, song.coverUrl),
    coverUrlSmall: firstFilled(song.cover_url_small, song.coverUrlSmall),
    audioUrl: firstFilled(song.audio_url, song.audioUrl),
    audioWavUrl: firstFilled(song.audio_wav_url, song.audioWavUrl),
    lyrics: textOf(typeof song.lyrics === 'string' && song.lyrics, song.lyric),
    themeColor: firstFilled(song.theme_color),
    duration: firstFilled(song.duration),
    createdAt,
    created_at: createdAt,
    deletedAt,
    deleted_at: deletedAt,
    deleteExpireAt,
    delete_expire_at: deleteExpireAt,
    remainingSeconds,
    remaining_seconds: remainingSeconds,
    isPublic: flagOf(song.is_public),
    status: song.status === null ? 0 : numberOf(song.status),
    isDeleted,
    isUnavailable: flagOf(song.is_unavailable, song.isUnavailable),
    unavailableReason: firstFilled(song.unavailable_reason, song.unavailableReason),
    isOwner: flagOf(song.is_owner),
    lyricsRevision:
      numberOf(firstPresent(song.lyrics_revision, song.current_lyrics_revision)) || undefined,
    publicLyricsRevision: numberOf(song.public_lyrics_revision) || undefined,
    isPinned: flagOf(song.is_pinned, song.isPinned),
    pinPosition: oneOf(firstPresent(song.pin_position, song.pinPosition), [1, 2] as const),
    pinnedAt: firstFilled(song.pinned_at, song.pinnedAt),
    isLiked: song.is_liked === undefined ? undefined : Boolean(song.is_liked),
    ...readAuthorFeedback(song),
    allowRemix: flagOf(song.allow_remix),
    allowDownload: flagOf(song.allow_download),
    generationVersion: numberOf(song.generation_version) || undefined,
    is_member_at_creation:
      typeof song.is_member_at_creation === 'number' ? song.is_member_at_creation : undefined,
    rankingInfo: firstFilled(song.ranking_info),
    rankingData: mapRankingData(song.ranking_data),
    inspirationPrompt: firstFilled(song.inspiration_prompt),
    songProfile: profile,
    moodSummary: firstFilled(
      song.mood_summary,
      song.moodSummary,
      profile?.mood_summary,
      profile?.moodSummary,
    ),
    climaxSegments: mapClimaxSegments(song.climax_segments),
    recommendTags: parseRecommendTags(song),
    albumInfo: song.album_info
      ? { id: song.album_info.id, title: song.album_info.title }
      : song.album_info === null
        ? null
        : undefined,
    downloadRights: mapDownloadRights(firstPresent(song.download_rights, song.downloadRights)),
  }
}

/**
 * The three feedback fields change together or not at all, so that a state never stands beside the
 * comment of an earlier one.
 */
function readAuthorFeedback(song: ServerRecord): Partial<ClientSong> {
  const authorFeedbackState = oneOf(
    firstPresent(song.author_feedback_state, song.authorFeedbackState),
    [0, 1, 2] as const,
  )
  // Without a valid state nothing is spread into the record, and the known feedback stays.
  if (authorFeedbackState === undefined) return {}
  // States 0 and 1 give null even if the server sends a comment along. It has to be null and not
  // undefined, as only null gets through the filter in `mapSong` and removes an old comment. State
  // 2 with an unreadable comment also gives null.
  const authorFeedbackExt =
    (authorFeedbackState === 2 &&
      parseAuthorFeedbackExt(firstPresent(song.author_feedback_ext, song.authorFeedbackExt))) ||
    null
  return {
    authorFeedbackState,
    authorFeedbackId: authorFeedbackExt?.feedbackId ?? null,
    authorFeedbackExt,
  }
}

/**
 * Keeps the order of the list. Two entries with the same id give the same object twice. `map` also
 * passes the index, so an optional second parameter of `mapSong` would receive it.
 */
export const mapSongs = (list?: unknown[] | null): ClientSong[] => (list ?? []).map(mapSong)

/**
 * Returns the matching choice itself, which gives the result its narrow type. Other values give
 * undefined: a pin position of 3 counts as not told.
 */
function oneOf<Choice extends number>(
  value: unknown,
  choices: readonly Choice[],
): Choice | undefined {
  return choices.find((choice) => choice === numberOf(value))
}

/**
 * Without a user the result is undefined, and the creator known so far stays. A count of -1 or 2.5
 * is left out of the object entirely.
 */
function mapCreator(user?: ServerRecord): SongCreator | undefined {
  if (!user) return undefined
  const songCount = numberOf(firstPresent(user.song_count, user.songs_count, user.works_count))
  return {
    id: user.id,
    nickname: user.nickname,
    avatar: user.avatar,
    ...(Number.isInteger(songCount) && songCount! >= 0 && { songCount }),
  }
}

function profileOf(song: ServerRecord): ServerRecord | undefined {
  return recordOf(firstPresent(song.song_profile, song.songProfile))
}

/**
 * Needs only a readable record; each field then falls back on its own. Reasons are trimmed and
 * empty ones dropped, so [' slow ', ''] gives ['slow'].
 */
export function parseAuthorFeedbackExt(value: unknown): AuthorFeedbackExt | undefined {
  const ext = parseRecord(value)
  if (!ext) return undefined
  const feedbackId = numberOf(firstPresent(ext.feedback_id, ext.feedbackId))
  const feedbackAt = firstPresent(ext.feedback_at, ext.feedbackAt)
  const reasons: unknown[] = Array.isArray(ext.reasons) ? ext.reasons : []
  return {
    feedbackId: Number.isInteger(feedbackId) && feedbackId! > 0 ? feedbackId! : null,
    isLike: oneOf(firstPresent(ext.is_like, ext.isLike), [0, 1] as const),
    reasons: reasons.map((reason) => String(reason).trim()).filter(Boolean),
    comment: typeof ext.comment === 'string' ? ext.comment : '',
    feedbackAt: typeof feedbackAt === 'string' ? feedbackAt : undefined,
  }
}

/** Reads the tags from a list, a list as JSON text, or words separated by commas or spaces. */
export function parseRecommendTags(song: ServerRecord): string[] | undefined {
  const profile = profileOf(song)
  // The song's own tags come before those in its profile.
  const tags = firstPresent(
    song.recommend_tags,
    song.recommendTags,
    profile?.recommend_tags,
    profile?.recommendTags,
  )
  // A list is returned as it is, without a look at its entries.
  if (Array.isArray(tags)) return tags
  if (typeof tags !== 'string') return undefined
  // '["pop","rock"]' is read as a list. Other text is split, also at Chinese commas, so 'pop,
  // rock、jazz' gives three tags. The filter drops the empty pieces that separators at either end
  // leave behind.
  const list = parseJson(tags)
  return Array.isArray(list) ? list : tags.split(/[,\s，、]+/).filter(Boolean)
}

export function mapRankingData(value: unknown): SongRankingData | undefined {
  if (!value) return undefined
  const data = value as ServerRecord
  // A missing rank becomes 0, which fails the range test below. So 1 and 100 are kept, while 0,
  // 101 and 2.5 give null.
  const place = numberOf(data.rank) ?? 0
  const rank = Number.isInteger(place) && place >= 1 && place <= 100 ? place : null
  // The checked values must come after the spread, or the server's raw `rank` and `displayText`
  // would win.
  return { ...data, rank, displayText: rankingText(data, rank) }
}

function rankingText({ type, displayText }: ServerRecord, rank: number | null): string {
  // An empty server text hides the ranking, even for the weekly type, whose own text is built
  // here.
  if (!displayText) return ''
  // The weekly text is made from the checked rank in the app's language. The server's wording
  // serves only as a sign that there is something to show.
  if (type === 'week_wave') {
    return rank === null ? '' : translate('profile.home.weekly_rank', { value1: rank })
  }
  const text = String(displayText)
  // Drops texts into which the server has put a missing value, such as "No. null".
  return /null|undefined/.test(text) ? '' : text
}

/**
 * Once there is a record, a missing flag counts as false and a missing id or status as null.
 * Without a record the result is undefined, so `mapSong` keeps the rights it knew.
 */
export function mapDownloadRights(value: unknown): DownloadRights | undefined {
  const rights = recordOf(value)
  if (!rights) return undefined
  return {
    hasEvidenceRecord: Boolean(firstPresent(rights.has_evidence_record, rights.hasEvidenceRecord)),
    usageRightOwnedByUser: Boolean(
      firstPresent(rights.usage_right_owned_by_user, rights.usageRightOwnedByUser),
    ),
    evidenceRecordId:
      numberOf(firstPresent(rights.evidence_record_id, rights.evidenceRecordId)) ?? null,
    evidenceRecordStatus:
      firstPresent(rights.evidence_record_status, rights.evidenceRecordStatus) ?? null,
    shouldPromptEvidence: Boolean(
      firstPresent(rights.should_prompt_evidence, rights.shouldPromptEvidence),
    ),
  }
}

export function mapClimaxSegments(value: unknown): ClimaxSegment[] | undefined {
  // The list may arrive as JSON text or as a real list.
  const list = typeof value === 'string' && value ? parseJson(value) : value
  if (!Array.isArray(list)) {
    // Warns only about text that can't be read as a list. Missing or empty highlights are normal
    // and stay silent.
    if (typeof value === 'string' && value) console.warn('[Song] unreadable highlights')
    return undefined
  }
  // Puts a rank that isn't a finite number behind the usual ones and keeps the subtraction below
  // free of NaN.
  const rankOf = ({ rank }: ClimaxSegment) => (Number.isFinite(rank) ? rank : 99)
  // Sorts by rank, then by higher confidence, and keeps two. Ranks 2, 1, 1 with confidences 0.9,
  // 0.4, 0.8 leave the third segment and then the second. Positions are given before the filter,
  // so an invalid segment still uses up its number.
  const best = list
    .map(mapClimaxSegment)
    .filter((segment) => segment !== undefined)
    .toSorted(
      (one, other) =>
        rankOf(one) - rankOf(other) || (other.confidence || 0) - (one.confidence || 0),
    )
    .slice(0, 2)
  // An empty result counts as not told, so highlights that are already known stay.
  return best.length > 0 ? best : undefined
}

function mapClimaxSegment(value: unknown, position: number): ClimaxSegment | undefined {
  const segment = recordOf(value)
  // A missing bound becomes NaN and fails the check below, instead of passing as 0.
  const start = numberOf(segment?.start) ?? NaN
  const end = numberOf(segment?.end) ?? NaN
  if (!segment || !Number.isFinite(start) || !Number.isFinite(end) || start < 0 || end <= start) {
    return undefined
  }
  // The anchor is moved into the clip: for 30 to 45 seconds, an anchor of 50 becomes 45 and one of
  // 10 becomes 30. A missing or unreadable anchor becomes the start.
  const anchor = numberOf(segment.anchor) ?? start
  return {
    start,
    end,
    anchor: Number.isFinite(anchor) ? Math.min(end, Math.max(start, anchor)) : start,
    label: segment.label || translate('ui.song_mapper.highlight_clip'),
    kind: segment.kind || 'unknown',
    source: segment.source || 'unknown',
    confidence: numberOf(segment.confidence),
    rank: numberOf(segment.rank) ?? position + 1,
    intensity: segment.intensity,
  }
}

/** Returns the address of a song's cover, preferably the small one. Accepts every spelling of the fields. */
export function pickSongCoverUrl(record: object): string {
  const song = asRecord(record)
  return (
    firstFilled(
      song.cover_url_small,
      song.coverUrlSmall,
      song.cover_url,
      song.coverUrl,
      song.image_url,
    ) ?? ''
  )
}

/** 0 for a song without a readable time. */
export function songCreatedTimeMs(song: Partial<ClientSong>): number {
  const text = String(song.createdAt || song.created_at || '').trim()
  // Each step takes over when the one before gives 0 or NaN. Empty text fails both parsers and
  // ends as 0.
  return parseDateTime(text) || Date.parse(text) || 0
}

/**
 * A made-up id is not a number, so `backendId` is tried next. The result is 0 if neither is
 * numeric.
 */
export function songNumericId(song: Partial<ClientSong>): number {
  return [song.id, song.backendId].map(Number).find(Number.isFinite) ?? 0
}

export function sortSongsNewestFirst(list?: ClientSong[] | null): ClientSong[] {
  // Works out time and id once per song, before sorting, and leaves the given list untouched. Of
  // two songs with the same time the higher id comes first, 12 before 9. Songs without a readable
  // time go last.
  return (list ?? [])
    .map((song) => ({ song, time: songCreatedTimeMs(song), id: songNumericId(song) }))
    .toSorted((one, other) => other.time - one.time || other.id - one.id)
    .map(({ song }) => song)
}

/** A song as a card of the discovery feed. */
export interface DiscoverSongCard {
  /**
   * Carries the prefix "d_", so `findSong` doesn't know it. Use `songData.id` to reach the song.
   */
  id: string
  title: string
  coverUrl: string
  coverUrlSmall: string
  user: { name: string; avatarUrl: string }
  likes: number
  /** Two at most. */
  tags: string[]
  /**
   * The shared record itself. The card's other fields are copied when the card is made, so later
   * changes appear only here.
   */
  songData: ClientSong
}

export function toDiscoverCard(song: ClientSong): DiscoverSongCard {
  const { creator, userId } = song
  // Stands in for a missing or empty nickname: a name with the user's number if there is one, else
  // a general name.
  const standardName = userId
    ? translate('profile.home.default_nickname', { value1: userId })
    : translate('profile.guest_work.trainee')
  return {
    id: `d_${song.id}`,
    title: song.title || translate('profile.pinned.untitled_work'),
    coverUrl: song.coverUrl,
    coverUrlSmall: song.coverUrlSmall,
    user: { name: creator?.nickname || standardName, avatarUrl: creator?.avatar || '' },
    likes: song.likesCount || 0,
    tags: (song.tags || '')
      .split(/[,\s]+/)
      .filter(Boolean)
      .slice(0, 2),
    songData: song,
  }
}
