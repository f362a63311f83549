/** Sets pictures in motion: layers move over a background (`Ground`), and the result is one encoded shot. */
import { runFfmpeg } from '../ffmpeg'
import type { Pixels } from '../png'
import { unmultiplied } from './pixels'

const FRAMES_A_SECOND = 24

/** The number of frames in a shot. Rounds its start and end rather than its length, so that shots join without gaps. */
export const framesIn = ({ start, end }: { start: number; end: number }): number =>
  Math.round(end * FRAMES_A_SECOND) - Math.round(start * FRAMES_A_SECOND)

/** A picture in front of the background. Places and times are FFmpeg expressions of the frame's number `n`. */
export interface Layer {
  pixels: Pixels
  x: number | string
  y: number | string
  /** The time at which the picture is visible; default: always. */
  when?: string
}

export interface Ground {
  /** FFmpeg arguments that read the background from a file called "ground". */
  input: string[]
  file: Uint8Array
  /** FFmpeg filters that turn the background into frames of the film's size. */
  view: string
}

const pixelsInput = ({ width, height }: Pixels, name: string): string[] => [
  ...['-f', 'rawvideo', '-pix_fmt', 'rgba', '-framerate', String(FRAMES_A_SECOND)],
  ...['-video_size', `${width}x${height}`, '-i', name],
]

/** Repeats a picture. Its colours are converted once, and not for every frame. */
const still = (format: 'yuv420p' | 'yuva420p') =>
  `scale=out_color_matrix=bt709:out_range=tv,format=${format},loop=-1:1,setpts=N/${FRAMES_A_SECOND}/TB`

export const pictureGround = (picture: Pixels, view: string): Ground => ({
  input: pixelsInput(picture, 'ground'),
  file: picture.data,
  view: `${still('yuv420p')},${view}`,
})

/** Repeats a video that is too short. If only a frame or two are missing, the last frame stays. */
export const videoGround = (
  video: Uint8Array,
  { start, isShort, view }: { start: number; isShort: boolean; view: string },
): Ground => ({
  input: [...(isShort ? ['-stream_loop', '-1'] : []), '-ss', String(start), '-i', 'ground'],
  file: video,
  view: `fps=${FRAMES_A_SECOND},${isShort ? '' : 'tpad=stop=-1:stop_mode=clone,'}${view}`,
})

/** Encoder options. All shots use the same ones, since only equally encoded shots can be joined. */
const encoding = [
  ...['-an', '-c:v', 'libx264', '-preset', 'ultrafast', '-tune', 'animation', '-crf', '27'],
  ...['-colorspace', 'bt709', '-color_primaries', 'bt709', '-color_trc', 'bt709'],
  ...['-video_track_timescale', '12288'],
]

export function shoot(ground: Ground, layers: Layer[], frames: number): Promise<Uint8Array> {
  const inputs: Record<string, Uint8Array> = { ground: ground.file }
  const args = [...ground.input]
  let graph = `[0:v]${ground.view}`
  for (const [index, { pixels, x, y, when = '1' }] of layers.entries()) {
    const name = `layer${index + 1}`
    inputs[name] = unmultiplied(pixels).data
    args.push(...pixelsInput(pixels, name))
    graph += `[below${index}];[${index + 1}]${still('yuva420p')}[${name}];`
    graph += `[below${index}][${name}]overlay=x='${x}':y='${y}':enable='${when}'`
  }
  return runFfmpeg({
    args: [
      ...[...args, '-filter_complex', `${graph},format=yuv420p`],
      ...['-frames:v', String(frames), ...encoding, 'shot.mp4'],
    ],
    inputs,
    output: 'shot.mp4',
  })
}
