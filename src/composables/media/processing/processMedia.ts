/** Makes large videos and sounds small enough to be uploaded, on the phone itself. */
import { toAbsolutePath } from '@/runtime/files'
import { isLiteFfmpegReady, runFfmpeg } from '@/services/ffmpegQueue'
import { attachmentSizeLimits } from '@/utils/attachmentLimits'
import { detectAppPlatform } from '@/utils/systemInfo'
import { VideoUploadProcessingError } from './processingError'
import { createUploadWorkFile, fileBaseName, readLocalFileSize, removeLocalFile } from './workFiles'

export interface MediaInput {
  /** A path. */
  file: string
  name?: string
  /** Bytes. */
  size?: number
  /** Seconds. */
  duration?: number
}

export interface ProcessedMedia {
  file: string
  name: string
  size: number
  /** A new file that the caller deletes after use. */
  temporary: boolean
}

type Stage = 'video' | 'audio'
export type OnProcessing = (at: { percent: number; stage: Stage }) => void

/** The largest file that the composer takes for processing. */
export const mediaPickMaxBytes = 50 * 1024 * 1024
/**
 * The limit for videos also applies to sounds, as `encode` makes both.
 */
const LARGEST_OUTPUT = attachmentSizeLimits.video
/** Smaller files have no content. */
const SMALLEST_OUTPUT = 1024
/** Leaves room, as encoders exceed the given bitrate. */
const WANTED_BYTES = Math.floor(LARGEST_OUTPUT * 0.88)

interface Encoding {
  stage: Stage
  extension: string
  /** FFmpeg's arguments between input and output, the best result first. */
  attempts: string[][]
}

// FFmpeg and the phone's plugin for it name these two problems only in their messages.
const isSilent = (problem: string) =>
  /audio.*(?:stream|track).*(?:missing|not found)|matches no streams|does not contain any stream|(?:未找到|没有).*音频/is.test(
    problem,
  )
/**
 * Matches both the system's error code and FFmpeg's wording.
 */
const isFull = (problem: string) => /ENOSPC|no space left/i.test(problem)

function throwIfCancelled(signal: AbortSignal | undefined): void {
  if (signal?.aborted) throw new VideoUploadProcessingError('CANCELED')
}

/**
 * Tries the attempts in turn on one work file and returns the first output of acceptable size. On
 * failure it deletes the file and rejects with a `VideoUploadProcessingError`, so callers need to
 * handle just that class.
 */
async function encode(
  input: MediaInput,
  { stage, extension, attempts }: Encoding,
  onProgress?: OnProcessing,
  signal?: AbortSignal,
): Promise<ProcessedMedia> {
  if (!isLiteFfmpegReady()) throw new VideoUploadProcessingError('FFMPEG_UNAVAILABLE', stage)
  const name = `${fileBaseName(input.name)}.${extension}`
  const problems: string[] = []
  // Stays set once one output was too large, even if later attempts fail differently, so the final
  // error names the size as the problem.
  let isTooLarge = false

  async function attempt(output: string, args: string[]): Promise<number> {
    // All attempts share one path. Removing the last output first keeps a leftover from being
    // measured as the result of this attempt.
    await removeLocalFile(output)
    const job = {
      args: [
        ...['-y', '-nostats', '-progress', 'pipe:1', '-i', toAbsolutePath(input.file)],
        ...args,
        toAbsolutePath(output),
      ],
      workDir: output.slice(0, output.lastIndexOf('/')),
      expectedDurationUs: Math.max(0, input.duration ?? 0) * 1_000_000,
      requireAudio: stage === 'audio',
      // The reported percentage is rounded and kept within 0 to 100, so 103.6 arrives as 100.
      nativeProgress: ({ percent }: { percent: number }) =>
        onProgress?.({ percent: Math.min(100, Math.max(0, Math.round(percent))), stage }),
    }
    await runFfmpeg(job, signal)
    const size = await readLocalFileSize(output)
    // This and the size error below are plain errors, so the loop moves on to the next attempt
    // instead of ending.
    if (size < SMALLEST_OUTPUT) throw new Error('the output is empty')
    if (size <= LARGEST_OUTPUT) return size
    isTooLarge = true
    throw new Error(`output ${size} bytes`)
  }

  /** Throws for problems that another encoder can't solve either. */
  function endIfHopeless(problem: string): void {
    // Cancelling comes first: a stopped job fails with some message of its own, which would
    // otherwise count as a failed attempt and start the next encoder.
    throwIfCancelled(signal)
    if (isFull(problem)) throw new VideoUploadProcessingError('STORAGE_FULL')
    // Only sounds end here. A video may be silent, as its arguments make the sound track optional.
    if (stage === 'audio' && isSilent(problem)) {
      throw new VideoUploadProcessingError('AUDIO_TRACK_MISSING')
    }
  }

  // Declared outside the `try`, so that the catch below can delete the file.
  let file = ''
  try {
    file = await createUploadWorkFile(name)
    for (const args of attempts) {
      try {
        const size = await attempt(file, args)
        // An abort that arrives after FFmpeg has finished still discards the result.
        // `endIfHopeless` then throws again from the inner catch, and the outer one deletes the
        // file.
        throwIfCancelled(signal)
        return { file, name, size, temporary: true }
      } catch (error) {
        const problem = String((error as Error).message)
        endIfHopeless(problem)
        problems.push(problem)
      }
    }
    console.warn(`[Processing] every ${stage} encoding failed:\n${problems.join('\n')}`)
    const tooLarge = stage === 'video' ? 'OUTPUT_TOO_LARGE' : 'AUDIO_OUTPUT_TOO_LARGE'
    throw new VideoUploadProcessingError(isTooLarge ? tooLarge : 'PROCESSING_FAILED', stage)
  } catch (error) {
    // Every failure passes through here, whether from the loop or from creating the work file, so
    // the file goes before the error is sorted.
    await removeLocalFile(file)
    if (error instanceof VideoUploadProcessingError) throw error
    // Errors from outside the attempts get the same check, so a full storage while creating the
    // work file is also reported as `STORAGE_FULL`.
    endIfHopeless(String((error as Error).message))
    throw new VideoUploadProcessingError('PROCESSING_FAILED', stage)
  }
}

