/** Joins picture and sound. It tries one format after the other until the phone can make one. */
import { translate } from '@/locales/translate'
import { getFileSize, toAbsolutePath } from '@/runtime/files'
import { runFfmpeg } from '@/services/ffmpegQueue'
import { createCardOutputFile, removeCardFile, videoCardCacheFolder } from './cardFiles'
import type { CardRender } from './cardRender'
import {
  androidEncodeCandidates,
  buildFfmpegArgs,
  type EncodeInput,
  type VideoCodec,
  videoEncodeCandidates,
} from './encodeArguments'

export interface VideoCardRenderResult {
  /** The absolute path of the finished video. `localPath` is its path within the app's folders. */
  filePath: string
  localPath: string
  logs: string
}

/** Size in bytes below which a video counts as empty. */
const SMALLEST = 1024

/**
 * The codec to start with, shared by all renders. It holds the promise and not the result, so that
 * calls made during the check share one run of FFmpeg.
 */
let encoderProbe: Promise<VideoCodec> | undefined

export function forgetEncoderProbe(): void {
  encoderProbe = undefined
}

async function detectVideoEncoder(
  { signal }: CardRender,
  preferred: VideoCodec,
  fallback: VideoCodec,
): Promise<VideoCodec> {
  try {
    const { logs } = await runFfmpeg({ args: ['-hide_banner', '-encoders'], workDir: '' }, signal)
    // The word boundaries keep a longer name from matching: libx264rgb alone doesn't count as
    // libx264.
    return new RegExp(String.raw`\b${preferred}\b`, 'i').test(logs) ? preferred : fallback
  } catch (error) {
    console.warn('[AppFfmpegVideo] FFmpeg encoder detection failed:', shortFfmpegError(error))
    // A failed check doesn't end the render. If it failed because of a cancellation, the check at
    // the start of the loop in encodeVideoCard ends the render.
    return fallback
  }
}

async function chooseEncoder(render: CardRender): Promise<VideoCodec> {
  if (render.platform === 'ios') return detectVideoEncoder(render, 'h264_videotoolbox', 'libx264')
  if (render.isAndroid) return detectVideoEncoder(render, 'h264_mediacodec', 'mpeg4')
  return 'mpeg4'
}

/**
 * The last alternative is the message that encode() throws for an empty video.
 */
const reasons =
  /Unknown encoder|incompatible|Could not write header|Invalid data|Error initializing|not found|No such file|Permission denied|No space|输出视频为空/i

/** Finds the line of FFmpeg's log that names the error. */
export function shortFfmpegError(error: unknown): string {
  const text = error instanceof Error ? error.message : String(error)
  // An empty line becomes an empty array, which flatMap drops.
  const lines = text.split('\n').flatMap((line) => line.trim() || [])
  // Takes the first line with a known reason, else the first line of all, else a general text, cut
  // to 220 characters.
  return (lines.find((line) => reasons.test(line)) ?? lines[0] ?? '视频生成失败').slice(0, 220)
}

/**
 * What stays the same for every attempt. The output path and the format are added for each one.
 */
type Content = Omit<EncodeInput, 'output' | 'candidate'> & { title: string }

/** On Android, writes to a temporary file and moves it when it is complete. */
async function encode(
  render: CardRender,
  input: EncodeInput,
  finished: string,
): Promise<VideoCardRenderResult> {
  const { output, duration } = input
  const job = { args: buildFfmpegArgs(input), workDir: toAbsolutePath(videoCardCacheFolder) }
  console.info(`[AppFfmpegVideo] ${input.candidate.label}`, job.args.join(' '))
  const onAndroid = {
    expectedDurationUs: duration * 1_000_000,
    encodedOutputPath: toAbsolutePath(output),
    finalOutputPath: toAbsolutePath(finished),
    requireAudio: true,
    // Maps FFmpeg's 0 to 100 onto 35 to 95 of the whole render: 50 becomes 65. The rest is left
    // for the completion.
    nativeProgress: ({ percent }: { percent: number }) =>
      render.report(35 + 0.6 * percent, translate('song_extra.video_status.rendering_visuals')),
  }
  const { logs } = await runFfmpeg(render.isAndroid ? { ...job, ...onAndroid } : job, render.signal)
  render.throwIfCancelled()
  if (!render.isAndroid) {
    const size = await getFileSize(finished)
    // Sizes from 0 to 1023 bytes count as a failure, so the next format is tried. A negative size
    // passes.
    if (size >= 0 && size < SMALLEST) throw new Error('输出视频为空')
  }
  return { filePath: toAbsolutePath(finished), localPath: finished, logs }
}

/**
 * Returns the first video that succeeds. Each attempt gets a new output file with the extension of
 * its format, and the error is thrown only after the last format has failed.
 */
export async function encodeVideoCard(
  render: CardRender,
  { title, ...content }: Content,
): Promise<VideoCardRenderResult> {
  const codec = await (encoderProbe ??= chooseEncoder(render))
  const candidates = render.isAndroid
    ? androidEncodeCandidates(codec)
    : videoEncodeCandidates(codec, content.audio !== '', render.platform)
  const problems: string[] = []
  for (const candidate of candidates) {
    render.throwIfCancelled()
    const finished = createCardOutputFile(title, candidate.extension)
    // Off Android, FFmpeg writes straight to the finished path.
    const output = render.isAndroid ? render.temporaryFile('video-card', 'partial.mp4') : finished
    try {
      return await encode(render, { ...content, candidate, output }, finished)
    } catch (error) {
      // Comes before the check for cancellation, so that a cancelled render leaves no half-written
      // file either.
      await removeCardFile(finished)
      // A cancelled FFmpeg run ends up here as well. Without this check it would be noted as a
      // failed format, and the hardware encoder would be given up for no reason.
      render.throwIfCancelled()
      const problem = `${candidate.label}: ${shortFfmpegError(error)}`
      console.warn('[AppFfmpegVideo] failed', problem)
      problems.push(problem)
      const isHardware = candidate.videoCodec === 'h264_mediacodec'
      // Once the hardware encoder has failed, calls start with mpeg4 until forgetEncoderProbe
      // clears this.
      if (isHardware && candidate.audioCodec === 'aac') encoderProbe = Promise.resolve('mpeg4')
    }
  }
  // The log gets the reason for each format, while the caller gets one general message.
  console.error(problems.join('\n'))
  throw new Error('视频合成失败，请稍后重试')
}
