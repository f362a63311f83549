/** The installation package that the app downloads for itself on Android. */
import { getPlugin } from '@/native'
import { showWaitingDialog, type WaitingDialog } from '@/runtime/feedback'
import { getFileSize, removeFile, toAbsolutePath } from '@/runtime/files'
import { translate } from '@/locales/translate'
import { UpdateError } from './updateError'
import { passTime } from '@/utils/passTime'

/**
 * Download, install and removal share this one path, so there is at most one package at a time.
 */
const PACKAGE = '_doc/qova-app-update.apk'
const DOWNLOAD_WITHIN = 300_000
/**
 * Both the shortest time in milliseconds between two changes of the title and the pause at 100%.
 */
const SHOWN_EVERY = 200

/**
 * True from before the old package is removed until the download has ended or failed. The update
 * check reads it so as not to delete a file that is being written.
 */
let isDownloading = false
export const isUpdateApkDownloading = (): boolean => isDownloading

/** Shows a dialog that blocks the app until the download has ended. */
function showUpdateDownloadProgress(): { update(percent: number): void; close(): void } {
  const textOf = (percent: number) =>
    translate('ui.app_update.downloading', { value1: String(percent) })
  let shown = { percent: 0, at: Date.now() }
  const dialog: WaitingDialog = showWaitingDialog(textOf(0), { modal: true, backKey: 'block' })
  return {
    update(percent) {
      // With 41% on display, 42% after 50 ms is dropped, but 43% after 250 ms is shown. 100%
      // doesn't have to wait, so the last step isn't lost.
      const isDue = percent === 100 || Date.now() - shown.at >= SHOWN_EVERY
      if (percent === shown.percent || !isDue) return
      shown = { percent, at: Date.now() }
      dialog.setTitle(textOf(percent))
    },
    close: dialog.close,
  }
}

/** Rejects unless the whole package has arrived. */
async function fetchPackage(url: string): Promise<void> {
  const progress = showUpdateDownloadProgress()
  // Stays 0 if no progress report names a size. There is then no percentage, and the size check
  // below is left out.
  let total = 0
  try {
    const { download } = await import('@/runtime/http/download')
    const { statusCode, size } = await download({
      url,
      target: PACKAGE,
      timeoutMs: DOWNLOAD_WITHIN,
      onProgress(now) {
        // Rounds down: 5 of 8 bytes give 62%. The cap keeps the text at 100% if more arrives than
        // announced.
        total = now.total
        if (total > 0) progress.update(Math.min(100, Math.floor((now.received * 100) / total)))
      },
    })
    if (statusCode < 200 || statusCode > 299) {
      throw new UpdateError('ui.app_update.installation_package_download_failed', {
        value1: String(statusCode),
      })
    }
    if (total > 0 && size < total) {
      throw new UpdateError('ui.app_update.the_installation_package_download_is_incomplete')
    }
    progress.update(100)
    await passTime(SHOWN_EVERY) // shows 100% for a moment
  } finally {
    // The dialog blocks the back key, so it has to close after a failure too.
    progress.close()
  }
}

export async function downloadUpdateApk(address = ''): Promise<void> {
  const url = address.trim()
  // Requires https, as a package could be replaced on its way over plain http.
  if (!/^https:\/\/[^/]/i.test(url)) {
    throw new UpdateError('ui.app_update.installation_package_information_is_incomplete_please')
  }
  // Set only after the address has passed, and reset in `finally`; a flag left on would refuse
  // each later update by package.
  isDownloading = true
  try {
    // Runs before the download, so that a failed one doesn't leave an older package at the path. A
    // failed removal is only logged.
    await removeUpdateApk()
    await fetchPackage(url)
  } finally {
    isDownloading = false
  }
}

/** Hands the package to the phone's installer, if it is this app's own. */
export async function installUpdateApk(): Promise<void> {
  const path = toAbsolutePath(PACKAGE)
  if ((await getFileSize(PACKAGE)) <= 0) {
    throw new UpdateError('ui.app_update.the_installation_package_file_does_not')
  }
  const installer = getPlugin('qovaApkInstaller')
  if (!installer) throw new UpdateError('ui.app_update.system_installer_did_not_start')

  const own = installer.getRunningAppIdentity()
  const found = installer.inspectAndroidApk(path)
  // An empty identity of the running app counts as no match, so two missing values can't pass as
  // equal. If `found` is undefined, the name comparison fails first and its certificate is never
  // read.
  const isOwn =
    !!own.packageName &&
    !!own.certificateSha256 &&
    found?.packageName === own.packageName &&
    found.certificateSha256.toLowerCase() === own.certificateSha256.toLowerCase()
  if (!isOwn) {
    throw new UpdateError('ui.app_update.the_installation_package_download_is_incomplete')
  }
  // True means that the installer was started, not that the update is installed. That is why the
  // app asks the server again when the user returns.
  let isStarted: boolean
  try {
    isStarted = installer.startAndroidApkInstall(path)
  } catch (error) {
    console.warn('[AppUpdate] the installer failed', error)
    throw new UpdateError('ui.app_update.unable_to_open_system_installer')
  }
  if (!isStarted) throw new UpdateError('ui.app_update.system_installer_did_not_start')
}

export async function removeUpdateApk(): Promise<void> {
  // A failure is caught here, so callers can clean up without losing the error they are handling.
  await removeFile(PACKAGE).catch((error: unknown) => {
    console.warn('[AppUpdate] the old package is still there', error)
  })
}
