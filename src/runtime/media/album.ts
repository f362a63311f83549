/** The album and the document viewer. */
import { getPermissionStatus } from '@/runtime/device'
import { RuntimeError } from '@/runtime/error'
import { copyFile, exportFile, extensionOf, getFileObject } from '@/runtime/files'
import { toLocalPath } from './images'

const ALBUM = '_documents/album'

/** Saves one copy in the album folder, and one in the browser's downloads. */
async function saveToAlbum(operation: string, source: string): Promise<void> {
  if ((await getPermissionStatus('android.permission.WRITE_EXTERNAL_STORAGE')) === 'denied') {
    throw new RuntimeError(`${operation}:fail auth deny`, { reason: 'refused' })
  }
  const path = await toLocalPath(operation, source)
  const extension = extensionOf(path)
  await copyFile(path, `${ALBUM}/${Date.now()}${extension && `.${extension}`}`)
  await exportFile(path)
}

export function saveImageToAlbum(path: string): Promise<void> {
  return saveToAlbum('saveImageToAlbum', path)
}

export function saveVideoToAlbum(path: string): Promise<void> {
  return saveToAlbum('saveVideoToAlbum', path)
}

/**
 * Opens a file in a new browser tab. A page would run there as a part of this app, so anything that
 * is no picture, sound, video or PDF is shown as text.
 */
export async function openDocument(
  path: string,
  options: { type?: 'pdf'; showMenu?: boolean } = {},
): Promise<void> {
  const file = await getFileObject(path)
  const harmless = /^(application\/pdf|audio\/|video\/|image\/(?!svg))/.test(file.type)
  const type = options.type === 'pdf' ? 'application/pdf' : harmless ? file.type : 'text/plain'
  const url = URL.createObjectURL(new Blob([file], { type }))
  setTimeout(() => URL.revokeObjectURL(url), 60_000)
  if (!window.open(url, '_blank')) throw new RuntimeError('openDocument:fail popup refused')
}
