/** Shows a motif by day, at dusk and at night. */
import type { Light } from '../../director/film'
import { Paint } from '../paint'
import type { Look } from '../portraits'
import { type SceneName, scenes } from '../scenes'

type Rgb = readonly [red: number, green: number, blue: number]

const rgbOf = (colour: string): Rgb => {
  const digits = colour.length === 4 ? colour.replace(/[^#]/g, '$&$&') : colour
  const at = (place: number) => Number.parseInt(digits.slice(place, place + 2), 16)
  return [at(1), at(3), at(5)]
}
const hexOf = (rgb: Rgb) =>
  `#${rgb
    .map((part) =>
      Math.round(Math.min(255, Math.max(0, part)))
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
const mixed = (one: Rgb, other: Rgb, share: number) =>
  one.map((part, index) => part + (other[index]! - part) * share) as unknown as Rgb

/** Brightness as the eye sees it, 0 to 1. */
const brightness = ([red, green, blue]: Rgb) => (0.3 * red + 0.59 * green + 0.11 * blue) / 255

const skies: Record<Light, { top: Rgb; low: Rgb; brightness: number }> = {
  day: { top: rgbOf('#7fc1ea'), low: rgbOf('#f3f0df'), brightness: 0.75 },
  dusk: { top: rgbOf('#4a3a78'), low: rgbOf('#ff9d73'), brightness: 0.5 },
  night: { top: rgbOf('#0a1030'), low: rgbOf('#2b3f78'), brightness: 0.16 },
}

/** Changes a colour to fit the light. */
const shone: Record<Light, (colour: Rgb) => Rgb> = {
  day: (colour) => mixed(colour, [214, 226, 236], Math.max(0, 0.42 - brightness(colour)) * 1.1),
  dusk: ([red, green, blue]) =>
    mixed([red * 0.92, green * 0.74, blue * 0.84], [120, 60, 110], 0.14),
  // The moon, lamps and nearly white things stay bright.
  night: (colour) => {
    const [red, green, blue] = colour
    const dark = mixed([red * 0.74, green * 0.66, blue * 0.8], [20, 28, 72], 0.16)
    const shine = (brightness(colour) - 0.72) * (2 + (red - blue) / 40)
    return mixed(dark, colour, Math.min(1, Math.max(0, shine)))
  },
}

/** Finds the colours of light sources, which stay bright in the dark. */
class LightMeter extends Paint {
  readonly lights = new Set<string>()

  constructor(
    scene: SceneName,
    private readonly light: Light,
  ) {
    super(scene)
  }

  override inTheDark(drawing: string): string {
    return this.light === 'day' ? '' : drawing
  }

  override glow(x: number, y: number, radius: number, colour: string, strength?: number): string {
    this.lights.add(colour)
    return super.glow(x, y, radius, colour, strength)
  }
}

/** Rates how badly a scheme's sky fits a light. At dusk, cold skies fit badly. */
function distance(scheme: readonly string[], light: Light): number {
  const [top, low] = [rgbOf(scheme[1]!), rgbOf(scheme[2]!)]
  const bright = (brightness(top) + brightness(low)) / 2
  const isCold = light === 'dusk' && low[0] < low[2]
  return Math.abs(bright - skies[light].brightness) + (isCold ? 0.5 : 0)
}

/** Draws a motif in a light: with a fitting colour scheme if it has one, otherwise by changing the closest. */
export function drawIn(light: Light, scene: SceneName): string {
  const { schemes, draw } = scenes[scene]
  const meter = new LightMeter(scene, light)
  const scheme = schemes.toSorted((a, b) => distance(a, light) - distance(b, light))[0]!
  const drawing = meter.finish(draw(meter, scheme), 0)
  if (distance(scheme, light) < 0.17) return drawing
  const { top, low } = skies[light]
  return drawing.replaceAll(/#(?:[\da-f]{6}|[\da-f]{3})\b/g, (colour) => {
    const own = rgbOf(colour)
    if (colour === scheme[1]) return hexOf(mixed(own, top, 0.9))
    if (colour === scheme[2]) return hexOf(mixed(own, low, 0.85))
    return meter.lights.has(colour) ? colour : hexOf(shone[light](own))
  })
}

/** Changes people less than things, so that they stay recognisable. */
export function lookIn(look: Look, light: Light): Look {
  if (light === 'day') return look
  const inLight = (colour: string) => {
    const own = rgbOf(colour)
    return hexOf(mixed(own, shone[light](own), 0.3))
  }
  return {
    ...look,
    skin: inLight(look.skin),
    hair: inLight(look.hair),
    cloth: inLight(look.cloth),
  }
}
