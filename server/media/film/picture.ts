/** Draws a shot: the set, which is larger than the film's frame, and the person in front. */
import type { FilmRatio, FilmShot, Light } from '../../director/film'
import { keptLately } from '../keptLately'
import { SIZE } from '../paint'
import type { Look } from '../portraits'
import { type Pixels, pixelsOf } from '../png'
import { drawLids, drawPerson, FIGURE } from './figure'
import { lookIn, drawIn } from './light'
import { extended, lay } from './pixels'
import { drawPrint } from './print'

export type Design = Omit<FilmShot, 'start' | 'end' | 'move'>

export interface Size {
  width: number
  height: number
}

const sizes: Record<FilmRatio, Size> = {
  '9:16': { width: 480, height: 854 },
  '16:9': { width: 854, height: 480 },
  '1:1': { width: 640, height: 640 },
}

export function frameSize(ratio: FilmRatio, isSmall = false): Size {
  const { width, height } = sizes[ratio]
  const even = (length: number) => 2 * Math.round(length / 4)
  return isSmall ? { width: even(width), height: even(height) } : { width, height }
}

/**
 * The largest width that a frame shows, in the motif's units. A motif is `SIZE` wide; beyond its edges the picture is
 * mirrored.
 */
const reach: Record<FilmRatio, number> = { '9:16': SIZE, '16:9': 500, '1:1': 440 }

const motifs = keptLately<Promise<Pixels>>(12)

/** Draws the set, wide enough for the movement of the view. */
export async function drawSet(
  { scene, light, person, print }: Design,
  ratio: FilmRatio,
  { width, height }: Size,
): Promise<Pixels> {
  const large = Math.max((width * SIZE) / reach[ratio], height * 0.72)
  const left = Math.round((width - large) / 2)
  const side = width - 2 * left
  const motif = await motifs(`${scene} ${light} ${side}`, () =>
    pixelsOf(drawIn(light, scene), side),
  )
  const top = Math.round((height - side) * (height > side ? 0.25 : 0.45))
  const set = extended(motif, { left, top, width, height })
  if (print) {
    const room = {
      width: Math.min(width, height) * 0.62,
      height: height * (!person ? 0.72 : ratio === '9:16' ? 0.45 : 0.62),
    }
    const hung = await drawPrint(print, room)
    const beside = person && ratio !== '9:16' ? height * 0.27 : 0
    lay(hung, set, Math.round((width - hung.width) / 2 - beside), 0)
  }
  return set
}

/** Height of the whole person, and distance from the frame's upper edge to the head, both in frame heights. */
const framings = {
  tall: { whole: [0.5, 0.44], half: [0.98, 0.42], close: [1.5, 0.44] },
  wide: { whole: [0.7, 0.26], half: [1.3, 0.26], close: [1.9, 0.24] },
} as const

export type Framing = keyof (typeof framings)['tall']

export interface Actor {
  pixels: Pixels
  /** A picture of the same size with nothing but the closed eyes, for blinking. */
  lids: Pixels
  left: number
  top: number
}

export async function drawActor(
  look: Look,
  { light, framing, frame }: { light: Light; framing: Framing; frame: Size },
): Promise<Actor> {
  const shape = frame.height > frame.width ? 'tall' : 'wide'
  const [tall, from] = framings[shape][framing]
  const unit = (tall * frame.height) / FIGURE.height
  const top = Math.round(from * frame.height)
  // Drawn a little beyond the frame's edge, because walking people move up and down.
  const high = Math.min(FIGURE.height, (frame.height * 1.03 - top) / unit)
  const box = `${FIGURE.left} ${FIGURE.top} ${FIGURE.width} ${high}`
  const lit = lookIn(look, light)
  const draw = (figure: string) =>
    pixelsOf(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}">${figure}</svg>`,
      Math.round(FIGURE.width * unit),
    )
  const pixels = await draw(drawPerson(lit))
  const lids = await draw(drawLids(lit))
  // Puts the person beside the motif if the frame is wide enough.
  const beside = shape === 'tall' ? 0 : frame.height * 0.27
  return { pixels, lids, left: Math.round((frame.width - pixels.width) / 2 + beside), top }
}
