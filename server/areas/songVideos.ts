/** Videos of a song, made by the server, or on the phone with the server's permission. */
import { randomBytes } from 'node:crypto'
import { Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { checkCoverAddress } from '../coverAddress'
import { bodyOf, type Fields, queryOf } from '../fields'
import { type Local, requireUser } from '../local'
import type { Song, User } from '../world/types'
import { newId } from '../world/world'
import { tierLevelOf } from '../world/membership'
import { songForUser } from './songs'
import { texts } from '../texts'

/**
 * Takes orders for videos of a song and reports their progress. Nothing is rendered here: progress
 * follows from the start time, and a finished record gets an address that contains the video's
 * key. The range and the options together identify a user's video of a song, so a repeated request
 * finds the earlier one. Looking up, permitting and creating all use the same range check, which
 * throws before anything is stored. A user can have only one unfinished video at a time, whatever
 * the song.
 */
const SHORTEST_CLIP_MS = 10_000
const LONGEST_CLIP_MS = 40_000
const LONGEST_SONG_MS = 360_000
/**
 * At pace 1 a video is pending for 2 s and in the making for 12 s more, so it is done 14 s after
 * its start.
 */
const PENDING_MS = 2000
const MAKING_MS = 12_000

const IN_PROGRESS: OwnRefusal = [
  'VIDEO_TASK_IN_PROGRESS',
  texts(
    'Another video is being made',
    '已有视频正在生成',
    'Es entsteht schon ein anderes Video',
    'هناك فيديو آخر قيد الإعداد',
  ),
]
const CLIP_TOO_LONG: OwnRefusal = [
  'VIDEO_CLIP_TOO_LONG',
  texts(
    'This clip is too long',
    '片段过长',
    'Dieser Ausschnitt ist zu lang',
    'هذا المقطع طويل جدًا',
  ),
]
const RANGE_INVALID: OwnRefusal = [
  'VIDEO_RANGE_INVALID',
  texts('Choose another part', '片段范围无效', 'Wähle einen anderen Teil', 'اختر جزءًا آخر'),
]
const OWNER_ONLY: OwnRefusal = [
  'VIDEO_FULL_OWNER_ONLY',
  texts(
    'Only the author can make a video of the whole song',
    '仅作者可生成完整视频',
    'Nur wer das Lied gemacht hat, kann es ganz verfilmen',
    'صاحب الأغنية وحده يمكنه إعداد فيديو لها كاملة',
  ),
]
const SONG_TOO_LONG: OwnRefusal = [
  'VIDEO_FULL_TOO_LONG',
  texts('This song is too long', '歌曲过长', 'Dieses Lied ist zu lang', 'هذه الأغنية طويلة جدًا'),
]
const NOT_FOUND: OwnRefusal = [
  'VIDEO_NOT_FOUND',
  texts('There is no such video', '视频不存在', 'Dieses Video gibt es nicht', 'لا يوجد فيديو كهذا'),
]

/** Options that tell a song's videos apart, together with the part of the song that they show. */
const KINDS = ['template', 'scene', 'target', 'aspect_ratio', 'duration_mode'] as const

export interface SongVideo {
  id: number
  songId: number
  /**
   * The user who ordered the video; for a clip this needn't be the song's author.
   */
  userId: number
  /**
   * The options as the request gave them. They must all match for a video to count as the same.
   */
  kind: Record<(typeof KINDS)[number], string>
  /** `start` and `end` in ms. */
  start: number
  end: number
  /** A picture to show instead of the song's cover. */
  coverUrl?: string
  startedAt: number
  /** The secret part of the video's address. */
  key: string
}

export const songVideos = areaState((): SongVideo[] => [])

/**
 * Times are rounded to whole ms. A chorus at bar 20 with bars of 2.4 s gives 48,000 to 78,000; a
 * song of 60 s cuts the end to 60,000, and without a chorus the clip starts at 0.
 */
function highlightOf(song: Song) {
  const songMs = Math.round(song.arrangement.duration * 1000)
  const chorus = song.arrangement.sections.find(({ kind }) => kind === 'chorus')
  const start = Math.round((chorus?.firstBar ?? 0) * song.arrangement.barSeconds * 1000)
  return { start, end: Math.min(songMs, start + 30_000), songMs }
}

/** The reason why this user can't have a video of the whole song, if there is one. */
function fullRefusal(local: Local, song: Song, user: User): OwnRefusal | 'NEED_VIP' | undefined {
  if (song.userId !== user.id) return OWNER_ONLY
  // Exactly 360,000 ms is still allowed.
  if (highlightOf(song).songMs > LONGEST_SONG_MS) return SONG_TOO_LONG
  // The tier comes last, so nobody is asked to become a member for a video that would be refused
  // anyway.
  return tierLevelOf(local, user.id) > 0 ? undefined : 'NEED_VIP'
}

/** The part of the song that a request asks for. Refuses if the user may not have it. */
function rangeOf(local: Local, song: Song, user: User, fields: Fields) {
  const { songMs, ...highlight } = highlightOf(song)
  if (fields.text('duration_mode') === 'full') {
    const refusal = fullRefusal(local, song, user)
    if (refusal) throw new Refusal(refusal, { http: 403 })
    return { start: 0, end: songMs }
  }
  const start = fields.number('clip_start_ms', highlight.start)
  // An end beyond the song is cut to the song's length instead of being refused.
  const end = Math.min(songMs, fields.number('clip_end_ms', highlight.end))
  // Lets a song shorter than 10 s be shown whole: for one of 8000 ms, the shortest clip is 8000
  // ms.
  const shortest = Math.min(SHORTEST_CLIP_MS, songMs)
  // Also catches an end that lies before the start, because the difference is then negative.
  if (start < 0 || end - start < shortest) throw new Refusal(RANGE_INVALID, { http: 400 })
  // Leaves a tolerance of 200 ms: a clip of 40,200 ms passes, one of 40,201 doesn't.
  if (end - start > LONGEST_CLIP_MS + 200) throw new Refusal(CLIP_TOO_LONG, { http: 400 })
  return { start, end }
}

const kindOf = (fields: Fields) =>
  Object.fromEntries(KINDS.map((name) => [name, fields.text(name)])) as SongVideo['kind']

function progressOf({ now, pace }: Local, { startedAt }: SongVideo) {
  const elapsed = now() - startedAt
  // Counts from the end of the pending time. At pace 1, 8 s after the start, this is 6000 ms, and
  // the share is 6000 / 12,000, so the progress is 50.
  const making = elapsed - PENDING_MS * pace
  if (making < 0) return { status: 'pending', progress: 0 }
  // At pace 0 the division could give NaN, which would never count as completed, so the share is
  // set to 1.
  const share = pace > 0 ? making / (MAKING_MS * pace) : 1
  if (share >= 1) return { status: 'completed', progress: 100 }
  // Rounding down keeps 100 for completed videos: a share of 0.999 shows 99.
  return { status: 'processing', progress: Math.floor(share * 100) }
}

function recordOf(local: Local, video: SongVideo) {
  const progress = progressOf(local, video)
  const isDone = progress.status === 'completed'
  // The address stays empty until the video is completed. The estimated seconds are the whole
  // duration, 14 at pace 1, not what is left.
  return {
    id: video.id,
    video_id: video.id,
    song_id: video.songId,
    ...progress,
    ...video.kind,
    effective_start_ms: video.start,
    effective_end_ms: video.end,
    cover_url: video.coverUrl ?? local.world.songs.get(video.songId)?.coverUrl,
    video_url: isDone ? `https://media.qova.example/song-videos/${video.key}.mp4` : '',
    estimated_seconds: Math.round(((PENDING_MS + MAKING_MS) * local.pace) / 1000),
  }
}

export default area(API, (local) => {
  const routes = new Hono()

  // Throws as rangeOf does if the range isn't allowed, so even a look-up can be refused. Start and
  // end must match to the millisecond, and the newest match wins.
  const findSame = (song: Song, user: User, fields: Fields) => {
    const { start, end } = rangeOf(local, song, user, fields)
    const kind = kindOf(fields)
    return songVideos(local).findLast(
      (video) =>
        video.songId === song.id &&
        video.userId === user.id &&
        video.start === start &&
        video.end === end &&
        KINDS.every((name) => video.kind[name] === kind[name]),
    )
  }

  routes.get('/songs/:id{\\d+}/videos/options', (context) => {
    const { song, user } = songForUser(local, context)
    const { start, end, songMs } = highlightOf(song)
    const isOwner = user.id === song.userId
    // Here a refusal is shown as the reason and not thrown. It is either a plain key or a pair
    // whose first element is the code.
    const refusal = fullRefusal(local, song, user)
    return answer(context, {
      feature_enabled: true,
      song_duration_ms: songMs,
      is_owner: isOwner,
      climax_ms: start,
      clip: {
        allowed: true,
        min_duration_ms: SHORTEST_CLIP_MS,
        max_duration_ms: LONGEST_CLIP_MS,
        default_duration_ms: 30_000,
        default_start_ms: start,
        default_end_ms: end,
      },
      full: {
        allowed: !refusal,
        reason: typeof refusal === 'string' ? refusal : (refusal?.[0] ?? null),
        current_tier_level: tierLevelOf(local, user.id),
        required_tier_level: 1,
      },
      lyrics_editor: {
        enabled: true,
        available: isOwner,
        has_timed_lyrics: song.arrangement.lines.length > 0,
        lyrics_revision: song.timeline.current,
      },
    })
  })

  routes.post('/songs/:id{\\d+}/videos/local-authorization', async (context) => {
    const { song, user } = songForUser(local, context)
    const { start, end } = rangeOf(local, song, user, await bodyOf(context))
    return answer(context, {
      include_lyrics: true,
      lyrics_revision: song.timeline.current,
      has_timed_lyrics: song.arrangement.lines.length > 0,
      effective_start_ms: start,
      effective_end_ms: end,
    })
  })

  routes.get('/songs/:id{\\d+}/videos/latest', (context) => {
    const { song, user } = songForUser(local, context)
    // This request carries its range and options in the query, and they have to equal those that
    // the video was ordered with.
    const video = findSame(song, user, queryOf(context))
    return answer(context, video ? recordOf(local, video) : null)
  })

  // Returns an existing video, unless the request forces a new one.
  routes.post('/songs/:id{\\d+}/videos', async (context) => {
    const { song, user } = songForUser(local, context)
    const fields = await bodyOf(context)
    const same = findSame(song, user, fields)
    // Looks at the user's videos of all songs, not just this one.
    const running = songVideos(local).findLast(
      (video) => video.userId === user.id && progressOf(local, video).status !== 'completed',
    )
    // While the same video is still being made, `force` has no effect, so sending an order twice
    // returns the running video instead of a conflict. Once it is finished, `force` makes a new
    // one.
    if (same && (same === running || !fields.flag('force'))) {
      return answer(context, recordOf(local, same))
    }
    if (running) {
      // The running video goes along with the refusal, so the app can show what is in the way.
      throw new Refusal(IN_PROGRESS, {
        http: 409,
        data: { active_video: recordOf(local, running) },
      })
    }
    const coverUrl = fields.text('cover_url_override') || undefined
    // Checked before the video is stored, so a refused address leaves nothing behind.
    if (coverUrl) checkCoverAddress(coverUrl)
    const video: SongVideo = {
      id: newId(local.world),
      songId: song.id,
      userId: user.id,
      kind: kindOf(fields),
      ...rangeOf(local, song, user, fields),
      coverUrl,
      startedAt: local.now(),
      key: randomBytes(16).toString('hex'),
    }
    songVideos(local).push(video)
    return answer(context, recordOf(local, video))
  })

  routes.get('/song-videos/:id{\\d+}', (context) => {
    const user = requireUser(local, context)
    const id = Number(context.req.param('id'))
    // Somebody else's video is answered like one that doesn't exist.
    const video = songVideos(local).find((one) => one.id === id && one.userId === user.id)
    if (!video) throw new Refusal(NOT_FOUND, { http: 404 })
    return answer(context, recordOf(local, video))
  })
  return routes
})
