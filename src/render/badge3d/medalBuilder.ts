/** Cuts the parts of a medal, and joins those of the same material so that a frame takes fewer draw calls. */
import {
  type BufferGeometry,
  Color,
  ExtrudeGeometry,
  Float32BufferAttribute,
  Matrix4,
  type Shape,
  Vector3,
} from 'three'
import type { MedalShape } from './types'

export type Bevel = readonly [size: number, thickness: number, segments: number]

export interface Place {
  x?: number
  y?: number
  z?: number
  /** Rotation in radians about the axis that points at the viewer. */
  turn?: number
  scale?: number | readonly [x: number, y: number, z?: number]
}

export type Gradient =
  | readonly [bottom: string, middle: string, top: string]
  | readonly [bottom: string, top: string]

export interface Cut {
  depth: number
  /** The z of the part's middle. */
  z: number
  bevel: Bevel
  place?: Place
  gradient?: Gradient
  /** Extends the part back to this z, for relief that has to reach the face behind it. */
  base?: number
}

/**
 * Scales first, then turns, then moves, so `x` and `y` are not affected by the scale. A scale
 * without z leaves the depth as it is.
 */
function matrixOf({ x = 0, y = 0, z = 0, turn = 0, scale = 1 }: Place): Matrix4 {
  const [sx, sy, sz = 1] = typeof scale === 'number' ? [scale, scale] : scale
  const matrix = new Matrix4().makeTranslation(x, y, z)
  return matrix.multiply(new Matrix4().makeRotationZ(turn)).scale(new Vector3(sx, sy, sz))
}

export function colourUpwards(geometry: BufferGeometry, gradient: Gradient): void {
  const colours = gradient.map((text) => new Color(text))
  geometry.computeBoundingBox()
  const { min, max } = geometry.boundingBox!
  const height = max.y - min.y || 1
  const position = geometry.getAttribute('position')
  const values = new Float32Array(position.count * 3)
  const colour = new Color()
  for (let index = 0; index < position.count; index++) {
    const way = Math.min(1, Math.max(0, (position.getY(index) - min.y) / height))
    const at = way * (colours.length - 1)
    // Caps the step so that the top edge ends in the last colour: with three colours, `at` is 2
    // there, which makes step 1 and a full blend towards the third.
    const step = Math.min(Math.floor(at), colours.length - 2)
    colour.lerpColors(colours[step]!, colours[step + 1]!, at - step).toArray(values, index * 3)
  }
  geometry.setAttribute('color', new Float32BufferAttribute(values, 3))
}

/** Extends a part back to its `base`, but never makes it thinner than its `depth`. */
function seat({ depth, z, bevel: [, thickness], base }: Cut): { depth: number; z: number } {
  if (base === undefined) return { depth, z }
  // The front stays where it was and the back moves. For depth 0.04, z 0.27, bevel thickness 0.01
  // and base 0.215, the top is 0.3, the depth becomes 0.065 and the middle 0.2575. If `depth`
  // doesn't fit in between, the front comes forward instead.
  const top = z + depth / 2 + thickness
  const deep = Math.max(depth, top - base - 2 * thickness)
  return { depth: deep, z: base + deep / 2 + thickness }
}

/**
 * Collects parts by material until `shape` joins them. One builder serves one medal, as nothing
 * empties the collection.
 */
export class MedalBuilder {
  private readonly parts = new Map<string, BufferGeometry[]>()
  private group = new Matrix4()

  constructor(private readonly curveSegments: number) {}

  add(material: string, geometry: BufferGeometry, place: Place = {}): void {
    // `join` strings corners together without an index, so indexed parts are unrolled first. A
    // part without an index is changed in place, so the same geometry must not be added twice.
    const part = geometry.index ? geometry.toNonIndexed() : geometry
    // Cloned because `multiply` changes its matrix, and `group` still applies to later parts.
    part.applyMatrix4(this.group.clone().multiply(matrixOf(place)))
    const parts = this.parts.get(material)
    if (parts) parts.push(part)
    else this.parts.set(material, [part])
  }

  cut(material: string, outline: Shape, cut: Cut): void {
    const [bevelSize, bevelThickness, bevelSegments] = cut.bevel
    const { depth, z } = seat(cut)
    const geometry = new ExtrudeGeometry(outline, {
      depth,
      steps: 1,
      curveSegments: this.curveSegments,
      bevelEnabled: bevelSize > 0,
      bevelSize,
      bevelThickness,
      bevelSegments,
    })
    // The extrusion runs from 0 to `depth`, with the bevel beyond both ends; this puts its middle
    // at `z`.
    geometry.translate(0, 0, z - depth / 2)
    // Coloured before it is placed, so the gradient follows the part's own height.
    if (cut.gradient) colourUpwards(geometry, cut.gradient)
    this.add(material, geometry, cut.place)
  }

  /** Moves, turns and scales everything that `build` adds as one group. */
  within(place: Place, build: () => void): void {
    const before = this.group
    this.group = before.clone().multiply(matrixOf(place))
    build()
    this.group = before
  }

  shape(): MedalShape {
    return Object.fromEntries([...this.parts].map(([material, parts]) => [material, join(parts)]))
  }
}

function join(parts: BufferGeometry[]): MedalShape[string] {
  const take = (name: 'position' | 'normal' | 'uv' | 'color') => {
    const attributes = parts.map((part) => part.getAttribute(name))
    // A value that one part lacks is left out for the whole material, as the rest would no longer
    // line up with the corners.
    if (attributes.some((attribute) => !attribute)) return undefined
    const joined = new Float32Array(attributes.reduce((sum, { array }) => sum + array.length, 0))
    let start = 0
    for (const { array } of attributes) {
      joined.set(array, start)
      start += array.length
    }
    return joined
  }
  return {
    position: take('position')!,
    normal: take('normal')!,
    uv: take('uv'),
    color: take('color'),
  }
}
