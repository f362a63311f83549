/*
 * Checks which details of the phone go out with a request, and when. Storage is emptied and the
 * consent mocks are reset before each test, so a test starts without consent unless it stores a
 * token or changes the mocked answer, and then reads what `getCommonParams` returns.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { getPrivacyConsent, setPrivacyConsent } from '@/runtime/consent'
import { storage } from '@/runtime/storage'
import { agreePrivacy } from '@/utils/privacy'
import { getCommonParams } from './commonParams'

vi.mock('@/runtime/consent', () => ({
  getPrivacyConsent: vi.fn<typeof getPrivacyConsent>(),
  setPrivacyConsent: vi.fn<typeof setPrivacyConsent>(),
}))

beforeEach(() => {
  storage.clear()
  // False stands for a record without consent; `undefined`, used further down, for no record at
  // all.
  vi.mocked(getPrivacyConsent).mockReset().mockReturnValue(false)
  vi.mocked(setPrivacyConsent).mockReset()
})

const phone = { os: 'android', osVersion: 'Android 14', brand: 'QOVA', channel: 'standard' }
const hidden = { os: 'unknown', osVersion: 'unknown', brand: 'unknown', channel: '' }

describe('the parameters about the phone', () => {
  it('are hidden until the user agrees, except for the platform and the install id', () => {
    const params = getCommonParams()
    expect(params).toMatchObject({ ...hidden, versionCode: 10558, client_terminal: 'ANDROID_APP' })
    expect(params.install_id).toMatch(/^install_.{36}$/)
    expect(getCommonParams().install_id).toBe(params.install_id)
    // The mocked getter still returns false after this, so the details must appear through what
    // `agreePrivacy` itself changes.
    agreePrivacy()
    expect(getCommonParams()).toMatchObject(phone)
  })

  it('are sent for signed-in users, whose consent is then stored on the phone', () => {
    storage.set('auth_token', 'token')
    expect(getCommonParams()).toMatchObject(phone)
    expect(setPrivacyConsent).toHaveBeenCalledWith(true)
  })

  it('are sent if the phone keeps no record of consent', () => {
    vi.mocked(getPrivacyConsent).mockReturnValue(undefined)
    expect(getCommonParams()).toMatchObject(phone)
  })
})

// Offsets are UTC minus local time, so -480 is UTC+8. 900 exceeds the limit of 840 and is replaced
// by -480, while 210 passes unchanged.
it.each([
  { offset: -480, sent: -480 },
  { offset: 900, sent: -480 },
  { offset: 210, sent: 210 },
])('a time zone offset of $offset minutes is sent as $sent', ({ offset, sent }) => {
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(offset)
  expect(getCommonParams()).toMatchObject({
    timezone_offset_minutes: sent,
    timezone: expect.any(String),
  })
})
