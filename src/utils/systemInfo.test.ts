/*
 * Sets a device profile, then checks the platform and the store product id that follow from it.
 */
import { afterEach, expect, it } from 'vitest'
import { resetDevice, setDeviceProfile } from '@/runtime/device'
import { detectAppPlatform, storeProductId } from './systemInfo'

afterEach(resetDevice)

// The Play id needs both the Android platform and the channel "overseas_play": the second row
// lacks the channel and the third the platform, so both get the Apple id.
it.each([
  { profile: { os: 'android', channel: 'overseas_play' }, platform: 'android', id: 'play' },
  { profile: { os: 'android', channel: 'standard' }, platform: 'android', id: 'apple' },
  { profile: { os: 'ios', channel: 'overseas_play' }, platform: 'ios', id: 'apple' },
  { profile: { os: 'other', platform: 'mac' }, platform: 'app', id: 'apple' },
] as const)('on $profile: platform $platform, product id $id', ({ profile, platform, id }) => {
  setDeviceProfile(profile)
  expect(detectAppPlatform()).toBe(platform)
  expect(storeProductId({ google_play_product_id: 'play', apple_product_id: 'apple' })).toBe(id)
})
