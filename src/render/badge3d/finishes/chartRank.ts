/** Materials of the weekly chart's medals. */
import type { Material, Texture } from 'three'
import { gradient, material, silverPair } from '../materials'
import type { BadgeModelLevel } from '../types'

/**
 * What differs by level. The face and the banner are missing here because their colours lie in the
 * shape's corners, set by the palettes in medals/chartRank.ts.
 */
const palettes = {
  1: {
    groove: '#654486',
    accent: '#F3D9A6',
    gem: '#F06AA7',
  },
  2: {
    groove: '#405D91',
    accent: '#F0D89D',
    gem: '#F4E8C6',
  },
  3: {
    groove: '#337E8E',
    accent: '#F0E2BE',
    gem: '#F8F3E8',
  },
} as const

/**
 * The keys are the names under which medals/chartRank.ts cuts its parts. `createMedal` looks
 * materials up by them, so a new or renamed part needs its entry here.
 */
export function materials(level: BadgeModelLevel, grain: Texture): Record<string, Material> {
  const { groove, accent, gem } = palettes[level]
  // Spread first in each finish that uses it, so that a finish can still override it.
  const coat = { clearcoat: 0.88, clearcoatRoughness: 0.15 }
  return {
    ...silverPair(grain),
    face: gradient({ metalness: 0.03, roughness: 0.25, clearcoat: 1, clearcoatRoughness: 0.18 }),
    banner: gradient({ metalness: 0.03, roughness: 0.24, clearcoat: 1, clearcoatRoughness: 0.17 }),
    groove: material({
      ...coat,
      color: groove,
      emissive: [groove, 0.07],
      metalness: 0.42,
      roughness: 0.32,
    }),
    pearl: material({
      color: '#F7F3EA',
      emissive: ['#D9E5EF', 0.06],
      metalness: 0.08,
      roughness: 0.23,
      clearcoat: 1,
      clearcoatRoughness: 0.14,
    }),
    ivory: material({
      ...coat,
      color: '#F5E8CA',
      emissive: ['#CDA95F', 0.08],
      metalness: 0.48,
      roughness: 0.25,
    }),
    crown: material({
      ...coat,
      color: accent,
      emissive: ['#A9782C', 0.08],
      metalness: 0.74,
      roughness: 0.24,
    }),
    gem: material({
      color: gem,
      emissive: [gem, 0.16],
      metalness: 0.08,
      roughness: 0.18,
      clearcoat: 1,
      clearcoatRoughness: 0.1,
    }),
  }
}
