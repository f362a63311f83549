/** Handles a refused access to the photo album, which the user can only allow in the phone's settings. */
import { translate } from '@/locales/translate'
import { openAppSettings } from '@/runtime/device'
import { RuntimeError } from '@/runtime/error'
import { showModal } from '@/runtime/feedback'

/** iOS names its refusal only in the message. */
const isRefused = (error: unknown) =>
  (error instanceof RuntimeError && error.reason === 'refused') ||
  /3302|PHPhotosErrorDomain|authorize/.test(String(error))

async function offerSettings(): Promise<void> {
  const { confirmed } = await showModal({
    title: translate('ui.image_utils.album_permission_required'),
    content: translate('ui.image_utils.please_allow_access_to_the_photo'),
    confirmText: translate('profile.voice_manager.go_to_settings'),
  })
  if (confirmed) await openAppSettings()
}

/** Returns false if the access wasn't refused. The caller then reports the failure. */
export function leadToAlbumSettings(error: unknown): boolean {
  if (!isRefused(error)) return false
  void offerSettings()
  return true
}
