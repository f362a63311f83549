/** Short videos of songs: the colours of the cover drift while the song plays. Made when first requested. */
import type { Song } from '../world/types'
import { frameOf, runFfmpeg } from './ffmpeg'
import { CHANNELS } from './music/mix'
import { SAMPLE_RATE } from './music/tones'
import { recordingOf } from './recording'

/**
 * Sets the length of the picture and of the sound together: `SOUND_BYTES` and FFmpeg's arguments
 * are both derived from it.
 */
export const CLIP_SECONDS = 12
/** Size of a clip's sound, including the WAV header. */
const SOUND_BYTES = 44 + CLIP_SECONDS * SAMPLE_RATE * CHANNELS * 2

/**
 * Holds promises rather than finished files, so that requests arriving during the work share one
 * job.
 */
const clips = new Map<string, Promise<Uint8Array>>()
const stills = new Map<string, Promise<Uint8Array>>()

export const clipUrl = ({ id }: Song): string => `https://media.qova.example/clips/${id}.mp4`

async function makeClip({ arrangement, coverColor }: Song): Promise<Uint8Array> {
  const recording = recordingOf(arrangement)
  // A recording shorter than the clip is read just to its end.
  const end = Math.min(recording.length, SOUND_BYTES)
  const sound = new Uint8Array(await new Response(recording.read({ start: 0, end })).arrayBuffer())
  // Turns "#d9694a" into "0xd9694a", a form that FFmpeg's filters read as a colour.
  const colour = coverColor.replace('#', '0x')
  const picture = `gradients=s=360x640:r=12:d=${CLIP_SECONDS}:speed=0.03:n=3:c0=${colour}:c1=0x101014:c2=0xe8e2d6:seed=7`
  return runFfmpeg({
    args: [
      ...['-f', 'lavfi', '-i', picture, '-i', 'sound.wav', '-t', String(CLIP_SECONDS)],
      ...['-c:v', 'libx264', '-preset', 'ultrafast', '-crf', '32', '-pix_fmt', 'yuv420p'],
      ...['-c:a', 'aac', '-b:a', '96k', '-movflags', '+faststart', 'clip.mp4'],
    ],
    inputs: { 'sound.wav': sound },
    output: 'clip.mp4',
  })
}

/**
 * Songs with the same seed and cover colour share a clip; a new cover colour leads to a new one.
 */
const nameOf = ({ arrangement, coverColor }: Song) => `${arrangement.seed} ${coverColor}`

function makeOnce(
  made: typeof clips,
  name: string,
  make: () => Promise<Uint8Array>,
): Promise<Uint8Array> {
  const known = made.get(name) ?? make()
  made.set(name, known)
  // Forgets a failed attempt, so that the next request tries again. The caller still sees the
  // error, because `known` itself is returned.
  known.catch(() => made.delete(name))
  return known
}

export const clipOf = (song: Song): Promise<Uint8Array> =>
  makeOnce(clips, nameOf(song), () => makeClip(song))

/** A still picture of the song's clip, as a JPEG. */
export const stillOf = (song: Song): Promise<Uint8Array> =>
  makeOnce(stills, nameOf(song), async () => frameOf(await clipOf(song), 1))
