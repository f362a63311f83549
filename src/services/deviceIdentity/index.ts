/** Identifies the phone, so that the server recognises it after the app was installed again. */
import { getPlugin } from '@/native'
import { getAppInfo } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import { getInstallId, getStoredIdentityId } from '@/utils/installId'
import { isPrivacyAgreed } from '@/utils/privacy'
import { getReleaseChannel, getSystemInfoCached } from '@/utils/systemInfo'
import { apiClient } from '../base/apiClient'
import { getCommonParams } from '../base/commonParams'
import { unwrap } from '../base/unwrap'
import {
  addIdentityKey,
  type IdentityKey,
  readNativeIdentifier,
  readPlusDeviceId,
} from './identifiers'
import { readOaid } from './oaid'

/**
 * Gathers the phone's identifiers and a description of the device into one payload, and posts it
 * to the server. `syncDeviceIdentity` builds the payload itself unless the caller hands one in,
 * which is then sent as it is. Building checks the consent first, then reads the identifiers, and
 * describes the device last. An id in the answer is written to storage.
 */
export interface DeviceIdentityPayload {
  stored_identity_id?: string
  install_id: string
  identity_keys: IdentityKey[]
  platform: string
  device_info: DeviceInfoRecord
}

const IDENTITY_KEY = 'qova_device_identity_id'
const KEYCHAIN_SERVICE = 'example.qova.device'
const KEYCHAIN_ACCOUNT = 'qova_device_identity'

/** Reads the identifiers one after another, as phones fail at parallel reads. */
async function readIdentityKeys(platform: string): Promise<IdentityKey[]> {
  const keys: IdentityKey[] = []
  const plugin = getPlugin('qovaDeviceId')
  // Four waits of `READ_TIMEOUT` can add up here: two inside `readOaid`, then one each for "vaid"
  // and "aaid", so 4 × 5 = 20 seconds.
  if (platform === 'android') {
    addIdentityKey(keys, 'oaid', (await readOaid()).value)
    // Without the plugin, `plugin?.` yields undefined, which ends up as an empty string, so no key
    // is added.
    const androidId = readNativeIdentifier('android_id', () => plugin?.getAndroidIdFromNative())
    addIdentityKey(keys, 'android_id', androidId)
    addIdentityKey(keys, 'vaid', await readPlusDeviceId('vaid'))
    addIdentityKey(keys, 'aaid', await readPlusDeviceId('aaid'))
  } else {
    // Covers every platform but Android, so iOS gets this key as well as the two below.
    addIdentityKey(keys, 'device_id', await readPlusDeviceId('deviceId'))
  }
  if (platform === 'ios') {
    const idfv = readNativeIdentifier('idfv', () => plugin?.getIDFVFromNative())
    addIdentityKey(keys, 'idfv', idfv)
    const keychainId = readNativeIdentifier('keychain_uuid', () =>
      plugin?.getOrCreateKeychainUUIDFromNative(KEYCHAIN_SERVICE, KEYCHAIN_ACCOUNT),
    )
    addIdentityKey(keys, 'keychain_uuid', keychainId)
  }
  // Added on every platform, whatever the reads above gave.
  addIdentityKey(keys, 'local_install_id', getInstallId())
  return keys
}

export type DeviceInfoRecord = ReturnType<typeof buildDeviceInfo>

export function buildDeviceInfo() {
  const info = getSystemInfoCached()
  const common = getCommonParams()
  // The common parameters come first, so that a field below wins over one of the same name.
  return {
    ...common,
    push_app_id: getAppInfo().appId,
    platform: info.platform,
    os: info.platform,
    brand: info.brand,
    model: info.model,
    os_version: info.system,
    app_version: common.version,
    version_code: common.versionCode,
    channel: getReleaseChannel(),
    device_type: info.deviceType,
    device_model: info.deviceModel || info.model,
    screen_width: info.screenWidth,
    screen_height: info.screenHeight,
    window_width: info.windowWidth,
    window_height: info.windowHeight,
    pixel_ratio: info.pixelRatio,
    language: info.language,
    timezone_offset: new Date().getTimezoneOffset(),
    last_seen_at: new Date().toISOString(),
  }
}

/** Takes up to 20 seconds on a phone that doesn't answer. Fails without the user's consent. */
export async function buildIdentityPayload(): Promise<DeviceIdentityPayload> {
  // Stands before the first read, so nothing is read without consent. A sync without a ready
  // payload then rejects before its request is sent.
  if (!isPrivacyAgreed()) throw new Error('The privacy terms are not accepted')
  const platform = getSystemInfoCached().platform || 'unknown'
  const storedIdentityId = getStoredIdentityId()
  // Spreading an empty string adds no fields, so `stored_identity_id` is left out instead of being
  // sent empty.
  return {
    ...(storedIdentityId && { stored_identity_id: storedIdentityId }),
    install_id: getInstallId(),
    identity_keys: await readIdentityKeys(platform),
    platform,
    device_info: buildDeviceInfo(),
  }
}

/** Sends the phone's identifiers. Returns the server's id for the phone; empty if the server sends none. */
export async function syncDeviceIdentity(payload?: DeviceIdentityPayload): Promise<string> {
  const answer = await apiClient.post<{ identity_id?: string } | undefined>(
    '/serv/api/v1/device/identity/sync',
    { ...(payload ?? (await buildIdentityPayload())) },
  )
  const id = String(unwrap(answer)?.identity_id ?? '')
  // An answer without an id leaves the id from an earlier sync in storage.
  if (id) storage.keep(IDENTITY_KEY, id)
  return id
}
