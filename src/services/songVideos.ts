/** Videos of a song: the options, the permission to make one on the phone, and jobs on the server. */
import { translate } from '@/locales/translate'
import {
  asRecord,
  countOf,
  type Id,
  numberOf,
  parseBoolFlag,
  positiveWhole,
  type ServerRecord,
} from '@/utils/serverFields'
import { buildApiError } from './base/apiError'
import { type ApiResponse, unwrap } from './base/unwrap'
import { songService } from './songService'

export type DurationMode = 'clip' | 'full'

/** The kinds of video that can be made from a song. Lengths and positions in ms. */
export interface VideoCardOptions {
  isEnabled: boolean
  duration: number
  isOwner: boolean
  clip: {
    isAllowed: boolean
    minDuration: number
    maxDuration: number
    defaultStart: number
    defaultEnd: number
  }
  full: {
    isAllowed: boolean
    /** "NEED_VIP", "VIDEO_FULL_TOO_LONG" …, in capitals. */
    reason: string
    currentTierLevel: number
    requiredTierLevel: number
  }
  lyricsEditor: {
    isEnabled: boolean
    isAvailable: boolean
    hasTimedLyrics: boolean
    revision?: number
  }
}

/** The request for a video. It also identifies the video: the same request finds it again. */
export interface VideoCardRequest {
  template: 'cover_audio_vertical'
  scene: 'share' | 'publish'
  target: string
  aspect_ratio: '9:16'
  duration_mode: DurationMode
  /** Start and end of a clip, in ms. */
  clip_start_ms?: number
  clip_end_ms?: number
  lyrics_revision?: number
}

export interface SongVideoJob {
  /** Undefined when the server has named none. */
  id?: number
  songId?: number
  status: 'pending' | 'processing' | 'completed' | 'failed'
  /** 0 to 100. */
  progress: number
  videoUrl: string
  coverUrl: string
  /** Seconds; 0 when the server makes no guess. */
  estimatedSeconds: number
  errorMessage: string
  template?: string
  scene?: string
  target?: string
  aspectRatio?: string
  durationMode?: string
  start?: number
  end?: number
}

/** The server's permission for the phone to render the video. */
export interface LocalVideoAuthorization {
  includesLyrics: boolean
  lyricsRevision?: number
  /** Undefined when the server doesn't say. */
  hasTimedLyrics?: boolean
  /** ms */
  start: number
  end: number
}

/** Uses the standard for 0 and for invalid numbers. */
const wholeOr = (value: unknown, standard: number): number =>
  Math.round(numberOf(value) || standard)
const within = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value))
const textOf = (value: unknown): string => (typeof value === 'string' ? value : '')
/** Uses the standard for empty text, too. */
const flagOf = (value: unknown, standard: boolean) =>
  parseBoolFlag(value === '' ? null : value, standard)

function defaultRange(clip: ServerRecord, song: number, min: number, max: number) {
  const length = within(wholeOr(clip.default_duration_ms, 30_000), min, max)
  let start = Math.max(0, wholeOr(clip.default_start_ms, 0))
  let end = Math.round(numberOf(clip.default_end_ms) ?? start + length)
  if (end <= start) end = start + length
  if (end > song) {
    end = song
    start = Math.max(0, end - length)
  }
  if (end - start > max) end = start + max
  if (end - start < min) {
    start = within(start, 0, song - min)
    end = Math.min(song, start + min)
  }
  return { defaultStart: start, defaultEnd: end }
}

export function normalizeVideoCardOptions(data: unknown): VideoCardOptions {
  const options = asRecord(data)
  const [clip, full, editor] = [options.clip, options.full, options.lyrics_editor].map(asRecord)
  const duration = Math.max(1, wholeOr(options.song_duration_ms, 0))
  const minDuration = Math.min(duration, Math.max(1000, wholeOr(clip!.min_duration_ms, 10_000)))
  const maxDuration = within(wholeOr(clip!.max_duration_ms, 40_000), minDuration, duration)
  return {
    isEnabled: flagOf(options.feature_enabled, true),
    duration,
    isOwner: flagOf(options.is_owner, false),
    clip: {
      isAllowed: flagOf(clip!.allowed, true),
      minDuration,
      maxDuration,
      ...defaultRange(clip!, duration, minDuration, maxDuration),
    },
    full: {
      isAllowed: flagOf(full!.allowed, false),
      reason: textOf(full!.reason).toUpperCase(),
      currentTierLevel: Math.max(0, wholeOr(full!.current_tier_level, 0)),
      requiredTierLevel: Math.max(1, wholeOr(full!.required_tier_level, 1)),
    },
    lyricsEditor: {
      isEnabled: flagOf(editor!.enabled, false),
      isAvailable: flagOf(editor!.available, false),
      hasTimedLyrics: flagOf(editor!.has_timed_lyrics, false),
      revision: positiveWhole(editor!.lyrics_revision),
    },
  }
}

