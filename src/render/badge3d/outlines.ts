/** The outlines from which medals are cut. */
import { Path, Shape, Vector2 } from 'three'

export type Point = readonly [x: number, y: number]

/**
 * The first corner sits at the top, as `start` is a quarter turn, and the rest follow
 * counterclockwise. With a radius of 1 and six corners, the second is at about (-0.87, 0.5).
 */
const circle = (radius: number, corners: number, start = Math.PI / 2): Point[] =>
  Array.from({ length: corners }, (_, corner) => {
    const angle = start + (corner / corners) * 2 * Math.PI
    return [radius * Math.cos(angle), radius * Math.sin(angle)]
  })

export const polygon = (points: readonly Point[]): Shape =>
  new Shape(points.map(([x, y]) => new Vector2(x, y)))

/**
 * Runs the corners backwards, so that the hole winds against an outline made from `circle`.
 * `toReversed` copies, which leaves the caller's points in order.
 */
const hole = (points: readonly Point[]): Path =>
  new Path(points.toReversed().map(([x, y]) => new Vector2(x, y)))

/**
 * Changes `outline` itself and returns that same object, so pass a shape that nothing else uses.
 */
export function withHole(outline: Shape, inner: Path): Shape {
  outline.holes.push(inner)
  return outline
}

/**
 * Goes `distance` along the straight line from the first point to the second: from (0, 0) toward
 * (3, 4), a distance of 1 gives (0.6, 0.8). The two points must differ, as a length of zero yields
 * NaN.
 */
const toward = ([x, y]: Point, [toX, toY]: Corner, distance: number): Point => {
  const part = distance / Math.hypot(toX - x, toY - y)
  return [x + (toX - x) * part, y + (toY - y) * part]
}

/** A corner with a `radius` of its own is rounder or sharper than the others. */
export type Corner = readonly [x: number, y: number, radius?: number]

/**
 * A radius here is the length cut from both edges at a corner, not that of a true arc; the corner
 * itself becomes the control point of the curve. The cuts at both ends of an edge must fit into it
 * together, or the outline doubles back.
 */
export function roundedPolygon<P extends Path = Shape>(
  points: readonly Corner[],
  radius = 0.08,
  path = new Shape() as Path as P,
): P {
  points.forEach(([x, y, own = radius], index) => {
    // At index 0, `at(-1)` gives the last corner; the remainder below wraps the other way, from
    // the last corner to the first.
    const before = toward([x, y], points.at(index - 1)!, own)
    const after = toward([x, y], points[(index + 1) % points.length]!, own)
    if (index === 0) path.moveTo(...before)
    else path.lineTo(...before)
    path.quadraticCurveTo(x, y, ...after)
  })
  path.closePath()
  return path
}

/**
 * The cut stops shrinking at 0.065, which applies below a radius of about 0.87. A hexagon's edge
 * is as long as its radius, so a radius under 0.13 has no room for two such cuts.
 */
export const hexagon = (radius: number): Shape =>
  roundedPolygon(circle(radius, 6), Math.max(0.065, 0.075 * radius))

export const hexRing = (outer: number, inner: number): Shape =>
  withHole(
    hexagon(outer),
    roundedPolygon(circle(inner, 6).toReversed(), Math.max(0.055, 0.07 * inner), new Path()),
  )

export function disc(radius: number, radiusY = radius): Shape {
  const shape = new Shape()
  shape.absellipse(0, 0, radius, radiusY, 0, 2 * Math.PI, false, 0)
  return shape
}

export function annulus(outer: number, inner: number): Shape {
  const path = new Path()
  // Runs clockwise, against the direction of `disc`.
  path.absarc(0, 0, inner, 0, 2 * Math.PI, true)
  return withHole(disc(outer), path)
}

export const polygonCircle = (radius: number, corners: number): Shape =>
  polygon(circle(radius, corners))

/**
 * Both circles start at the top, so each inner corner lies on the same ray as an outer one and the
 * ring's sides stay parallel.
 */
export const polygonRing = (outer: number, inner: number, corners: number): Shape =>
  withHole(polygonCircle(outer, corners), hole(circle(inner, corners)))

