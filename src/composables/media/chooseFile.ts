/** The phone's file chooser, for one file. */
import { getPlugin } from '@/native'
import type { ChosenFile } from '@/native/srFileChoose'
import { RuntimeError } from '@/runtime/error'
import { removeLocalFile } from './processing/workFiles'

/**
 * Resolves with the result of `take` for the chosen file. If that fails, the chooser's `copy` is deleted.
 * Rejects with a `RuntimeError` with `cancelled: true` if the user chooses nothing.
 */
export async function chooseFile<Result>(
  take: (file: ChosenFile & { copy?: string }) => Result | Promise<Result>,
  limits?: { maxFileSizeBytes: number },
): Promise<Result> {
  const chosen = await getPlugin('srFileChoose')!.chooseFileFromModule(limits)
  const { path, temporaryCopy } = chosen
  if (!path) throw new RuntimeError('chooseFile:fail cancel', { cancelled: true })
  const copy = temporaryCopy ? path : undefined
  try {
    return await take({ ...chosen, copy })
  } catch (error) {
    await removeLocalFile(copy)
    throw error
  }
}
