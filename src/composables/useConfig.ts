/**
 * The server's configuration. The copy from the last visit is used at once, until the new one has loaded.
 * Each language has its own copy.
 */
import { computed } from 'vue'
import { currentLocale, localeOptions } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import {
  configService,
  type CustomVoiceFeature,
  type GlobalConfig,
  normalizeGlobalConfig,
  type SmsPhoneRegion,
  type VipFeature,
} from '@/services/configService'
import { parseRecord } from '@/utils/serverFields'
import { sharedResource } from '@/utils/sharedResource'

/**
 * In milliseconds, which makes five minutes.
 */
const FRESH_FOR = 300_000

/**
 * The default is worked out at each call, so it follows a change of language.
 */
const cacheKey = (locale: string = currentLocale()) => `global_config:${locale}`

/** Accepts a configuration in another language too, as only its texts differ. */
function readCache(): GlobalConfig | undefined {
  // The current language comes first, so another one is used only if this has no usable copy. Its
  // second appearance in the list does no harm.
  const locales = [currentLocale(), ...localeOptions.map(({ value }) => value)]
  for (const locale of locales) {
    const cached = parseRecord(storage.get(cacheKey(locale)))
    // An empty record is passed over, as it would hide a fuller copy in another language.
    if (cached && Object.keys(cached).length > 0) return cached
  }
  return undefined
}

const cache = (config: GlobalConfig, key = cacheKey()) => storage.keep(key, JSON.stringify(config))

/**
 * Hands the version from `fetchGlobalConfig` to `load`, which takes no arguments. Each fetch
 * overwrites it, also with undefined.
 */
let askedVersion: string | undefined

const {
  value: globalConfig,
  isLoading,
  refresh,
} = sharedResource<GlobalConfig>({
  initial: normalizeGlobalConfig({}),
  async load() {
    // Taken before the request, as the language may change while it runs. Otherwise an English
    // answer could be stored under the Japanese key.
    const key = cacheKey()
    const config = await configService.getGlobalConfig(askedVersion)
    cache(config, key)
    return config
  },
  freshFor: FRESH_FOR,
  dropOn: ['locale'],
})

/** Never rejects: without an answer the configuration stays as it is. */
async function fetchGlobalConfig(force = false, version?: string): Promise<GlobalConfig> {
  askedVersion = version
  await refresh(force)
  return globalConfig.value
}

/**
 * Puts the stored copy in place before anything is awaited, so the app can read it right after the
 * call. The request is forced, because a stored copy says nothing about its age.
 */
function initConfig(): Promise<GlobalConfig> {
  const cached = readCache()
  if (cached) globalConfig.value = normalizeGlobalConfig(cached)
  return fetchGlobalConfig(true)
}

/**
 * Merges the top level only: a patch with `vip_features` replaces that whole object. The result is
 * also stored for the current language.
 */
function updateConfig(patch: Partial<GlobalConfig>): void {
  globalConfig.value = { ...globalConfig.value, ...patch }
  cache(globalConfig.value)
}

function getConfigValue<Key extends string, Fallback>(
  key: Key,
  fallback: Fallback,
): GlobalConfig[Key] | Fallback {
  const value = globalConfig.value[key]
  // Only undefined leads to the fallback. A configured null, 0, false or empty text is returned as
  // it is.
  return value === undefined ? fallback : (value as GlobalConfig[Key])
}

const songExtra: VipFeature = {
  enabled: true,
  require_vip: true,
  credit_cost: 0,
  min_tier_level: 1,
}
/**
 * The same rule, but from tier 3 upwards.
 */
const topExtra = { ...songExtra, min_tier_level: 3 }

/** Defaults for rules that the server leaves out. */
const vipFeatureDefaults = {
  mp3_download: songExtra,
  wav_download: songExtra,
  midi_download: { ...songExtra, credit_cost: 50 },
  stem_two: { ...songExtra, credit_cost: 50 },
  stem_full: { ...topExtra, credit_cost: 200 },
  music_transcription: { ...topExtra, credit_cost: 300 },
  custom_voice: {
    ...topExtra,
    credit_cost: 50,
    member_free: false,
    generation_extra_credit_cost: 0,
    source_song_max_age_hours: 6,
    beta_badge_enabled: true,
    beta_badge_text: '内测',
    beta_badge_tone: 'brand',
  } satisfies CustomVoiceFeature,
}

const vipFeatures = computed(() => {
  const rules = globalConfig.value.vip_features ?? {}
  // Merges field by field within one rule. A server rule of `{ credit_cost: 300 }` for `stem_full`
  // gives a cost of 300, with `enabled` true and tier 3 from the defaults. A field sent as null
  // still replaces its default.
  const rule = <Key extends keyof typeof vipFeatureDefaults>(key: Key) => ({
    ...vipFeatureDefaults[key],
    ...rules[key],
  })
  const stemTwo: VipFeature = rule('stem_two')
  const stemFull: VipFeature = rule('stem_full')
  return {
    mp3Download: rule('mp3_download') as VipFeature,
    wavDownload: rule('wav_download') as VipFeature,
    midiDownload: rule('midi_download') as VipFeature,
    stemTwo,
    stemFull,
    musicTranscription: rule('music_transcription') as VipFeature,
    customVoice: rule('custom_voice') as CustomVoiceFeature,
    enableStemSeparation: stemTwo.enabled || stemFull.enabled,
  }
})

/** The server has several spellings for this setting. The first one with a value is used. */
const isSocialFeaturesDisabled = computed(() => {
  const config = globalConfig.value
  // `??` skips null and undefined but stops at false, so an explicit false wins over a later
  // spelling that says true.
  const flag =
    config.disable_social_features ??
    config.disableSocialFeatures ??
    config.social_features_disabled ??
    config.socialFeaturesDisabled
  // `includes` compares strictly, so the accepted forms are listed one by one. The text `'false'`,
  // 0 and a missing flag leave social features on.
  return [true, 1, '1', 'true'].includes(flag as string)
})

/**
 * Only the number 1 hides the navigation. The text `'1'` or true doesn't.
 */
const isHideBottomNav = computed(() => globalConfig.value.hideBottomNav === 1)

/** The regions whose phones can receive a code. */
export const smsPhoneRegions = computed<SmsPhoneRegion[]>(() => {
  const regions = globalConfig.value.sms_phone_regions
  // The value comes from the server, so anything but a list counts as no regions.
  if (!Array.isArray(regions)) return []
  // The code may be a number or a text, so it is compared as text. `86` and `'852'` pass, while
  // `'086'` and `'1234'` don't.
  return regions.filter(({ country_code }) => /^[1-9]\d{0,2}$/.test(String(country_code)))
})

const config = {
  globalConfig: computed(() => globalConfig.value),
  isLoading,
  isHideBottomNav,
  vipFeatures,
  isSocialFeaturesDisabled,
  getConfigValue,
  updateConfig,
  fetchGlobalConfig,
  initConfig,
}

/**
 * Hands out the same object at each call, so all callers share one configuration and a change by
 * one is seen by the others.
 */
export const useConfig = () => config
