/** Medals for play counts: a hexagon with ribbons, and on it a play button, headphones or an equalizer. */
import {
  CapsuleGeometry,
  Curve,
  Path,
  QuadraticBezierCurve3,
  Shape,
  SphereGeometry,
  TorusGeometry,
  TubeGeometry,
  Vector3,
} from 'three'
import { type Bevel, colourUpwards, type Gradient, MedalBuilder, type Place } from '../medalBuilder'
import {
  annulus,
  cubicStar,
  disc,
  eightPointStar,
  hexagon,
  hexRing,
  type Point,
  quadStar,
  roundedPolygon,
  roundedRect,
  withHole,
} from '../outlines'
import type { BadgeModelLevel, MedalShape } from '../types'

/**
 * Factors for x: left is -1 and right is 1. Parts that exist twice are described once and mirrored
 * with these.
 */
const SIDES = [-1, 1] as const

/**
 * The fourth point is the notch between the two tails. Mirroring also reverses the direction in
 * which the points run.
 */
const ribbon = (side: number): Point[] => [
  [0.08 * side, -0.86],
  [0.71 * side, -0.96],
  [0.78 * side, -1.78],
  [0.43 * side, -1.58],
  [0.09 * side, -1.88],
]

function ribbonFrame(side: number): Shape {
  const points = ribbon(side)
  // The average of the five corners. The inner outline is drawn in towards it by a tenth: for the
  // right ribbon it is (0.418, -1.412), and the corner (0.78, -1.78) moves to about (0.744,
  // -1.743).
  const middle = [0, 1].map(
    (axis) => points.reduce((sum, at) => sum + at[axis]!, 0) / points.length,
  )
  const inner = points.map(([x, y]): Point => [
    middle[0]! + (x - middle[0]!) * 0.9,
    middle[1]! + (y - middle[1]!) * 0.9,
  ])
  // The hole runs in the opposite direction to the outline around it.
  return withHole(
    roundedPolygon(points, 0.035),
    roundedPolygon(inner.toReversed(), 0.026, new Path()),
  )
}

function addBody(medal: MedalBuilder, level: BadgeModelLevel): void {
  for (const side of SIDES) {
    const turn = side * 0.11
    const place: Place = { turn, scale: [0.89, 0.92] }
    // A function, so that each cut gets a new shape of its own.
    const outline = () => roundedPolygon(ribbon(side), 0.035)
    medal.cut('outer', outline(), {
      depth: 0.18,
      z: 0.015,
      bevel: [0.04, 0.035, 3],
      place: { turn },
    })
    medal.cut('ribbonEdge', outline(), { depth: 0.028, z: 0.155, bevel: [0.012, 0.01, 3], place })
    // Only the highest level has a wire frame on its ribbons.
    if (level === 3) {
      medal.cut('wire', ribbonFrame(side), {
        depth: 0.018,
        z: 0.184,
        bevel: [0.006, 0.005, 3],
        place,
      })
    }
  }
  medal.cut('outer', hexagon(1.48), { depth: 0.2, z: 0.025, bevel: [0.07, 0.045, 4] })
  medal.cut('face', hexagon(1.37), { depth: 0.045, z: 0.1915, bevel: [0.01, 0.01, 3] })
  medal.cut('groove', hexRing(1.355, 1.225), { depth: 0.018, z: 0.223, bevel: [0.006, 0.005, 2] })
  // Level 3 replaces the plain ring by one with a gradient. Either way it lies inside the groove,
  // which is wider on both sides.
  medal.cut(level === 3 ? 'border' : 'cyan', hexRing(1.33, 1.25), {
    depth: 0.03,
    z: 0.242,
    bevel: [0.011, 0.009, 3],
    gradient: level === 3 ? ['#787BE8', '#D49DCC', '#FF957B'] : undefined,
  })
  // These two thin rings cover the edges of the ring before them: 1.326 is just within its outer
  // 1.33, and 1.254 just within its inner 1.25.
  medal.cut('lavender', hexRing(1.345, 1.326), { depth: 0.022, z: 0.257, bevel: [0.006, 0.005, 2] })
  medal.cut('lavender', hexRing(1.254, 1.235), { depth: 0.022, z: 0.257, bevel: [0.006, 0.005, 3] })
}

