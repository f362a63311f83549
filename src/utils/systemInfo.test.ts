import { afterEach, expect, it } from 'vitest'
import { resetDevice, setDeviceProfile } from '@/runtime/device'
import { detectAppPlatform, getNavBarMetrics, storeProductId } from './systemInfo'

afterEach(resetDevice)

it.each([
  { statusBarHeight: 24, height: undefined, bar: { top: 24, height: 44, bottom: 68 } },
  { statusBarHeight: 0, height: 40.5, bar: { top: 0, height: 41, bottom: 41 } },
])('puts a bar below a status bar of $statusBarHeight', ({ statusBarHeight, height, bar }) => {
  setDeviceProfile({ statusBarHeight })
  expect(getNavBarMetrics({ height })).toMatchObject(bar)
})

it.each([
  { profile: { os: 'android', channel: 'overseas_play' }, platform: 'android', id: 'play' },
  { profile: { os: 'android', channel: 'standard' }, platform: 'android', id: 'apple' },
  { profile: { os: 'ios', channel: 'overseas_play' }, platform: 'ios', id: 'apple' },
  { profile: { os: 'other', platform: 'mac' }, platform: 'app', id: 'apple' },
] as const)('knows what $profile is and sells', ({ profile, platform, id }) => {
  setDeviceProfile(profile)
  expect(detectAppPlatform()).toBe(platform)
  expect(storeProductId({ google_play_product_id: 'play', apple_product_id: 'apple' })).toBe(id)
})