/** Cuts `inner` out of `outer`, as a polygon with evenly spaced corners. */
const ringOf = (outer: Shape, inner: Shape, steps: number): Shape =>
  withHole(outer, hole(inner.getSpacedPoints(steps - 1).map(({ x, y }): Point => [x, y])))

export function roundedRect(width: number, height: number, radius = Math.min(width, height) / 4) {
  const [x, y] = [width / 2, height / 2]
  // Half of the shorter side is the most that fits: a 2 by 1 rectangle with a radius of 0.8 gets
  // 0.5, and its short sides have no straight part left.
  const r = Math.min(radius, x, y)
  const shape = new Shape()
  shape.moveTo(-x + r, -y)
  shape.lineTo(x - r, -y)
  shape.quadraticCurveTo(x, -y, x, -y + r)
  shape.lineTo(x, y - r)
  shape.quadraticCurveTo(x, y, x - r, y)
  shape.lineTo(-x + r, y)
  shape.quadraticCurveTo(-x, y, -x, y - r)
  shape.lineTo(-x, -y + r)
  shape.quadraticCurveTo(-x, -y, -x + r, -y)
  return shape
}

/** Corners that lie on the outer and the inner radius by turns. */
export const star = (outer: number, inner: number, corners: number): Point[] =>
  circle(1, corners).map(([x, y], index) => {
    // Even corners are the tips. `corners` counts tips and notches together and should be even, or
    // two tips meet where the outline closes.
    const radius = index % 2 ? inner : outer
    return [x * radius, y * radius]
  })

export function eightPointStar(size: number): Shape {
  const inner = 0.22 * size
  // Eight corners make four tips with four notches between them. From a size of about 0.2 upward
  // the cut stays at 0.008; only smaller stars get less.
  return roundedPolygon(star(size, inner, 8), Math.min(0.18 * inner, 0.008))
}

/** A star with four thin points. `width` is relative to its height. */
export function quadStar(size: number, width = 0.62): Shape {
  const side = size * width
  // The notches lie at (`waist`, `waist`) and its mirror images. At size 1 that is 0.135 from each
  // axis, while the side tips reach 0.62 by default. The eight curves below mirror each other, so
  // a changed factor must change in all its counterparts.
  const waist = 0.135 * size
  const shape = new Shape()
  shape.moveTo(0, size)
  shape.quadraticCurveTo(0.18 * waist, 0.34 * size, waist, waist)
  shape.quadraticCurveTo(0.34 * side, 0.18 * waist, side, 0)
  shape.quadraticCurveTo(0.34 * side, -0.18 * waist, waist, -waist)
  shape.quadraticCurveTo(0.18 * waist, -0.34 * size, 0, -size)
  shape.quadraticCurveTo(-0.18 * waist, -0.34 * size, -waist, -waist)
  shape.quadraticCurveTo(-0.34 * side, -0.18 * waist, -side, 0)
  shape.quadraticCurveTo(-0.34 * side, 0.18 * waist, -waist, waist)
  shape.quadraticCurveTo(-0.18 * waist, 0.34 * size, 0, size)
  return shape
}

/**
 * Four curves join the tips, without corners between them. The sum of `near` and `far` sets how
 * hollow the sides are: 1 puts the middle of a curve on the straight line between two tips, and
 * less pulls it inward. With 0.1 and 0.4 it lies at 0.31 of `side` and `size` instead of 0.5.
 */
export function cubicStar(size: number, width: number, near: number, far: number): Shape {
  const side = size * width
  const shape = new Shape()
  shape.moveTo(0, size)
  shape.bezierCurveTo(near * side, far * size, far * side, near * size, side, 0)
  shape.bezierCurveTo(far * side, -near * size, near * side, -far * size, 0, -size)
  shape.bezierCurveTo(-near * side, -far * size, -far * side, -near * size, -side, 0)
  shape.bezierCurveTo(-far * side, near * size, -near * side, far * size, 0, size)
  return shape
}

/** One half of a shield, from the middle of its top to its tip. */
export interface HalfShield {
  /**
   * This point and the last one of `tip` belong to both halves and are never mirrored, so x must
   * be 0 in both for a symmetrical shield.
   */
  top: Point
  /** The control points of a curve, then its end; the same for `corner` and `tip`. */
  shoulder: readonly [Point, Point, Point]
  corner: readonly [Point, Point]
  side: Point
  tip: readonly [Point, Point, Point]
}

