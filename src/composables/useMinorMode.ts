/**
 * Protection for young users. The last known state applies from the app's start, until the server sends the
 * current one.
 */
import { computed, readonly, ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import { settle } from '@/services/base/surely'
import type { ApiResponse } from '@/services/base/unwrap'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import {
  type MinorModeDeviceKey,
  type MinorModePlatform,
  minorModeService,
  type MinorModeState,
} from '@/services/minorModeService'
import { isPrivacyAgreed } from '@/utils/privacy'
import { parseRecord } from '@/utils/serverFields'
import { detectAppPlatform } from '@/utils/systemInfo'
import { useConfig } from './useConfig'

export type { MinorModeState }

const STATE_KEY = 'qova_minor_mode_state'
/**
 * Changing this key makes the app create a new id, so the server would see another device.
 */
const INSTALL_KEY = 'qova_minor_local_install_id'

/**
 * Apply wherever the configuration has no value of its own. With these alone, only Android
 * supports the mode.
 */
const minorModeRuntimeDefaults = {
  enabled: true,
  android_app_enabled: true,
  ios_app_enabled: false,
  h5_enabled: false,
  pc_enabled: false,
  mp_enabled: false,
}
type MinorModeRuntime = Partial<typeof minorModeRuntimeDefaults>

/**
 * The stored record is spread last, so it wins over `enabled: false`, which remains for a first
 * start. As the ref is shallow, a change shows only when the whole object is replaced.
 */
export const minorModeState = shallowRef<MinorModeState>({
  enabled: false,
  ...parseRecord(storage.get(STATE_KEY)),
})
const syncing = ref(false)

/**
 * Updates memory and storage together, so that the next start begins with the same state.
 */
export function saveMinorModeState(state: MinorModeState): void {
  minorModeState.value = state
  storage.keep(STATE_KEY, JSON.stringify(state))
}

function minorModePlatform(): MinorModePlatform {
  const platform = detectAppPlatform()
  return platform === 'app' ? 'mp' : platform
}

/**
 * The general switch comes first: `{ enabled: false }` turns the mode off on all platforms, while
 * `{ ios_app_enabled: true }` adds iOS to the defaults.
 */
export function isMinorModeSupported(runtime?: MinorModeRuntime): boolean {
  const switches = { ...minorModeRuntimeDefaults, ...runtime }
  if (!switches.enabled) return false
  return {
    android: switches.android_app_enabled,
    ios: switches.ios_app_enabled,
    mp: switches.mp_enabled,
  }[minorModePlatform()]
}

const { globalConfig } = useConfig()
const isSupported = computed(() => isMinorModeSupported(globalConfig.value.minor_mode_runtime))
/**
 * Needs exactly `true`, as the stored record could hold another type. Missing support only masks
 * the state, which applies again once the configuration allows it.
 */
const isEnabled = computed(() => minorModeState.value.enabled === true && isSupported.value)

/**
 * Creates the id when it is first needed and returns the same one from then on. An empty stored
 * value counts as missing.
 */
export function getMinorLocalInstallId(): string {
  const stored = storage.get(INSTALL_KEY)
  if (typeof stored === 'string' && stored) return stored
  const id = `local_${crypto.randomUUID()}`
  storage.keep(INSTALL_KEY, id)
  return id
}

async function readAdvertisingId(): Promise<string> {
  // Loaded here: the first screen doesn't wait for it.
  const { readOaid } = await import('@/services/deviceIdentity/oaid')
  return (await readOaid()).value
}

/**
 * Throws without the user's agreement or without support, before any identifier is read or
 * created. Android uses its advertising id, and an empty one falls back to the local install id,
 * as on the other platforms. If reading the advertising id fails, the error goes on to the caller.
 */
async function resolveMinorModeDeviceKey(): Promise<MinorModeDeviceKey> {
  if (!isPrivacyAgreed()) throw new Error(translate('ui.minor_mode.the_user_has_not_agreed_to'))
  if (!isSupported.value) {
    throw new Error(translate('profile.minor_mode.the_current_end_does_not_support'))
  }
  const oaid = minorModePlatform() === 'android' ? await readAdvertisingId() : ''
  return oaid
    ? { type: 'oaid', key: oaid }
    : { type: 'local_install_id', key: getMinorLocalInstallId() }
}

/** Never rejects. A call during a running one returns the current state. */
async function syncStatus(): Promise<MinorModeState> {
  if (!isSupported.value || syncing.value) return minorModeState.value
  syncing.value = true
  try {
    // Stands inside the `try`, so that a missing agreement is only logged and doesn't reject.
    const device_key = await resolveMinorModeDeviceKey()
    const state = unwrap(
      await minorModeService.status({ device_key, platform: minorModePlatform() }),
    )
    // An answer without data leaves the last known state as it is.
    if (state) saveMinorModeState(state)
  } catch (error) {
    console.warn('sync minor mode status failed', error)
  } finally {
    // Also runs after a failure. Otherwise one failed call would block all later ones.
    syncing.value = false
  }
  return minorModeState.value
}

/** Stores the new state. Returns the whole answer, so that the caller can show the server's message. */
function keep(answer: ApiResponse<MinorModeState>): ApiResponse<MinorModeState> {
  // A refusal, such as one for a wrong password, leaves the stored state unchanged.
  if (isSuccess(answer) && answer.data) saveMinorModeState(answer.data)
  return answer
}

/**
 * The actions below first resolve the device key and, unlike syncStatus, reject when that or the
 * request fails. Those that change the mode pass their answer through `keep`, while sendCode only
 * returns it.
 */
const minorMode = {
  state: minorModeState,
  syncing: readonly(syncing),
  isSupported,
  isEnabled,
  syncStatus,

  async sendCode(phone: string, purpose: 'enable' | 'reset_password', country_code: string) {
    const device_key = await resolveMinorModeDeviceKey()
    return minorModeService.sendCode({ phone, country_code, purpose, device_key })
  },
  async enable(phone: string, code: string, password: string, country_code: string) {
    const device_key = await resolveMinorModeDeviceKey()
    const platform = minorModePlatform()
    const body = { phone, country_code, code, password, device_key, platform }
    // The last function asks the server whether the mode is on by now. It returns the status only
    // if that request succeeded and says enabled; otherwise it returns undefined, which gives no
    // proof that enabling worked.
    const answer = await settle(
      `teen mode ${phone}`,
      () => minorModeService.enable(body),
      async () => {
        const status = await minorModeService.status({ device_key, platform })
        return isSuccess(status) && status.data.enabled ? status : undefined
      },
    )
    return keep(answer)
  },
  async disable(password: string) {
    return keep(
      await minorModeService.disable({ password, device_key: await resolveMinorModeDeviceKey() }),
    )
  },
  async reenable(password: string) {
    const device_key = await resolveMinorModeDeviceKey()
    const platform = minorModePlatform()
    return keep(await minorModeService.reenable({ password, device_key, platform }))
  },
  async resetPassword(phone: string, code: string, new_password: string, country_code: string) {
    const device_key = await resolveMinorModeDeviceKey()
    return keep(
      await minorModeService.resetPassword({ phone, code, country_code, new_password, device_key }),
    )
  },

  /** Returns true, and tells the user, if minor mode forbids the action. */
  guard(message = translate('discovery.feed.function_cannot_used_current_mode')): boolean {
    // Uses isEnabled and not the bare state, so nothing is blocked where the mode is unsupported.
    if (isEnabled.value) showToast(message)
    return isEnabled.value
  },
}

/**
 * All callers get the same object, and with it the same state and the same running sync.
 */
export const useMinorMode = () => minorMode
