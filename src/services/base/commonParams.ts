/** Parameters of every request: the app, the phone and its region. */
import { currentLocale } from '@/locales/translate'
import { getInstallId, getStoredIdentityId } from '@/utils/installId'
import {
  detectAppPlatform,
  getAppVersion,
  getDeviceInfo,
  getReleaseChannel,
} from '@/utils/systemInfo'

export interface TimeZoneParams {
  /** UTC minus local time. */
  timezone_offset_minutes: number
  timezone?: string
}

/** Sent in this order. */
export interface CommonParams extends TimeZoneParams {
  ui_locale: string
  version: string
  versionCode: number
  envVersion: string
  channel: string
  install_id: string
  stored_identity_id: string
  os?: string
  osVersion?: string
  brand?: string
  model?: string
  client_type: 'app'
  client_terminal: 'IOS_APP' | 'ANDROID_APP' | 'APP'
  clientVersion?: string
  sdkVersion?: string
}

const terminals = { ios: 'IOS_APP', android: 'ANDROID_APP', app: 'APP' } as const

const SERVER_OFFSET_MINUTES = -480

declare const Temporal: { Now: { timeZoneId(): string } } | undefined

/** Avoids `Intl` where possible, as its first date formatter is the slowest step before the first request. */
function zoneName(): string {
  try {
    return typeof Temporal === 'undefined'
      ? new Intl.DateTimeFormat().resolvedOptions().timeZone
      : Temporal.Now.timeZoneId()
  } catch {
    return ''
  }
}

export function getTimeZoneParams(): TimeZoneParams {
  const offset = new Date().getTimezoneOffset()
  const isPlausible = Number.isInteger(offset) && Math.abs(offset) <= 840
  const timezone = zoneName()
  return {
    timezone_offset_minutes: isPlausible ? offset : SERVER_OFFSET_MINUTES,
    ...(timezone && { timezone }),
  }
}

/** Built for every request, so that a new language or consent shows in the next one. */
export function getCommonParams(): CommonParams {
  const { versionName, versionCode, envVersion } = getAppVersion()
  const device = getDeviceInfo()
  return {
    ui_locale: currentLocale(),
    ...getTimeZoneParams(),
    version: versionName,
    versionCode,
    envVersion,
    channel: getReleaseChannel(),
    install_id: getInstallId(),
    stored_identity_id: getStoredIdentityId(),
    os: device.platform,
    osVersion: device.system,
    brand: device.brand,
    model: device.model,
    client_type: 'app',
    client_terminal: terminals[detectAppPlatform()],
    clientVersion: device.version,
    sdkVersion: device.SDKVersion,
  }
}
