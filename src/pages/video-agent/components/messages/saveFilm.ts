/** Saves a film in Android's public folder or in the photo album of iOS. */
import { leadToAlbumSettings } from '@/composables/files/albumRefusal'
import { savePublicFile } from '@/composables/files/publicFiles'
import {
  confirmPermissionPurpose,
  markPermissionPurposeSatisfied,
} from '@/composables/media/permissionPurpose'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { removeFile } from '@/runtime/files'
import { downloadFile } from '@/runtime/http/downloadFile'
import { saveVideoToAlbum } from '@/runtime/media'
import { detectAppPlatform } from '@/utils/systemInfo'

const MP4 = 'video/mp4'

/** Tells the user when the film is saved, or when the album is not allowed. Rejects for other failures. */
export async function saveFilm(url: string, name: string): Promise<void> {
  if (!(await confirmPermissionPurpose('saveVideoToAlbum'))) return
  if (detectAppPlatform() === 'android') {
    await savePublicFile({
      url,
      displayName: `${name.replace(/[\\/:*?"<>|]/g, '_')}_QOVA.mp4`,
      mimeType: MP4,
      collection: 'video',
      // The key ignores the link's signature, which is new each time.
      dedupeKey: `director-video:${name}:${url.split(/[?#]/, 1)[0]}`,
    })
    markPermissionPurposeSatisfied('saveVideoToAlbum')
    return
  }
  const { path } = await downloadFile([url], MP4)
  try {
    await saveVideoToAlbum(path)
    markPermissionPurposeSatisfied('saveVideoToAlbum')
    showToast(translate('song_extra.video_gen.saved_to_album'), { icon: 'success' })
  } catch (error) {
    if (!leadToAlbumSettings(error)) throw error
  } finally {
    void removeFile(path)
  }
}
