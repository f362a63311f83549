/** Metal and enamel: every medal starts from the same, and says what differs. */
import {
  Color,
  MeshPhysicalMaterial,
  type MeshPhysicalMaterialParameters,
  type Texture,
} from 'three'

export type Finish = Omit<MeshPhysicalMaterialParameters, 'emissive'> & {
  emissive?: readonly [colour: string, intensity: number]
  /** The grain of the metal shows in its gloss and its relief. */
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

/** Enamel whose colours come with the shape. */
export const gradient = (finish: Finish): MeshPhysicalMaterial =>
  material({ color: 'white', vertexColors: true, ...finish })
