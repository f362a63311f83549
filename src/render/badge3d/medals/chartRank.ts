/** Medals for a place in the weekly chart: a silver shield with a wave, a wreath, a crown and a banner. */
import { CubicBezierCurve, Path, Shape, Vector2 } from 'three'
import { type Bevel, type Cut, type Gradient, MedalBuilder, type Place } from '../medalBuilder'
import {
  type Corner,
  cubicStar,
  type HalfShield,
  type Point,
  polygon,
  polygonCircle,
  roundedPolygon,
  shield,
  shieldRing,
  strokeOutline,
  withHole,
} from '../outlines'
import type { BadgeModelLevel, MedalShape } from '../types'

const SIDES = [-1, 1] as const

/**
 * Adds relief on top of the face. The face's front lies at z 0.224, so the default base of 0.215
 * sinks a part slightly into it and leaves no gap. Values in `cut` win over these defaults.
 */
function lay(medal: MedalBuilder, name: string, outline: Shape, cut: Partial<Cut> = {}): void {
  medal.cut(name, outline, { depth: 0.04, z: 0.27, base: 0.215, bevel: [0.012, 0.01, 3], ...cut })
}

/**
 * The left half, from the middle of the top down to the tip. x is 0 at both ends, so that the
 * halves can meet there.
 */
const FORM: HalfShield = {
  top: [0, 1.48],
  shoulder: [
    [-0.26, 1.3],
    [-0.52, 1.24],
    [-1.06, 1.24],
  ],
  corner: [
    [-1.32, 1.23],
    [-1.34, 0.98],
  ],
  side: [-1.32, -0.52],
  tip: [
    [-1.25, -1.02],
    [-0.83, -1.3],
    [0, -1.62],
  ],
}
const ring = (outer: number, inner: number) => shieldRing(FORM, outer, inner, 120)

type Bend = readonly [Point, Point, Point, Point]

/**
 * Turns chained curves into one line. Each curve but the first drops its first point, which
 * repeats the end of the one before: the wave's four curves of 14 steps give 15 + 3 * 14 = 57
 * points.
 */
const along = (bends: readonly Bend[], steps: number): Point[] =>
  bends.flatMap(([from, near, far, to], index) =>
    new CubicBezierCurve(
      new Vector2(...from),
      new Vector2(...near),
      new Vector2(...far),
      new Vector2(...to),
    )
      .getPoints(steps)
      .slice(index === 0 ? 0 : 1)
      .map(({ x, y }): Point => [x, y]),
  )

/** The wave's line on a board of 48 by 48, with y pointing down. */
const wave = along(
  [
    [
      [16, 34],
      [15, 20],
      [15, 12],
      [21, 12],
    ],
    [
      [21, 12],
      [25, 12],
      [26, 30],
      [29, 30],
    ],
    [
      [29, 30],
      [32, 30],
      [33, 12],
      [39, 12],
    ],
    [
      [39, 12],
      [45, 12],
      [43, 32],
      [43, 32],
    ],
  ],
  14,
)
const BOARD = 0.022
/** The middle of the wave on that board. */
const WAVE_X = 29.5

function addWave(medal: MedalBuilder): void {
  // Centres the wave and turns y upwards: the start at (16, 34) becomes (-0.297, -0.22).
  const line = wave.map(([x, y]): Point => [(x - WAVE_X) * BOARD, (24 - y) * BOARD])
  const place = { y: 0.08 }
  const draw = (name: string, width: number, depth: number, z: number, bevel: Bevel) =>
    lay(medal, name, strokeOutline(line, width * BOARD), { depth, z, bevel, place })
  // The groove is 1.4 board units wider than the pearl and ends lower, at z 0.3135 against 0.36,
  // so it shows as a dark edge around it.
  draw('groove', 8.4, 0.035, 0.285, [0.012, 0.011, 4])
  draw('pearl', 7, 0.05, 0.325, [0.011, 0.01, 4])
}

