/** Facts about the phone and this build of the app. */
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

/** Keeps the system info, because every page asks for it, and each reading would measure the screen. */
export const getSystemInfoCached = (): SystemInfo => (systemInfo ??= getSystemInfo())

onDeviceProfileChange(() => (systemInfo = undefined))

export function getStatusBarHeight(): number {
  return getSystemInfoCached().statusBarHeight || 0
}

export interface DeviceInfo {
  platform: string
  system: string
  brand: string
  model: string
  version: string
  SDKVersion: string
}

const untold: DeviceInfo = {
  platform: 'unknown',
  system: 'unknown',
  brand: 'unknown',
  model: 'unknown',
  version: 'unknown',
  SDKVersion: 'unknown',
}

/** Facts about the phone. They are "unknown" until the user has agreed to the terms. */
export function getDeviceInfo(): DeviceInfo {
  if (!isPrivacyAgreed()) return { ...untold }
  const { platform, system, brand, model, version, SDKVersion } = getSystemInfoCached()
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

const readChannel = (): string => getDeviceProfile().channel || ''

/** The channel that distributed this build, such as a store; empty until the user has agreed to the terms. */
export function getReleaseChannel(): string {
  return isPrivacyAgreed() ? readChannel() : ''
}

function asPlatform(name: string): AppPlatform | undefined {
  const lower = name.toLowerCase()
  return lower === 'ios' || lower === 'android' ? lower : undefined
}

export function detectAppPlatform(): AppPlatform {
  return asPlatform(getNativeOsName()) ?? asPlatform(getSystemInfoCached().platform) ?? 'app'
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
