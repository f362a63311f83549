/**
 * Offers newer versions of the app. The dialog for a required update comes back until it is installed. When
 * the user returns from the settings or a store, the app checks what they did there.
 */
import { type ShownKey, translate } from '@/locales/translate'
import { canInstallPackages, getAppInfo, openAppSettings } from '@/runtime/device'
import { showToast } from '@/runtime/feedback'
import { isPrivacyAgreed } from '@/utils/privacy'
import { singleFlight } from '@/utils/singleFlight'
import {
  detectAppPlatform,
  getAppVersion,
  getReleaseChannel,
  isGooglePlayBuild,
} from '@/utils/systemInfo'
import { apiClient } from '../base/apiClient'
import { type ApiResponse, isSuccess } from '../base/unwrap'
import { setForcedUpdatePending } from '../forcedUpdate'
import { openAppStore, openOtherStore, openPlayStore, openPreferredStore } from './appStores'
import {
  downloadUpdateApk,
  installUpdateApk,
  isUpdateApkDownloading,
  removeUpdateApk,
} from './updateApk'
import { askToUpdate, showNoAppStoreDialog } from './updateDialogs'
import { UpdateError } from './updateError'
import { type AppUpdateInfo, isForced, isUnwanted, postponeUpdate, skipUpdate } from './updateInfo'
import { passTime } from '@/utils/passTime'

/**
 * Times in this block are in milliseconds. This one is handed to the update request as its
 * timeout.
 */
const CHECK_WITHIN = 8_000
/**
 * Wait between two looks at whether the user has agreed to the privacy terms on Android.
 */
const CONSENT_CHECK = 3_000
const ASK_AGAIN_AFTER = 800
const OTHER_STORE_AFTER = 180
/** From this API level on, each app needs its own permission to install packages. */
const ASKS_PER_APP_FROM = 26

/** The settings or store page that the user was sent to, until the app is in front again. */
type Errand =
  | { to: 'permission'; info: AppUpdateInfo; hasPackage: boolean }
  | { to: 'installer' }
  /** `isRight`: the store has the update, so the dialog needn't return. */
  | { to: 'store'; info: AppUpdateInfo; isRight: boolean }

/**
 * The required update that still has to be installed. It is written through `setPending`, so that
 * the flag in `forcedUpdate` changes with it.
 */
let pendingForced: AppUpdateInfo | undefined
/**
 * Set before the user leaves the app, and taken and cleared by `resumeAppUpdate` when they return.
 */
let errand: Errand | undefined
let isDialogOpen = false
let consentCheck: ReturnType<typeof setTimeout> | undefined

function setPending(info?: AppUpdateInfo): void {
  pendingForced = info
  setForcedUpdatePending(info !== undefined)
}

/** Returns undefined if the app's version or channel is unknown. */
function describeApp(platform: 'android' | 'ios'): Record<string, unknown> | undefined {
  // A missing or odd value ends the check before any request. On Android a version code of 0 or
  // NaN counts as unknown, while iOS needs nothing but the version name.
  const { versionName, versionCode } = getAppVersion()
  const version_name = versionName.trim()
  if (platform === 'ios') return version_name ? { platform, version_name } : undefined
  const channel = getReleaseChannel().trim().toLowerCase()
  const isKnown = version_name && channel && Number.isInteger(versionCode) && versionCode > 0
  return isKnown ? { platform, channel, version_name, version_code: versionCode } : undefined
}

/** Accepts any answer with data, as some successes have an unusual status. Throws for other failures. */
function readAnswer(answer: ApiResponse<AppUpdateInfo | undefined>): AppUpdateInfo {
  // A failure status with data still counts as an answer, a success without data means no update,
  // and a failure without data throws.
  if (!answer.data && !isSuccess(answer)) throw new Error(answer.msg || `status ${answer.status}`)
  return (answer.data as AppUpdateInfo | undefined) ?? { has_update: false }
}

/**
 * Asks the server and turns the answer into the pending state and, if needed, a dialog. The dialog
 * isn't awaited, so the check ends while the user is still deciding.
 */