const stem = along(
  [
    [
      [0.71, -0.28],
      [0.83, -0.18],
      [0.94, 0.02],
      [0.94, 0.18],
    ],
    [
      [0.94, 0.18],
      [0.94, 0.32],
      [0.87, 0.44],
      [0.8, 0.5],
    ],
  ],
  24,
)

/** Ellipses on a board of 2105 by 1024, with y pointing down: centre, radii, and angle in degrees. */
const leaves: readonly (readonly [x: number, y: number, rx: number, ry: number, angle: number])[] =
  [
    [356.145, 78.297, 42.566, 100.74, 45.717],
    [319.443, 231.915, 42.566, 100.74, 78.246],
    [190.27, 132.672, 100.736, 42.564, 85.742],
    [244.402, 362.351, 42.566, 100.74, 69.818],
    [102.415, 284.479, 100.74, 42.566, 77.317],
    [226.119, 504.089, 42.566, 100.74, 49.555],
    [65.778, 480.245, 100.74, 42.566, 57.052],
    [251.196, 646.197, 42.566, 100.74, 29.643],
    [92.025, 677.351, 100.74, 42.566, 37.144],
    [326.669, 772.408, 42.566, 100.74, 6.564],
    [193.249, 865.23, 100.74, 42.566, 14.06],
    [434.315, 862.07, 100.74, 42.566, 83.488],
    [325.238, 981.396, 100.745, 42.568, 0.987],
    [1744.03, 79.03, 100.74, 42.566, 44.283],
    [1782.44, 231.024, 100.74, 42.566, 11.754],
    [1908.98, 132.617, 42.564, 100.736, 4.256],
    [1856.54, 362.943, 100.74, 42.566, 20.182],
    [1998.56, 285.109, 42.566, 100.74, 12.686],
    [1874.18, 503.264, 100.74, 42.566, 40.445],
    [2034.52, 478.953, 42.566, 100.74, 32.948],
    [1848.74, 646.547, 100.74, 42.566, 60.354],
    [2007.5, 677.516, 42.566, 100.74, 52.856],
    [1772.28, 772.643, 100.74, 42.566, 83.436],
    [1907.08, 864.83, 42.566, 100.74, 75.93],
    [1664.4, 862.21, 42.566, 100.74, 6.512],
    [1773.82, 981.251, 42.568, 100.745, 89.008],
  ]

const leaf = ([x, y, rx, ry, angle]: (typeof leaves)[number]): Shape => {
  const [sin, cos] = [Math.sin((angle * Math.PI) / 180), Math.cos((angle * Math.PI) / 180)]
  return polygon(
    Array.from({ length: 48 }, (_, step): Point => {
      const way = (step / 48) * 2 * Math.PI
      const [across, down] = [rx * Math.cos(way), ry * Math.sin(way)]
      const px = x + across * cos - down * sin
      const py = y + across * sin + down * cos
      // Widens the gap between the wreath's halves by 0.15 in all. The test is made per point, so
      // a leaf across the middle at 1052.5 would be torn apart; the nearest centre is more than
      // 600 away.
      const apart = px < 1052.5 ? -0.075 : 0.075
      // The first leaf's centre, about (356, 78), lands at about (-0.73, 0.57).
      return [(px - 1052.5) * 0.00094 + apart, (512 - py) * 0.00094 + 0.16]
    }),
  )
}

/**
 * Lays a groove under the ivory of stems and leaves. The leaves end a little off the stem's
 * height, at z 0.3415 against 0.339 in front, so that surfaces don't flicker where they overlap.
 */
function addWreath(medal: MedalBuilder): void {
  const back = { depth: 0.026, z: 0.29, bevel: [0.006, 0.005, 3] as const }
  const front = { depth: 0.034, z: 0.318, bevel: [0.004, 0.004, 3] as const }
  for (const side of SIDES) {
    const line = stem.map(([x, y]): Point => [x * side, y])
    lay(medal, 'groove', strokeOutline(line, 0.045), back)
    lay(medal, 'ivory', strokeOutline(line, 0.026), front)
  }
  for (const one of leaves) {
    lay(medal, 'groove', leaf(one), { ...back, depth: 0.025 })
    lay(medal, 'ivory', leaf(one), { ...front, depth: 0.035, z: 0.32 })
  }
}

