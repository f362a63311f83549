/** Temporary files of an upload. The caller deletes them. */
import { extensionOf, getFileSize, makeFolder, removeFile, toAppPath } from '@/runtime/files'

const WORK_FOLDER = '_doc/qova-upload-media'
const LONGEST_NAME = 48

/** Removes folder and extension. */
export function fileBaseName(name = ''): string {
  const file = name.slice(name.lastIndexOf('/') + 1)
  return file.replace(/\.[a-z\d]{1,8}$/i, '') || 'video'
}

export async function createUploadWorkFile(name: string): Promise<string> {
  await makeFolder(WORK_FOLDER)
  const stem = fileBaseName(name)
    .replace(/[\\/:*?"<>|\s]+/g, '_')
    .replace(/_+/g, '_')
    .slice(0, LONGEST_NAME)
  return `${WORK_FOLDER}/${stem}_${Date.now()}.${extensionOf(name) || 'dat'}`
}

/** Resolves -1 if the file can't be read. */
export const readLocalFileSize = (path: string): Promise<number> => getFileSize(path)

export async function removeLocalFile(path: string | undefined): Promise<void> {
  if (path) await removeFile(path).catch(() => {})
}

/** Deletes a processed copy, but never the user's own file. */
export async function removeProcessedFile(path: string | undefined): Promise<void> {
  if (path && toAppPath(path).startsWith(`${WORK_FOLDER}/`)) await removeLocalFile(path)
}
