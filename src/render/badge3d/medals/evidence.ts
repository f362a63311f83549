/** Medals for certified songs: a shield with documents and a seal. */
import { Shape } from 'three'
import { type Bevel, type Cut, type Gradient, MedalBuilder } from '../medalBuilder'
import {
  cubicStar,
  type HalfShield,
  polygon,
  polygonCircle,
  polygonRing,
  roundedPolygon,
  roundedRect,
  shield,
  shieldRing,
  star,
} from '../outlines'
import type { BadgeModelLevel, MedalShape } from '../types'

/**
 * Every cut of the emblem passes this `base`, while the shield's own layers in `shape` leave it
 * out.
 */
const BASE = 0.215

/**
 * Only the left half is listed, from the top point at x = 0 round to the tip at x = 0. Both of
 * these must stay on the axis, or the two halves will not meet there.
 */
const FORM: HalfShield = {
  top: [0, 1.56],
  shoulder: [
    [-0.32, 1.37],
    [-0.64, 1.29],
    [-1.16, 1.29],
  ],
  corner: [
    [-1.39, 1.28],
    [-1.4, 1.05],
  ],
  side: [-1.4, -0.48],
  tip: [
    [-1.38, -1.08],
    [-0.9, -1.5],
    [0, -1.82],
  ],
}
const ring = (outer: number, inner: number) => shieldRing(FORM, outer, inner, 96)

/** A sheet of paper with a cut corner. */
const sheet = (width: number, height: number, fold: number) => {
  // The corners run counterclockwise round the origin. With 0.76, 1.06 and 0.15, the cut goes from
  // (0.38, 0.38) to (0.23, 0.53).
  const [x, y] = [width / 2, height / 2]
  return polygon([
    [-x, -y],
    [x, -y],
    [x, y - fold],
    [x - fold, y],
    [-x, y],
  ])
}

/**
 * Two ribbon tails in one outline: the top is narrower than the bottom, and the notch rises from
 * the lower edge at x = 0. For 0.52 by 0.56 with a notch of 0.17, the tails end at y = -0.28 and
 * the notch at y = -0.11.
 */
function ribbonPair(width: number, height: number, notch: number, radius: number): Shape {
  const corner = Math.min(radius, width / 2, height / 2)
  const [x, y] = [width / 2, height / 2]
  const top = x - 0.18 * width - 0.32 * corner
  return roundedPolygon(
    [
      [-top, y],
      [-x, -y],
      [0, notch - y],
      [x, -y],
      [top, y],
    ],
    corner,
  )
}

/**
 * `z` is the height of the lowest layer, and the other layers add fixed steps to it. An empty
 * `lines` gives a blank sheet, which is enough for those that lie behind another.
 */
function addDocument(
  medal: MedalBuilder,
  place: { x: number; y: number; scale: number },
  z: number,
  lines: readonly number[],
): void {
  const [width, height, fold] = [0.76, 1.06, 0.15]
  const lay = (name: string, outline: Shape, cut: Omit<Cut, 'base'>) =>
    medal.cut(name, outline, { ...cut, base: BASE })
  medal.within({ ...place, scale: [place.scale, place.scale] }, () => {
    const bevel: Bevel = [0.018, 0.015, 4]
    // The groove is slightly larger than the sheet and lies 0.032 lower, so it shows as a rim
    // around it.
    lay('groove', sheet(1.06 * width, 1.045 * height, 1.05 * fold), { depth: 0.035, z, bevel })
    lay('icon', sheet(width, height, fold), { depth: 0.045, z: z + 0.032, bevel })
    // Turned by 45 degrees, two sides of this small square run along the cut corner. Its centre is
    // 0.0675 from both edges and the middle of the cut is 0.075 from them, so it sits on the cut.
    lay('accent', roundedRect(0.72 * fold, 0.72 * fold, 0.018), {
      depth: 0.024,
      z: z + 0.075,
      bevel: [0.007, 0.006, 3],
      place: { x: width / 2 - 0.45 * fold, y: height / 2 - 0.45 * fold, turn: Math.PI / 4 },
    })
    lines.forEach((length, index) => {
      // Lines go down in steps of 0.17: 0.2, 0.03, -0.14 and -0.31. The sheet ends at -0.53, so
      // there is little room for more than four.
      const at = { x: -0.08, y: 0.2 - 0.17 * index }
      const bar = (name: string, long: number, thick: number, depth: number, height: number) =>
        lay(name, roundedRect(long, thick, long / 2), {
          depth,
          z: z + height,
          bevel: [Math.min(0.18 * thick, 0.01), Math.min(0.15 * thick, 0.008), 3],
          place: at,
        })
      bar('groove', length, 0.035, 0.025, 0.085)
      bar('wire', 0.94 * length, 0.018, 0.016, 0.105)
    })
  })
}

/**
 * `lift` raises all layers together. The lowest lands at 0.43, above the sheets, whose highest `z`
 * is 0.372, so the seal covers the documents.
 */
