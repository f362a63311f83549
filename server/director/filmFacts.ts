/** Examines finished films for tests. */
import { runFfmpeg } from '../media/ffmpeg'
import { readVideo } from '../media/film'
import { soundLength } from '../media/soundLength'

export interface FilmFacts {
  /** Length of the picture and of the sound, in seconds. */
  seen: number
  heard: number
  /** Times of the cuts. */
  cuts: number[]
}

/** The fade at the end of a film, which could be taken for a cut. */
const FADE_SECONDS = 0.5

export async function factsOfFilm(film: Uint8Array): Promise<FilmFacts> {
  const log = await runFfmpeg({
    args: ['-i', 'film', '-vf', "select='gt(scene,0.05)',showinfo", '-f', 'null', '-'],
    inputs: { film },
    output: 'log.txt',
  })
  const { duration } = await readVideo(film)
  const changes = [...new TextDecoder().decode(log).matchAll(/pts_time:([\d.]+)/g)]
  return {
    seen: duration,
    heard: await soundLength(film),
    cuts: changes.map(([, at]) => Number(at)).filter((at) => at < duration - FADE_SECONDS),
  }
}

const NEAR = 60

/** The part of a picture, 0 to 1, that has about this colour. For films, the frame with the largest part counts. */
export async function shareOfColour(seen: Uint8Array, colour: number[]): Promise<number> {
  const [width, height] = [60, 100]
  const pixels = await runFfmpeg({
    args: [
      ...['-i', 'seen', '-vf', `fps=2:round=up,scale=${width}:${height}`],
      ...['-f', 'rawvideo', '-pix_fmt', 'rgb24', 'pixels'],
    ],
    inputs: { seen },
    output: 'pixels',
  })
  const size = width * height * 3
  const frames = Array.from({ length: pixels.length / size }, (_, frame) => {
    let found = 0
    for (let at = frame * size; at < (frame + 1) * size; at += 3) {
      if (colour.every((value, part) => Math.abs(pixels[at + part]! - value) < NEAR)) found++
    }
    return found / (width * height)
  })
  return Math.max(...frames)
}
