/** Films for songs: draws shots, sets them in motion, encodes them one by one, and joins them with their sound. */
import type { FilmRatio, FilmShot } from '../../director/film'
import type { Song } from '../../world/types'
import { runFfmpeg } from '../ffmpeg'
import { recordingOf } from '../recording'
import { airOf } from './air'
import { framesIn, pictureGround, shoot } from './motion'
import {
  type Actor,
  type Design,
  drawActor,
  drawSet,
  frameSize,
  type Framing,
  type Size,
} from './picture'
import { lay, pngFile } from './pixels'

export { readVideo, repaint, type VideoFacts } from './reference'

const framingOf: Record<FilmShot['move'], Framing> = {
  left: 'half',
  right: 'half',
  closer: 'close',
  away: 'whole',
}

/** Moves the view by whole pixels from frame to frame, because fractions would make it tremble. */
function pan(frame: Size, frames: number, isToTheLeft: boolean) {
  const step = frame.width < 480 || frames > 150 ? 1 : 2
  const way = step * frames
  const x = isToTheLeft ? `${way}-n*${step}` : `n*${step}`
  return { way, view: `crop=${frame.width}:${frame.height}:${x}:0` }
}

function zoom(frames: number, isCloser: boolean) {
  const scale = isCloser ? `(1+0.16*on/${frames})` : `(1.16-0.16*on/${frames})`
  const [near, far] = [`(1-1/${scale})/2`, `(1+1/${scale})/2`]
  const corners = [near, near, far, near, near, far, far, far]
  const places = corners.map((part, index) => `${index % 2 ? 'H' : 'W'}*${part}`)
  return { way: 0, view: `perspective=${places.join(':')}:eval=frame` }
}

/** Lets people walk while the view moves sideways, and blink now and then. */
function moving({ pixels, lids, left, top }: Actor, move: FilmShot['move'], frames: number) {
  const isWalking = move === 'left' || move === 'right'
  const pace = (move === 'left' ? 1 : -1) * (pixels.width / 250)
  const x = isWalking ? `${left}+clip(n-${frames / 2},-60,60)*${pace}` : `${left}`
  const y = isWalking ? `${top}-abs(sin(n/5))*${pixels.width / 50}` : `${top}`
  return [
    { pixels, x, y },
    { pixels: lids, x, y, when: 'lt(mod(n+50,76),4)' },
  ]
}

/** Encodes a shot so that `joinShots` can use it without encoding again. */
export async function encodeShot(
  shot: FilmShot,
  { ratio, isSmall = false }: { ratio: FilmRatio; isSmall?: boolean },
): Promise<Uint8Array> {
  const { move, scene, light, person } = shot
  const frame = frameSize(ratio, isSmall)
  const frames = framesIn(shot)
  const { way, view } =
    move === 'left' || move === 'right'
      ? pan(frame, frames, move === 'left')
      : zoom(frames, move === 'closer')
  const set = await drawSet(shot, ratio, { width: frame.width + way, height: frame.height })
  const layers = await airOf(scene, frame)
  if (person) {
    const actor = await drawActor(person, { light, framing: framingOf[move], frame })
    layers.unshift(...moving(actor, move, frames))
  }
  return shoot(pictureGround(set, view), layers, frames)
}

/** A design's picture, as a PNG. */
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

/** Joins shots with their sound: a part of a song's recording, or the reference video's own. Times are in seconds. */
export async function joinShots(shots: Uint8Array[], sound: Sound): Promise<Uint8Array> {
  const { start, end } = sound
  const seconds = end - start
  const isSong = 'song' in sound
  const heard = isSong
    ? await recordingOf(sound.song.arrangement).part(start * 1000, end * 1000)
    : sound.video
  const files = Object.fromEntries(shots.map((shot, index) => [`${index}.mp4`, shot]))
  const list = Object.keys(files).map((name) => `file ${name}\n`)
  const fades = `afade=d=0.02,afade=out:st=${Math.max(0, seconds - 0.3)}:d=0.3`
  return runFfmpeg({
    args: [
      ...['-f', 'concat', '-i', 'shots.txt'],
      ...['-ss', String(isSong ? 0 : start), '-t', String(seconds), '-i', 'sound'],
      ...['-map', '0:v', '-c:v', 'copy', '-map', '1:a?', '-c:a', 'aac', '-b:a', '128k'],
      ...['-af', fades, '-movflags', '+faststart', 'film.mp4'],
    ],
    inputs: { ...files, 'shots.txt': new TextEncoder().encode(list.join('')), sound: heard },
    output: 'film.mp4',
  })
}
