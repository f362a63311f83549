/** Saves a picture in Android's public folder, or in the photo album of iOS. */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { extensionOf, moveFile, typeOfName } from '@/runtime/files'
import { downloadFile } from '@/runtime/http/downloadFile'
import { saveImageToAlbum } from '@/runtime/media'
import { detectAppPlatform } from '@/utils/systemInfo'
import type { FileSaveProgress } from './fileProgress'
import { savePublicFile } from './publicFiles'
import { FileSaveError } from './saveFailure'
import { saveToAlbum } from './saveToAlbum'

const wholeAddress = (url: string) => url.split(/[?#]/, 1)[0]!

/**
 * Shows the result to the user, and resolves true if the picture is on the phone. `name` has no extension.
 * Progress and key are for Android.
 */
export async function saveImage(
  url: string,
  name = '',
  onProgress?: (at: FileSaveProgress) => void,
  dedupeKey?: string,
): Promise<boolean> {
  if (!url) {
    showToast(translate('ui.image_utils.the_image_address_is_empty'))
    return false
  }
  // This stays outside the `try`, since `saveToAlbum` shows its own result and resolves false on
  // failure. A second toast would follow otherwise.
  if (detectAppPlatform() !== 'android') return saveToPhotos(url, name)
  try {
    await saveToPictures(url, name, onProgress, dedupeKey)
    return true
  } catch (error) {
    console.warn('[SaveImage] nothing was saved', error)
    // Only the message of a `FileSaveError` is meant for the user. Others go to the console and
    // are replaced by a general text.
    const told = error instanceof FileSaveError ? error.message : ''
    showToast(told || translate('song.actions.failed_save'))
    return false
  }
}

async function saveToPictures(
  url: string,
  name: string,
  onProgress?: (at: FileSaveProgress) => void,
  dedupeKey?: string,
): Promise<void> {
  // Replaces characters that file names can't hold on common systems: `A/B` becomes `A_B`. An
  // empty name gets the time, which then also enters the default key.
  const fileName = name.replace(/[/\\:*?"<>|]/g, '_') || `image_${Date.now()}`
  const written = extensionOf(wholeAddress(url))
  const extension = /^(png|webp|gif|jpe?g)$/.test(written) ? written : 'jpg'
  const displayName = `${fileName}_${Date.now()}.${extension}`
  // The default key leaves out the query and the time in `displayName`, so a named picture keeps
  // its key when its link is signed anew.
  await savePublicFile({
    url,
    displayName,
    mimeType: typeOfName(displayName),
    collection: 'image',
    dedupeKey: dedupeKey || `image:${fileName}:${wholeAddress(url)}`,
    onProgress,
  })
}

function saveToPhotos(url: string, name: string): Promise<boolean> {
  // Keeps ASCII letters, digits, underscores and the Chinese characters in this range, 50 at most.
  // If nothing is left, the name is `image`.
  const cleanName = name.replace(/[^\u4E00-\u9FA5\w]/g, '').slice(0, 50) || 'image'
  const path = `_downloads/${cleanName}_${Date.now()}.jpg`
  return saveToAlbum({
    async fetch() {
      // The path is returned only after the move. Until then `saveToAlbum` has none, so it reports
      // a failed download and has nothing to delete.
      await moveFile((await downloadFile([url], 'image/jpeg')).path, path)
      return path
    },
    save: saveImageToAlbum,
    texts: {
      saved: 'ui.image_utils.has_been_saved_in_the_album',
      notFetched: 'song.download.download_failed_2',
      notSaved: 'song.actions.failed_save',
    },
  })
}