/**
 * `scale` changes the triangles but not their depths, heights or bevels, which the caller gives
 * for each layer. There must be two layers, the lower and larger one first.
 */
function addPlayButton(
  medal: MedalBuilder,
  scale: number,
  place: Place,
  [outer, inner]: readonly [depth: number, z: number, bevel: Bevel][],
): void {
  // The tip is at x = `height` and the back at x = -`side`. With 0.18 and 0.27 the centre of
  // gravity is 0.03 left of the origin, so the callers move the button slightly to the right.
  const triangle = (side: number, height: number, radius: number) =>
    roundedPolygon(
      [
        [-side * scale, -height * scale],
        [height * scale, 0],
        [-side * scale, height * scale],
      ],
      radius * scale,
    )
  const cut = ([depth, z, bevel]: typeof outer) => ({ depth, z, bevel, place })
  medal.cut('lavender', triangle(0.18, 0.27, 0.03), cut(outer!))
  medal.cut('play', triangle(0.14, 0.21, 0.022), cut(inner!))
}

/**
 * Turns a function into a curve that `TubeGeometry` can follow. `way` goes from 0 at the start to
 * 1 at the end.
 */
class Line extends Curve<Vector3> {
  constructor(private readonly pointAt: (way: number) => readonly [number, number, number]) {
    super()
  }
  override getPoint(way: number, target = new Vector3()): Vector3 {
    return target.set(...this.pointAt(way))
  }
}

interface Arcs {
  /**
   * Centre of the smallest arc on the right. The left side uses the same values with x mirrored.
   */
  centres: readonly [x: number, y: number]
  /** Distance between the centres of neighbouring arcs. */
  step: number
  /**
   * One entry for each arc, matched by index with `halfAngles`, so both lists must have the same
   * length.
   */
  radii: readonly number[]
  /**
   * In radians, measured up and down from the horizontal.
   */
  halfAngles: readonly number[]
  /**
   * This radius is the thickness of the tube, not the size of the arc. The groove is thicker and
   * lower than the wire, so it shows on both sides of it.
   */
  groove: readonly [radius: number, z: number]
  wire: readonly [radius: number, z: number]
}

/** Adds sound waves on both sides of the emblem. */
function addArcs(medal: MedalBuilder, grooveMaterial: string, arcs: Arcs): void {
  const {
    centres: [x, y],
    step,
    radii,
    halfAngles,
  } = arcs
  // Each arc has its centre one `step` further out than the one before. With a first centre at
  // 0.45, a step of 0.03 and radii up to 0.43, the third arc reaches x = 0.45 + 0.06 + 0.43 =
  // 0.94.
  for (const side of SIDES) {
    radii.forEach((reach, index) => {
      const half = halfAngles[index]!
      for (const [name, [radius, z]] of [
        [grooveMaterial, arcs.groove],
        ['wire', arcs.wire],
      ] as const) {
        const line = new Line((way) => {
          const angle = -half + 2 * half * way
          return [
            (x + index * step + reach * Math.cos(angle)) * side,
            y + reach * Math.sin(angle),
            z,
          ]
        })
        medal.add(name, new TubeGeometry(line, 28, radius, 10))
        // A tube is open at its ends, so a ball of the same radius closes each one. `getPoint` has
        // already mirrored x.
        for (const end of [0, 1]) {
          const { x: endX, y: endY } = line.getPoint(end)
          medal.add(name, new SphereGeometry(radius, 12, 8), { x: endX, y: endY, z })
        }
      }
    })
  }
}

