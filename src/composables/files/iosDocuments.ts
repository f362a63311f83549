/** The app's folder in the Files app. */
import { copyFile, toAbsolutePath, writeFile } from '@/runtime/files'
import { openOutside } from '@/runtime/navigation'

const FOLDER = '_documents/QOVA'

/** Replaces a file of the same name. Resolves with its path. */
export async function saveToIosDocuments(
  source: { content: string } | { path: string },
  fileName: string,
): Promise<string> {
  const target = `${FOLDER}/${fileName}`
  if ('content' in source) await writeFile(target, source.content)
  else await copyFile(source.path, target)
  return toAbsolutePath(target)
}

/** Shows a saved file in its folder; rejects without a Files app. */
export async function openFilesApp(savedPath: string): Promise<void> {
  const folder = savedPath.slice(0, savedPath.lastIndexOf('/') + 1)
  try {
    await openOutside(`shareddocuments://${folder}`)
  } catch {
    await openOutside('shareddocuments://')
  }
}
