/** Minor mode, which the server stores for each device. A guardian's phone and password protect it. */
import { apiClient, type CallOptions } from './base/apiClient'

/**
 * The index signature lets a misspelt field name compile, with the type `unknown`.
 */
export interface MinorModeState {
  enabled: boolean
  /** A guardian's phone is bound. */
  has_binding?: boolean
  guardian_phone_mask?: string
  [field: string]: unknown
}

export interface MinorModeDeviceKey {
  type: 'oaid' | 'local_install_id'
  key: string
}

export type MinorModePlatform = 'android' | 'ios' | 'mp'

/**
 * Every request below extends this, so no call can be written without the device's key.
 */
interface Device {
  device_key: MinorModeDeviceKey
}
interface Guarded extends Device {
  /** Four digits. */
  password: string
}
interface Phone {
  phone: string
  country_code: string
}

/**
 * Sends a shallow copy of the body. A call that names no `T`, such as `sendCode`, gets an answer
 * of type `unknown`.
 */
const post = <T>(name: string, body: object, options?: CallOptions) =>
  apiClient.post<T>(`/serv/api/v1/minor-mode/${name}`, { ...body }, options)

export const minorModeService = {
  status: (body: Device & { platform: MinorModePlatform }) => post<MinorModeState>('status', body),
  // The two purposes match the two calls that take a `code`: `enable` and `resetPassword`.
  sendCode: (body: Device & Phone & { purpose: 'enable' | 'reset_password' }) =>
    post('send-code', body),
  enable: (body: Guarded & Phone & { code: string; platform: MinorModePlatform }) =>
    post<MinorModeState>('enable', body),
  // Of the calls that change the mode, only this and `reenable` pass `repeatable`. Those that
  // carry a code don't.
  disable: (body: Guarded) => post<MinorModeState>('disable', body, { repeatable: true }),
  // Takes the password but, unlike `enable`, no phone or code.
  reenable: (body: Guarded & { platform: MinorModePlatform }) =>
    post<MinorModeState>('reenable', body, { repeatable: true }),
  resetPassword: (body: Device & Phone & { code: string; new_password: string }) =>
    post<MinorModeState>('reset-password', body),
}
