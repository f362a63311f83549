/** Users' own videos: analyses them, and paints over them. */
import type { FilmRatio } from '../../director/film'
import { runFfmpeg } from '../ffmpeg'
import type { Look } from '../portraits'
import { framesIn, type Layer, shoot, videoGround } from './motion'
import { drawActor, frameSize } from './picture'
import { drawPrint } from './print'

export interface VideoFacts {
  /** In seconds. */
  duration: number
  width: number
  height: number
  /** Times of the cuts, in seconds. */
  cuts: number[]
  /** The main colours, strongest first, as "#rrggbb". */
  colours: string[]
}

const TILE = 8

/** Finds frequent or bright colours that differ from each other. */
function mainColours(samples: Uint8Array): string[] {
  const weights = new Map<number, number>()
  for (let at = 0; at < samples.length; at += 3) {
    const [red, green, blue] = samples.subarray(at, at + 3)
    const colour = ((red! >> 5) << 10) | ((green! >> 5) << 5) | (blue! >> 5)
    const strength = Math.max(red!, green!, blue!) - Math.min(red!, green!, blue!)
    weights.set(colour, (weights.get(colour) ?? 0) + 40 + strength)
  }
  const parts = (colour: number) => [colour >> 10, (colour >> 5) & 7, colour & 7]
  const chosen: number[][] = []
  for (const [colour] of [...weights].toSorted((one, other) => other[1] - one[1])) {
    const own = parts(colour)
    const isNew = chosen.every(
      (other) => own.reduce((sum, part, index) => sum + Math.abs(part - other[index]!), 0) > 2,
    )
    if (isNew && chosen.push(own) === 5) break
  }
  return chosen.map(
    (own) => `#${own.map((part) => (part * 32 + 16).toString(16).padStart(2, '0')).join('')}`,
  )
}

/** The difference between a frame and the one before, 0 to 1. */
interface Change {
  at: number
  score: number
}

/** A cut is a big change, or a smaller one while the frames around it are calm. */
function cutsAmong(changes: readonly Change[]): number[] {
  const isCut = ({ score }: Change, index: number) => {
    if (score > 0.25) return true
    const around = [
      ...changes.slice(Math.max(0, index - 3), index),
      ...changes.slice(index + 1, index + 4),
    ]
    return score > 0.12 && around.every((other) => other.score < score / 4)
  }
  return changes.filter(isCut).map(({ at }) => at)
}

function durationIn(log: string): number {
  const [, hours, minutes, seconds] = /Duration: (\d+):(\d+):([\d.]+)/.exec(log) ?? []
  return Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds)
}

async function told(video: Uint8Array, args: string[]): Promise<string> {
  const log = await runFfmpeg({
    args: ['-skip_loop_filter', 'all', '-i', 'video', '-an', ...args, '-f', 'null', '-'],
    inputs: { video },
    output: 'log.txt',
  })
  return new TextDecoder().decode(log)
}

export async function readVideo(video: Uint8Array): Promise<VideoFacts> {
  // Compares small frames, decoded without FFmpeg's loop filter. That is faster, and cuts can still be seen.
  const measured = 'scale=160:-2:flags=neighbor,select=gte(scene\\,0),metadata=print'
  const log = await told(video, ['-vf', measured])
  const changes = [...log.matchAll(/pts_time:([\d.]+)\s+.*scene_score=([\d.]+)/g)].map(
    ([, at, score]) => ({ at: Number(at), score: Number(score) }),
  )
  // Browser recordings don't state their length.
  const duration = durationIn(log) || changes.at(-1)?.at
  const [, across, down] = /Video: .*?, (\d+)x(\d+)/.exec(log) ?? []
  if (!duration || !across) throw new Error('No pictures in this video')
  const size = [Number(across), Number(down)]
  const [width, height] = /rotation of -?90/.test(log) ? size.toReversed() : size
  const samples = await runFfmpeg({
    args: [
      ...['-skip_frame', 'nokey', '-i', 'video', '-frames:v', '60', '-vf', `scale=${TILE}:${TILE}`],
      ...['-f', 'rawvideo', '-pix_fmt', 'rgb24', 'samples'],
    ],
    inputs: { video },
    output: 'samples',
  })
  return {
    duration,
    width: width!,
    height: height!,
    cuts: cutsAmong(changes),
    colours: mainColours(samples),
  }
}

/** Paints over the frames of a video in flat colours, with the person in front. Keeps its cuts. */
export async function repaint(
  video: Uint8Array,
  options: {
    person?: Look
    print?: Uint8Array
    start: number
    end: number
    ratio: FilmRatio
    isSmall?: boolean
  },
): Promise<Uint8Array> {
  const { person, print, start, ratio, isSmall } = options
  const frame = frameSize(ratio, isSmall)
  const { width, height } = frame
  const whole = `${width}:${height}`
  const view = [
    `scale=${whole}:force_original_aspect_ratio=increase,crop=${whole}`,
    `scale=${Math.round(width / 6)}:${Math.round(height / 6)}:flags=area,median=1`,
    `scale=${whole}:flags=bicubic,format=yuv444p`,
    'lutyuv=y=floor(val/30)*30+15:u=floor(val/12)*12+6:v=floor(val/12)*12+6',
    'eq=saturation=1.3,format=yuv420p',
  ]
  const layers: Layer[] = []
  if (print) {
    const hung = await drawPrint(print, { width: width * 0.62, height: height * 0.42 })
    layers.push({ pixels: hung, x: (width - hung.width) >> 1, y: 0 })
  }
  if (person) {
    const actor = await drawActor(person, { light: 'day', framing: 'half', frame })
    layers.push({ pixels: actor.pixels, x: actor.left, y: actor.top })
  }
  const isShort = options.end > durationIn(await told(video, ['-t', '0'])) + 0.2
  const ground = videoGround(video, { start, isShort, view: view.join(',') })
  return shoot(ground, layers, framesIn(options))
}
