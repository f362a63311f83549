/*
 * Checks how the configuration is fetched, kept and read, with a mock in place of the network. The
 * first tests cover when a request is made and which copy survives a failure, a change of language
 * or an offline start. The later ones put values in with `updateConfig` or an answer and read the
 * computed settings. The configuration is shared by the whole module, so it is reset before each
 * test.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { setDeviceProfile } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import { apiClient } from '@/services/base/apiClient'
import { smsPhoneRegions, useConfig } from './useConfig'

/**
 * What isn't named here stays in `config`, mainly the computed settings.
 */
const { fetchGlobalConfig, getConfigValue, globalConfig, initConfig, updateConfig, ...config } =
  useConfig()

const ask = vi.fn<() => Promise<unknown>>()
const answer = (data: unknown) => ({ status: 20000, data })

beforeEach(async () => {
  vi.spyOn(apiClient, 'get').mockImplementation(ask as typeof apiClient.get)
  ask.mockReset().mockResolvedValue(answer({}))
  setLocalePreference('en')
  // An empty answer brings the defaults back. The order matters: this fetch writes to the storage
  // and uses the mock, so both are cleared after it.
  await fetchGlobalConfig(true)
  storage.clear()
  ask.mockClear()
})

it('requests the configuration once at a time, and again after five minutes', async () => {
  // Comes before the first fetch, so that the age of the answer is measured on the fake clock.
  vi.useFakeTimers()
  await Promise.all([fetchGlobalConfig(true), fetchGlobalConfig(true)])
  // No time has passed, so the answer is still fresh and no request follows.
  await fetchGlobalConfig()
  expect(ask).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(300_000)
  await fetchGlobalConfig()
  expect(ask).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

it('keeps the old configuration until the one in the new language has arrived', async () => {
  updateConfig({ text: 'known' })
  let answerEnglish: (answer: unknown) => void = () => {}
  // Keeps the English request open, so that the language changes while it is running.
  ask.mockReturnValueOnce(new Promise((resolve) => (answerEnglish = resolve)))
  ask.mockResolvedValueOnce(answer({ text: 'japanese' }))
  const english = fetchGlobalConfig(true)
  setLocalePreference('ja')
  expect(getConfigValue('text', '')).toBe('known')
  // Arrives after the switch to Japanese, so it must not end up as the final text.
  answerEnglish(answer({ text: 'english' }))
  await english
  await vi.waitFor(() => expect(getConfigValue('text', '')).toBe('japanese'))
  expect(ask).toHaveBeenCalledTimes(2)
})

it.each([
  { failure: () => Promise.reject(new Error('offline')) },
  { failure: () => Promise.resolve({ status: 50000, data: null }) },
])('keeps the known configuration after a failed request, and tries again', async ({ failure }) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // Also writes the stored copy, which `initConfig` reads below before its own request fails.
  updateConfig({ text: 'known' })
  ask.mockImplementation(failure)
  expect(await fetchGlobalConfig(true)).toMatchObject({ text: 'known' })
  // A failed request doesn't count as fresh, which is why a second one is expected.
  await initConfig()
  expect(globalConfig.value).toMatchObject({ text: 'known' })
  expect(ask).toHaveBeenCalledTimes(2)
})

it('loads the configuration with the next connection if the app started offline', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // Only the first request fails. The mock's later answers are set before the network returns.
  ask.mockRejectedValueOnce(new Error('offline'))
  setDeviceProfile({ network: 'none' })
  await initConfig()
  ask.mockResolvedValueOnce(answer({ text: 'there' }))
  setDeviceProfile({ network: 'wifi' })
  await vi.waitFor(() => expect(getConfigValue('text', '')).toBe('there'))
  setDeviceProfile({ network: '4g' }) // has the configuration by now, so it doesn't ask again
  expect(ask).toHaveBeenCalledTimes(2)
})

it('starts with the configuration of another language if none is stored for the current one', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // The current language is English and has no copy, so the search goes on to the Japanese one.
  // The failing request then leaves it in use.
  storage.set('global_config:ja', '{"disable_social_features":true}')
  ask.mockRejectedValueOnce(new Error('offline'))
  await initConfig()
  expect(config.isSocialFeaturesDisabled.value).toBe(true)
})

describe('the configured values', () => {
  it('keep their defaults where the server sends only some of the fields', async () => {
    updateConfig({
      vip_features: { stem_full: { credit_cost: 300 }, stem_two: { enabled: false } },
    })
    const { enableStemSeparation, stemFull } = config.vipFeatures.value
    // The sent cost of 300 replaces the default of 200, while `enabled` and the tier come from the
    // defaults.
    expect(stemFull).toMatchObject({ credit_cost: 300, enabled: true, min_tier_level: 3 })
    // One enabled kind is enough: `stem_two` is off, but `stem_full` is on by default.
    expect(enableStemSeparation).toBe(true)
  })

  it('enable sharing as a note only with a real `true`', async () => {
    // Goes through a fetch, because `updateConfig` stores its patch as it is, without normalizing.
    ask.mockResolvedValue(answer({ wechat_note_share: { enabled: 'true' } }))
    const { wechat_note_share } = await fetchGlobalConfig(true)
    expect(wechat_note_share).toEqual({ enabled: false, min_sdk: '3.16.1' })
  })

  // The first row shows that false counts as a value and ends the search. In the second, null
  // doesn't, so the next spelling decides.
  it.each([
    { flags: { disable_social_features: false, disableSocialFeatures: true }, isOff: false },
    { flags: { disable_social_features: null, disableSocialFeatures: true }, isOff: true },
    { flags: { socialFeaturesDisabled: '1' }, isOff: true },
    { flags: {}, isOff: false },
  ])('with $flags turn social features off: $isOff', ({ flags, isOff }) => {
    updateConfig(flags)
    expect(config.isSocialFeaturesDisabled.value).toBe(isOff)
  })

  it('contain only phone regions with a valid calling code', () => {
    // A code has one to three digits and no leading zero. That rules out `0` and `086`, the four
    // digits of `1234`, and the empty text.
    const codes = [1, '86', '852', 0, '086', '1234', '']
    updateConfig({
      sms_phone_regions: codes.map((country_code) => ({ country_code, name_key: 'x' })),
    })
    expect(smsPhoneRegions.value.map((region) => region.country_code)).toEqual([1, '86', '852'])
  })
})
