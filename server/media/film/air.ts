/** Snow, rain, leaves and sparks that move in front of some motifs. */
import { between, type Random, randomFrom } from '../../random'
import { circle, line, shape, turned } from '../paint'
import { pixelsOf } from '../png'
import type { SceneName } from '../scenes'
import type { Layer } from './motion'

interface Air {
  count: number
  /** In picture heights per second. Sparks rise, so their speed is negative. */
  speed: number
  draw(x: number, y: number, random: Random): string
}

const embers: Air = {
  count: 22,
  speed: -0.09,
  draw: (x, y, random) => {
    const size = between(random, 0.5, 1.3)
    return circle(x, y, size * 2.6, '#ffb347', 'opacity=".22"') + circle(x, y, size, '#ffe2a8')
  },
}

const airs: Partial<Record<SceneName, Air>> = {
  snow: {
    count: 60,
    speed: 0.14,
    draw: (x, y, random) => circle(x, y, between(random, 0.5, 1.7), '#fff', 'opacity=".85"'),
  },
  umbrella: {
    count: 70,
    speed: 1.1,
    draw: (x, y, random) =>
      line('#e6f4f2', 0.45, `M${x} ${y}v${between(random, 5, 12)}`, 'opacity=".55"'),
  },
  leaf: {
    count: 9,
    speed: 0.16,
    draw: (x, y, random) =>
      turned(
        between(random, 0, 360),
        x,
        y,
        shape(random() < 0.5 ? '#cf6a2c' : '#e0a03c', `M${x - 5} ${y}q5-5 10 0q-5 5-10 0z`),
      ),
  },
  candle: embers,
  lanterns: embers,
  tent: embers,
}

/** The frame's shorter side, in the units of these drawings. */
const SHORT = 100

/** Draws the same frame twice, one above the other, so that the movement can repeat without a jump. */
export async function airOf(
  scene: SceneName,
  frame: { width: number; height: number },
): Promise<Layer[]> {
  const air = airs[scene]
  if (!air) return []
  const random = randomFrom(scene)
  const unit = Math.min(frame.width, frame.height) / SHORT
  const [wide, high] = [frame.width / unit, frame.height / unit]
  const drawing = Array.from({ length: air.count }, () =>
    air.draw(between(random, 2, wide - 2), between(random, 2, high - 6), random),
  ).join('')
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${wide} ${2 * high}">${drawing}<g transform="translate(0 ${high})">${drawing}</g></svg>`
  const step = `n*${(Math.abs(air.speed) * frame.height) / 24}`
  const way = `mod(${step},${frame.height})`
  return [
    {
      pixels: await pixelsOf(svg, frame.width),
      x: 0,
      y: air.speed > 0 ? `${way}-${frame.height}` : `-${way}`,
    },
  ]
}
