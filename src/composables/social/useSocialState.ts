/** The likes, comments and shares of all songs, shared by all screens. Late answers never replace newer ones. */
import { reactive } from 'vue'
import { authService } from '@/services/authService'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { type LikeResult, socialService } from '@/services/socialService'
import { findSong, patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { asSameUser, onUserChanged } from '@/utils/authToken'
import { rowsOf, type ServerRecord } from '@/utils/serverFields'
import { collectFailed } from '@/utils/keepTrying'
import { tellFailure } from '../useAction'

export interface SongCounts {
  likesCount?: number
  commentsCount?: number
  shareCount?: number
}

type CountField = keyof SongCounts

/** Marks the time of a request. Later changes are newer than its answer. */
export interface CountRead {
  songId?: number
  request: number
}

const FIELDS = ['likesCount', 'commentsCount', 'shareCount'] as const
const BATCH = 50

/** Absent while unknown. */
const songCounts = reactive(new Map<number, SongCounts>())
const likedSongs = reactive(new Map<number, boolean>())
const likeToggleInFlight = new Set<number>()

let socialRequestCounter = 0
/** Number of the last write by field and song, or of the last request that claimed the field. */
const socialFieldRequestSeq: Record<CountField, Map<number, number>> = {
  likesCount: new Map(),
  commentsCount: new Map(),
  shareCount: new Map(),
}

const isSongId = (id: number) => Number.isSafeInteger(id) && id > 0
const claim = (field: CountField, songId: number, request = ++socialRequestCounter) =>
  socialFieldRequestSeq[field].set(songId, request)

/** The newest known counts of a song, for display. */
function countsOf(song: { id: number | string } & SongCounts): Required<SongCounts> {
  const known = songCounts.get(Number(song.id))
  return {
    likesCount: known?.likesCount ?? song.likesCount ?? 0,
    commentsCount: known?.commentsCount ?? song.commentsCount ?? 0,
    shareCount: known?.shareCount ?? song.shareCount ?? 0,
  }
}

/** Updates the counts. With `read`, it skips those that have changed since that request began. */
function updateCounts(id: number | string, counts: SongCounts, read?: CountRead): boolean {
  const songId = Number(id)
  if (!isSongId(songId) || (read?.songId !== undefined && read.songId !== songId)) return false
  const request = read?.request ?? ++socialRequestCounter
  const accepted = FIELDS.filter((field) => {
    const count = counts[field]
    if (typeof count !== 'number' || !Number.isFinite(count) || count < 0) return false
    if ((socialFieldRequestSeq[field].get(songId) ?? 0) > request) return false
    return !(read && field === 'likesCount' && likeToggleInFlight.has(songId))
  })
  if (!accepted.length) return false
  for (const field of accepted) claim(field, songId, request)
  const news: SongCounts = Object.fromEntries(accepted.map((field) => [field, counts[field]]))
  songCounts.set(songId, { ...songCounts.get(songId), ...news })
  patchSong(songId, news) // for screens that read the song's record
  return true
}

/** Ignores smaller numbers, as shares are never removed. */
function updateShareCount(songId: number | string, shareCount: number): boolean {
  const known = songCounts.get(Number(songId))?.shareCount ?? 0
  return shareCount >= known && updateCounts(songId, { shareCount })
}

/** Call this before a request whose answer contains the counts of songs. */
const beginCountRead = (): CountRead => ({ request: ++socialRequestCounter })

function beginCommentCountRead(songId: number): CountRead {
  const { request } = beginCountRead()
  claim('commentsCount', songId, request)
  return { songId, request }
}

/** Ignores the answers to all requests sent before now. */
function invalidateCommentCountReads(songId: number): void {
  claim('commentsCount', songId)
}

function updateCommentCount(
  songId: number | string,
  commentsCount: number,
  read?: CountRead,
): boolean {
  return updateCounts(songId, { commentsCount }, read)
}

/** Updates the count, and requests it if the answer came without one. */
async function updateCommentCountWithFallback(songId: number, count: number): Promise<void> {
  if (updateCommentCount(songId, count)) return
  console.warn('Comment response is missing a valid comments_count:', songId)
  await refreshCounts([songId])
}

const refreshCountsAgain = collectFailed((ids) => refreshCounts(ids))

async function refreshCounts(songIds: (number | string)[]): Promise<void> {
  const ids = [...new Set(songIds.map(Number))].filter(isSongId)
  const read = beginCountRead()
  for (const field of FIELDS) ids.forEach((id) => claim(field, id, read.request))
  for (let start = 0; start < ids.length; start += BATCH) {
    const batch = ids.slice(start, start + BATCH)
    try {
      const songs = unwrap(await songService.getBasicInfoBatch(batch)) as ServerRecord[]
      for (const song of rowsOf(songs)) {
        if (!batch.includes(Number(song.id))) continue
        const { likes_count, comments_count, share_count } = song
        updateCounts(
          song.id,
          { likesCount: likes_count, commentsCount: comments_count, shareCount: share_count },
          read,
        )
      }
    } catch (error) {
      console.warn('[Social] the counts did not load', error)
      refreshCountsAgain(batch)
    }
  }
}

/** Number of the last toggle of a song's like. Answers to earlier requests are out of date. */
const toggles = new Map<number, number>()

onUserChanged(() => {
  likedSongs.clear()
  likeToggleInFlight.clear()
})

const fetchLikesAgain = collectFailed((ids) => fetchLikeStatuses(ids))

/** Returns true if all are known now. `force` also requests those that were known before. */
async function fetchLikeStatuses(songIds: (number | string)[], force = false): Promise<boolean> {
  if (!authService.isAuthenticated()) return false
  const ids = songIds
    .map((id) => Number.parseInt(String(id), 10))
    .filter((id) => Number.isFinite(id) && (force || !likedSongs.has(id)))
  if (!ids.length) return true
  const isSameUser = asSameUser()
  const request = ++socialRequestCounter
  try {
    const { like_status } = unwrap(await socialService.getLikeStatus(ids))
    if (!isSameUser()) return false
    for (const { song_id, liked } of like_status) {
      const id = Number(song_id)
      const isLate = likeToggleInFlight.has(id) || (toggles.get(id) ?? 0) > request
      if (!isLate) likedSongs.set(id, Boolean(liked))
    }
    return true
  } catch (error) {
    console.warn('[Social] the likes did not load', error)
    fetchLikesAgain(ids)
    return false
  }
}

async function askWhetherLiked(songId: number): Promise<boolean> {
  const { like_status } = unwrap(await socialService.getLikeStatus([songId]))
  return like_status.some(({ song_id, liked }) => Number(song_id) === songId && Boolean(liked))
}

/** Shows the change at once. If the server refuses, undoes the change and returns undefined. */
async function toggleLike(songId: number, mayBeLiked = false): Promise<LikeResult | undefined> {
  if (!authService.isAuthenticated() || likeToggleInFlight.has(songId)) return undefined
  const isSameUser = asSameUser()
  const before = likedSongs.get(songId)
  const likesBefore = songCounts.get(songId)?.likesCount ?? findSong(songId)?.likesCount
  const showLikes = (more: number) =>
    likesBefore !== undefined && updateCounts(songId, { likesCount: likesBefore + more })
  likeToggleInFlight.add(songId)
  claim('likesCount', songId)
  likedSongs.set(songId, !before)
  showLikes(before ? -1 : 1)
  try {
    if (mayBeLiked && (await askWhetherLiked(songId))) {
      showLikes(0)
      return undefined
    }
    const liked = !before
    const result = await surely(
      `like ${songId} ${liked}`,
      () => socialService.toggleLike(songId),
      async () => ((await askWhetherLiked(songId)) === liked ? { liked } : undefined),
    )
    if (isSameUser()) likedSongs.set(songId, result.liked)
    updateCounts(songId, { likesCount: result.likes_count })
    return result
  } catch (error) {
    showLikes(0)
    tellFailure(error, 'song.player.operation_failed_try_again_later')
  } finally {
    if (isSameUser()) likeToggleInFlight.delete(songId)
    claim('likesCount', songId) // answers to requests sent meanwhile may have either state
    toggles.set(songId, socialRequestCounter)
  }
  if (isSameUser()) {
    if (before === undefined) likedSongs.delete(songId)
    else likedSongs.set(songId, before)
  }
  return undefined
}

/**
 * Likes the song or takes the like back. Until it is known whether the user likes the song, its heart looks
 * empty, so a tap never takes a like back then.
 */
const pressHeart = (songId: number) => toggleLike(songId, !likedSongs.has(songId))

const isLiked = (songId: number | string): boolean => likedSongs.get(Number(songId)) === true

const socialState = {
  songCounts,
  countsOf,
  updateCounts,
  updateShareCount,
  beginCountRead,
  beginCommentCountRead,
  invalidateCommentCountReads,
  updateCommentCount,
  updateCommentCountWithFallback,
  refreshCounts,
  likedSongs,
  fetchLikeStatuses,
  toggleLike,
  pressHeart,
  isLiked,
}

export const useSocialState = () => socialState