function crown(): Shape {
  const outline = polygon([
    [-0.53, -0.17],
    [-0.45, 0.24],
    [-0.19, 0.02],
    [0, 0.42],
    [0.19, 0.02],
    [0.45, 0.24],
    [0.53, -0.17],
  ])
  // Goes on from the last corner at (0.53, -0.17) and bows the lower edge down to y -0.235 in the
  // middle.
  outline.quadraticCurveTo(0, -0.3, -0.53, -0.17)
  return outline
}

function addCrown(medal: MedalBuilder, level: 1 | 2): void {
  const scale = level === 1 ? 0.63 : 0.58
  // The group's scale leaves z alone, so the heights below compare directly with those of the
  // other parts. At level 1 the middle point reaches y 0.83 + 0.42 * 0.63 = 1.095.
  medal.within({ y: 0.83, scale: [scale, scale] }, () => {
    lay(medal, 'groove', crown(), {
      depth: 0.035,
      z: 0.29,
      bevel: [0.015, 0.012, 4],
      place: { scale: [1.05, 1.05] },
    })
    lay(medal, 'crown', crown(), { depth: 0.048, z: 0.33, bevel: [0.014, 0.012, 4] })
    // The discs sit on the crown's three points, so these places have to match the corners in
    // `crown`.
    for (const [x, y, radius] of [
      [-0.45, 0.24, 0.043],
      [0, 0.42, 0.055],
      [0.45, 0.24, 0.043],
    ] as const) {
      lay(medal, 'crown', polygonCircle(radius, 96), {
        z: 0.35,
        bevel: [0.009, 0.008, 4],
        place: { x, y },
      })
    }
    if (level === 1) {
      const diamond = polygon([
        [0, 0.115],
        [0.085, 0],
        [0, -0.115],
        [-0.085, 0],
      ])
      lay(medal, 'gem', diamond, {
        depth: 0.046,
        z: 0.38,
        bevel: [0.012, 0.01, 4],
        place: { y: 0.04 },
      })
    }
  })
}

function addOrnament(medal: MedalBuilder, name: string, size: number, place: Place): void {
  lay(medal, name, cubicStar(size, 0.78, 0.1, 0.32), { z: 0.31, bevel: [0.01, 0.009, 4], place })
}

/**
 * Both long edges bow upwards. With a height of 0.52, the upper one climbs from 0.187 at its ends
 * to 0.252 in the middle, and the lower one from -0.26 to -0.198.
 */
function band(width: number, height: number): Shape {
  const [a, b] = [width / 2, height / 2]
  const outline = new Shape()
  outline.moveTo(-a, 0.72 * b)
  outline.bezierCurveTo(-0.42 * a, 1.05 * b, 0.42 * a, 1.05 * b, a, 0.72 * b)
  outline.lineTo(0.92 * a, -b)
  outline.bezierCurveTo(0.38 * a, -0.68 * b, -0.38 * a, -0.68 * b, -0.92 * a, -b)
  outline.closePath()
  return outline
}

/**
 * `side` mirrors the tail, which has a notch at its outer end. The inner end, at about 0.9, runs
 * in under the band, which reaches out to 1.32.
 */
const tail = (side: number) =>
  polygon([
    [0.92 * side, 0.19],
    [1.56 * side, 0.12],
    [1.38 * side, -0.14],
    [1.55 * side, -0.39],
    [0.9 * side, -0.32],
  ])

/**
 * Stacks the layers so that each front lies higher than the one it covers: the tails end at z
 * 0.289, 0.323 and 0.3335, the band at 0.3505 and 0.3995.
 */
