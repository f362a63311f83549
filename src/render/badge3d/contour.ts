/** Works on the outline of a plaque's picture, which the server sends as points. */
import type { Point } from './outlines'

export interface Warp {
  mapPoint(x: number, y: number): Point
}
export const unwarped: Warp = { mapPoint: (x, y) => [x, y] }

/**
 * An S-curve from 0 at `from` to 1 at `to`, flat at both ends so that a warp fades in without a
 * crease; values outside are clamped.
 */
const smoothStep = (value: number, from: number, to: number) => {
  const way = Math.min(1, Math.max(0, (value - from) / (to - from)))
  return 3 * way ** 2 - 2 * way ** 3
}

/** The circle that lies closest to these points. */
function fitCircle(points: readonly Point[]): { x: number; y: number; radius: number } {
  // Least squares for x² + y² = 2ax + 2by + c, where (a, b) is the centre and c the squared radius
  // minus a² + b². The rows hold the normal equations, with the right-hand side in the fourth
  // column.
  const rows = [0, 1, 2].map(() => [0, 0, 0, 0])
  for (const [x, y] of points) {
    const factors = [2 * x, 2 * y, 1]
    const sum = x * x + y * y
    factors.forEach((factor, row) => {
      factors.forEach((other, column) => (rows[row]![column]! += factor * other))
      rows[row]![3]! += factor * sum
    })
  }
  for (let column = 0; column < 3; column++) {
    const rest = rows.slice(column)
    const pivot = rest.reduce((best, row) =>
      Math.abs(row[column]!) > Math.abs(best[column]!) ? row : best,
    )
    // A near-zero pivot means that the points fix no single circle: fewer than three different
    // ones, or all on a line.
    if (Math.abs(pivot[column]!) < 1e-12) {
      throw new Error('Insufficient upper-arc points for circle correction')
    }
    // Moves the pivot row up to its column. It comes from `rest`, so the rows already solved keep
    // their places.
    rows.splice(rows.indexOf(pivot), 1)
    rows.splice(
      column,
      0,
      pivot.map((value) => value / pivot[column]!),
    )
    for (const row of rows) {
      if (row === rows[column]) continue
      const factor = row[column]!
      row.forEach((value, index) => (row[index] = value - factor * rows[column]![index]!))
    }
  }
  const [x, y, rest] = rows.map((row) => row[3]!) as [number, number, number]
  return { x, y, radius: Math.sqrt(rest + x * x + y * y) }
}

/** Returns a warp that rounds an outline's upper part to a circle, and moves the picture's edge with it. */
export function circleCorrection(points: readonly Point[]): Warp {
  const { x: cx, y: cy, radius } = fitCircle(points.filter(([, y]) => y > -0.18))
  const polar = points
    .map(([x, y]) => ({ angle: Math.atan2(y - cy, x - cx), radius: Math.hypot(x - cx, y - cy) }))
    .toSorted((a, b) => a.angle - b.angle)
  const turn = 2 * Math.PI
  // Repeats the last point a turn earlier and the first a turn later, so that angles near ±π also
  // lie between two entries: with outermost points at -3 and 3, the angle 3.1 falls between 3 and
  // 3.28.
  const table = [
    { ...polar.at(-1)!, angle: polar.at(-1)!.angle - turn },
    ...polar,
    { ...polar[0]!, angle: polar[0]!.angle + turn },
  ]

  function contourRadius(angle: number): number {
    let [low, high] = [0, table.length - 1]
    while (high - low > 1) {
      const middle = (low + high) >> 1
      if (table[middle]!.angle <= angle) low = middle
      else high = middle
    }
    const [before, after] = [table[low]!, table[high]!]
    const way = (angle - before.angle) / (after.angle - before.angle || 1)
    return before.radius + (after.radius - before.radius) * way
  }

  return {
    mapPoint(x, y) {
      const strength = smoothStep(y, -0.22, -0.16)
      const distance = Math.hypot(x - cx, y - cy)
      // Leaving the middle alone also keeps the centre, where `distance` is 0, out of the
      // divisions below.
      if (strength === 0 || distance < 0.68 * radius) return [x, y]
      const edge = contourRadius(Math.atan2(y - cy, x - cx))
      // On the contour, `distance` equals `edge`: with radius 1 and edge 0.9, a point at 0.9 moves
      // to 1 at full strength. Further in, the shift fades, down to none at 0.68 of the edge.
      const moved = distance + (radius - edge) * strength * smoothStep(distance / edge, 0.68, 0.9)
      return [cx + ((x - cx) * moved) / distance, cy + ((y - cy) * moved) / distance]
    },
  }
}