/** Adds a star. Large stars stand higher. */
function addSparkle(
  medal: MedalBuilder,
  x: number,
  y: number,
  size: number,
  draw: (size: number) => Shape,
) {
  const place = { x, y }
  const [below, above] =
    size >= 0.1
      ? [
          { depth: 0.016, z: 0.244, bevel: [0.007, 0.006, 2] as const },
          { depth: 0.03, z: 0.262, bevel: [0.012, 0.01, 3] as const },
        ]
      : [
          { depth: 0.01, z: 0.24, bevel: [0.003, 0.003, 1] as const },
          { depth: 0.016, z: 0.253, bevel: [0.005, 0.005, 2] as const },
        ]
  // Slightly larger and lower than the star itself, so that it shows as a rim.
  medal.cut('lavender', draw(1.055 * size), { ...below!, place })
  medal.cut('sparkle', draw(size), { ...above!, place })
}
const largeStar = (size: number) => cubicStar(size, 10 / 17, 0.08, 0.35)
/**
 * Returns a function, because `addSparkle` chooses the size and calls `draw` twice with different
 * ones.
 */
const smallStar = (width: number) => (size: number) => quadStar(size, width)

/**
 * An arc starts on the right and runs counterclockwise, so `Math.PI` gives the upper half of a
 * ring.
 */
const ring = (radius: number, tube: number, around: number, along: number, arc = 2 * Math.PI) =>
  new TorusGeometry(radius, tube, around, along, arc)

function addButtonEmblem(medal: MedalBuilder): void {
  const place = { y: 0.04 }
  medal.cut('faceCore', disc(0.46), { depth: 0.026, z: 0.257, bevel: [0.012, 0.01, 3], place })
  // Two rings of the same radius: the upper one is thinner, and the lower one stays visible beside
  // it.
  medal.add('centreGroove', ring(0.525, 0.044, 14, 92), { y: 0.04, z: 0.292 })
  medal.add('cyan', ring(0.525, 0.031, 14, 92), { y: 0.04, z: 0.324 })
  medal.cut('wire', annulus(0.43, 0.415), {
    depth: 0.018,
    z: 0.325,
    bevel: [0.004, 0.004, 2],
    place,
  })
  addPlayButton(medal, 1.08, { x: 0.02, y: 0.04 }, [
    [0.062, 0.337, [0.026, 0.022, 5]],
    [0.05, 0.37, [0.021, 0.018, 5]],
  ])
  addArcs(medal, 'groove', {
    centres: [0.45, 0.08],
    step: 0.03,
    radii: [0.25, 0.34, 0.43],
    halfAngles: [0.72, 0.78, 0.82],
    groove: [0.032, 0.244],
    wire: [0.022, 0.268],
  })
  addSparkle(medal, 0, 0.91, 0.135, eightPointStar)
  addSparkle(medal, 0, -0.76, 0.145, eightPointStar)
  for (const side of SIDES) addSparkle(medal, side * 0.52, 0.74, 0.06, eightPointStar)
}

/** Points of an ear cup's outline, in the order in which `cup` draws its curves and lines. */
const outerCup =
  '76,118 67,119 62,128 63,140 66,162 67,174 75,180 84,178 93,176 97,167 95,156 92,134 91,124 85,117'
/**
 * Has the same fourteen points in the same order, as `cup` reads both texts by position.
 */
const innerCup =
  '76,124 70,125 67,131 68,140 70,159 71,168 76,173 83,172 90,171 93,165 91,157 89,137 88,128 83,123'

function cup(text: string, side: number): Shape {
  // The points are on a grid with its middle at (128, 128) and y pointing down. They describe the
  // left cup, so side -1 keeps x and side 1 mirrors it: '76,118' becomes (0.52, 0.1) on the right.
  const at = text.split(' ').map((pair): [number, number] => {
    const [x, y] = pair.split(',').map(Number)
    return [(x! - 128) * 0.01 * -side, (128 - y!) * 0.01]
  })
  const shape = new Shape()
  shape.moveTo(...at[0]!)
  shape.bezierCurveTo(...at[1]!, ...at[2]!, ...at[3]!)
  shape.lineTo(...at[4]!)
  shape.bezierCurveTo(...at[5]!, ...at[6]!, ...at[7]!)
  shape.bezierCurveTo(...at[8]!, ...at[9]!, ...at[10]!)
  shape.lineTo(...at[11]!)
  // The last curve ends at the first point, which closes the outline.
  shape.bezierCurveTo(...at[12]!, ...at[13]!, ...at[0]!)
  return shape
}

