/**
 * The app's work at its start, when it comes to the front, and when it is left. Each job is explained in its
 * own module.
 */
import { installNavigationGuards } from './composables/navigation/navigationGuards'
import { onLogout } from './composables/useAuth'
import { useMinorMode } from './composables/useMinorMode'
import { loadLater } from './runtime/later'
import {
  type LaunchOptions,
  onAppHide,
  onAppLaunch,
  onAppShow,
  onNewIntent,
} from './runtime/lifecycle'
import { closeCoveredPages } from './runtime/navigation'
import { storage } from './runtime/storage'
import { setLaunchAdEligibility } from './services/ads/launchAd'
import { installAppLinkInterceptor } from './services/launch/appLinkOpener'
import { authService } from './services/authService'
import { captureAppLifecycle } from './services/launch/appOpenAnalytics'
import { readLaunchArguments } from './services/launch/launchArguments'
import { syncUnreadCount } from './services/notificationBadge'
import { openOrders } from './services/payments/openOrders'
import { registerPushHandler, reportPushJobClick } from './services/launch/pushRuntime'
import { handleGroupShareEntry } from './services/launch/shareEntry'
import { scheduleAppUpdateCheck, resumeAppUpdate } from './services/launch/updateCheck'
import { onUserChanged, readAuthToken } from './utils/authToken'
import { runMinuteClock } from './utils/minuteClock'
import { isPrivacyAgreed } from './utils/privacy'
import { searchHistory } from './utils/searchHistory'
import {
  detectAppPlatform,
  getReleaseChannel,
  isGooglePlayBuild,
  isIosApp,
} from './utils/systemInfo'
import { clearTaskReturnContext, hideTaskReturnEntry } from './utils/taskReturnContext'

const ARGUMENTS_AFTER = 100
const CONSENT_CHECK = 3_000

const readArgumentsSoon = () => void setTimeout(readLaunchArguments, ARGUMENTS_AFTER)

function keepSource(): void {
  const platform = detectAppPlatform()
  const channel = getReleaseChannel()
  storage.keep('app_source_type', platform === 'app' ? 'h5' : platform)
  storage.keep('app_source_data', JSON.stringify(channel ? { channel } : {}))
}

function syncMinorModeWhenConsented(): void {
  if (isPrivacyAgreed()) void useMinorMode().syncStatus()
  else setTimeout(syncMinorModeWhenConsented, CONSENT_CHECK)
}

/** Ends left sessions first, as a late sign-out could undo the binding. */
async function bindForPushes(): Promise<void> {
  await authService.endLeftSessions().catch(() => {}) // tried again at the next start
  const { bindPushDevice } = await loadLater(() => import('./services/launch/pushBinding'))
  await bindPushDevice()
}

async function startAdvertisingKit(): Promise<void> {
  const { initOceanEngineConvert } = await loadLater(
    () => import('./services/launch/oceanEngineConvert'),
  )
  await initOceanEngineConvert()
}

async function reportConversions(): Promise<void> {
  const { trackLaunchConversions } = await loadLater(() => import('./services/adAttribution'))
  await trackLaunchConversions()
}

/** Tells the user about payments that were confirmed while they were away. */
async function welcomePurchases(): Promise<void> {
  if (!isGooglePlayBuild() && !isIosApp() && openOrders().length === 0) return
  const { welcomePayments } = await loadLater(
    () => import('./composables/payments/welcomePayments'),
  )
  await welcomePayments()
}

function doLater(job: () => Promise<void>, delay: number): void {
  setTimeout(() => {
    job().catch((error: unknown) => console.warn('[App] a job failed', error))
  }, delay)
}

/** Delays these jobs, so that the first screen comes first. */
function startBackgroundJobs(): void {
  doLater(bindForPushes, 2_000)
  setTimeout(syncMinorModeWhenConsented, 2_200)
  setTimeout(() => void syncUnreadCount(true), 2_400)
  doLater(startAdvertisingKit, 2_400)
  doLater(reportConversions, 2_600)
}

function launch(options: LaunchOptions): void {
  installAppLinkInterceptor()
  setLaunchAdEligibility(options)
  registerPushHandler()
  captureAppLifecycle('launch', options)
  clearTaskReturnContext() // forgets the task that was open when the app ended
  reportPushJobClick(options.query, { silent: true })
  handleGroupShareEntry(options)
  keepSource()
  installNavigationGuards()
  if (detectAppPlatform() === 'android') scheduleAppUpdateCheck()
  startBackgroundJobs()
  readArgumentsSoon()
}

function show(options: LaunchOptions): void {
  runMinuteClock(true)
  doLater(welcomePurchases, 0)
  readArgumentsSoon()
  captureAppLifecycle('show', options)
  reportPushJobClick(options.query, { silent: true })
  handleGroupShareEntry(options)
  void useMinorMode().syncStatus()
  void syncUnreadCount(true)
  resumeAppUpdate()
}

function hide(): void {
  runMinuteClock(false)
  captureAppLifecycle('hide')
  hideTaskReturnEntry()
}

/** Call this before the app is started. */
export function followAppLife(): void {
  onAppLaunch(launch)
  onNewIntent(readArgumentsSoon)
  onAppShow(show)
  onAppHide(hide)
  onUserChanged(() => doLater(welcomePurchases, 0))
  // Registers the phone for the new user's push messages, a little after the login's own requests.
  onUserChanged(() => void (readAuthToken() && doLater(bindForPushes, 1_000)))
  onLogout(() => void searchHistory.clear())
  onLogout(() => void closeCoveredPages())
}
