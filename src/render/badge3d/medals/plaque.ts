/** A festival's picture as a plaque: metal cut along its outline, with the picture as enamel. */
import {
  type BufferAttribute,
  type BufferGeometry,
  ExtrudeGeometry,
  Float32BufferAttribute,
  PlaneGeometry,
  Vector3,
} from 'three'
import type { BadgePresentation } from '@/utils/badges'
import { circleCorrection, measurePerimeter, offsetPolygon, unwarped, type Warp } from '../contour'
import { type Bevel, MedalBuilder } from '../medalBuilder'
import { type Point, polygon } from '../outlines'
import type { MedalShape } from '../types'

/**
 * Outlines and warps use units in which the picture is 1 wide. Multiplying by this gives the size
 * on the medal.
 */
const SIZE = 2.9
const FEWEST_POINTS = 24
/** More points would take seconds to cut, and look no better. */
const MOST_POINTS = 600
/**
 * Used when the presentation has no margin, in the units of the outline: 0.035 * 0.45 * 2.9 makes
 * the rim about 0.046 wide.
 */
const USUAL_MARGIN = 0.035
/** How much of the server's margin is used. */
const MARGIN_PART = 0.45

/** The `materialIndex` that `ExtrudeGeometry` gives to walls. Front and back have 0. */
const WALLS = 1

/** Makes round walls shine evenly: a corner's normal is the average of all faces that meet there. */
function smoothWalls(geometry: BufferGeometry): void {
  const position = geometry.getAttribute('position') as BufferAttribute
  const normal = geometry.getAttribute('normal') as BufferAttribute
  // Triangles don't share vertices here, so corners that meet are found by position. Rounding lets
  // tiny differences in calculation end up under the same key.
  const sums = new Map<string, Vector3>()
  const keyOf = ({ x, y, z }: Vector3) => [x, y, z].map((value) => Math.round(value * 1e5)).join()
  const corners = [new Vector3(), new Vector3(), new Vector3()] as const
  const [before, after, face] = [new Vector3(), new Vector3(), new Vector3()]
  for (let start = 0; start < position.count; start += 3) {
    corners.forEach((corner, index) => corner.fromBufferAttribute(position, start + index))
    before.subVectors(corners[1], corners[0])
    after.subVectors(corners[2], corners[0])
    face.crossVectors(before, after).normalize()
    corners.forEach((corner, index) => {
      before.subVectors(corners[(index + 1) % 3]!, corner)
      after.subVectors(corners[(index + 2) % 3]!, corner)
      const key = keyOf(corner)
      const sum = sums.get(key) ?? new Vector3()
      // Each face counts by its angle at the corner. Otherwise the result would depend on which
      // way a rectangle is split: one corner may belong to two triangles of 45 degrees or to one
      // of 90.
      sums.set(key, sum.addScaledVector(face, before.angleTo(after) || 0))
    })
  }
  // Front and back have added to the sums, but keep their own flat normals. The first pass has
  // visited every vertex, so a sum exists for each key.
  for (const { start, count, materialIndex } of geometry.groups) {
    if (materialIndex !== WALLS) continue
    for (let index = start; index < start + count; index++) {
      const sum = sums.get(keyOf(corners[0].fromBufferAttribute(position, index)))!
      before.copy(sum).normalize()
      normal.setXYZ(index, before.x, before.y, before.z)
    }
  }
}

/** Runs the grain along the edge, and makes its end meet its start without a seam. */
function wrapGrain(geometry: BufferGeometry, outline: readonly Point[]): void {
  const position = geometry.getAttribute('position')
  const uv = geometry.getAttribute('uv')
  const perimeter = measurePerimeter(outline)
  // Only a whole number of repeats lets the end meet the start. A perimeter of 8.7 gets 9 repeats,
  // each slightly compressed.
  const turns = Math.max(1, Math.round(perimeter.length))
  // Many vertices share the same x and y, so each place on the outline is measured only once.
  const known = new Map<string, number>()
  const along = (x: number, y: number) => {
    const key = `${x.toFixed(5)},${y.toFixed(5)}`
    const found = known.get(key) ?? (perimeter.along(x, y) * turns) / perimeter.length
    known.set(key, found)
    return found
  }
  for (const { start, count, materialIndex } of geometry.groups) {
    for (let index = start; index < start + count; index++) {
      const [x, y] = [position.getX(index), position.getY(index)]
      if (materialIndex !== WALLS) {
        uv.setXY(index, x, y)
        continue
      }
      const first = start + Math.floor((index - start) / 6) * 6 // two triangles are one piece of wall
      let u = along(x, y)
      if (index !== first) {
        // A piece of wall across the start would otherwise squeeze the whole texture into itself
        // backwards. With 9 turns, a first corner at 8.95 and another at 0.02 are 8.93 apart, so
        // the second becomes 9.02.
        const apart = u - uv.getX(first)
        if (Math.abs(apart) > turns / 2) u -= Math.sign(apart) * turns
      }
      uv.setXY(index, u, position.getZ(index))
    }
  }
}