const statuses = ['pending', 'processing', 'completed', 'failed'] as const

function readJob(data: unknown): SongVideoJob {
  const job = asRecord(data)
  return {
    id: positiveWhole(job.video_id) ?? positiveWhole(job.id),
    songId: positiveWhole(job.song_id),
    status: statuses.find((status) => status === job.status) ?? 'processing',
    progress: within(countOf(job.progress), 0, 100),
    videoUrl: textOf(job.video_url),
    coverUrl: textOf(job.cover_url),
    estimatedSeconds: countOf(job.estimated_seconds),
    errorMessage: textOf(job.error_msg),
    template: job.template,
    scene: job.scene,
    target: job.target,
    aspectRatio: job.aspect_ratio,
    durationMode: job.duration_mode,
    start: numberOf(job.effective_start_ms),
    end: numberOf(job.effective_end_ms),
  }
}

/** Returns the data of a success. Throws if there is none. */
async function dataOf(
  request: Promise<ApiResponse<ServerRecord>>,
  missing: Parameters<typeof translate>[0],
): Promise<ServerRecord> {
  const answer = await request
  const data = unwrap(answer)
  if (!data) throw buildApiError({ data: answer }, translate(missing))
  return data
}

export const songVideos = {
  getOptions: async (songId: Id): Promise<VideoCardOptions> =>
    normalizeVideoCardOptions(
      await dataOf(
        songService.getVideoOptions(songId),
        'song_extra.video_gen.cannot_read_video_settings_at_the',
      ),
    ),

  async authorizeLocal(songId: Id, request: VideoCardRequest): Promise<LocalVideoAuthorization> {
    const leave = await dataOf(
      songService.authorizeLocalVideo(songId, { ...request }),
      'song_extra.video_gen.the_generation_range_cannot_be_confirmed',
    )
    const lyricsRevision = positiveWhole(leave.lyrics_revision)
    return {
      includesLyrics: parseBoolFlag(leave.include_lyrics, lyricsRevision !== undefined),
      lyricsRevision,
      hasTimedLyrics:
        leave.has_timed_lyrics == null ? undefined : parseBoolFlag(leave.has_timed_lyrics),
      start: countOf(leave.effective_start_ms),
      end: countOf(leave.effective_end_ms),
    }
  },

  /** With `force`, makes a new video even if the same request already has one. */
  create: async (
    songId: Id,
    request: VideoCardRequest & { cover_url_override?: string; force?: boolean },
  ): Promise<SongVideoJob> =>
    readJob(
      await dataOf(
        songService.createVideo(songId, { ...request }),
        'song_extra.video_gen.task_creation_failed',
      ),
    ),

  get: async (jobId: Id): Promise<SongVideoJob> =>
    readJob(await dataOf(songService.getVideo(jobId), 'song_extra.video_gen.task_status_is_empty')),

  async getLatest(songId: Id, request: VideoCardRequest): Promise<SongVideoJob | undefined> {
    const data = unwrap(await songService.getLatestVideo(songId, { ...request }))
    return data ? readJob(data) : undefined
  },
}

/** Reads from a refusal which video is already being made. If only its id is known, returns that. */
export function refusedVideo(error: unknown): { job?: SongVideoJob; id?: number } {
  const body = asRecord(asRecord(error).data)
  const told = { ...body, ...asRecord(body.data) }
  const record = told.active_video ?? told.video ?? told.task
  const job = record ? readJob(record) : undefined
  return { job, id: positiveWhole(told.video_id) ?? positiveWhole(told.task_id) ?? job?.id }
}

/** True when a job is for the requested video. Its lyrics may be older, as jobs don't name the revision. */
export const isVideoOf = (job: SongVideoJob, songId: Id, request: VideoCardRequest): boolean =>
  job.songId === Number(songId) &&
  job.template === request.template &&
  job.scene === request.scene &&
  job.target === request.target &&
  job.aspectRatio === request.aspect_ratio &&
  job.durationMode === request.duration_mode &&
  (request.duration_mode === 'full' ||
    (job.start === request.clip_start_ms && job.end === request.clip_end_ms))
