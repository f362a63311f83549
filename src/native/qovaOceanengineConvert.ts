/** Reports conversions to an advertising service, whose library a browser doesn't have. */
import { getDeviceProfile } from '@/runtime/device'

export interface ConvertAnswer {
  success: boolean
  status: string
  platform: string
  error_message: string
}

export interface OceanengineConvertPlugin {
  initOceanEngineConvertNative(options: {
    privacy_agreed: boolean
    channel: string
    user_unique_id: string
    enable_log: boolean
  }): Promise<ConvertAnswer>
  /** Synchronous. */
  analyseOceanEngineDeeplinkNative(url: string): ConvertAnswer
}

export function createOceanengineConvert(): OceanengineConvertPlugin {
  // Reads the device profile on each call, so the answer follows a change of the profile.
  // `error_message` stays empty, which leaves `status` as the only reason given.
  const refuse = (status: string): ConvertAnswer => ({
    success: false,
    status,
    platform: getDeviceProfile().os,
    error_message: '',
  })
  return {
    // Resolves with `success: false` and doesn't reject, so a caller has to check the answer
    // instead of relying on a catch.
    initOceanEngineConvertNative: async () => refuse('sdk_not_available'),
    analyseOceanEngineDeeplinkNative: () =>
      refuse(getDeviceProfile().os === 'android' ? 'unsupported_on_android' : 'sdk_not_available'),
  }
}