function addBanner(medal: MedalBuilder, colours: Gradient): void {
  const y = -0.72
  const add = (name: string, outline: Shape, scale: readonly [number, number], cut: Partial<Cut>) =>
    lay(medal, name, outline, { ...cut, place: { y, scale } })
  for (const side of SIDES) {
    add('silverBright', tail(side), [1.035, 1.1], { z: 0.255, bevel: [0.018, 0.014, 4] })
    add('silverBright', tail(side), [0.98, 0.92], {
      z: 0.292,
      base: 0.219,
      bevel: [0.014, 0.011, 4],
    })
    add('banner', tail(side), [0.98, 0.92], {
      depth: 0.045,
      z: 0.3,
      base: 0.227,
      bevel: [0.013, 0.011, 4],
      gradient: colours,
    })
  }
  add('silverBright', band(2.74, 0.6), [1.035, 1.12], {
    depth: 0.045,
    z: 0.31,
    bevel: [0.024, 0.018, 4],
  })
  add('banner', band(2.64, 0.52), [1, 1], {
    depth: 0.055,
    z: 0.355,
    base: 0.227,
    bevel: [0.021, 0.017, 4],
    gradient: colours,
  })
}

const round: Corner[][] = [
  [
    [0.11, 0.06, 0.3],
    [0.89, 0.06, 0.3],
    [0.89, 0.94, 0.3],
    [0.11, 0.94, 0.3],
  ],
  [
    [0.23, 0.18, 0.18],
    [0.77, 0.18, 0.18],
    [0.77, 0.82, 0.18],
    [0.23, 0.82, 0.18],
  ],
]

/** Each letter in a cell of 1 by 1, with y pointing up: its outline, then the holes in it. */
const letters: Record<string, Corner[][] | undefined> = {
  T: [
    [
      [0.44, 0.02],
      [0.56, 0.02],
      [0.56, 0.82],
      [0.98, 0.82],
      [0.98, 0.94],
      [0.02, 0.94],
      [0.02, 0.82],
      [0.44, 0.82],
    ],
  ],
  O: round,
  0: round,
  P: [
    [
      [0.12, 0.02],
      [0.24, 0.02],
      [0.24, 0.43],
      [0.82, 0.43, 0.2],
      [0.82, 0.94, 0.2],
      [0.12, 0.94],
    ],
    [
      [0.24, 0.55],
      [0.7, 0.55, 0.1],
      [0.7, 0.82, 0.1],
      [0.24, 0.82],
    ],
  ],
  N: [
    [
      [0.1, 0.02],
      [0.22, 0.02],
      [0.22, 0.77],
      [0.75, 0.02],
      [0.9, 0.02],
      [0.9, 0.94],
      [0.78, 0.94],
      [0.78, 0.19],
      [0.25, 0.94],
      [0.1, 0.94],
    ],
  ],
  1: [
    [
      [0.14, 0.06],
      [0.86, 0.06],
      [0.86, 0.18],
      [0.56, 0.18],
      [0.56, 0.94],
      [0.46, 0.94],
      [0.21, 0.74],
      [0.285, 0.645],
      [0.44, 0.76],
      [0.44, 0.18],
      [0.14, 0.18],
    ],
  ],
}
const CORNER = 0.045

/**
 * Handles one hole at most. The rounding is sized along with the corners, so the default 0.045
 * becomes 0.0153 at size 0.34. The hole's corners are reversed to run against the outline's
 * direction.
 */
function letterOutline([outline, inner]: Corner[][], size: number): Shape {
  const sized = (corners: Corner[]) =>
    corners.map(([x, y, radius = CORNER]): Corner => [x * size, y * size, radius * size])
  const shape = roundedPolygon(sized(outline!))
  return inner ? withHole(shape, roundedPolygon(sized(inner.toReversed()), 0, new Path())) : shape
}

const GAP = 0.12
const advanceOf = (letter: string) => ({ ' ': 0.46, '.': 0.32 })[letter] ?? 1

