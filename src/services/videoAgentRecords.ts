/** Records of films in the making. Each change raises a project's revision. */

export interface VideoAgentAccess {
  enabled: boolean
  /** Only this field decides whether the user may use the director. */
  allowed: boolean
  platform: string
  rollout_scope: string
  whitelist_matched: boolean
  /** The largest upload in bytes. */
  upload_limits?: Partial<Record<'video' | 'audio' | 'image', number>>
}

export interface VideoAgentSession {
  session_id: string
  project_id?: string
  title?: string
  is_pinned?: boolean
  last_active_at?: string
  message_count?: number
  /** "generating" while a film is being made. */
  status?: string
  final_video?: { cover_url?: string; thumb_url?: string; poster_url?: string } | null
}

export type VideoAssetKind =
  | 'character'
  | 'wardrobe'
  | 'object'
  | 'product'
  | 'logo'
  | 'scene'
  | 'style'
  | 'music'
  | 'audio'
  | 'voice'
  | 'sfx'
  | 'ambience'
  | 'reference_video'

export interface VideoFile {
  url: string
  thumb_url?: string
  media_type: 'image' | 'video' | 'audio'
  role?: 'thumbnail' | 'identity_board' | 'standardized_asset' | 'semantic_carrier'
  duration_sec?: number
}

export interface VideoAsset {
  asset_id: string
  asset_kind: VideoAssetKind
  name: string
  status: 'uploaded' | 'analyzing' | 'planned' | 'processing' | 'ready' | 'failed' | 'archived'
  updated_at?: string
  /** The director's findings about the asset. */
  profile?: Record<string, unknown>
  file_manifest?: { files?: VideoFile[] }
}

/** Input that the director waits for. */
export interface VideoInputRequest {
  request_id: string
  need_id: string
  name: string
  asset_kind: VideoAssetKind
  usage_role: string
  status: 'waiting' | 'fulfilled' | 'consumed' | 'skipped'
  /** False: it can be skipped. */
  required: boolean
  can_design: boolean
  project_revision: number
  asset_id?: string
  asset?: VideoAsset
}

export type VideoStage =
  | 'source_selection'
  | 'asset_alignment'
  | 'asset_review'
  | 'plan_review'
  | 'generation_confirmation'
  | 'generating'
  | 'assembling'
  | 'completed'

export interface VideoJob {
  job_id: string
  job_type: 'asset' | 'video' | 'assembly'
  status: 'queued' | 'processing' | 'completed' | 'failed' | 'cancelled'
  /** Counts from 0. */
  segment_index?: number
}

export interface VideoClip {
  audio_scope?: 'full' | 'highlight' | 'verse_chorus' | 'custom'
  audio_start_ms?: number
  audio_end_ms?: number
}

export interface VideoProject extends VideoClip {
  project_id: string
  session_id: string
  source_session_id?: string
  source_song_id?: number
  current_revision: number
  stage: VideoStage
  status: string
  /** Recreate the reference, take it as inspiration, or neither; absent until chosen. */
  creative_mode?: 'faithful' | 'reference' | 'original'
  audio_source?: 'reference_original' | 'selected_audio'
  audio_selection?: { asset_id?: string }
  audio_asset?: VideoAsset
  reference_asset?: Partial<VideoAsset>
  /** The length of the reference video, which is known once `status` is "ready". */
  reference_timing?: { status?: string; duration_ms?: number; duration_sec?: number }
  target_duration_ms?: number
  source_song_snapshot?: { title?: string; duration_sec?: number }
  /** The user's idea in their own words. */
  brief?: string
  /** "9:16" when absent. */
  ratio?: string
  input_request?: VideoInputRequest
  director_plan?: Record<string, unknown>
  generation_jobs?: VideoJob[]
  final_video?: { url?: string }
  /** Comments on the film that are not applied yet. */
  pending_feedback_count?: number
}

export type VideoProjectChanges = { expected_revision: number } & Partial<
  Omit<VideoProject, 'project_id' | 'session_id' | 'current_revision'>
>

export interface VideoReferencePreset {
  id: number | string
  title: string
  cover_url: string
}

export interface VideoHistoryMessage {
  id: number | string
  turn_id?: string
  role: 'user' | 'assistant'
  content: string
  message_type?: string
  payload?: Record<string, unknown>
}

export type VideoAssetSource = { asset_kind: VideoAssetKind } & (
  | { source_type: 'upload'; name: string; file: VideoFile & { name: string } }
  /** A preset, or a finished transfer from a link. */
  | { source_type: 'operator' | 'third_party'; source_id: number | string }
)

export interface VideoAssetBinding {
  asset_id: string
  usage_role: string
  /** The director's request that this answers, with its revision. */
  request_id?: string
  project_revision?: number
}
