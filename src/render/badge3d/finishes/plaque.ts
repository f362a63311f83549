/** Materials of a festival's plaque. Its picture lies on the metal as enamel. */
import { type Material, MeshBasicMaterial, MeshPhysicalMaterial, type Texture } from 'three'
import { silverPair } from '../materials'

/**
 * `front` shows the picture in its own colours, without light or tone mapping. `varnish` adds a
 * faint layer of the same picture that does catch light, and writes no depth so that it masks
 * nothing drawn after it.
 */
export function materials(grain: Texture, artwork: Texture): Record<string, Material> {
  return {
    ...silverPair(grain),
    front: new MeshBasicMaterial({
      map: artwork,
      transparent: true,
      alphaTest: 0.025,
      toneMapped: false,
    }),
    varnish: new MeshPhysicalMaterial({
      map: artwork,
      transparent: true,
      opacity: 0.08,
      alphaTest: 0.002,
      depthWrite: false,
      metalness: 0,
      roughness: 0.42,
      clearcoat: 0.45,
      clearcoatRoughness: 0.26,
    }),
  }
}
