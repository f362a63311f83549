/** Metal and enamel for all medals. Each medal only passes what differs from the common look. */
import {
  Color,
  MeshPhysicalMaterial,
  type MeshPhysicalMaterialParameters,
  type Texture,
} from 'three'
import type { BadgeModelLevel } from './types'

export type Finish = Omit<MeshPhysicalMaterialParameters, 'emissive'> & {
  emissive?: readonly [colour: string, intensity: number]
  /** A texture that gives metal its grain, by varying its gloss and relief. */
  grain?: Texture
}

export function material({
  emissive,
  grain,
  specularColor,
  ...finish
}: Finish): MeshPhysicalMaterial {
  const made = new MeshPhysicalMaterial({
    metalness: 0.18,
    roughness: 0.24,
    clearcoat: 0.9,
    clearcoatRoughness: 0.12,
    ...finish,
  })
  if (emissive) {
    made.emissive.set(emissive[0])
    made.emissiveIntensity = emissive[1]
  }
  if (specularColor) made.specularColor = new Color(specularColor)
  if (grain) Object.assign(made, { roughnessMap: grain, bumpMap: grain })
  return made
}

/** Materials of a medal's rim, by its level: champagne pink, silver, champagne gold. */
export const rims = {
  1: {
    color: '#E8B7A7',
    emissive: ['#6A3932', 0.06],
    metalness: 0.72,
    roughness: 0.64,
    bumpScale: 0.022,
  },
  2: {
    color: '#B4BAC7',
    emissive: ['#171A24', 0.025],
    metalness: 0.92,
    roughness: 0.72,
    bumpScale: 0.028,
  },
  3: {
    color: '#F6D78E',
    emissive: ['#F3BB42', 0.028],
    metalness: 0.75,
    roughness: 0.44,
    bumpScale: 0.016,
  },
} satisfies Record<BadgeModelLevel, Finish>

/** Enamel that takes its colours from the shape's corners. */
export const gradient = (finish: Finish): MeshPhysicalMaterial =>
  material({ color: 'white', vertexColors: true, ...finish })

/** The dull and the shiny silver of chart medals and plaques. */
export const silverPair = (grain: Texture) => ({
  silver: material({
    color: '#CBD1DB',
    emissive: ['#27303E', 0.035],
    metalness: 0.92,
    roughness: 0.62,
    clearcoat: 0.15,
    clearcoatRoughness: 0.34,
    grain,
    bumpScale: 0.024,
    envMapIntensity: 1.08,
  }),
  silverBright: material({
    color: '#F0F3F7',
    emissive: ['#778190', 0.07],
    metalness: 0.88,
    roughness: 0.28,
    clearcoat: 0.88,
    clearcoatRoughness: 0.15,
    envMapIntensity: 1.12,
  }),
})