function addHeadphones(medal: MedalBuilder): void {
  // Three half rings make the headband: a wide one below, a thinner one on it, and a very thin
  // highlight moved up a little.
  medal.add('cyan', ring(0.56, 0.055, 12, 64, Math.PI), { y: 0.11, z: 0.278 })
  medal.add('headphone', ring(0.535, 0.033, 12, 64, Math.PI), { y: 0.11, z: 0.302 })
  medal.add('highlight', ring(0.535, 0.009, 8, 64, Math.PI), { y: 0.126, z: 0.327 })
  for (const side of SIDES) {
    // Leads from the end of the half ring inwards and forwards, to the height of the ear cups. The
    // flattened ball at its last point covers the open end of the tubes.
    const band = new QuadraticBezierCurve3(
      new Vector3(0.555 * side, 0.105, 0.312),
      new Vector3(0.55 * side, 0.09, 0.35),
      new Vector3(0.515 * side, 0.075, 0.365),
    )
    medal.add('cyan', new TubeGeometry(band, 16, 0.046, 10))
    medal.add('headphone', new TubeGeometry(band, 16, 0.025, 10))
    medal.add('lavender', new SphereGeometry(0.067, 20, 14), {
      x: 0.515 * side,
      y: 0.075,
      z: 0.365,
      scale: [0.82, 0.9, 0.55],
    })
    medal.cut('lavender', disc(0.095, 0.125), {
      depth: 0.055,
      z: 0.305,
      bevel: [0.012, 0.01, 4],
      place: { x: 0.67 * side, y: -0.24, turn: -0.11 * side },
    })
    medal.cut('headphone', cup(outerCup, side), {
      depth: 0.085,
      z: 0.345,
      bevel: [0.018, 0.016, 5],
    })
    medal.cut('earShell', cup(innerCup, side), { depth: 0.07, z: 0.395, bevel: [0.014, 0.012, 5] })
    // Two short bars on each ear cup, above the shell at 0.395. Their x and turn are mirrored with
    // the side.
    for (const [length, x, y] of [
      [0.17, 0.54, -0.17],
      [0.13, 0.47, -0.18],
    ] as const) {
      medal.cut('wire', roundedRect(0.028, length, 0.012), {
        depth: 0.025,
        z: 0.47,
        bevel: [0.004, 0.004, 3],
        place: { x: x * side, y, turn: -0.14 * side },
      })
    }
  }
}

function addHeadphoneEmblem(medal: MedalBuilder): void {
  addPlayButton(medal, 1, { x: 0.035, y: 0.04 }, [
    [0.05, 0.321, [0.019, 0.016, 3]],
    [0.042, 0.354, [0.015, 0.013, 3]],
  ])
  addHeadphones(medal)
  addArcs(medal, 'groove', {
    centres: [0.59, 0.2],
    step: 0.01,
    radii: [0.21, 0.28, 0.35],
    halfAngles: [0.82, 0.88, 0.92],
    groove: [0.032, 0.244],
    wire: [0.022, 0.268],
  })
  addSparkle(medal, 0, 0.98, 0.17, largeStar)
  addSparkle(medal, 0, -0.86, 0.18, largeStar)
  for (const side of SIDES) {
    addSparkle(medal, side * 0.36, 0.84, 0.052, smallStar(0.68))
    addSparkle(medal, side * 0.75, -0.48, 0.05, smallStar(0.68))
    addSparkle(medal, side * 0.32, -0.72, 0.048, smallStar(0.68))
  }
  addSparkle(medal, -0.34, 0.3, 0.038, smallStar(0.7))
  addSparkle(medal, 0.34, 0.39, 0.036, smallStar(0.7))
}

/**
 * The sixth bar stands in the middle. `addEqualizer` subtracts 5 from the index, so another number
 * of bars needs another offset there to stay centred.
 */
