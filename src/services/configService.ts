/** The server's switches and rules for the whole app. */
import { getClientPlatformCode } from '@/utils/systemInfo'
import { asRecord, recordOf } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'
import { unwrap } from './base/unwrap'

export interface SmsPhoneRegion {
  country_code: string | number
  name_key: string
  national_lengths?: number[]
  national_prefixes?: string[]
}

/** The terms of an extra for a song: the membership it needs, and its price. */
export interface VipFeature {
  enabled: boolean
  require_vip: boolean
  credit_cost: number
  min_tier_level: number
  /** The name in the language of the request. */
  min_tier_name?: string
}

export interface CustomVoiceFeature extends VipFeature {
  member_free: boolean
  /** Added to the price of a song that is sung with the voice. */
  generation_extra_credit_cost: number
  source_song_max_age_hours: number
  beta_badge_enabled: boolean
  beta_badge_text: string
  beta_badge_tone: string
}

interface WechatNoteShare {
  enabled: boolean
  min_sdk: string
}

export interface SongShareExperiment {
  enabled: boolean
  shadow_mode: boolean
  control_percent: number
  /** The variant for this viewer. */
  assigned_variant?: string
  assignment_unit_id?: string
  invite_login_modal_delay_ms: number
}

type Flag = boolean | number | string | null

/** The keys that the app reads; whatever else the server sends is kept. */
export interface GlobalConfig {
  hideBottomNav?: number
  sms_phone_regions?: SmsPhoneRegion[]
  vip_features?: Record<string, Partial<CustomVoiceFeature>>
  disable_social_features?: Flag
  disableSocialFeatures?: Flag
  social_features_disabled?: Flag
  socialFeaturesDisabled?: Flag
  wechat_note_share?: WechatNoteShare
  wechat_song_share_experiment?: SongShareExperiment
  invite_registration_rewards?: { credit_per_creation?: number; [reward: string]: unknown }
  voice_input?: { enabled?: boolean; transport?: string }
  minor_mode_runtime?: Record<string, unknown>
  lyrics_editor_enabled?: boolean
  manual_aigc_cover_enabled?: boolean
  manual_aigc_cover_platforms?: Record<string, boolean>
  app_webview_auth?: { enabled?: boolean; sites?: { origin: string; adapter: string }[] }
  douyin_mp_register_requires_phone?: boolean
  douyin_mp_disable_ios_pay?: boolean
  [key: string]: unknown
}

export const wechatSongShareExperimentDefaults: SongShareExperiment = {
  enabled: false,
  shadow_mode: false,
  control_percent: 100,
  invite_login_modal_delay_ms: 60_000,
}

/** Fills in the settings for sharing to WeChat. Notes stay off unless the server sends `enabled: true`. */
export function normalizeGlobalConfig(value: unknown): GlobalConfig {
  const config: GlobalConfig = asRecord(value)
  const { wechat_note_share: notes, wechat_song_share_experiment: experiment } = config
  return {
    ...config,
    wechat_note_share: notes?.enabled === true ? notes : { enabled: false, min_sdk: '3.16.1' },
    wechat_song_share_experiment:
      (recordOf(experiment) as SongShareExperiment) ?? wechatSongShareExperimentDefaults,
  }
}

export const configService = {
  async getGlobalConfig(version?: string): Promise<GlobalConfig> {
    const query = {
      version: version || undefined,
      aigc_cover_platform: getClientPlatformCode() ?? 'unknown',
    }
    const answer = await apiClient.get('/serv/api/v1/config/global', query, { timeout: 8_000 })
    return normalizeGlobalConfig(unwrap(answer))
  },
}
