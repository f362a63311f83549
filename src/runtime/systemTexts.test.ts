/*
 * Checks that system texts change with the profile's language, both when translations must load
 * first and when English is already there.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { resetProfile, setDeviceProfile } from './device/profile'
import { systemText } from './systemTexts'

afterEach(resetProfile)

it('follows the phone from English into another language', async () => {
  setDeviceProfile({ language: 'de-AT' })
  // Until the translations arrive, "de-AT" falls back to English.
  await vi.waitFor(() => expect(systemText('back')).toBe('Zurück'))
  setDeviceProfile({ language: 'en' })
  expect(systemText('back')).toBe('Back')
})