export function shield({ top, shoulder, corner, side, tip }: HalfShield, size: number): Shape {
  const here = ([x, y]: Point): Point => [x * size, y * size]
  const there = ([x, y]: Point): Point => [-x * size, y * size]
  const outline = new Shape()
  outline.moveTo(...here(top))
  outline.bezierCurveTo(...here(shoulder[0]), ...here(shoulder[1]), ...here(shoulder[2]))
  outline.quadraticCurveTo(...here(corner[0]), ...here(corner[1]))
  outline.lineTo(...here(side))
  outline.bezierCurveTo(...here(tip[0]), ...here(tip[1]), ...here(tip[2]))
  // The left half is drawn from the tip back to the top. A curve walked backwards takes its
  // control points in reverse order, hence `tip[1]` before `tip[0]`.
  outline.bezierCurveTo(...there(tip[1]), ...there(tip[0]), ...there(side))
  outline.lineTo(...there(corner[1]))
  outline.quadraticCurveTo(...there(corner[0]), ...there(shoulder[2]))
  outline.bezierCurveTo(...there(shoulder[1]), ...there(shoulder[0]), ...here(top))
  return outline
}

/**
 * The hole is the same shield at a smaller scale, so the rim is wider where the outline is farther
 * from the origin. It gets `steps` points, of which the last falls on the first.
 */
export const shieldRing = (half: HalfShield, outer: number, inner: number, steps: number): Shape =>
  ringOf(shield(half, outer), shield(half, inner), steps)

/** Distance from a point to a line with bends. */
function distanceTo(line: readonly Point[], [x, y]: Point): number {
  const distances = line.slice(1).map(([toX, toY], index) => {
    const [fromX, fromY] = line[index]!
    const [dx, dy] = [toX - fromX, toY - fromY]
    // Where the point projects onto the segment, 0 being its start and 1 its end. For (5, 3) and a
    // segment from (0, 0) to (4, 0) this is 1.25, which is then held at 1, so the distance counts
    // from the end. `|| 1` avoids dividing by zero when two points coincide.
    const part = ((x - fromX) * dx + (y - fromY) * dy) / (dx * dx + dy * dy || 1)
    const at = Math.min(1, Math.max(0, part))
    return Math.hypot(x - fromX - at * dx, y - fromY - at * dy)
  })
  // A line of a single point has no segments and gives Infinity, so `strokeOutline` keeps all its
  // points and draws a dot.
  return Math.min(...distances)
}

/** The outline of a line that is drawn with this width and round ends. */
export function strokeOutline(points: readonly Point[], width: number): Shape {
  const half = width / 2
  const last = points.length - 1
  // The direction at a point runs from its predecessor to its successor, which evens out a bend.
  // The first and last point use their only neighbour.
  const angles = points.map((_, index) => {
    const [x, y] = points[Math.max(0, index - 1)]!
    const [toX, toY] = points[Math.min(last, index + 1)]!
    return Math.atan2(toY - y, toX - x)
  })
  const at = (index: number, angle: number): Point => {
    const [x, y] = points[index]!
    return [x + half * Math.cos(angle), y + half * Math.sin(angle)]
  }
  const edge = (side: number) =>
    angles.map((angle, index) => at(index, angle + (side * Math.PI) / 2))
  // Eleven points, 15 degrees apart, lead round the end. Both ends of the half circle are left out
  // because the edges already supply them.
  const cap = (index: number, from: number) =>
    Array.from({ length: 11 }, (_, step) =>
      at(index, angles[index]! + from - ((step + 1) / 12) * Math.PI),
    )
  // Goes along the left edge, round the last point, back along the right edge and round the first.
  // At a right angle between equal arms, the inner point is only 0.71 of `half` from the line and
  // gets dropped, while the outer one is a full `half` away. The factor 0.98 leaves room for
  // rounding.
  const outline = [
    ...edge(1),
    ...cap(last, Math.PI / 2),
    ...edge(-1).toReversed(),
    ...cap(0, -Math.PI / 2),
  ]
  // Drops points on the inside of tight bends, where the edge would cross itself.
  return polygon(outline.filter((point) => distanceTo(points, point) > half * 0.98))
}
