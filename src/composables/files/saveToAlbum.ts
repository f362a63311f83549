/** Saves a picture or film in the photo album of iOS, and shows the result to the user. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { hideLoading, showLoading, showToast } from '@/runtime/feedback'
import { removeFile } from '@/runtime/files'
import { leadToAlbumSettings } from './albumRefusal'

/** Resolves true once the file is in the album. */
export async function saveToAlbum(file: {
  /** Resolves with the path of a temporary file, which is deleted afterwards. */
  fetch(): Promise<string>
  save(path: string): Promise<void>
  texts: Record<'saved' | 'notFetched' | 'notSaved', PlainMessageKey>
}): Promise<boolean> {
  const { fetch, save, texts } = file
  let path = ''
  showLoading(translate('song.actions.saving'), { mask: true })
  try {
    path = await fetch()
    await save(path)
    hideLoading()
    showToast(translate(texts.saved), { icon: 'success' })
    return true
  } catch (error) {
    console.warn('[SaveToAlbum] nothing was saved', error)
    hideLoading()
    if (!leadToAlbumSettings(error)) {
      showToast(translate(path ? texts.notSaved : texts.notFetched))
    }
    return false
  } finally {
    if (path) void removeFile(path)
  }
}
