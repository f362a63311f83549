/** Shared by all drawn pictures: seeded randomness, gradients, light and soft lines. */
import { between, randomFrom, type Random } from '../random'

export const SIZE = 400

type Stop = string | readonly [colour: string, opacity: number]

/**
 * Makes one picture. The drawing methods collect gradients in `definitions` and take numbers from
 * one shared `random`, so the same seed gives the same picture only if the calls stay in the same
 * order. `finish` comes last, since it writes out the collected gradients.
 */
export class Paint {
  readonly random: Random
  private readonly definitions: string[] = []

  constructor(seed: string) {
    this.random = randomFrom(seed)
  }

  number(low: number, high: number): number {
    // One decimal is fine enough for a picture 400 units wide, and keeps the paths short.
    return Math.round(between(this.random, low, high) * 10) / 10
  }

  private define(make: (id: string) => string): string {
    // The number of definitions so far makes the id unique within the picture. `make` must not
    // define anything itself, or both would get the same id.
    const id = `p${this.definitions.length}`
    this.definitions.push(make(id))
    return `url(#${id})`
  }

  private stops(stops: readonly Stop[]): string {
    return stops
      .map((stop, index) => {
        const [colour, opacity] = typeof stop === 'string' ? [stop, 1] : stop
        // Spreads the stops evenly: three lie at 0, 0.5 and 1. At least two are needed, because
        // one alone would divide 0 by 0.
        const offset = index / (stops.length - 1)
        return `<stop offset="${offset}" stop-color="${colour}" stop-opacity="${opacity}"/>`
      })
      .join('')
  }

  /** A gradient that runs downwards, or in the given direction. */
  shade(stops: readonly Stop[], [x, y]: readonly [number, number] = [0, 1]): string {
    return this.define(
      (id) =>
        `<linearGradient id="${id}" x2="${x}" y2="${y}">${this.stops(stops)}</linearGradient>`,
    )
  }

  sky(...colours: string[]): string {
    return `<path fill="${this.shade(colours)}" d="M0 0h${SIZE}v${SIZE}H0z"/>`
  }

  /** A glow around a point, which is cheaper than a blur. */
  glow(x: number, y: number, radius: number, colour: string, strength = 0.6): string {
    // The middle stop has about a third of the strength, so the light falls off quickly and then
    // fades out softly: 0.6, 0.21, 0.
    const fill = this.define(
      (id) =>
        `<radialGradient id="${id}">${this.stops([
          [colour, strength],
          [colour, strength * 0.35],
          [colour, 0],
        ])}</radialGradient>`,
    )
    return circle(x, y, radius, fill)
  }

  /** Land, from a rolling line down to the lower edge. */
  ridge(height: number, roll: number, fill: string, waves = 3): string {
    const step = SIZE / waves
    // The land starts 10 units left of the picture and ends 10 units right of it, so its ends
    // never show. With 3 waves, the last one ends at 410.
    let path = `M-10 ${height + this.number(-roll, roll)}`
    for (let wave = 0; wave < waves; wave++) {
      const x = wave * step
      const up = height + this.number(-roll, roll)
      const next = height + this.number(-roll, roll)
      // The first control point is raised by `roll` and the second lowered by it, which bends each
      // wave into a hill and a dip.
      path += `C${x + step * 0.35} ${up - roll} ${x + step * 0.65} ${next + roll} ${x + step + 10} ${next}`
    }
    return `<path fill="${fill}" d="${path}V${SIZE}H-10z"/>`
  }

  stars(count: number, lowest: number, colour = '#fff'): string {
    let path = ''
    for (let star = 0; star < count; star++) {
      // A line without length still shows its round ends, so each star is a dot as wide as the
      // stroke. One path holds them all.
      path += `M${this.number(10, SIZE - 10)} ${this.number(10, lowest)}h0`
    }
    return this.inTheDark(
      `<path stroke="${colour}" stroke-width="2.4" stroke-linecap="round" opacity=".75" d="${path}"/>`,
    )
  }

  /** Marks things that are only seen at night, such as stars. */
  inTheDark(drawing: string): string {
    // Changes nothing here, but `stars` passes through it, so an override also affects the stars.
    return drawing
  }

  /** Adds the look of paper: a little grain, and light from the upper left. */
  finish(drawing: string, dots = 150): string {
    let grain = ''
    for (let dot = 0; dot < dots; dot++) {
      grain += `M${this.number(0, SIZE)} ${this.number(0, SIZE)}h1.3`
    }
    // This gradient must be made before the definitions are joined below, or the last path would
    // refer to one that is missing.
    const light = this.shade(
      [
        ['#fff', 0.1],
        ['#fff', 0],
        ['#000', 0.14],
      ],
      [1, 1],
    )
    return (
      `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="800" viewBox="0 0 ${SIZE} ${SIZE}">` +
      `<defs>${this.definitions.join('')}</defs>${drawing}` +
      `<path stroke="#fff" stroke-width="1.3" opacity=".16" d="${grain}"/>` +
      `<path fill="${light}" d="M0 0h${SIZE}v${SIZE}H0z"/></svg>`
    )
  }
}

/**
 * The values go into the markup as they are, and `more` is added as further attributes.
 */
export function circle(x: number, y: number, radius: number, fill: string, more = ''): string {
  return `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" ${more}/>`
}

export function shape(fill: string, path: string, more = ''): string {
  return `<path fill="${fill}" d="${path}" ${more}/>`
}

export function line(colour: string, width: number, path: string, more = ''): string {
  return `<path fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" d="${path}" ${more}/>`
}

/**
 * Turns clockwise for positive angles, in degrees, around the given point.
 */
export function turned(angle: number, x: number, y: number, drawing: string): string {
  return `<g transform="rotate(${angle} ${x} ${y})">${drawing}</g>`
}

export function mirrored(drawing: string): string {
  // Moves each x to 400 - x, so something at 100 ends up at 300 and the drawing stays within the
  // picture.
  return `<g transform="matrix(-1 0 0 1 ${SIZE} 0)">${drawing}</g>`
}