function addSeal(medal: MedalBuilder, x: number, y: number, scale: number): void {
  const lift = 0.1
  const lay = (name: string, outline: Shape, depth: number, z: number, bevel: Bevel, down = 0) =>
    medal.cut(name, outline, { depth, z: z + lift, bevel, base: BASE, place: { y: down } })
  medal.within({ x, y, scale: [scale, scale] }, () => {
    // The ribbons are moved down by 0.19 and reach y = -0.47. The round part has a radius of 0.29,
    // so only the tails stick out below it.
    lay('groove', ribbonPair(0.52, 0.56, 0.17, 0.038), 0.03, 0.34, [0.012, 0.01, 4], -0.19)
    lay('icon', ribbonPair(0.4, 0.44, 0.15, 0.027), 0.035, 0.37, [0.01, 0.009, 4], -0.19)
    lay('groove', polygonCircle(0.29, 128), 0.04, 0.33, [0.015, 0.013, 4])
    lay('icon', polygonCircle(0.25, 128), 0.05, 0.365, [0.018, 0.015, 5])
    lay('wire', polygonRing(0.23, 0.195, 128), 0.03, 0.415, [0.008, 0.007, 3])
    lay('accent', polygon(star(0.15, 0.068, 10)), 0.04, 0.438, [0.009, 0.008, 3])
  })
}

function addSparkle(medal: MedalBuilder, x: number, y: number, size: number): void {
  const draw = (radius: number) => cubicStar(radius, 0.95, 0.08, 0.34)
  // Small stars get thinner layers and narrower bevels, because a bevel of fixed width takes up
  // more of a small outline.
  const isLarge = size >= 0.12
  medal.cut('groove', draw(1.08 * size), {
    depth: isLarge ? 0.02 : 0.014,
    z: 0.244,
    bevel: isLarge ? [0.009, 0.008, 3] : [0.004, 0.004, 3],
    base: BASE,
    place: { x, y },
  })
  medal.cut('sparkle', draw(size), {
    depth: isLarge ? 0.035 : 0.022,
    z: 0.264,
    bevel: isLarge ? [0.013, 0.011, 4] : [0.006, 0.006, 4],
    base: BASE,
    place: { x, y },
  })
}

const WIDTHS = [0.49, 0.39, 0.43, 0.3]

/**
 * Sheets are listed from back to front with rising `z`. Only the front one has lines, as it hides
 * much of the others.
 */
const emblems: Record<BadgeModelLevel, (medal: MedalBuilder) => void> = {
  1(medal) {
    addDocument(medal, { x: -0.04, y: 0.05, scale: 1.22 }, 0.33, [0.49, 0.39, 0.27, 0.21])
    addSeal(medal, 0.34, -0.29, 1.07)
  },
  2(medal) {
    addDocument(medal, { x: 0.2, y: 0.13, scale: 1.02 }, 0.29, [])
    addDocument(medal, { x: -0.13, y: -0.08, scale: 1.08 }, 0.33, WIDTHS)
    addSeal(medal, 0.27, -0.45, 1.06)
  },
  3(medal) {
    addDocument(medal, { x: 0.23, y: 0.04, scale: 0.99 }, 0.282, [])
    addDocument(medal, { x: 0.06, y: -0.01, scale: 1.04 }, 0.31, [])
    addDocument(medal, { x: -0.14, y: -0.08, scale: 1.09 }, 0.34, WIDTHS)
    addSeal(medal, 0.26, -0.46, 1.05)
    addSparkle(medal, -0.72, 0.78, 0.13)
    addSparkle(medal, 0, 0.92, 0.22)
    addSparkle(medal, 0.72, 0.78, 0.13)
  },
}

const faces: Record<BadgeModelLevel, Gradient> = {
  1: ['#B83E43', '#D94C49', '#F27164'],
  2: ['#247D70', '#2F9F8B', '#4CC1AA'],
  3: ['#225D9D', '#337FBD', '#5CA9DF'],
}

/**
 * The layers are stacked by rising `z`, and each lies within the outline of the one below or on
 * its rim. The wire runs inside the wider groove, and the thin bright ring fills most of the gap
 * between the groove at 0.925 and the edge of the face at 0.94.
 */
export function shape(level: BadgeModelLevel): MedalShape {
  const medal = new MedalBuilder(28)
  medal.cut('outer', shield(FORM, 1), { depth: 0.2, z: 0.025, bevel: [0.07, 0.045, 4] })
  medal.cut('face', shield(FORM, 0.94), {
    depth: 0.045,
    z: 0.1915,
    bevel: [0.01, 0.01, 3],
    gradient: faces[level],
  })
  medal.cut('groove', ring(0.925, 0.84), { depth: 0.018, z: 0.223, bevel: [0.006, 0.005, 2] })
  medal.cut('wire', ring(0.91, 0.855), { depth: 0.03, z: 0.242, bevel: [0.011, 0.009, 3] })
  medal.cut('sparkle', ring(0.938, 0.925), {
    depth: 0.022,
    z: 0.257,
    bevel: [0.006, 0.005, 2],
  })
  emblems[level](medal)
  return medal.shape()
}
