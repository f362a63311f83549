/** How pictures become a film: the arguments that all its shots share. */
import type { Pixels } from '../png'

const FRAMES_A_SECOND = 24

/** Between two seconds of the film, so that its shots fit together without a gap. */
export const framesIn = ({ start, end }: { start: number; end: number }): number =>
  Math.round(end * FRAMES_A_SECOND) - Math.round(start * FRAMES_A_SECOND)

/** From pixels to the colours of videos, before a picture is repeated: once instead of for every frame. */
const inVideoColours = 'scale=out_color_matrix=bt709:out_range=tv'

/** Keeps a picture standing. */
export const still = `${inVideoColours},format=yuva444p,loop=-1:1,setpts=N/${FRAMES_A_SECOND}/TB`

export const steady = `fps=${FRAMES_A_SECOND}`

/** The arguments for a picture that is given as pixels. */
export const pixelsInput = ({ width, height }: Pixels, name: string): string[] => [
  ...['-f', 'rawvideo', '-pix_fmt', 'rgba', '-framerate', String(FRAMES_A_SECOND)],
  ...['-video_size', `${width}x${height}`, '-i', name],
]

/** All shots are encoded alike, or they couldn't be joined as they are. */
export const encoded = (graph: string, frames: number, output: string): string[] => [
  ...['-filter_complex', `${graph},format=yuv420p`],
  ...['-frames:v', String(frames), '-an', '-c:v', 'libx264', '-preset', 'ultrafast'],
  ...['-tune', 'animation', '-crf', '27', '-colorspace', 'bt709', '-color_primaries', 'bt709'],
  ...['-color_trc', 'bt709', '-video_track_timescale', '12288', output],
]
