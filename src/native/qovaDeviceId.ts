/** Identifiers of the phone for advertising and attribution. A browser only has the one that the app creates. */
import { RuntimeError } from '@/runtime/error'
import { storage } from '@/runtime/storage'

export interface OaidAnswer {
  value: string
  source: string
  status: string
  error_message: string
  is_limited_ad_tracking: boolean
}

export interface DeviceIdPlugin {
  getOAIDFromNative(options: {
    privacy_agreed: boolean
    brand: string
    manufacturer: string
    channel: string
  }): Promise<OaidAnswer>
  /** This and the functions below are synchronous, and throw if the phone has no such identifier. */
  getAndroidIdFromNative(): string
  getIDFVFromNative(): string
  getOrCreateKeychainUUIDFromNative(service: string, account: string): string
  getAppleAttributionTokenFromNative(): string
}

export function createDeviceId(): DeviceIdPlugin {
  const unsupported = (): never => {
    throw new RuntimeError('qovaDeviceId:fail unsupported')
  }
  return {
    getOAIDFromNative: async () => ({
      value: '',
      source: 'none',
      status: 'unsupported',
      error_message: '',
      is_limited_ad_tracking: false,
    }),
    getAndroidIdFromNative: unsupported,
    getIDFVFromNative: unsupported,
    getOrCreateKeychainUUIDFromNative(service, account) {
      const key = `keychain/${service}/${account}`
      const known = storage.get<string>(key)
      if (known) return known
      const made = crypto.randomUUID()
      storage.keep(key, made)
      return made
    },
    getAppleAttributionTokenFromNative: unsupported,
  }
}
