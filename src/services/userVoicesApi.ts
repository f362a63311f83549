/** The singing voices that users have cloned of themselves. */
import type { ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

/** A voice as the server sends it. */
export interface UserVoice {
  id: number | string
  name?: string
  status: 'processing' | 'succeeded' | 'failed'
  original_audio_url?: string
  request_audio_url?: string
  audio_source_from?: 'record' | 'upload' | 'song'
  ext?: ServerRecord
  identity_image_url?: string
  error_code?: string
  error_message?: string
  completed_at?: string
  updated_at?: string
}

export interface UserVoiceCommerce {
  requires_membership?: boolean
  current_tier_level?: number
  required_tier_level?: number
  required_tier_name?: string
  has_tier_access?: boolean
  nominal_credit_cost?: number
  payable_credit_cost?: number
  member_free_enabled?: boolean
  available_credit?: number
  can_submit?: boolean
  blocked_reason?: string
}

/** What this user may do with voices, and what a sample may be. */
export interface UserVoiceOptions {
  enabled?: boolean
  /** Read where `enabled` is missing. */
  custom_voice_enabled?: boolean
  disabled_reason?: string
  can_create?: boolean
  create_disabled_reason?: string
  max_voices_per_user?: number
  voice_count?: number
  voices?: UserVoice[]
  min_duration_ms?: number
  max_duration_ms?: number
  max_file_size_bytes?: number
  allowed_formats?: string[]
  commerce?: UserVoiceCommerce
  experience?: { visual_enabled?: boolean; hero_image_url?: string }
}

export const userVoicesApi = {
  options: () =>
    apiClient.get<UserVoiceOptions>('/serv/api/v1/user-voices/options', undefined, {
      dedupe: false,
    }),
}
