/** The ground behind a player: soft light in the colours of a song's cover, the same for the same song. */

/** "r, g, b", as colours travel between screens. */
export type RgbText = string

export interface AmbientPalette {
  primary: RgbText
  companionA: RgbText
  companionB: RgbText
  deepBase: RgbText
}

/**
 * Returned whole for a text that isn't three finite numbers, without going through the hue
 * calculation.
 */
const UNREADABLE: AmbientPalette = {
  primary: '87, 87, 87',
  companionA: '72, 78, 92',
  companionB: '92, 72, 78',
  deepBase: '10, 11, 13',
}

const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value))

/**
 * Gives the hue in degrees from 0 up to 360, the others from 0 to 1. Channels outside 0 to 255 are
 * cut to that range first.
 */
function toHsl(channels: number[]): [hue: number, saturation: number, lightness: number] {
  const [r, g, b] = channels.map((channel) => clamp(channel, 0, 255) / 255) as [
    number,
    number,
    number,
  ]
  const high = Math.max(r, g, b)
  const spread = high - Math.min(r, g, b)
  const lightness = high - spread / 2
  // Black, white and greys leave here, as the divisions below would be by zero.
  if (spread === 0) return [0, 0, lightness]
  const saturation = spread / (1 - Math.abs(2 * lightness - 1))
  // For 139, 92, 246 blue is highest: 4 + 47 / 154 is 4.305, or about 258 degrees. With red
  // highest and more blue than green the result is negative, hence the added 360.
  const sextant =
    high === r ? (g - b) / spread : high === g ? 2 + (b - r) / spread : 4 + (r - g) / spread
  return [(sextant * 60 + 360) % 360, saturation, lightness]
}

/**
 * Accepts any finite hue, as the companions' turns can leave the circle. The double remainder
 * brings -26 to 334, where a single `%` would keep the minus sign.
 */
function fromHsl(hue: number, saturation: number, lightness: number): RgbText {
  const reach = saturation * Math.min(lightness, 1 - lightness)
  const channel = (offset: number) => {
    // The place on a circle of twelve parts, shifted for each channel. For hue 0, red is at 0 and
    // gets lightness + reach, while green at 8 and blue at 4 get lightness - reach.
    const place = (offset + (((hue % 360) + 360) % 360) / 30) % 12
    return Math.round(255 * (lightness - reach * clamp(Math.min(place - 3, 9 - place), -1, 1)))
  }
  return [channel(0), channel(8), channel(4)].join(', ')
}

/**
 * Derives four colours from one: the primary, two companions with the hue turned 28 degrees
 * forward and 36 back, and a very dark base. Lightness is at least 0.44, so a dark cover still
 * gives visible light.
 */
export function ambientPalette(color: RgbText): AmbientPalette {
  const channels = color.split(',').map(Number)
  if (channels.length !== 3 || !channels.every(Number.isFinite)) return UNREADABLE
  const [hue, saturation, lightness] = toHsl(channels)
  // Must be decided on the measured saturation. The lower limit of 0.42 below would otherwise give
  // a grey cover a tint.
  const isGrey = saturation <= 0.02
  const l = Math.max(lightness, 0.44)
  const s = clamp(saturation, 0.42, 0.78)
  // `share` scales the saturation and `most` caps it. With `s` at 0.78, the base would get 0.429
  // and is held at 0.4.
  const paint = (turn: number, share: number, most: number, light: number) =>
    fromHsl(hue + turn, isGrey ? 0 : Math.min(share * s, most), light)
  return {
    primary: paint(0, 1, 1, l),
    companionA: paint(28, 0.92, 0.72, Math.max(0.82 * l, 0.32)),
    companionB: paint(-36, 0.88, 0.7, Math.max(0.7 * l, 0.26)),
    deepBase: paint(0, 0.55, 0.4, 0.055),
  }
}

/** FNV-1a, 32 bits, over UTF-16 units. */
export function hashText(text: string): number {
  let hash = 2166136261
  for (let index = 0; index < text.length; index++) {
    // `Math.imul` keeps the low 32 bits exactly. An ordinary product could exceed the whole
    // numbers a double can hold and change the hash.
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619)
  }
  // Makes the signed result of `Math.imul` unsigned.
  return hash >>> 0
}

/** Pseudo-random numbers from 0 to 1, always the same for the same seed. */
const chances = (seed: number) => (index: number) =>
  (Math.imul(seed ^ Math.imul(2654435769, index), 2246822507) >>> 0) / 4294967295

/**
 * Gives each value an equal share of the chance: 0.5 among three takes the second. The limit on
 * the index matters for a chance of exactly 1, which would point past the end.
 */
const pick = (chance: number, ...values: number[]) =>
  values[Math.min(values.length - 1, Math.floor(chance * values.length))]!

