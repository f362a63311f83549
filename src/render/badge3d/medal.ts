/** Builds the 3D model of a medal: its shape from the worker, its materials and its engraved back. */
import {
  BufferGeometry,
  BufferAttribute,
  Group,
  type Material,
  Mesh,
  MeshBasicMaterial,
  PlaneGeometry,
  SRGBColorSpace,
  Texture,
  TextureLoader,
} from 'three'
import { resolveAddress } from '@/runtime/http'
import { cutShape } from './cutShape'
import { materials as chartRankMaterials } from './finishes/chartRank'
import { materials as evidenceMaterials } from './finishes/evidence'
import { materials as plaqueMaterials } from './finishes/plaque'
import { materials as playsMaterials } from './finishes/plays'
import { type EngravingStyle, engravingTexture, type Grain, grainTexture } from './textures'
import type { BadgeModelLevel, BadgeModelSeries, BadgeRenderOptions } from './types'

type Colours = EngravingStyle['colours']
/**
 * The plane that carries the engraving. A negative z lies on the side away from the front.
 */
type Back = readonly [width: number, height: number, y: number, z: number]

/**
 * What sets one kind of medal apart. `materials` has to return an entry for each part name in the
 * shape that the worker cuts for the same series.
 */
interface Series {
  scale: number
  grain: Grain
  back: Back
  engraving(level: BadgeModelLevel): EngravingStyle
  materials(level: BadgeModelLevel, grain: Texture, artwork: Texture): Record<string, Material>
}

const playsColours: Record<BadgeModelLevel, Colours> = {
  1: ['rgba(255, 238, 231, 0.58)', 'rgba(78, 42, 38, 0.74)', 'rgba(251, 214, 203, 0.74)'],
  2: ['rgba(241, 246, 255, 0.44)', 'rgba(22, 27, 48, 0.78)', 'rgba(74, 82, 112, 0.7)'],
  3: ['rgba(255, 247, 216, 0.58)', 'rgba(76, 55, 24, 0.76)', 'rgba(217, 180, 96, 0.76)'],
}
const LIGHT = 'rgba(255, 255, 255, 0.46)'
const evidenceColours: Record<BadgeModelLevel, Colours> = {
  1: [LIGHT, 'rgba(74, 43, 35, 0.82)', 'rgba(148, 87, 71, 0.82)'],
  2: [LIGHT, 'rgba(42, 45, 52, 0.82)', 'rgba(84, 90, 105, 0.82)'],
  3: [LIGHT, 'rgba(85, 62, 25, 0.82)', 'rgba(169, 125, 50, 0.82)'],
}
/**
 * Common layout of the engravings except the plaque's. `lower` moves the name and the date but not
 * the logo: 5 gives 275 and 530, with the logo still at 860.
 */
const lines = (colours: Colours, lower = 0): EngravingStyle => ({
  name: 270 + lower,
  date: 525 + lower,
  logo: 860,
  shift: [-3, 3],
  colours,
})

const seriesTable: Record<BadgeModelSeries, Series> = {
  plays: {
    scale: 0.75,
    grain: [8128, 50, 88, 168],
    back: [2.08, 2.08, 0.02, -0.132],
    engraving: (level) => lines(playsColours[level]),
    materials: playsMaterials,
  },
  evidence: {
    scale: 0.62,
    grain: [4117, 48, 88, 168],
    back: [2.08, 2.36, -0.08, -0.132],
    engraving: (level) => lines(evidenceColours[level]),
    materials: evidenceMaterials,
  },
  'sheaf-rank': {
    scale: 0.61,
    grain: [9277, 44, 90, 166],
    back: [2.08, 2.36, -0.08, -0.132],
    engraving: () =>
      lines(
        ['rgba(255, 255, 255, 0.48)', 'rgba(47, 55, 68, 0.82)', 'rgba(126, 136, 151, 0.88)'],
        5,
      ),
    materials: chartRankMaterials,
  },
  'festival-image-plaque': {
    scale: 0.69,
    grain: [9277, 44, 90, 166],
    back: [2.42, 2.42, 0, -0.147],
    engraving: () => ({
      name: 300,
      date: 520,
      logo: 790,
      shift: [-4, 4],
      colours: ['rgba(255, 255, 255, 0.42)', 'rgba(42, 48, 58, 0.86)', 'rgba(126, 134, 145, 0.92)'],
      isPlaque: true,
    }),
    // The one series that gets a real picture here; for the others `createMedal` passes an empty
    // texture.
    materials: (_level, grain, artwork) => plaqueMaterials(grain, artwork),
  },
}

