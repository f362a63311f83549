/*
 * Sets one device profile per case and checks both ratings of the phone, with memory on either
 * side of the limit.
 */
import { beforeEach, expect, it, vi } from 'vitest'

beforeEach(() => void vi.resetModules()) // the result is computed only once

it.each([
  { phone: {}, isLite: false, isLow: false },
  { phone: { memorySize: 4_096 }, isLite: true, isLow: true },
  { phone: { memorySize: 4_097 }, isLite: false, isLow: false },
  { phone: { benchmarkLevel: 25 }, isLite: true, isLow: true },
  { phone: { benchmarkLevel: 0 }, isLite: false, isLow: false },
  { phone: { cpu: 'MT6833V' }, isLite: true, isLow: true },
  { phone: { model: 'HiHonor Magic5' }, isLite: true, isLow: false },
])('$phone: lighter motion $isLite, low-end $isLow', async ({ phone, isLite, isLow }) => {
  // Imported after the module reset, so that the profile goes into the same fresh module that
  // `deviceTier` then reads.
  const { setDeviceProfile } = await import('@/runtime/device')
  // The default memory is above the limit, so only the case's own field decides.
  setDeviceProfile({ os: 'android', consent: 'given', memorySize: 8_192, ...phone })
  const { isLitePerformanceDevice, isLowEndDevice } = await import('./deviceTier')
  expect([isLitePerformanceDevice(), isLowEndDevice()]).toEqual([isLite, isLow])
})