/** Bitrate of the picture alone, so that picture and sound together fit. */
function videoBitrateKbps(duration = 0, factor = 1): number {
  // An unknown duration is taken as 60 seconds. With a limit of 10 MiB, 9,227,468 bytes are
  // wanted, which is 1230 kbit/s over 60 seconds.
  const total = (8 * WANTED_BYTES) / Math.max(1, duration || 60) / 1000
  // 96 is the sound's bitrate in `videoArguments`, and both must change together. 1230 - 96 gives
  // 1134, and the factor 0.72 gives 816. At 600 seconds just 27 would remain, so the floor of 220
  // applies and the output can exceed the limit, which `attempt` detects by its size.
  return Math.min(1800, Math.max(220, Math.floor((total - 96) * factor)))
}

/**
 * Encoders in the order of trying. `processVideoForUpload` adds `mpeg4` after them for each
 * platform.
 */
const encodersOf = {
  android: ['h264_mediacodec'],
  ios: ['h264_videotoolbox', 'libx264'],
  app: ['libx264'],
}

function videoArguments(encoder: string, bitrate: number): string[] {
  // The picture fits into 720 by 720 with its proportions kept. Both sides are made even, as
  // `yuv420p` halves the colour resolution in each direction.
  const scale = 'scale=720:720:force_original_aspect_ratio=decrease:force_divisible_by=2'
  // The question mark in `0:a?` lets a video without sound pass, while a missing picture is an
  // error.
  return [
    ...['-map', '0:v:0', '-map', '0:a?', '-vf', scale, '-c:v', encoder],
    ...(encoder === 'libx264' ? ['-preset', 'veryfast', '-profile:v', 'baseline'] : []),
    ...['-b:v', `${bitrate}k`, '-maxrate', `${bitrate}k`, '-bufsize', `${2 * bitrate}k`],
    ...['-pix_fmt', 'yuv420p', '-c:a', 'aac', '-b:a', '96k', '-ar', '44100', '-ac', '2'],
    ...['-movflags', '+faststart', '-f', 'mp4'],
  ]
}

/**
 * Without a question mark in `0:a:0`, FFmpeg fails if there is no sound, and `isSilent` recognises
 * that failure. `-vn` drops the picture, including a cover image.
 */
const soundArguments = (bitrate: number) => [
  ...['-map', '0:a:0', '-vn', '-c:a', 'aac', '-b:a', `${bitrate}k`, '-ar', '44100', '-ac', '2'],
]

/** An MP4 that is small enough comes back as it is. */
export async function processVideoForUpload(
  input: MediaInput,
  onProgress?: OnProcessing,
  signal?: AbortSignal,
): Promise<ProcessedMedia> {
  const { file, name = 'video.mp4', size = 0, duration } = input
  // An unknown size arrives as 0 and doesn't pass, so such a file is encoded even if it might have
  // fitted.
  if (size > 0 && size <= LARGEST_OUTPUT && /\.mp4$/i.test(name)) {
    return { file, name, size, temporary: false }
  }
  const encoders = [...encodersOf[detectAppPlatform()], 'mpeg4']
  // The outer list is the factor, so each encoder gets its turn at the full bitrate before quality
  // is given up. Android has two encoders and therefore four attempts.
  const attempts = [1, 0.72].flatMap((factor) =>
    encoders.map((encoder) => videoArguments(encoder, videoBitrateKbps(duration, factor))),
  )
  return encode(input, { stage: 'video', extension: 'mp4', attempts }, onProgress, signal)
}

export const compressAudioForUpload = (
  input: MediaInput,
  onProgress?: OnProcessing,
  signal?: AbortSignal,
): Promise<ProcessedMedia> => {
  // The lower bitrate is used if the first output is too large or fails.
  const attempts = [192, 160].map(soundArguments)
  return encode(input, { stage: 'audio', extension: 'm4a', attempts }, onProgress, signal)
}

export const extractAudioTrack = (
  input: MediaInput,
  onProgress?: OnProcessing,
  signal?: AbortSignal,
): Promise<ProcessedMedia> => {
  const attempts = [soundArguments(160)]
  return encode(input, { stage: 'audio', extension: 'm4a', attempts }, onProgress, signal)
}