function addLabel(medal: MedalBuilder, label: string): void {
  // `TOP 100` is 7.18 cells wide. At size 0.34 that makes 2.44, too much for the band, whose lower
  // edge measures about 2.43; at 0.3 it makes 2.15.
  const size = label.length > 6 ? 0.3 : 0.34
  const middle = -0.7
  const raise = (outline: Shape, bevel: Bevel, place: Place) =>
    lay(medal, 'pearl', outline, { depth: 0.043, z: 0.385, base: 0.235, bevel, place })
  // The letters' widths plus the gaps between them, to centre the label: `NO.1` gives 3.32 + 0.36
  // = 3.68 and starts at -1.84.
  const total = [...label].reduce(
    (sum, letter) => sum + advanceOf(letter),
    GAP * (label.length - 1),
  )
  let cursor = -total / 2
  for (const letter of label) {
    // The dot has no entry in `letters`: it is a disc in the middle of its cell, which is 0.32
    // wide.
    if (letter === '.') {
      const place = { x: (cursor + 0.16) * size, y: middle - 0.29 * size }
      raise(polygonCircle(0.075 * size, 96), [0.008, 0.007, 3], place)
    }
    const strokes = letters[letter]
    // A character without an entry, such as the space, just moves the cursor on; a new label needs
    // its letters added above.
    if (strokes) {
      const place = { x: cursor * size, y: middle - size / 2 }
      raise(letterOutline(strokes, size), [0.0065, 0.005, 3], place)
    }
    cursor += advanceOf(letter) + GAP
  }
}

/**
 * Colours go from bottom to top. The finishes for the face and the banner are white, so their hue
 * comes from here alone.
 */
const palettes = {
  1: {
    label: 'NO.1',
    face: ['#8C62BD', '#B487D5', '#E3B9EA'],
    banner: ['#8F62BD', '#C89BDF'],
  },
  2: {
    label: 'TOP 10',
    face: ['#597FC3', '#7EA3DF', '#9FBBEA'],
    banner: ['#6689CA', '#A6BFE9'],
  },
  3: {
    label: 'TOP 100',
    face: ['#4AA9C0', '#68C5D8', '#9CDEE8'],
    banner: ['#4DAEC4', '#A9E1EA'],
  },
} as const

export function shape(level: BadgeModelLevel): MedalShape {
  const medal = new MedalBuilder(32)
  const { label, face, banner } = palettes[level]
  // The body runs from z -0.12 to 0.17. The table in medal.ts puts the engraved back at -0.132, so
  // a thicker body could swallow it.
  medal.cut('silver', shield(FORM, 1), { depth: 0.2, z: 0.025, bevel: [0.07, 0.045, 4] })
  // Starts at z 0.159, inside the body, and ends at 0.224, the height that the default base in
  // `lay` counts on.
  medal.cut('face', shield(FORM, 0.93), {
    depth: 0.045,
    z: 0.1915,
    bevel: [0.011, 0.01, 3],
    gradient: face,
  })
  medal.cut('silverBright', ring(0.972, 0.93), {
    depth: 0.026,
    z: 0.232,
    bevel: [0.012, 0.009, 3],
  })
  medal.cut('silverBright', ring(0.91, 0.865), {
    depth: 0.03,
    z: 0.244,
    bevel: [0.011, 0.009, 3],
  })
  // Fills the gap between the two bright rings, from 0.93 to 0.91, and ends lower than both, at z
  // 0.237 against 0.254 and 0.268.
  medal.cut('groove', ring(0.925, 0.91), { depth: 0.016, z: 0.225, bevel: [0.004, 0.004, 2] })
  addWave(medal)
  addWreath(medal)
  if (level === 3) addOrnament(medal, 'pearl', 0.14, { y: 0.88 })
  else {
    addCrown(medal, level)
    const name = level === 1 ? 'gem' : 'pearl'
    for (const side of SIDES) addOrnament(medal, name, 0.1, { x: 0.72 * side, y: 0.8 })
  }
  addBanner(medal, banner)
  addLabel(medal, label)
  return medal.shape()
}