const BAR_HEIGHTS = [0.24, 0.38, 0.54, 0.68, 0.8, 0.88, 0.8, 0.68, 0.54, 0.38, 0.24]

function addEqualizer(medal: MedalBuilder): void {
  BAR_HEIGHTS.forEach((height, index) => {
    const fromMiddle = index - 5
    const isCentral = Math.abs(fromMiddle) <= 2
    const bar = (name: string, radius: number, z: number, flat: number, colours?: Gradient) => {
      // The length of a capsule leaves out its two round ends, so they are subtracted. All three
      // layers of a bar therefore have the same total height, although their radii differ.
      const capsule = new CapsuleGeometry(radius, height - 2 * radius, 8, 18)
      if (colours) colourUpwards(capsule, colours)
      // Places the middle so that every bar stands on y = -0.13: the one of 0.88 reaches up to
      // 0.75, the outer ones of 0.24 up to 0.11.
      const place = { x: fromMiddle * 0.155, y: -0.13 + height / 2, z }
      // `flat` squeezes only the thickness, so a bar stays round when seen from the front but
      // doesn't stand out far.
      medal.add(name, capsule, { ...place, scale: [1, 1, flat] })
    }
    bar('groove', 0.069, 0.27, 0.28)
    bar('wire', 0.055, 0.295, 0.3)
    if (isCentral) bar('centreBars', 0.036, 0.322, 0.32, ['#F08BA9', '#BEC3EF', '#79DFF2'])
    else bar('sideBars', 0.036, 0.322, 0.32, ['#EE789A', '#F4A2A2', '#FFCA8D'])
  })
}

function addEqualizerEmblem(medal: MedalBuilder): void {
  addEqualizer(medal)
  const place = { y: -0.06 }
  // The discs are higher than the bars, whose highest `z` is 0.322, so they cover the middle of
  // the equalizer and carry the play button.
  medal.cut('groove', disc(0.485), { depth: 0.024, z: 0.338, bevel: [0.013, 0.011, 4], place })
  medal.cut('faceCore', disc(0.445), { depth: 0.036, z: 0.364, bevel: [0.018, 0.016, 5], place })
  medal.add('sparkle', ring(0.46, 0.027, 14, 92), { y: -0.06, z: 0.407 })
  medal.add('lavender', ring(0.4, 0.015, 12, 92), { y: -0.06, z: 0.414 })
  addPlayButton(medal, 0.84, { x: 0.025, y: -0.06 }, [
    [0.05, 0.422, [0.021, 0.018, 4]],
    [0.042, 0.454, [0.017, 0.015, 4]],
  ])
  addArcs(medal, 'waveGroove', {
    centres: [0.56, -0.42],
    step: 0.02,
    radii: [0.13, 0.2, 0.27],
    halfAngles: [0.68, 0.73, 0.78],
    groove: [0.026, 0.244],
    wire: [0.019, 0.27],
  })
  addSparkle(medal, 0, 0.98, 0.15, largeStar)
  addSparkle(medal, 0, -1, 0.15, largeStar)
  for (const side of SIDES) {
    // Each row is the x, y and size of a star on the right, and is mirrored to the left.
    for (const [x, y, size] of [
      [0.86, 0.57, 0.04],
      [0.66, 0.68, 0.075],
      [0.45, 0.79, 0.045],
      [0.24, 0.9, 0.038],
      [0.47, -0.59, 0.045],
      [0.27, -0.76, 0.04],
    ] as const) {
      addSparkle(medal, side * x, y, size, smallStar(0.68))
    }
  }
}

const emblems = { 1: addButtonEmblem, 2: addHeadphoneEmblem, 3: addEqualizerEmblem }

/**
 * The levels share the body, apart from its border and ribbon frames, and differ mainly in the
 * emblem. The emblem's heights assume the body's face and rings below them.
 */
export function shape(level: BadgeModelLevel): MedalShape {
  const medal = new MedalBuilder(28)
  addBody(medal, level)
  emblems[level](medal)
  return medal.shape()
}
