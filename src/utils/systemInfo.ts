/** Facts about the phone and this build of the app. Nothing here ever throws. */
import {
  getDeviceProfile,
  getNativeOsName,
  getSystemInfo,
  onDeviceProfileChange,
  type SystemInfo,
} from '@/runtime/device'
import { isPrivacyAgreed } from './privacy'

export type AppPlatform = 'ios' | 'android' | 'app'

let systemInfo: SystemInfo | undefined

const unknownSystem: SystemInfo = {
  windowWidth: 375,
  windowHeight: 667,
  windowTop: 0,
  screenWidth: 375,
  screenHeight: 667,
  pixelRatio: 1,
  statusBarHeight: 0,
  safeArea: { left: 0, top: 0, right: 375, bottom: 667, width: 375, height: 667 },
  safeAreaInsets: { top: 0, right: 0, bottom: 0, left: 0 },
  platform: 'unknown',
  osName: 'unknown',
  system: 'unknown',
  osVersion: 'unknown',
  brand: 'unknown',
  deviceBrand: 'unknown',
  manufacturer: 'unknown',
  model: 'unknown',
  deviceModel: 'unknown',
  deviceType: 'unknown',
  version: 'unknown',
  SDKVersion: 'unknown',
  appVersion: 'unknown',
  osLanguage: '',
  language: '',
  hostLanguage: '',
  fontSizeSetting: 16,
  benchmarkLevel: 0,
  memorySize: 0,
  cpuType: 'unknown',
  soc: 'unknown',
  userAgent: '',
}

/** Read once: every page asks for it while it is laid out, and each reading measures the screen. */
export function getSystemInfoCached(): SystemInfo {
  if (systemInfo) return systemInfo
  try {
    return (systemInfo = getSystemInfo())
  } catch (error) {
    console.error('[System] the phone does not describe itself', error)
    return unknownSystem
  }
}

onDeviceProfileChange(() => (systemInfo = undefined))

export function getStatusBarHeight(): number {
  return getSystemInfoCached().statusBarHeight || 0
}

export interface NavBarMetrics {
  statusBarHeight: number
  top: number
  height: number
  bottom: number
  leftInset: number
  rightInset: number
}

/** Where a page's own top bar goes. A window that already begins below the status bar needs no gap. */
export function getNavBarMetrics({ height = 44 }: { height?: number } = {}): NavBarMetrics {
  const statusBarHeight = getStatusBarHeight()
  const { windowTop } = getSystemInfoCached()
  const covered = Number.isFinite(windowTop) && windowTop > 0 ? windowTop : 0
  const top = Math.max(0, statusBarHeight - covered)
  return {
    statusBarHeight,
    top: Math.ceil(top),
    height: Math.ceil(height),
    bottom: Math.ceil(top + height),
    leftInset: 0,
    rightInset: 0,
  }
}

export interface DeviceInfo {
  platform: string
  system: string
  brand: string
  model: string
  version: string
  SDKVersion: string
}

/** What may be told about the phone: nothing before the user has agreed to it. */
export function getDeviceInfo(): DeviceInfo {
  const { platform, system, brand, model, version, SDKVersion } = isPrivacyAgreed()
    ? getSystemInfoCached()
    : unknownSystem
  return { platform, system, brand, model, version, SDKVersion }
}

export interface AppVersionInfo {
  versionName: string
  versionCode: number
  envVersion: 'release'
}

export function getAppVersion(): AppVersionInfo {
  const { appVersion, versionCode } = getDeviceProfile()
  return { versionName: appVersion, versionCode, envVersion: 'release' }
}

function readChannel(): string {
  try {
    return getDeviceProfile().channel || ''
  } catch (error) {
    console.error('[System] the phone does not tell the release channel', error)
    return ''
  }
}

/** The store that the app came from; empty before the user has agreed to the terms. */
export function getReleaseChannel(): string {
  return isPrivacyAgreed() ? readChannel() : ''
}

function asPlatform(name: string): AppPlatform | undefined {
  const lower = name.toLowerCase()
  return lower === 'ios' || lower === 'android' ? lower : undefined
}

export function detectAppPlatform(): AppPlatform {
  try {
    return asPlatform(getNativeOsName()) ?? asPlatform(getSystemInfoCached().platform) ?? 'app'
  } catch {
    return 'app'
  }
}

export const isIosApp = (): boolean => detectAppPlatform() === 'ios'

export const isGooglePlayBuild = (): boolean =>
  detectAppPlatform() === 'android' && readChannel() === 'overseas_play'

export const isOverseasDirectBuild = (): boolean =>
  detectAppPlatform() === 'android' && readChannel() === 'overseas_direct'

/** The id under which this build's store sells a product. */
export function storeProductId(product?: {
  google_play_product_id?: string
  apple_product_id?: string
}): string | undefined {
  return isGooglePlayBuild() ? product?.google_play_product_id : product?.apple_product_id
}

/** The name by which the server knows this client in configurations and creation requests. */
export function getClientPlatformCode(): 'ios_app' | 'android_app' | undefined {
  const platform = detectAppPlatform()
  return platform === 'app' ? undefined : `${platform}_app`
}
