/** The server's records as the app sees them. */
import type { Fields } from '../fields'
import { cityOf } from './cities'
import { proofs } from './proofs'
import { rankingOf } from './ranking'
import { RECYCLE_DAYS } from './recycleDays'
import type { Comment, Playlist, Song, User } from './types'
import { DAY, type World } from './world'

const EIGHT_HOURS = 8 * 3_600_000

/** Formats a time as "2026-03-05 10:00:00". Times of the server have no zone and mean UTC+8. */
export function serverTime(time: number): string {
  // `toISOString` writes UTC, so adding eight hours first makes it show the UTC+8 clock: 02:00 UTC
  // comes out as 10:00. The slice drops the milliseconds and the "Z", which would be wrong for a
  // shifted time.
  return new Date(time + EIGHT_HOURS).toISOString().slice(0, 19).replace('T', ' ')
}

/**
 * Minutes don't roll over into hours, so 3725 gives "62:05". Only the minutes are rounded down;
 * the seconds are expected to be whole.
 */
export function clockText(seconds: number): string {
  const two = (value: number) => String(value).padStart(2, '0')
  return `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`
}

export const likesOf = (song: Song) => song.otherLikes + song.likedBy.size

/**
 * Visitors without an account block nobody. A missing `other` becomes 0, which stands for no user,
 * so callers can pass the result of a failed lookup.
 */
export const hasBlocked = (user: User | undefined, other = 0): boolean =>
  user?.blocked.has(other) ?? false

/** A song's comments, without those of people whom the viewer has blocked, and the replies to them. */
export function commentsOf(world: World, song: Song, viewer?: User): Comment[] {
  // A comment that isn't a reply gets parent 0, which finds no comment and so counts as not
  // blocked. The result depends on the viewer, and so does the `comments_count` of `songRecord`.
  return [...world.comments.values()].filter(
    ({ songId, userId, parentId = 0 }) =>
      songId === song.id &&
      !hasBlocked(viewer, userId) &&
      !hasBlocked(viewer, world.comments.get(parentId)?.userId),
  )
}

/**
 * A follow is stored only with the user who follows, so finding followers means going through all
 * users.
 */
export function followersOf(world: World, user: User): User[] {
  return [...world.users.values()].filter((other) => other.following.has(user.id))
}

/**
 * Private songs are included. `smallUser` and `publicUser` filter them out themselves, and other
 * callers that show songs to strangers must do the same.
 */
export function songsOf(world: World, user: User): Song[] {
  return [...world.songs.values()].filter((song) => song.userId === user.id && !song.deletedAt)
}

export function smallUser(world: World, user: User) {
  return {
    id: user.id,
    nickname: user.nickname,
    avatar: user.avatarUrl,
    avatar_small: user.avatarUrl,
    qova_no: user.qovaNo,
    song_count: songsOf(world, user).filter((song) => song.isPublic).length,
  }
}

/** Counts a user's lists that the viewer may see. */
function listCounts(world: World, user: User, viewer?: User) {
  // Only an explicit false hides the lists; new users have empty privacy settings and show them.
  // Users are compared as objects, so `viewer` must be the record from the world and not a copy.
  const isHidden = user.privacy.playlists_visible === false && viewer !== user
  // Hidden lists make all three counts 0, including the collected ones. Otherwise the viewer's own
  // private lists count along with the public ones.
  const open = isHidden
    ? []
    : [...world.playlists.values()].filter((list) => list.isPublic || list.userId === viewer?.id)
  const made = open.filter((list) => list.userId === user.id)
  return {
    albums_count: made.filter(({ type }) => type === 'album').length,
    playlists_count: made.filter(({ type }) => type === 'playlist').length,
    collected_playlists_count: open.filter((list) => list.collectedBy.has(user.id)).length,
  }
}

export function publicUser(world: World, user: User, viewer?: User) {
  // `likes_count` sums only these songs, so it falls when a song becomes private or is deleted.
  // `liked_songs_count` goes through all songs of the world instead, whatever their state.
  const songs = songsOf(world, user).filter((song) => song.isPublic)
  return {
    ...smallUser(world, user),
    bio: user.bio,
    signature: user.bio,
    gender: user.gender,
    locale_country: user.country || null,
    location: cityOf(user.timezone),
    created_at: serverTime(user.createdAt),
    followers_count: followersOf(world, user).length,
    following_count: user.following.size,
    likes_count: songs.reduce((sum, song) => sum + likesOf(song), 0),
    liked_songs_count: [...world.songs.values()].filter((song) => song.likedBy.has(user.id)).length,
    is_following: viewer?.following.has(user.id) ?? false,
    is_followed_by: viewer ? user.following.has(viewer.id) : false,
    is_blocked: viewer?.blocked.has(user.id) ?? false,
    is_self: viewer === user,
    ...listCounts(world, user, viewer),
  }
}

