/** Looks at a finished film as its viewers do, for tests. */
import { runFfmpeg } from '../media/ffmpeg'
import { readVideo } from '../media/film'
import { soundLength } from '../media/soundLength'

export interface FilmFacts {
  /** Seconds of picture and of sound. */
  seen: number
  heard: number
  /** Where one picture takes the place of another. */
  cuts: number[]
}

/** A film ends in the dark. */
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