async function check(asksAgain: boolean): Promise<void> {
  const platform = detectAppPlatform()
  if (platform === 'app') return
  // Drops a waiting consent timer, so that a check started in the meantime doesn't leave two of
  // them running.
  clearTimeout(consentCheck)
  if (platform === 'android' && !isPrivacyAgreed()) {
    // Goes through `checkAppUpdate` again, so it repeats every 3 seconds until the user agrees.
    // Nothing is sent before that.
    consentCheck = setTimeout(() => void checkAppUpdate(), CONSENT_CHECK)
    return
  }
  const app = describeApp(platform)
  if (!app) return console.warn('[AppUpdate] the version of the app is unknown')

  try {
    const answer = await apiClient.post<AppUpdateInfo | undefined>(
      '/serv/api/v1/app-update/check',
      app,
      {
        timeout: CHECK_WITHIN,
        skipToken: true,
        skipCommonParams: true,
      },
    )
    const info = readAnswer(answer)
    const isDue = info.has_update && isForced(info)
    // Runs only once an answer has been read. An answer without a required update therefore lifts
    // an earlier one, while a failed request leaves it pending.
    setPending(isDue ? info : undefined)
    if (!info.has_update) {
      // With nothing newer to install, the package is left over. It stays during a download, which
      // is writing to the same path.
      if (platform === 'android' && !isUpdateApkDownloading()) await removeUpdateApk()
    } else if (isDue || !isUnwanted(info)) void showUpdateDialog(info)
  } catch (error) {
    console.warn('[AppUpdate] the check failed', error)
    // Without `asksAgain` a failed check stays silent, even if a required update is pending.
    if (asksAgain && pendingForced) void showUpdateDialog(pendingForced)
  }
}

const checkOnce = singleFlight(check)

/** Never rejects. With `asksAgain`, a failed check shows a required update again. */
export const checkAppUpdate = (asksAgain = false): Promise<void> => checkOnce(asksAgain)

function showForcedUpdateAgain(): void {
  // `pendingForced` is read when the timer fires, not when it is set. Callers may thus use this
  // after optional updates too: with nothing pending, no dialog appears.
  setTimeout(() => {
    if (pendingForced) void showUpdateDialog(pendingForced)
  }, ASK_AGAIN_AFTER)
}

async function showUpdateDialog(info: AppUpdateInfo): Promise<void> {
  // A second request is dropped, not queued, so two dialogs never lie on top of each other.
  if (isDialogOpen) return
  isDialogOpen = true
  const answer = await askToUpdate(info).finally(() => {
    isDialogOpen = false
  })
  // The forced case comes before skip and postpone, so a required update is never recorded as
  // dismissed.
  if (answer === 'update') await startAppUpdate(info)
  else if (isForced(info)) showForcedUpdateAgain()
  else if (answer === 'skip') skipUpdate(info)
  else postponeUpdate(info)
}

async function startAppUpdate(info: AppUpdateInfo): Promise<void> {
  const platform = detectAppPlatform()
  const action = info.action?.type
  if (platform === 'ios' && action === 'open_app_store') {
    return visit(info, openAppStore, () =>
      failAppUpdate(info, 'ui.app_update.cannot_open_app_store'),
    )
  }
  if (platform === 'android') {
    // Comes before the action is looked at: a Google Play build goes to the Play store even if the
    // server says `download_apk`.
    if (isGooglePlayBuild()) return visit(info, openPlayStore, () => giveUpOnStores(info))
    if (action === 'download_apk') return updateByPackage(info)
    if (action === 'open_store') return visitStores(info)
  }
  failAppUpdate(info, 'ui.app_update.unable_to_open_update_page')
}

/** Sends the user to a store. Sets `errand` first, as the user may be back before `open` resolves. */
async function visit(
  info: AppUpdateInfo,
  open: () => Promise<boolean>,
  otherwise: () => unknown,
  isRight = true,
): Promise<void> {
  // If the store doesn't open, the errand is cleared again before `otherwise` runs. Otherwise the
  // next return to the app would be taken for a return from a store.
  errand = { to: 'store', info, isRight }
  if (await open()) return
  errand = undefined
  await otherwise()
}

