/** The video formats to try, best first, with FFmpeg's arguments for each. */
import { toAbsolutePath } from '@/runtime/files'
import type { AppPlatform } from '@/utils/systemInfo'
import { secondsText } from './cardFiles'
import type { VideoCardProfile } from './videoCardProfiles'
import type { VideoCardVisual } from './videoCardVisuals'

export type VideoCodec = 'h264_mediacodec' | 'h264_videotoolbox' | 'libx264' | 'mpeg4'

export interface VideoEncodeCandidate {
  /** The name in the log. */
  label: string
  extension: 'mp4' | 'mov' | '3gp' | 'm4v'
  /**
   * Equals the extension except for m4v, which FFmpeg writes with its ipod muxer.
   */
  muxer: 'mp4' | 'mov' | '3gp' | 'ipod'
  videoCodec: VideoCodec
  /**
   * With 'copy' the sound stream is taken over without encoding it again; 'none' leaves the sound
   * out even if there is a sound file.
   */
  audioCodec: 'aac' | 'copy' | 'none'
  /**
   * Read only in the default branch of videoArguments, so it has an effect for mpeg4 but not for
   * the H.264 codecs.
   */
  useMp4vTag?: boolean
}

/**
 * Keeps the labels of one container apart in the log: 'mpeg4-mov' becomes 'mpeg4-mov-acopy' with
 * copied sound.
 */
const suffixes = { aac: '', copy: '-acopy', none: '-silent' }

const candidate = (
  label: string,
  videoCodec: VideoCodec,
  audioCodec: VideoEncodeCandidate['audioCodec'],
  extension: VideoEncodeCandidate['extension'] = 'mp4',
): VideoEncodeCandidate => ({
  label: label + suffixes[audioCodec],
  extension,
  muxer: extension === 'm4v' ? 'ipod' : extension,
  videoCodec,
  audioCodec,
})

/** Returns two formats at most, so that a phone that can't encode video gives up quickly. */
export const androidEncodeCandidates = (codec: VideoCodec): VideoEncodeCandidate[] =>
  [...new Set<VideoCodec>([codec, 'mpeg4'])].map((videoCodec) =>
    candidate(`${videoCodec}-mp4`, videoCodec, 'aac'),
  )

/**
 * Has no entry for mpeg4, so videoEncodeCandidates must rule that codec out before it looks up a
 * label.
 */
const h264Labels = {
  h264_mediacodec: 'h264-mediacodec-mp4',
  h264_videotoolbox: 'h264-videotoolbox-mp4',
  libx264: 'h264-mp4',
}

/**
 * Puts the H.264 codec first, then mpeg4 in four containers, then a silent MP4 as a way out if the
 * sound is the problem, and the tagged MP4 last. With H.264 and sound that makes 2 + 4 × 2 + 1 + 2
 * = 13 formats; without sound it makes 6.
 */
export function videoEncodeCandidates(
  codec: VideoCodec,
  hasAudio: boolean,
  platform: AppPlatform,
): VideoEncodeCandidate[] {
  // iOS encodes the sound to AAC first and copies it second; the other platforms do it the other
  // way round.
  const withSound = platform === 'ios' ? (['aac', 'copy'] as const) : (['copy', 'aac'] as const)
  const sounds = hasAudio ? withSound : (['none'] as const)
  const inAllSounds = (
    label: string,
    videoCodec: VideoCodec,
    extension?: VideoEncodeCandidate['extension'],
  ) => sounds.map((sound) => candidate(label, videoCodec, sound, extension))
  const tagged = inAllSounds('mpeg4-mp4-tagged', 'mpeg4')
  // Changing the objects in place affects no other format, as candidate() makes a new object on
  // each call.
  for (const one of tagged) one.useMp4vTag = true
  return [
    ...(codec === 'mpeg4' ? [] : inAllSounds(h264Labels[codec], codec)),
    ...inAllSounds('mpeg4-mp4', 'mpeg4'),
    ...inAllSounds('mpeg4-mov', 'mpeg4', 'mov'),
    ...inAllSounds('mpeg4-3gp', 'mpeg4', '3gp'),
    ...inAllSounds('mpeg4-m4v', 'mpeg4', 'm4v'),
    ...(hasAudio ? [candidate('mpeg4-mp4', 'mpeg4', 'none')] : []),
    ...tagged,
  ]
}

export interface EncodeInput {
  visual: VideoCardVisual
  /** Empty for a silent card. */
  audio: string
  output: string
  profile: VideoCardProfile
  /** In seconds. */
  clipStart: number
  /**
   * In seconds. It limits the whole output as well as each still picture.
   */
  duration: number
  candidate: VideoEncodeCandidate
}

/**
 * The order of the inputs is fixed: the picture is 0, the sound is 1 if there is any, and the text
 * images follow. The -map arguments and the filter labels rely on these numbers, so an input added
 * in between must shift them too.
 */
