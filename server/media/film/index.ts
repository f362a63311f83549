/** Films to songs: shots are drawn, set in motion and encoded one by one, then joined with their sound. */
import type { FilmRatio, FilmShot } from '../../director/film'
import type { Song } from '../../world/types'
import { runFfmpeg } from '../ffmpeg'
import { recordingOf } from '../recording'
import { encoded, framesIn, pixelsInput, still } from './motion'
import { drawActor, drawSet, type Design, frameSize, type Framing } from './picture'
import { lay, pngFile, unmultiplied } from './pixels'

export { readVideo, repaint, type VideoFacts } from './reference'

const framingOf: Record<FilmShot['move'], Framing> = {
  left: 'half',
  right: 'half',
  closer: 'close',
  away: 'whole',
}

const isAcross = (move: FilmShot['move']) => move === 'left' || move === 'right'

/** One shot, encoded so that `joinShots` needs no second encoding. */
export async function encodeShot(
  shot: FilmShot,
  { ratio, isSmall = false }: { ratio: FilmRatio; isSmall?: boolean },
): Promise<Uint8Array> {
  const { move, light, person } = shot
  const frame = frameSize(ratio, isSmall)
  const frames = framesIn(shot)
  // Whole pixels from frame to frame: anything between them would tremble.
  const step = isSmall || frames > 100 ? 1 : 2
  const way = isAcross(move) ? step * frames : 0
  const set = await drawSet(shot, ratio, { width: frame.width + way, height: frame.height })
  const x = move === 'left' ? `${way}-n*${step}` : `n*${step}`
  const zoom = move === 'closer' ? `(1+0.16*on/${frames})` : `(1.16-0.16*on/${frames})`
  const [near, far] = [`(1-1/${zoom})/2`, `(1+1/${zoom})/2`]
  const view = isAcross(move)
    ? `crop=${frame.width}:${frame.height}:${x}:0:exact=1`
    : `perspective=W*${near}:H*${near}:W*${far}:H*${near}:W*${near}:H*${far}:W*${far}:H*${far}:eval=frame`
  const inputs: Record<string, Uint8Array> = { set: set.data }
  const args = pixelsInput(set, 'set')
  let graph = `[0]${still},format=yuv444p,${view}`
  if (person) {
    const actor = await drawActor(person, { light, framing: framingOf[move], frame })
    inputs.actor = unmultiplied(actor.pixels).data
    args.push(...pixelsInput(actor.pixels, 'actor'))
    const drift = `(n-${frames / 2})*${frame.width / 1000}`
    const steps = `abs(sin(n/5))*${frame.height / 170}`
    const place = {
      left: `${actor.left}+${drift}:${actor.top}-${steps}`,
      right: `${actor.left}-${drift}:${actor.top}-${steps}`,
      closer: `${actor.left}:${actor.top}`,
      away: `${actor.left}:${actor.top}`,
    }
    graph += `[set];[1]${still}[actor];[set][actor]overlay=${place[move]}:format=yuv444`
  }
  return runFfmpeg({
    args: [...args, ...encoded(graph, frames, 'shot.mp4')],
    inputs,
    output: 'shot.mp4',
  })
}

/** What a design looks like: a PNG. */
export async function pictureOf(shot: Design, ratio: FilmRatio): Promise<Uint8Array> {
  const frame = frameSize(ratio)
  const picture = await drawSet(shot, ratio, frame)
  if (shot.person) {
    const { light } = shot
    const { pixels, left, top } = await drawActor(shot.person, { light, framing: 'half', frame })
    lay(pixels, picture, left, top)
  }
  return pngFile(picture)
}

type Sound = { start: number; end: number } & (
  | { song: Pick<Song, 'arrangement'> }
  | { video: Uint8Array }
)

/** The film with its sound: a part of a song's recording, or the reference's own. In seconds. */
export async function joinShots(shots: Uint8Array[], sound: Sound): Promise<Uint8Array> {
  const { start, end } = sound
  const names = shots.map((_, index) => `${index}.mp4`)
  const fromSong = 'song' in sound
  return runFfmpeg({
    args: [
      ...['-f', 'concat', '-i', 'shots.txt'],
      ...(fromSong ? [] : ['-ss', String(start)]),
      ...['-t', String(end - start), '-i', 'sound', '-map', '0:v', '-map', '1:a?'],
      ...['-c:v', 'copy', '-c:a', 'aac', '-b:a', '128k', '-af', 'afade=d=0.02'],
      ...['-movflags', '+faststart', 'film.mp4'],
    ],
    inputs: {
      'shots.txt': new TextEncoder().encode(names.map((name) => `file ${name}\n`).join('')),
      sound: fromSong
        ? await recordingOf(sound.song.arrangement).part(start * 1000, end * 1000)
        : sound.video,
      ...Object.fromEntries(shots.map((shot, index) => [names[index]!, shot])),
    },
    output: 'film.mp4',
  })
}