export function maskPhone(phone: string): string {
  // Keeps the first three and the last four digits: "13800001234" becomes "138****1234". An empty
  // number stays empty instead of turning into bare stars.
  return phone && `${phone.slice(0, 3)}****${phone.slice(-4)}`
}

/**
 * Passes the user as their own viewer, so `is_self` is true and private lists count. The result
 * holds the full phone number, email and credit, so it belongs only in answers to that user. New
 * users start with a country code but no phone, which is why the code is left empty until there is
 * a number.
 */
export function ownUser(world: World, user: User) {
  return {
    ...publicUser(world, user, user),
    username: user.username,
    phone: user.phone,
    phone_mask: maskPhone(user.phone),
    country_code: user.phone ? user.countryCode : '',
    email: user.email,
    account_region: user.region,
    credit: user.credit,
    timezone: user.timezone || null,
    preferred_language: user.language,
    has_password: user.passwordHash !== '',
  }
}

export function audioUrl(song: Song): string {
  return `https://media.qova.example/songs/${song.id}.wav`
}

/** The last and the first chorus, which listeners can jump to. */
function highlightsOf({ arrangement }: Song) {
  const choruses = arrangement.sections.filter(({ kind }) => kind === 'chorus')
  // The last chorus comes first, with rank 1 and confidence 0.9; the first chorus follows with
  // rank 2 and 0.8. A song with one chorus would list it twice, so the second entry needs more
  // than one. Without a chorus, both are undefined and the list is empty. Bars become seconds: 8
  // bars from bar 16, at 2 seconds each, run from 32 to 48.
  return [choruses.at(-1), choruses[0]].flatMap((section, index) =>
    section && (index === 0 || choruses.length > 1)
      ? {
          start: section.firstBar * arrangement.barSeconds,
          end: (section.firstBar + section.bars) * arrangement.barSeconds,
          anchor: section.firstBar * arrangement.barSeconds,
          kind: 'chorus',
          source: 'arrangement',
          confidence: 0.9 - index * 0.1,
          rank: index + 1,
        }
      : [],
  )
}

/**
 * Doesn't check access and also builds records of private and deleted songs, so callers decide
 * beforehand who may have one, for example with `canOpen`.
 */
export function songRecord(world: World, song: Song, viewer?: User) {
  const author = world.users.get(song.userId)
  // Decides what the record reveals: the prompt, the author's feedback and the proof go only to
  // the owner. Others get the mood in place of the prompt. Without a viewer, this is false.
  const isOwner = viewer?.id === song.userId
  const expiresAt = song.deletedAt ? song.deletedAt + RECYCLE_DAYS * DAY : undefined
  const ranking = rankingOf(world, song)
  // For anyone but the owner the proof isn't even looked up, so `has_evidence_record` is false for
  // them whether or not one exists.
  const proof = isOwner ? proofs({ world }).get(song.id) : undefined
  // `pin_position` counts from 1. For a song that isn't pinned, `indexOf` gives -1, the sum is 0,
  // and `||` turns that into undefined.
  return {
    id: song.id,
    session_id: song.sessionId,
    user_id: song.userId,
    user: author && smallUser(world, author),
    title: song.title,
    styles: song.styleText,
    tags: song.tags.join(','),
    language: song.language,
    cover_url: song.coverUrl,
    cover_url_small: song.coverUrl,
    cover_color: song.coverColor,
    theme_color: song.coverColor,
    audio_url: audioUrl(song),
    audio_wav_url: audioUrl(song),
    lyrics: song.lyrics,
    duration: clockText(song.arrangement.duration),
    duration_seconds: song.arrangement.duration,
    created_at: serverTime(song.createdAt),
    generation_version: song.generationVersion,
    deleted_at: song.deletedAt ? serverTime(song.deletedAt) : '',
    delete_expire_at: expiresAt ? serverTime(expiresAt) : '',
    likes_count: likesOf(song),
    comments_count: commentsOf(world, song, viewer).length,
    play_count: song.plays,
    play_end_count: song.fullPlays,
    share_count: song.shares,
    is_public: song.isPublic ? 1 : 0,
    status: 1,
    is_deleted: Boolean(song.deletedAt),
    is_unavailable: false,
    is_owner: isOwner,
    lyrics_revision: song.timeline.current,
    public_lyrics_revision: song.timeline.current,
    is_pinned: song.pinnedAt !== undefined,
    pin_position: pinnedSongs(world, song.userId).indexOf(song) + 1 || undefined,
    pinned_at: song.pinnedAt ? serverTime(song.pinnedAt) : '',
    is_liked: viewer ? song.likedBy.has(viewer.id) : false,
    // 0 none, 1 liked, 2 disliked
    author_feedback_state: isOwner && song.feedback ? (song.feedback.isLike ? 1 : 2) : 0,
    author_feedback_ext:
      isOwner && song.feedback
        ? {
            feedback_id: song.feedback.id,
            is_like: song.feedback.isLike,
            reasons: song.feedback.reasons,
            comment: song.feedback.comment,
            feedback_at: serverTime(song.feedback.at),
          }
        : null,
    allow_remix: song.allowRemix,
    allow_download: song.allowDownload,
    is_member_at_creation: song.madeAsMember ? 1 : 0,
    ranking_data: ranking,
    inspiration_prompt: isOwner ? song.prompt : song.mood,
    mood_summary: song.mood,
    climax_segments: highlightsOf(song),
    recommend_tags: song.tags,
    album_info: albumOf(world, song),
    download_rights: {
      has_evidence_record: proof !== undefined,
      usage_right_owned_by_user: isOwner,
      evidence_record_id: proof?.id ?? null,
      evidence_record_status: proof?.status ?? null,
      should_prompt_evidence: false,
    },
  }
}

