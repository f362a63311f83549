/** Pictures of the badges that have a model, as `npm run medals` takes them: the model then takes over unseen. */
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

/** Undefined for a level that the model doesn't have. */
export const medalPhoto = (
  motif: SolidMotif,
  level: number,
): Promise<Uint8Array<ArrayBuffer> | undefined> =>
  readFile(new URL(`medalPhotos/${models[motif]}-${level}.webp`, import.meta.url)).then(
    (content) => new Uint8Array(content),
    () => undefined,
  )