export function buildFfmpegArgs({
  visual,
  audio,
  output,
  profile,
  clipStart,
  duration,
  candidate: form,
}: EncodeInput): string[] {
  const { audioCodec, muxer } = form
  const length = secondsText(duration)
  const rate = String(Math.round(profile.fps))
  // Both conditions are needed: a silent format ignores an existing sound file, and an empty path
  // must not become an input.
  const hasSound = audioCodec !== 'none' && audio !== ''
  // An image is a single frame, so -loop 1 repeats it. The -t in front of -i ends this input,
  // which would otherwise go on forever.
  const still = (path: string) => [
    ...['-loop', '1', '-framerate', rate, '-t', length],
    ...['-i', toAbsolutePath(path)],
  ]
  const overlays = visual.kind === 'overlay' ? visual.overlays : []
  // -ss stands before the sound's -i and so seeks in the sound only; the pictures already start at
  // the beginning of the clip. -progress pipe:1 writes the progress to standard output.
  return [
    ...['-y', '-nostdin', '-hide_banner', '-nostats', '-progress', 'pipe:1'],
    ...pictureInput(visual, still),
    ...(hasSound && clipStart > 0.001 ? ['-ss', secondsText(clipStart)] : []),
    ...(hasSound ? ['-i', toAbsolutePath(audio)] : []),
    ...overlays.flatMap(({ path }) => still(path)),
    ...['-t', length],
    ...filters(visual, rate, hasSound ? 2 : 1),
    ...['-r', rate],
    ...['-map', visual.kind === 'overlay' ? '[vout]' : '0:v:0'],
    ...(hasSound ? ['-map', '1:a:0'] : ['-an']),
    ...videoArguments(form, profile),
    ...['-pix_fmt', 'yuv420p'],
    ...(hasSound ? audioArguments(audioCodec, profile) : []),
    ...['-f', muxer, toAbsolutePath(output)],
  ]
}

/**
 * Adds exactly one input for each kind of visual, which keeps the picture at index 0.
 */
function pictureInput(visual: VideoCardVisual, still: (path: string) => string[]): string[] {
  if (visual.kind === 'concat') {
    // Without -safe 0 the concat demuxer refuses a list that names absolute paths.
    return ['-f', 'concat', '-safe', '0', '-i', toAbsolutePath(visual.list)]
  }
  if (visual.kind !== 'sequence') return still(visual.poster)
  const { frameRate, pattern } = visual
  return ['-framerate', String(frameRate), '-start_number', '1', '-i', toAbsolutePath(pattern)]
}

/** `firstText` is the index of the first input that is a text image. */
function filters(visual: VideoCardVisual, rate: string, firstText: number): string[] {
  // The pictures of a list last for different times, so the fps filter repeats frames to get a
  // constant rate.
  if (visual.kind === 'concat') return ['-vf', `fps=${rate},format=yuv420p`]
  if (visual.kind !== 'overlay') return ['-vf', 'format=yuv420p']
  const layers = visual.overlays.flatMap(({ x, y, start, end }, index) => {
    // A bare comma would end the filter within the graph, so the commas of between() are escaped.
    const time = String.raw`between(t\,${secondsText(start)}\,${secondsText(end)})`
    // Each overlay takes the result of the one before: v0 and ov0 give v1, then v1 and ov1 give
    // v2. With firstText 2, the second overlay reads input 3.
    return [
      `[${firstText + index}:v]format=rgba[ov${index}]`,
      `[v${index}][ov${index}]overlay=x=${x}:y=${y}:enable=${time}[v${index + 1}]`,
    ]
  })
  // The label after the last overlay is the number of overlays. With none, v0 goes straight to
  // vout.
  const last = `[v${visual.overlays.length}]format=yuv420p[vout]`
  return ['-filter_complex', ['[0:v]format=rgba[v0]', ...layers, last].join(';')]
}

function videoArguments(
  { videoCodec, useMp4vTag }: VideoEncodeCandidate,
  { fps, videoBitrateKbps }: VideoCardProfile,
): string[] {
  const codec = ['-c:v', videoCodec]
  const bitrate = ['-b:v', `${videoBitrateKbps}k`]
  // One key frame every two seconds, such as 48 at 24 fps, and never less than 1.
  const keyFrames = ['-g', String(Math.max(1, Math.round(2 * fps)))]
  const baseline = ['-profile:v', 'baseline']
  switch (videoCodec) {
    case 'h264_mediacodec':
      return [...codec, ...bitrate, ...keyFrames]
    case 'h264_videotoolbox':
      return [...codec, ...baseline, ...bitrate, ...keyFrames]
    case 'libx264': {
      const speed = ['-preset', 'veryfast', '-tune', 'stillimage']
      return [...codec, ...speed, ...baseline, '-level', '4.1', ...bitrate]
    }
    default:
      // mpeg4 is encoded at a fixed quality, so the profile's bitrate isn't used here.
      return [...codec, '-q:v', '4', ...(useMp4vTag ? ['-tag:v', 'mp4v'] : [])]
  }
}

/**
 * Copied sound can't be given a bitrate, sample rate or channel count, as it isn't encoded. 'none'
 * doesn't get here, because buildFfmpegArgs calls this only if there is sound.
 */
const audioArguments = (
  codec: VideoEncodeCandidate['audioCodec'],
  { audioBitrateKbps }: VideoCardProfile,
): string[] =>
  codec === 'copy'
    ? ['-c:a', 'copy']
    : [
        ...['-c:a', 'aac', '-strict', '-2', '-b:a', `${audioBitrateKbps}k`],
        ...['-ar', '44100', '-ac', '2'],
      ]