function visitStores(info: AppUpdateInfo): Promise<void> {
  // The server's preferred store wins over the channel. For example, " StoreA " becomes "storea".
  const preferred = (info.action?.preferred_store || info.channel || '').trim().toLowerCase()
  const tryOthers = async () => {
    await passTime(OTHER_STORE_AFTER)
    // Passes false for `isRight`, so coming back from another store leads to a new check instead
    // of postponing the offer.
    await visit(
      info,
      () => openOtherStore(preferred),
      () => giveUpOnStores(info),
      false,
    )
  }
  return visit(info, () => openPreferredStore(preferred), tryOthers)
}

async function giveUpOnStores(info: AppUpdateInfo): Promise<void> {
  await showNoAppStoreDialog(info)
  showForcedUpdateAgain()
}

function failAppUpdate(info: AppUpdateInfo, reason: ShownKey | UpdateError): void {
  errand = undefined
  // `showForcedUpdateAgain` looks at `pendingForced` alone, so the update has to be recorded
  // before it is called.
  if (isForced(info)) setPending(info)
  showToast(reason instanceof UpdateError ? reason.message : translate(reason))
  showForcedUpdateAgain()
}

/**
 * At API level 25 this is true without asking the phone; from 26 on `canInstallPackages` decides.
 */
const canInstallUnknownApps = () =>
  getAppInfo().apiLevel < ASKS_PER_APP_FROM || canInstallPackages()

async function openUnknownSourcesSettings(info: AppUpdateInfo, hasPackage: boolean): Promise<void> {
  // Keeps `hasPackage`, so that `resumeAppUpdate` can go on with the install instead of
  // downloading again.
  errand = { to: 'permission', info, hasPackage }
  showToast(translate('ui.app_update.please_allow_qova_to_install_unknown'), { duration: 2_500 })
  try {
    await openAppSettings('installUnknownApps')
  } catch (error) {
    console.warn('[AppUpdate] the settings did not open', error)
    throw new UpdateError('ui.app_update.unable_to_open_installation_permission_settings')
  }
}

async function updateByPackage(info: AppUpdateInfo, hasPackage = false): Promise<void> {
  if (isUpdateApkDownloading()) {
    return showToast(translate('ui.app_update.installation_package_is_downloading'))
  }
  try {
    if (!hasPackage) {
      // The `await` matters here: without it, a failure to open the settings would bypass the
      // catch below, and the errand would remain set.
      if (!canInstallUnknownApps()) return await openUnknownSourcesSettings(info, false)
      await downloadUpdateApk(info.download_url)
      // Asked again because the permission may have been withdrawn during the download. This time
      // the package exists, hence true.
      if (!canInstallUnknownApps()) return await openUnknownSourcesSettings(info, true)
    }
    errand = { to: 'installer' }
    await installUpdateApk()
  } catch (error) {
    console.warn('[AppUpdate] the package was not installed', error)
    // The package goes after any failure, so the next try starts with a new download.
    await removeUpdateApk()
    const isTold = error instanceof UpdateError
    failAppUpdate(
      info,
      isTold ? error : 'ui.app_update.installation_package_download_failed_please_try',
    )
  }
}

/** Call this each time the app comes to the front. */
export async function resumeAppUpdate(): Promise<void> {
  // Taken and cleared first, so that one errand is handled once and the steps below can set a new
  // one.
  const done = errand
  errand = undefined
  if (done?.to === 'permission') {
    const { info, hasPackage } = done
    if (canInstallUnknownApps()) return updateByPackage(info, hasPackage)
    await removeUpdateApk()
    return failAppUpdate(info, 'ui.app_update.please_allow_qova_to_install_unknown_2')
  }
  // The user has seen the update in its store, so the offer rests until the app ends. A required
  // update falls through to a new check instead.
  if (done?.to === 'store' && done.isRight && !isForced(done.info)) {
    return postponeUpdate(done.info)
  }
  // Without an errand, coming to the front does nothing. With one, even a failed check brings a
  // required update back.
  if (done) await checkAppUpdate(true)
}