/**
 * Extrudes the outline and returns the flat faces apart from the walls, so that `shape` can give
 * them different materials. The bevel counts as wall.
 */
function cutContour(
  outline: readonly Point[],
  { depth, z, bevel: [size, thickness, segments] }: { depth: number; z: number; bevel: Bevel },
): { caps: BufferGeometry; walls: BufferGeometry } {
  const points = outline.map(([x, y]): Point => [x * SIZE, y * SIZE])
  const geometry = new ExtrudeGeometry(polygon(points), {
    depth,
    steps: 1,
    curveSegments: 64,
    bevelEnabled: size > 0,
    bevelSize: size,
    bevelThickness: thickness,
    bevelSegments: segments,
  })
  smoothWalls(geometry)
  wrapGrain(geometry, points)
  // The extrusion starts at 0, so this makes `z` the middle of its depth. It comes after
  // `wrapGrain`, which takes the grain's second coordinate from the unmoved height.
  geometry.translate(0, 0, z - depth / 2)
  const part = (isWall: boolean) => {
    const piece = geometry.clone()
    const groups = geometry.groups.filter(
      ({ materialIndex }) => (materialIndex === WALLS) === isWall,
    )
    for (const name of ['position', 'normal', 'uv']) {
      const attribute = geometry.getAttribute(name) as BufferAttribute
      const { itemSize, array } = attribute
      // Counts numbers, not vertices: groups count in vertices, so each start and length is
      // multiplied by `itemSize`.
      const size = groups.reduce((sum, { count }) => sum + count, 0) * itemSize
      const values = new Float32Array(size)
      let end = 0
      for (const { start, count } of groups) {
        values.set(array.subarray(start * itemSize, (start + count) * itemSize), end)
        end += count * itemSize
      }
      piece.setAttribute(name, new Float32BufferAttribute(values, itemSize))
    }
    return piece
  }
  return { caps: part(false), walls: part(true) }
}

function warpedPlane(warp: Warp): BufferGeometry {
  // The plane needs many small squares, because only its vertices are moved and the picture is
  // stretched straight between them.
  const plane = new PlaneGeometry(SIZE, SIZE, 96, 96)
  const position = plane.getAttribute('position')
  for (let index = 0; index < position.count; index++) {
    // The warp expects the units of the outline, from -0.5 to 0.5, so the position is divided by
    // `SIZE` and multiplied again afterwards.
    const [x, y] = warp.mapPoint(position.getX(index) / SIZE, position.getY(index) / SIZE)
    position.setXY(index, x * SIZE, y * SIZE)
  }
  return plane
}

/**
 * `Number.isFinite` doesn't convert, so numbers written as text are refused. Extra values are
 * allowed if they are finite.
 */
const isPoint = (point: unknown): point is Point =>
  Array.isArray(point) && point.length >= 2 && point.every((value) => Number.isFinite(value))

export function shape(config: BadgePresentation | null): MedalShape {
  const contour: unknown = config?.contour_points
  if (!Array.isArray(contour) || contour.length < FEWEST_POINTS || !contour.every(isPoint)) {
    throw new Error('festival_badge_contour_missing')
  }
  // Keeps a point whenever `index / part` reaches a new whole number. For 1,500 points `part` is
  // 2.5 and the indexes 0, 3, 5, 8, 10 and so on stay. Up to 600 points, `part` is 1 and all stay.
  const part = Math.max(1, contour.length / MOST_POINTS)
  const points = contour.filter(
    (_, index) => Math.floor(index / part) > Math.floor((index - 1) / part),
  )
  // The same warp is used for the outline and for both picture planes. If only one were corrected,
  // the picture would no longer fit its metal.
  const warp = config?.upper_shape === 'circle' ? circleCorrection(points) : unwarped
  const outline = points.map(([x, y]) => warp.mapPoint(x, y))
  const margin = Number(config?.plate_margin ?? USUAL_MARGIN)

  const medal = new MedalBuilder(64)
  const backing = cutContour(offsetPolygon(outline, margin * MARGIN_PART), {
    depth: 0.2,
    z: 0,
    bevel: [0.018, 0.045, 6],
  })
  const seat = cutContour(outline, { depth: 0.055, z: 0.14, bevel: [0.007, 0.018, 4] })
  medal.add('silver', backing.caps)
  medal.add('silver', backing.walls)
  medal.add('silver', seat.walls)
  medal.add('silverBright', seat.caps)
  // The front of the seat is at 0.14 + 0.0275 + 0.018 = 0.1855. The picture lies just above it and
  // the varnish just above the picture, so that no two surfaces share a height.
  medal.add('front', warpedPlane(warp), { z: 0.187 })
  medal.add('varnish', warpedPlane(warp), { z: 0.1875 })
  return medal.shape()
}
