/** Facts about the phone, and its small services. */
import { RuntimeError } from '@/runtime/error'
import { setIconBadge, setKeepScreenOn } from './hardware'
import { getDeviceProfile, resetProfile } from './profile'

export * from './hardware'
export * from './permissions'
export * from './profile'

/**
 * Distances inwards from the edges of the screen. `safeArea` reuses the names for positions
 * instead.
 */
interface Insets {
  top: number
  right: number
  bottom: number
  left: number
}

/**
 * A snapshot: a later change of the profile or of the stage's size shows only in the next call of
 * `getSystemInfo`.
 */
export interface SystemInfo {
  windowWidth: number
  windowHeight: number
  windowTop: number
  screenWidth: number
  screenHeight: number
  pixelRatio: number
  statusBarHeight: number
  /**
   * Positions from the top left corner, so `right` and `bottom` aren't distances from their edges.
   * With the iOS defaults on 390 x 844, `top` is 47, `bottom` is 844 - 34 = 810 and `height` is
   * 763, while `safeAreaInsets.bottom` is 34.
   */
  safeArea: Insets & { width: number; height: number }
  safeAreaInsets: Insets
  platform: string
  osName: string
  /** "Android 14", "iOS 17.2" */
  system: string
  osVersion: string
  brand: string
  deviceBrand: string
  manufacturer: string
  model: string
  deviceModel: string
  deviceType: string
  version: string
  SDKVersion: string
  appVersion: string
  osLanguage: string
  language: string
  hostLanguage: string
  /**
   * In pixels, 16 at a text scale of 1; a scale of 1.25 gives 20.
   */
  fontSizeSetting: number
  benchmarkLevel: number
  memorySize: number
  cpuType: string
  soc: string
  userAgent: string
}

/**
 * Reported as `version` and `SDKVersion`. The app's own version comes from the profile as
 * `appVersion`.
 */
const RUNTIME_VERSION = '1.0.0'

const nativeOsNames = { android: 'Android', ios: 'iOS', other: '' } as const

/**
 * Empty for "other", which makes `getSystemInfo` build `system` from the profile's platform
 * instead. With no version either, the trim there removes the trailing space.
 */
export function getNativeOsName(): 'Android' | 'iOS' | '' {
  return nativeOsNames[getDeviceProfile().os]
}

/** The stage is the phone's screen; before it is drawn, the browser's window counts. */
function screenSize(): { width: number; height: number } {
  // Without a document there is nothing to measure, so a fixed size keeps the callers working.
  if (typeof document === 'undefined') return { width: 390, height: 844 }
  const stage = document.getElementById('stage')
  // `||` rather than `??`, because a stage that exists but has no layout yet measures 0, and then
  // the window must count too.
  const width = stage?.clientWidth || window.innerWidth
  const height = stage?.clientHeight || window.innerHeight
  return { width, height }
}

/** Returns current values without waiting. */
export function getSystemInfo(): SystemInfo {
  const profile = getDeviceProfile()
  const { width, height } = screenSize()
  const top = profile.statusBarHeight
  const bottom = height - profile.safeAreaBottom
  return {
    windowWidth: width,
    windowHeight: height,
    windowTop: 0,
    screenWidth: width,
    screenHeight: height,
    pixelRatio: typeof devicePixelRatio === 'undefined' ? 1 : devicePixelRatio,
    statusBarHeight: top,
    safeArea: { left: 0, top, right: width, bottom, width, height: bottom - top },
    safeAreaInsets: { top, right: 0, bottom: profile.safeAreaBottom, left: 0 },
    platform: profile.platform,
    osName: profile.os,
    system: `${getNativeOsName() || profile.platform} ${profile.osVersion}`.trim(),
    osVersion: profile.osVersion,
    brand: profile.brand,
    deviceBrand: profile.brand,
    manufacturer: profile.brand,
    model: profile.model,
    deviceModel: profile.model,
    deviceType: profile.deviceType,
    version: RUNTIME_VERSION,
    SDKVersion: RUNTIME_VERSION,
    appVersion: profile.appVersion,
    osLanguage: profile.language,
    language: profile.language,
    hostLanguage: profile.language,
    fontSizeSetting: 16 * profile.textScale,
    benchmarkLevel: profile.benchmarkLevel,
    memorySize: profile.memorySize,
    cpuType: profile.cpu,
    soc: profile.cpu,
    userAgent: profile.userAgent,
  }
}

/**
 * Fixed when `getAppInfo` is called, except `timeZone`, a getter that asks the browser at every
 * read. Spreading or serialising the object reads it as well, and so pays its cost.
 */
export interface AppInfo {
  appId: string
  versionName: string
  versionCode: number
  packageName: string
  channel: string
  apiLevel: number
  hostLanguage: string
  language: string
  region: string
  timeZone: string
  /**
   * Positive east of Greenwich. The browser counts the other way, so the sign is turned: at UTC+2
   * it gives -120, and this is 120.
   */
  utcOffsetMinutes: number
  /** HARDWARE, SOC_MODEL, SUPPORTED_ABIS …; empty off Android. */
  androidBuild: Record<string, string>
}

export function getAppInfo(): AppInfo {
  const profile = getDeviceProfile()
  const { brand, model, cpu } = profile
  return {
    appId: profile.appId,
    versionName: profile.appVersion,
    versionCode: profile.versionCode,
    packageName: profile.packageName,
    channel: profile.channel,
    apiLevel: profile.apiLevel,
    hostLanguage: profile.language,
    language: profile.language,
    region: profile.region,
    /** Read when asked for: the first date formatter costs a slow phone some 40 ms at the start. */
    get timeZone() {
      return Intl.DateTimeFormat().resolvedOptions().timeZone
    },
    utcOffsetMinutes: -new Date().getTimezoneOffset(),
    androidBuild:
      profile.os === 'android'
        ? {
            HARDWARE: cpu,
            BOARD: cpu,
            MANUFACTURER: brand,
            MODEL: model,
            PRODUCT: model,
            SOC_MODEL: cpu,
            SUPPORTED_ABIS: 'arm64-v8a',
          }
        : {},
  }
}

/** A time in ms that doesn't jump when the phone's clock is changed. */
export function monotonicNow(): number {
  // Counts from the start of the page, not from 1970, so compare it only with other values of this
  // function from the same page load.
  return performance.now()
}

/** Android's font scale; on iOS the size of body text, divided by the standard size of 17. */
export function getTextScale(): number {
  return getDeviceProfile().textScale
}

/** A browser has none of these identifiers. */
export function getDeviceIdentifier(kind: 'deviceId' | 'oaid' | 'vaid' | 'aaid'): Promise<string> {
  const errMsg = `getDeviceIdentifier:fail unsupported (${kind})`
  // Rejects instead of throwing, so that callers handle it like any other failed asynchronous
  // call.
  return Promise.reject(new RuntimeError(errMsg, { reason: 'unavailable' }))
}

/** Resets the phone, for tests. */
export function resetDevice(): void {
  // Drops facts that came from the address as well, and tells the profile's listeners.
  resetProfile()
  // Not awaited, here and below: the wish for a lit screen and the badge number change before
  // either call first waits. Only the browser's own part, such as releasing the lock, may finish
  // later.
  void setKeepScreenOn(false)
  void setIconBadge(0)
}
