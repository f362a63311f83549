/*
 * Checks how the phone is bound for push messages and how its identity is put together. Requests
 * go to a mocked `apiClient.post`, the push id comes from a mocked `getPushClientId`, and fake
 * time drives the repeated attempts. The binding tests cover missing consent, failed requests, a
 * change of user and a push service without an id. The identity tests swap the native device
 * plugin to control which identifiers the phone gives.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { replacePlugin } from '@/native'
import { createDeviceId, type OaidAnswer } from '@/native/qovaDeviceId'
import { setPrivacyConsent } from '@/runtime/consent'
import { getPushClientId } from '@/runtime/push'
import { storage } from '@/runtime/storage'
import { apiClient } from '../base/apiClient'
import { buildIdentityPayload } from '../deviceIdentity'
import { fnv1aHex } from '../deviceIdentity/identifiers'
import { readOaid } from '../deviceIdentity/oaid'
import { bindPushDevice } from './pushBinding'

vi.mock('@/runtime/push', () => ({
  getPushClientId: vi.fn<typeof getPushClientId>(),
  hasPushService: true,
}))

const post = vi.fn<(url: string, body: Record<string, unknown>) => Promise<unknown>>()
/**
 * The identity request goes through the same `post`, so the bindings are picked out by their
 * address.
 */
const bindings = () => post.mock.calls.filter(([url]) => url.endsWith('/bind'))

beforeEach(() => {
  vi.useFakeTimers()
  storage.clear()
  setPrivacyConsent(true)
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  // The reset also drops the calls of earlier tests, so each count starts at zero.
  vi.mocked(getPushClientId).mockReset().mockResolvedValue('cid')
  post.mockReset().mockResolvedValue({ status: 20000, data: { identity_id: 'dev_1' } })
  vi.spyOn(apiClient, 'post').mockImplementation(post as typeof apiClient.post)
})
afterEach(() => {
  vi.useRealTimers()
})

describe('binding the phone for push messages', () => {
  it('waits for consent, then sends both ids', async () => {
    setPrivacyConsent(false)
    await bindPushDevice()
    await vi.advanceTimersByTimeAsync(3000)
    expect(post).not.toHaveBeenCalled()
    setPrivacyConsent(true)
    // Nobody calls `bindPushDevice` again here: the attempt refused for lack of consent must
    // repeat itself within three seconds.
    await vi.advanceTimersByTimeAsync(3000)
    await vi.waitFor(() => expect(bindings()).toHaveLength(1))
    expect(bindings()[0]![1]).toMatchObject({ device_id: 'cid', identity_id: 'dev_1' })
    expect(storage.get('qova_device_identity_id')).toBe('dev_1')
  })

  it('goes on without an identity from the server', async () => {
    // Just the first request fails, which is the one for the identity. The binding must still be
    // sent, without the field.
    post.mockRejectedValueOnce(new Error('offline'))
    await bindPushDevice()
    expect(bindings()[0]![1]).not.toHaveProperty('identity_id')
  })

  it('tries again after a failed request', async () => {
    post.mockImplementation(async (url) => {
      // The mock notes a call before it runs this function, so a length of 1 means the first
      // binding. That one fails, and the second succeeds.
      if (url.endsWith('/bind') && bindings().length === 1) throw new Error('offline')
      return { status: 20000 }
    })
    await bindPushDevice()
    await vi.advanceTimersByTimeAsync(60_000)
    await vi.waitFor(() => expect(bindings()).toHaveLength(2))
  })

  it('starts again if somebody else signs in during the request', async () => {
    // Holds the resolver of the binding request that is under way, so the test decides when it
    // ends.
    let end = () => {}
    post.mockImplementation(async (url) => {
      if (url.endsWith('/bind')) await new Promise<void>((resolve) => (end = resolve))
      return { status: 20000 }
    })
    const binding = bindPushDevice()
    await vi.waitFor(() => expect(bindings()).toHaveLength(1))
    await bindPushDevice() // for the same user: once is enough
    // Another token stands for another user. The call after it comes during the first request and
    // must lead to a second one.
    storage.set('auth_token', 'of the next user')
    await bindPushDevice()
    end()
    await vi.waitFor(() => expect(bindings()).toHaveLength(2))
    // By now `end` belongs to the second request; the first was released above.
    end()
    await binding
    expect(bindings()).toHaveLength(2)
  })

  it('tries again five times while the push service has no id', async () => {
    vi.mocked(getPushClientId).mockResolvedValue('')
    await bindPushDevice()
    // Before each wait the count is one more than the index: 1 call at the start, 2 after 3
    // seconds, 3 after 6 more. All five waits take 111 seconds and end with 6 calls, and the hour
    // after them adds none.
    for (const [tries, seconds] of [3, 6, 12, 30, 60].entries()) {
      expect(getPushClientId).toHaveBeenCalledTimes(tries + 1)
      await vi.advanceTimersByTimeAsync(seconds * 1000)
    }
    await vi.advanceTimersByTimeAsync(3_600_000)
    expect(getPushClientId).toHaveBeenCalledTimes(6)
    expect(bindings()).toHaveLength(0)
  })
})

describe('the identity of the phone', () => {
  // Replaces the device plugin and returns the function that puts the old one back, which each
  // test calls at its end.
  const answerOaid = (answer: Partial<OaidAnswer> | 'never') =>
    replacePlugin('qovaDeviceId', {
      ...createDeviceId(),
      // This answer must not count as an identifier: the test below expects no key for it.
      getAndroidIdFromNative: () => 'Unknown',
      // With 'never' the promise stays open, so the reader has to stop waiting by itself.
      getOAIDFromNative: () =>
        answer === 'never' ? new Promise(() => {}) : Promise.resolve(answer as OaidAnswer),
    })

  it('consists of the phone’s identifiers and the install id', async () => {
    const putBack = answerOaid({ value: ' oaid-1 ', source: 'honor_sdk', status: 'success' })
    const { identity_keys, install_id } = await buildIdentityPayload()
    expect(identity_keys).toEqual([
      { type: 'oaid', value: 'oaid-1' },
      { type: 'local_install_id', value: install_id },
    ])
    putBack()
  })

  it('isn’t read without consent', async () => {
    setPrivacyConsent(false)
    // The pattern asks for an error with a message that isn't empty.
    await expect(buildIdentityPayload()).rejects.toThrow(/./)
  })

  it.each([
    [
      { value: '', source: 'honor_sdk', status: 'empty' },
      { source: 'honor_sdk', status: 'empty' },
    ],
    ['never', { source: 'plus_device', status: 'unsupported', native_status: 'timeout' }],
    [{ status: 'privacy_not_agreed' }, { status: 'privacy_not_agreed' }],
  ] as const)('says why there is no advertising id: %j', async (answer, expected) => {
    const putBack = answerOaid(answer)
    const reading = readOaid()
    // The reading is started first and awaited after the clock has moved. Awaiting it at once
    // would hang in the 'never' case, which ends by a timeout on fake time.
    await vi.advanceTimersByTimeAsync(5000)
    expect(await reading).toMatchObject({ value: '', ...expected })
    putBack()
  })

  it('appears in diagnostics as a fingerprint', () => {
    // The 32-bit FNV-1a hash of "a" is the start value 811c9dc5 XOR 61, times 01000193, cut to 32
    // bits: e40c292c. Empty text gives empty text instead of the start value, so a missing
    // identifier doesn't look like a fingerprint.
    expect([fnv1aHex(''), fnv1aHex('a'), fnv1aHex('foobar')]).toEqual(['', 'e40c292c', 'bf9cf968'])
  })
})
