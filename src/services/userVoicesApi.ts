/** The users' cloned singing voices. */
import type { Id, ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

/** A voice as the server sends it. */
export interface UserVoice {
  id: number | string
  name?: string
  status: 'processing' | 'succeeded' | 'failed'
  original_audio_url?: string
  request_audio_url?: string
  audio_source_from?: VoiceSource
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

/** The user's rights for voices, and the limits of a sample. */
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

export type VoiceSource = 'record' | 'upload' | 'song'

export interface UserVoiceCreateRequest {
  /** Stays the same for all attempts, so that a voice is paid once. */
  client_request_id: string
  name: string
  audio_source_from: VoiceSource
  /** Set for recordings and files. */
  audio_url?: string
  audio_duration_ms?: number
  /** Set for clips of the user's own songs. */
  song_id?: number
  vocal_start_s?: number
  vocal_end_s?: number
  styles?: string
  describe?: string
}

/** A song of the user's from which a voice can be made. */
export interface VoiceSourceSong extends ServerRecord {
  id: number
  title?: string
  audio_url?: string
  duration_seconds?: number | string
  created_at?: string
  styles?: string
  tags?: string
}

const ROOT = '/serv/api/v1/user-voices'
const pathOf = (id: Id) => `${ROOT}/${encodeURIComponent(id)}`
const fresh = { dedupe: false }

export const userVoicesApi = {
  list: (limit = 50) => apiClient.get<UserVoice[]>(ROOT, { limit }, fresh),

  options: () => apiClient.get<UserVoiceOptions>(`${ROOT}/options`, undefined, fresh),

  sourceSongs: (page = 1, pageSize = 30) =>
    apiClient.get<{ list?: VoiceSourceSong[]; pagination?: { total_pages?: number } }>(
      `${ROOT}/source-songs`,
      { page, page_size: pageSize },
      fresh,
    ),

  create: (request: UserVoiceCreateRequest) =>
    apiClient.post<UserVoice>(ROOT, { ...request }, { repeatable: true }),

  rename: (id: Id, name: string) => apiClient.put<UserVoice>(pathOf(id), { name }),

  /** Also stops a cloning that is still running, and refunds its credits. */
  delete: (id: Id) => apiClient.delete(pathOf(id)),

  poll: (id: Id) => apiClient.post<UserVoice>(`${pathOf(id)}/poll`),
}
