/** The request for making songs, and its answer. */
import type { ChatExtension, LyricsDraft } from '@/utils/chat/types'

type DraftFields = Pick<
  LyricsDraft,
  | 'audio_reference_preset'
  | 'audio_url'
  | 'audio_weight'
  | 'cover_type'
  | 'duration'
  | 'inspiration_prompt'
  | 'lyrics'
  | 'lyrics_edit_mode'
  | 'make_instrumental'
  | 'melody_reference_id'
  | 'song_profile'
  | 'source_lyrics_revision'
  | 'style_negative'
  | 'style_weight'
  | 'styles'
  | 'tags'
  | 'title'
  | 'user_snapshot'
  | 'voice_id'
  | 'weirdness_constraint'
>

export interface MusicGenerateRequest extends DraftFields {
  session_id: string
  qova_song_id?: string
  continuation_draft_id?: string
  /**
   * The confirmed choices for the agent. Their `message_presentation_id` lets the server recognise a repeated
   * request.
   */
  ext?: ChatExtension
  /** "quick_create": without a conversation. */
  creation_entry?: string
  creation_mode?: string
  /** The same for every attempt of one quick creation. */
  creation_request_id?: string
  gpt_description_prompt?: string
  audio_reference?: { kind: string; id: number | string }
}

/** The raw answer. A refusal may come here too, without `success`. */
export interface MusicGenerateResult {
  success?: boolean
  task_id?: number | string
  preparation_id?: string
  status?: string
  message?: string
  error?: string
  [field: string]: unknown
}
