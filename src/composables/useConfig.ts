/** The server's configuration: shown from the last visit at once, renewed behind it, kept per language. */
import { computed, readonly, ref, shallowRef, watch } from 'vue'
import { currentLocale, localeRevision } from '@/locales/translate'
import { onNetworkChange } from '@/runtime/network'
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
import { singleFlight } from '@/utils/singleFlight'

const FRESH_FOR = 300_000

const globalConfig = shallowRef<GlobalConfig>({})
const isLoading = ref(false)
let loadedAt = -Infinity
let hasFailed = false

const cacheKey = () => `global_config:${currentLocale()}`

const readCache = (): GlobalConfig => parseRecord(storage.get(cacheKey())) ?? {}

function apply(config: GlobalConfig): GlobalConfig {
  storage.keep(cacheKey(), JSON.stringify(config))
  return (globalConfig.value = config)
}

const isEmpty = (config: GlobalConfig) => Object.keys(config).length === 0

const load = singleFlight(async (version?: string): Promise<GlobalConfig> => {
  const revision = localeRevision.value
  const isCurrent = () => localeRevision.value === revision
  isLoading.value = true
  try {
    const config = await configService.getGlobalConfig(version)
    if (!isCurrent()) return config
    loadedAt = Date.now()
    hasFailed = false
    return apply(config)
  } catch (error) {
    console.error('[Config] the configuration did not load', error)
    if (!isCurrent()) return {}
    hasFailed = true
    const known = isEmpty(globalConfig.value) ? readCache() : globalConfig.value
    return (globalConfig.value = normalizeGlobalConfig(known))
  } finally {
    if (isCurrent()) isLoading.value = false
  }
})

/** Never rejects: without an answer the configuration stays as it is. */
async function fetchGlobalConfig(force = false, version?: string): Promise<GlobalConfig> {
  const isFresh = Date.now() - loadedAt < FRESH_FOR
  return isFresh && !force ? globalConfig.value : load(version)
}

function initConfig(): Promise<GlobalConfig> {
  const cached = readCache()
  if (!isEmpty(cached)) globalConfig.value = cached
  return fetchGlobalConfig(true)
}

// Only the start asks for it: without this, whoever starts offline goes without it until the next one.
onNetworkChange(({ isConnected }) => {
  if (isConnected && hasFailed) void fetchGlobalConfig(true)
})

// At once, so that nobody who hears of the new language still reads texts in the old one.
watch(
  localeRevision,
  () => {
    globalConfig.value = normalizeGlobalConfig(readCache())
    loadedAt = -Infinity
    load.forget()
    void fetchGlobalConfig(true)
  },
  { flush: 'sync' },
)

function updateConfig(patch: Partial<GlobalConfig>): void {
  apply({ ...globalConfig.value, ...patch })
}

function getConfigValue<Key extends string, Fallback>(
  key: Key,
  fallback: Fallback,
): GlobalConfig[Key] | Fallback {
  const value = globalConfig.value[key]
  return value === undefined ? fallback : (value as GlobalConfig[Key])
}

const songExtra: VipFeature = {
  enabled: true,
  require_vip: true,
  credit_cost: 0,
  min_tier_level: 1,
}
const MIDDLE_TIER = '灵感捕手'
const TOP_TIER = '传奇音乐人'
const topExtra = { ...songExtra, min_tier_level: 3, min_tier_name: TOP_TIER }

/** What holds for a rule that the server leaves out. */
const vipFeatureDefaults = {
  mp3_download: songExtra,
  wav_download: songExtra,
  midi_download: { ...songExtra, credit_cost: 50 },
  stem_two: { ...songExtra, credit_cost: 50, min_tier_name: MIDDLE_TIER },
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

/** The first of its spellings that holds a value decides. */
const isSocialFeaturesDisabled = computed(() => {
  const config = globalConfig.value
  const flag =
    config.disable_social_features ??
    config.disableSocialFeatures ??
    config.social_features_disabled ??
    config.socialFeaturesDisabled
  return [true, 1, '1', 'true'].includes(flag as string)
})

const isHideBottomNav = computed(() => globalConfig.value.hideBottomNav === 1)

/** The regions whose phones can receive a code. */
export const smsPhoneRegions = computed<SmsPhoneRegion[]>(() => {
  const regions = globalConfig.value.sms_phone_regions
  if (!Array.isArray(regions)) return []
  return regions.filter(({ country_code }) => /^[1-9]\d{0,2}$/.test(String(country_code)))
})

const config = {
  globalConfig: computed(() => globalConfig.value),
  isLoading: readonly(isLoading),
  isHideBottomNav,
  vipFeatures,
  isSocialFeaturesDisabled,
  getConfigValue,
  updateConfig,
  fetchGlobalConfig,
  initConfig,
}

export const useConfig = () => config
