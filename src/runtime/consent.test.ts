// @vitest-environment jsdom
import { beforeEach, expect, it } from 'vitest'
import { getPrivacyConsent, isConsentDue, setPrivacyConsent } from './consent'
import { setDeviceProfile, type DeviceProfile } from './device'
import { storage } from './storage'
import { resetRuntime } from './testing'

beforeEach(resetRuntime)

// Each row sets only part of the profile. With no answer stored, `getPrivacyConsent` falls back on
// the system: false on Android and iOS, undefined on any other, as nothing is known there.
it.each<{ phone: Partial<DeviceProfile>; given: boolean | undefined; due: boolean }>([
  { phone: { os: 'android' }, given: false, due: true },
  { phone: { os: 'android', consent: 'given' }, given: true, due: false },
  { phone: { os: 'android', consent: 'refused' }, given: false, due: false },
  { phone: { os: 'ios' }, given: false, due: false },
  { phone: { os: 'other' }, given: undefined, due: false },
])('with $phone, consent is $given, and the app must ask: $due', ({ phone, given, due }) => {
  setDeviceProfile(phone)
  expect([getPrivacyConsent(), isConsentDue()]).toEqual([given, due])
})

it('keeps the consent when the app clears its storage', () => {
  setPrivacyConsent(true)
  storage.clear()
  // `isConsentDue` can answer from the variable that `setPrivacyConsent` filled, so the next line
  // reads the entry itself to show that it outlived the clearing.
  expect(isConsentDue()).toBe(false)
  expect(localStorage.getItem('qova-phone/consent')).toBe('given')
})
