/** Failed downloads: tells the reason, and offers a link for the browser. */
import { FileSaveError } from '@/composables/files/saveFailure'
import { tellFailure } from '@/composables/useAction'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { setClipboard } from '@/runtime/device'
import { showModal, showToast } from '@/runtime/feedback'

const reasons: Record<string, PlainMessageKey> = {
  TIMEOUT: 'song.download.network_connection_timeout_download_aborted',
  NO_SPACE: 'song.download.the_device_is_running_out_of_memory_or_disk',
}

/** Returns the reason, worded as part of a longer message. */
export function describeDownloadError(error: unknown): string {
  const code = error instanceof FileSaveError ? error.code : ''
  return translate(reasons[code] ?? 'song.download.network_abnormality_or_restricted_environment')
}

/** Shows the message of the failed save or of the server. Without either it shows `otherwise`. */
export function tellDownloadFailure(
  error: unknown,
  otherwise: PlainMessageKey = 'song.download.download_failed_please_try_again_later',
): void {
  if (error instanceof FileSaveError && error.message) showToast(error.message)
  else tellFailure(error, otherwise)
}

/** Copies the link, so that the user can open it in a browser. Resolves false if nothing was copied. */
export async function offerLink(error: unknown, url: string, content: string): Promise<boolean> {
  const code = error instanceof FileSaveError ? error.code : ''
  if (code === 'STORAGE_PERMISSION_REQUIRED') return false
  try {
    await setClipboard(url)
  } catch {
    return false
  }
  void showModal({
    title: translate('song.actions.failed_save'),
    content,
    showCancel: false,
    confirmText: translate('chat.file_picker.i_understand'),
  })
  return true
}
