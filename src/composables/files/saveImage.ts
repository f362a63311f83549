/** Puts a picture into the phone's album. */
import { translate } from '@/locales/translate'
import { hideLoading, showLoading, showToast } from '@/runtime/feedback'
import { saveImageToAlbum } from '@/runtime/media'

/** Tells the user how it went itself. */
export async function saveImage(url: string): Promise<boolean> {
  if (!url) {
    showToast(translate('ui.image_utils.the_image_address_is_empty'))
    return false
  }
  showLoading(translate('song.actions.saving'), { mask: true })
  try {
    await saveImageToAlbum(url)
  } catch (error) {
    console.warn('[SaveImage] nothing was saved', error)
    hideLoading()
    showToast(translate('song.actions.failed_save'))
    return false
  }
  hideLoading()
  showToast(translate('ui.image_utils.has_been_saved_in_the_album'), { icon: 'success' })
  return true
}