/** Varies the glows from song to song. Positions and sizes are in percent of the ground. */
export function ambientLayout(color: RgbText, coverUrl: string) {
  // Each property below draws with its own index, so the draws don't depend on their order. Giving
  // a property another index changes the look of existing covers.
  const chance = chances(hashText(`${color}|${coverUrl}`))
  return {
    mainX: 42 + 16 * chance(1),
    mainY: 14 + 12 * chance(2),
    mainW: 84 + 16 * chance(3),
    mainH: 48 + 12 * chance(4),
    leftX: 8 + 12 * chance(5),
    leftY: 20 + 16 * chance(6),
    rightX: 78 + 14 * chance(7),
    rightY: 48 + 18 * chance(8),
    bottomX: 42 + 16 * chance(9),
    bottomY: 88 + 8 * chance(10),
    swapCompanions: chance(11) > 0.5,
    mainAlpha: pick(chance(12), 0.62, 0.7, 0.78),
    leftAlpha: pick(chance(13), 0.26, 0.34, 0.42),
    rightAlpha: pick(chance(14), 0.22, 0.3, 0.38),
    bottomAlpha: pick(chance(15), 0.18, 0.26, 0.32),
    softLeftAlpha: pick(chance(16), 0.1, 0.14, 0.18),
    softRightAlpha: pick(chance(17), 0.08, 0.12, 0.16),
    midTintStop: 28 + Math.round(12 * chance(18)),
    overlayBottom: pick(chance(19), 0.34, 0.4, 0.46),
  }
}

/** A colour's opacity at a place in percent. */
type Stop = [opacity: number, place: number]

/**
 * Rounding removes the noise of multiplied fractions, and the plus sign drops trailing zeros.
 */
const stopsOf = (color: RgbText, stops: Stop[]) =>
  stops.map(([opacity, place]) => `rgba(${color}, ${+opacity.toFixed(4)}) ${place}%`).join(', ')

/**
 * An ellipse whose size and centre are all percentages, so it scales with the element it is
 * painted on.
 */
function glow(size: [number, number], centre: [number, number], color: RgbText, stops: Stop[]) {
  const [width, height, x, y] = [...size, ...centre].map((value) => `${+value.toFixed(2)}%`)
  return `radial-gradient(ellipse ${width} ${height} at ${x} ${y}, ${stopsOf(color, stops)})`
}

/** The layers from the bottom up, as CSS backgrounds. */
export interface PlayerGround {
  base: string
  nearGlow: string
  farGlow: string
  shade: string
}

export function paintPlayerGround(coverColor: RgbText, coverUrl: string): PlayerGround {
  // A missing colour gets a dark grey, whose palette is purely grey, unlike the slightly tinted
  // `UNREADABLE`.
  const color = coverColor || '40, 40, 40'
  const { primary, companionA, companionB, deepBase } = ambientPalette(color)
  const at = ambientLayout(color, coverUrl)
  // `first` colours the glows on the left, `second` those on the right and the tint at 66%, so a
  // swap changes them together.
  const [first, second] = at.swapCompanions ? [companionB, companionA] : [companionA, companionB]

  // The parts join into one gradient. `midTintStop` lies between 28 and 40, so the stops stay in
  // rising order.
  const tint = [
    stopsOf(primary, [
      [0.52, 0],
      [0.34, at.midTintStop],
    ]),
    stopsOf(second, [[0.2, 66]]),
    stopsOf(primary, [[0.14, 100]]),
  ]
  // Fades from the full `alpha` at the centre to nothing at the edge. A left glow of 0.34 has 0.34
  // × 0.36, about 0.122, at 48%.
  const fading = (alpha: number, half: number, middle: number): Stop[] => [
    [alpha, 0],
    [half * alpha, middle],
    [0, 100],
  ]
  return {
    base: `linear-gradient(${tint.join(', ')}), rgb(${deepBase})`,
    nearGlow: [
      glow([at.mainW, at.mainH], [at.mainX, at.mainY], primary, [
        [at.mainAlpha, 0],
        [0.55 * at.mainAlpha, 38],
        [0.18 * at.mainAlpha, 70],
        [0, 100],
      ]),
      glow(
        [at.leftX + 46, 36 + 0.4 * (at.leftY - 20)],
        [at.leftX, at.leftY],
        first,
        fading(at.leftAlpha, 0.36, 48),
      ),
      glow(
        [56 + 0.5 * (at.rightX - 78), 40 + 0.3 * (at.rightY - 48)],
        [at.rightX, at.rightY],
        second,
        fading(at.rightAlpha, 0.34, 50),
      ),
      glow([88, 46], [at.bottomX, at.bottomY], primary, fading(at.bottomAlpha, 0.4, 48)),
    ].join(', '),
    farGlow: [
      glow([70, 42], [Math.max(10, at.leftX + 6), Math.max(6, at.leftY - 12)], first, [
        [at.softLeftAlpha, 0],
        [0, 72],
      ]),
      glow([64, 46], [Math.min(92, at.rightX - 2), Math.min(86, at.rightY + 14)], second, [
        [at.softRightAlpha, 0],
        [0, 76],
      ]),
    ].join(', '),
    shade: `linear-gradient(${stopsOf(deepBase, [
      [0.06, 0],
      [0.1, 30],
      [0.18, 55],
      [0.75 * at.overlayBottom, 78],
      [at.overlayBottom, 100],
    ])})`,
  }
}