function albumOf(world: World, song: Song) {
  for (const list of world.playlists.values()) {
    const holdsIt = list.type === 'album' && list.userId === song.userId
    // If several albums of the author hold the song, the first in the map's order wins.
    if (holdsIt && list.songIds.includes(song.id)) return { id: list.id, title: list.title }
  }
  return null
}

/**
 * The latest pin comes first, and `songRecord` takes a song's position from this order. The filter
 * guarantees that `pinnedAt` is set, which the sorting relies on.
 */
export function pinnedSongs(world: World, userId: number): Song[] {
  return [...world.songs.values()]
    .filter((song) => song.userId === userId && song.pinnedAt && !song.deletedAt)
    .toSorted((a, b) => b.pinnedAt! - a.pinnedAt!)
}

/** Tells whether the viewer may see and play a song. */
export function canOpen(song: Song | undefined, viewer?: User): song is Song {
  // A deleted song is closed to everyone, even its owner. A private one opens only for its owner;
  // without a viewer, the id is undefined and equals no user's.
  return Boolean(song && !song.deletedAt && (song.isPublic || song.userId === viewer?.id))
}

/**
 * Compared with whole tags exactly as written, so "night" excludes a song but "night drive"
 * doesn't.
 */
const grownUpTags = new Set(['heat', 'night', 'love', 'amor', 'amour', 'house', '夜晚', '夜'])

/** Tells whether a song is shown in minor mode. */
export const suitsYoung = (song: Song): boolean =>
  song.isPublic && !song.tags.some((tag) => grownUpTags.has(tag))

/**
 * Keeps the list's own order. Ids whose song is gone give undefined, which `canOpen` rejects.
 * Songs by people the viewer has blocked are left out here, although `canOpen` alone would allow
 * them.
 */
export function openSongs(world: World, list: Playlist, viewer?: User): Song[] {
  return list.songIds
    .map((id) => world.songs.get(id))
    .filter((song): song is Song => canOpen(song, viewer) && !hasBlocked(viewer, song.userId))
}

/** Marks the cover's address as borrowed from a song, for lists without a cover of their own. */
const LENT_COVER = 'default_playlist'

export function playlistRecord(world: World, list: Playlist, viewer?: User) {
  const owner = world.users.get(list.userId)
  // The counts, covers and colour below all come from these songs, so the same list can look
  // different to two viewers and never hints at songs that one of them can't open.
  const songs = openSongs(world, list, viewer)
  const lent = songs[0] && `${songs[0].coverUrl}?${LENT_COVER}`
  // The owner's cover goes first, then the first visible song's with the marker added, as in
  // "a.png?default_playlist". A list with neither gets an empty string.
  const cover = list.coverUrl || lent || ''
  return {
    id: list.id,
    user_id: list.userId,
    user: owner && smallUser(world, owner),
    type: list.type,
    title: list.title,
    description: list.description,
    cover_url: cover,
    cover_url_small: cover,
    cover_color: songs[0]?.coverColor ?? '',
    covers: songs.slice(0, 4).map((song) => song.coverUrl),
    song_count: songs.length,
    songs_count: songs.length,
    play_count: list.plays,
    collect_count: list.otherCollects + list.collectedBy.size,
    is_collected: viewer ? list.collectedBy.has(viewer.id) : false,
    is_public: list.isPublic ? 1 : 0,
    is_owner: viewer?.id === list.userId,
    created_at: serverTime(list.createdAt),
    updated_at: serverTime(list.updatedAt),
  }
}

/** Tells whether a text contains the user's search, in any letter case. */
export function matches(query: Fields, ...texts: string[]): boolean {
  // "keyword" counts only if "search" is empty. If both are empty, every record matches, so a list
  // without a search stays complete.
  const wanted = (query.text('search') || query.text('keyword')).toLowerCase()
  return !wanted || texts.some((text) => text.toLowerCase().includes(wanted))
}
