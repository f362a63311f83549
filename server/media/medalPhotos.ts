/**
 * Pictures of the badges that have a 3D model, taken by `npm run medals`. They look just like the model, so that nobody
 * notices when the model replaces them.
 */
import { readFile } from 'node:fs/promises'

/** The model of each motif. */
const models = {
  plays: 'plays',
  proofs: 'evidence',
  wave: 'sheaf-rank',
  moon: 'festival-image-plaque',
}

export type SolidMotif = keyof typeof models
export const isSolidMotif = (name: string): name is SolidMotif => Object.hasOwn(models, name)

/** Returns nothing if the model has no such level. */
export const medalPhoto = (
  motif: SolidMotif,
  level: number,
): Promise<Uint8Array<ArrayBuffer> | undefined> =>
  readFile(new URL(`medalPhotos/${models[motif]}-${level}.webp`, import.meta.url)).then(
    (content) => new Uint8Array(content),
    () => undefined,
  )
