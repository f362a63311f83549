/** Materials of the medals for certified songs. */
import type { Material, Texture } from 'three'
import { gradient, material, rims } from '../materials'
import type { BadgeModelLevel } from '../types'

/**
 * `wireGlow` lights the wire, the icon and the accent alike; the groove and the sparkle glow in
 * their own colour.
 */
const palettes = {
  1: {
    wire: '#FFD6B3',
    wireGlow: '#B76B3E',
    groove: '#9B3739',
    icon: '#F58A7E',
    accent: '#FFB49C',
    sparkle: '#FFE3C5',
  },
  2: {
    wire: '#D3FFF4',
    wireGlow: '#439B8B',
    groove: '#176C5B',
    icon: '#C9F0E2',
    accent: '#68BFA7',
    sparkle: '#E6FFF8',
  },
  3: {
    wire: '#C8EFFF',
    wireGlow: '#438DB4',
    groove: '#194B80',
    icon: '#D9EDFF',
    accent: '#7AADE0',
    sparkle: '#E8F8FF',
  },
} as const

/**
 * The keys name the parts of the shape, as `createMedal` finds each mesh's material by them. The
 * grain goes to the rim alone, where `bumpScale` from `rims` sets its relief. Finishes that leave
 * out a value get the default from `material`: the accent's metalness becomes 0.18, the sparkle's
 * roughness 0.24.
 */
export function materials(level: BadgeModelLevel, grain: Texture): Record<string, Material> {
  const { wire, wireGlow, groove, icon, accent, sparkle } = palettes[level]
  return {
    outer: material({
      ...rims[level],
      clearcoat: 0.12,
      clearcoatRoughness: 0.32,
      grain,
      envMapIntensity: 1.08,
    }),
    face: gradient({ metalness: 0.05, roughness: 0.27, clearcoat: 1, clearcoatRoughness: 0.19 }),
    groove: material({ color: groove, emissive: [groove, 0.08], metalness: 0.38, roughness: 0.32 }),
    wire: material({ color: wire, emissive: [wireGlow, 0.17], metalness: 0.72, roughness: 0.22 }),
    icon: material({
      color: icon,
      emissive: [wireGlow, 0.08],
      metalness: 0.05,
      roughness: 0.25,
      clearcoat: 1,
      clearcoatRoughness: 0.17,
    }),
    accent: material({
      color: accent,
      emissive: [wireGlow, 0.08],
      roughness: 0.25,
      clearcoat: 1,
      clearcoatRoughness: 0.18,
    }),
    sparkle: material({ color: sparkle, emissive: [sparkle, 0.14], metalness: 0.42 }),
  }
}