/** The outline grown by `offset` on all sides; sharp corners reach out four times as far at most. */
export function offsetPolygon(points: readonly Point[], offset: number, miterLimit = 4): Point[] {
  if (points.length < 3 || !Number.isFinite(offset) || offset === 0) return [...points]
  const at = (index: number) => points[(index + points.length) % points.length]!
  const area = points.reduce((sum, [x, y], index) => {
    const [nextX, nextY] = at(index + 1)
    return sum + x * nextY - nextX * y
  }, 0)
  // The sum above is twice the signed area, positive for a counterclockwise outline. Its sign
  // turns the normals outward for either direction, so a negative offset shrinks the outline.
  const side = area >= 0 ? 1 : -1
  const limit = Math.abs(offset) * Math.max(1, miterLimit)
  const normal = ([x, y]: Point, [toX, toY]: Point): Point | undefined => {
    const length = Math.hypot(toX - x, toY - y)
    return length < 1e-9 ? undefined : [(side * (toY - y)) / length, (side * (x - toX)) / length]
  }
  return points.map((point, index): Point => {
    const move = ([x, y]: Point, by: number): Point => [point[0] + x * by, point[1] + y * by]
    const arriving = normal(at(index - 1), point)
    const leaving = normal(point, at(index + 1))
    if (!arriving || !leaving) {
      const only = arriving ?? leaving
      return only ? move(only, offset) : point
    }
    const [x, y] = [arriving[0] + leaving[0], arriving[1] + leaving[1]]
    const length = Math.hypot(x, y)
    // The outline doubles back on itself here, so the normals cancel out and have no middle
    // direction.
    if (length < 1e-9) return move(leaving, offset)
    const between: Point = [x / length, y / length]
    // The cosine of half the turn at this corner. Dividing by it keeps both edges `offset` away: a
    // right angle with offset 0.1 moves its corner by 0.1 / 0.707 = 0.141.
    const part = between[0] * leaving[0] + between[1] * leaving[1]
    const miter = Math.abs(part) < 1e-9 ? offset : offset / part
    return move(between, Math.min(limit, Math.max(-limit, miter)))
  })
}

/** Measures an outline: its length, and how far along it the spot nearest to a given point lies. */
export function measurePerimeter(points: readonly Point[]) {
  const corners = points.filter(
    ([x, y], index) =>
      index === 0 || Math.hypot(x - points[index - 1]![0], y - points[index - 1]![1]) >= 1e-10,
  )
  let length = 0
  const segments = corners.flatMap(([x, y], index) => {
    const [toX, toY] = corners[(index + 1) % corners.length]!
    const size = Math.hypot(toX - x, toY - y)
    if (size < 1e-10) return []
    const segment = { x, y, dx: (toX - x) / size, dy: (toY - y) / size, size, start: length }
    length += size
    return [segment]
  })
  if (segments.length === 0) throw new Error('A non-degenerate perimeter is required')
  return {
    length,
    along(x: number, y: number): number {
      let [nearest, found] = [Infinity, 0]
      for (const segment of segments) {
        const way = (x - segment.x) * segment.dx + (y - segment.y) * segment.dy
        const on = Math.min(segment.size, Math.max(0, way))
        const distance = Math.hypot(
          x - segment.x - on * segment.dx,
          y - segment.y - on * segment.dy,
        )
        // Strictly nearer, so the first of two equally near segments wins and the starting corner
        // gives 0, not the full length. On a unit square from (0, 0) by way of (1, 0), the point
        // (1.2, 0.5) gives 1 + 0.5 = 1.5.
        if (distance < nearest) [nearest, found] = [distance, segment.start + on]
      }
      return found
    },
  }
}