/** The picture for a plaque's front failed to load. */
export class ArtworkError extends Error {}

async function loadArtwork(address: string): Promise<Texture> {
  const wanted = address.trim()
  // Thrown outside the `try`, so a blank address surfaces as a plain `Error` and not as an
  // `ArtworkError`.
  if (!wanted) throw new Error('festival_badge_front_texture_missing')
  try {
    const texture = await new TextureLoader().loadAsync(resolveAddress(wanted))
    // The picture holds sRGB colours; without this mark three.js would take them as linear and
    // show them too pale.
    return Object.assign(texture, { colorSpace: SRGBColorSpace, anisotropy: 8 })
  } catch (error) {
    throw new ArtworkError('the artwork did not load', { cause: error })
  }
}

function engravedBack([width, height, y, z]: Back, map: Texture): Mesh {
  const engraved = new MeshBasicMaterial({
    map,
    transparent: true,
    depthWrite: false,
    toneMapped: false,
  })
  const back = new Mesh(new PlaneGeometry(width, height), engraved)
  back.position.set(0, y, z)
  // A plane faces +z and shows nothing from behind, so it is turned to face backwards; the
  // engraving then reads the right way round from there.
  back.rotation.y = Math.PI
  return back
}

export async function createMedal(options: BadgeRenderOptions): Promise<Group> {
  const { badgeSeries, badgeLevel, modelScale, frontTextureSrc, presentationConfig } = options
  const series = seriesTable[badgeSeries]
  const isPlaque = badgeSeries === 'festival-image-plaque'
  // Both waits run side by side, and the first failure rejects the whole medal. The materials come
  // after them because they need the artwork.
  const [shape, artwork] = await Promise.all([
    cutShape(badgeSeries, badgeLevel, presentationConfig),
    isPlaque ? loadArtwork(frontTextureSrc) : new Texture(),
  ])
  const materials = series.materials(badgeLevel, grainTexture(series.grain), artwork)
  const medal = new Group()
  medal.rotation.x = 0.02
  // One mesh for each material name. `color` is there if all parts of that material were cut with
  // a gradient, and `gradient` materials read it as vertex colours.
  for (const [name, { position, normal, uv, color }] of Object.entries(shape)) {
    const geometry = new BufferGeometry()
    geometry.setAttribute('position', new BufferAttribute(position, 3))
    geometry.setAttribute('normal', new BufferAttribute(normal, 3))
    if (uv) geometry.setAttribute('uv', new BufferAttribute(uv, 2))
    if (color) geometry.setAttribute('color', new BufferAttribute(color, 3))
    medal.add(new Mesh(geometry, materials[name]))
  }
  medal.add(engravedBack(series.back, engravingTexture(series.engraving(badgeLevel), options)))
  // The outer group holds place and size, the inner one the slight tilt. With a model scale of 1,
  // a medal of the plays series is shown at 0.75 of the size it was cut in.
  const holder = new Group()
  holder.add(medal)
  holder.position.y = 0.12
  holder.scale.setScalar(series.scale * modelScale)
  return holder
}

/**
 * Includes the engraved back, as it is a mesh in the same group, so `disposeMedal` frees its
 * texture as well.
 */
export const meshesOf = (medal: Group): Mesh<BufferGeometry, Material>[] => {
  const meshes: Mesh<BufferGeometry, Material>[] = []
  medal.traverse((part) => part instanceof Mesh && meshes.push(part))
  return meshes
}

/** Leaves out the reflected surroundings, which belong to the studio. */
export const texturesOf = (medal: Group): Set<Texture> =>
  new Set(
    meshesOf(medal).flatMap(({ material }) =>
      Object.entries(material).flatMap(([slot, value]) =>
        slot !== 'envMap' && value instanceof Texture ? value : [],
      ),
    ),
  )

export function disposeMedal(medal: Group): void {
  // three.js doesn't free textures along with a material. They come as a set, so one in several
  // slots is released once: the grain is both roughness and bump map, and the artwork lies in two
  // materials.
  for (const texture of texturesOf(medal)) texture.dispose()
  for (const { geometry, material } of meshesOf(medal)) {
    geometry.dispose()
    material.dispose()
  }
}
