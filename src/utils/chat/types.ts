/**
 * The records of a creation conversation, as the agent and the server name their fields. Fields of the
 * agent's cards come from a language model: whatever is optional here may be missing or of another kind.
 */
import type { ChatAttachment } from '@/utils/chatAttachment'

// ── Messages ──────────────────────────────────────────────────────────────────────────────────────

interface MessageBase {
  id: string
  /** The turn's id, shared by the user's message, the placeholder for the reply, and the reply. */
  requestId?: string
  role: 'user' | 'qova'
  content: string
  isThinking?: boolean
  /** The key of a message about the agent's work. Without it, `thinkingText` is shown. */
  thinkingKey?: string
  thinkingText?: string
  isStreaming?: boolean
  /** Two to five questions, offered below the reply. */
  suggestedQuestions?: string[]
  /** Sent with a user's turn, or read back from the history. */
  extensions?: ChatExtension
  attachments?: string[]
  attachment_items?: ChatAttachment[]
  referenced_song?: QuotedSongPayload
}

/** The `data` of each type of message. */
export interface MessageDataByType {
  text: {
    pendingPlan?: CreationPlan
    /** A draft for which no songs could be ordered. The user can confirm it again. */
    refusedDraft?: LyricsDraft
    status?: string
    task_id?: string | number
  }
  analysis_result: PlanReply
  draft_editor: LyricsDraft
  generation_result: Record<string, unknown>
  music_queue: GenerationQueueTask
  melody_preparation: MelodyPreparation
  title_selector: TitleReply
  creation_source_selector: SourceSelectorCard
}

export type ChatMessageType = keyof MessageDataByType

export type ChatMessage<T extends ChatMessageType = ChatMessageType> = {
  [K in T]: MessageBase & { type: K; data?: MessageDataByType[K] }
}[T]

/** A conversation as its page loaded it. */
export interface HistorySnapshot {
  sessionId: string
  messages: ChatMessage[]
  /** The value of `historyCheckpoint()` before the request. All replies saved until then are in `messages`. */
  recoveryCheckpoint: number
}

// ── What a button tells the agent ─────────────────────────────────────────────────────────────────

export type ExtensionValueType = 'text' | 'long_text' | 'enum' | 'song_id' | 'audio_url' | 'lyrics'

export interface ChatExtensionField {
  key: string
  label: string
  value: unknown
  value_type: ExtensionValueType
  display: { visible: boolean; order: number }
  group?: string
  meta?: Record<string, unknown>
}

/** Sent with a turn as `ext`, and returned with the history. */
export interface ChatExtension {
  schema: 'qova.chat.extensions.v1'
  source: string
  intent: string
  fields: ChatExtensionField[]
  payload?: Record<string, unknown>
}

// ── Remixing a quoted song ────────────────────────────────────────────────────────────────────────

export type RemixCoverType = 'inspiration' | 'style' | 'lyrics'
export type LyricsEditMode = 'preserve' | 'partial' | 'rewrite'

export interface QuotedSongPayload {
  songId?: number
  title?: string
  lyrics?: string
  styles?: string
  coverUrl?: string
  authorName?: string
  isDeleted?: boolean
  inspiration_prompt?: string
  source_lyrics_revision?: number
  lyrics_edit_mode?: LyricsEditMode
}

/** The song that is remixed in a conversation. */
export interface RemixReferenceSnapshot {
  sessionId: string
  cover_type: RemixCoverType
  qova_song_id: string
  source_lyrics_revision?: number
  lyrics_edit_mode?: LyricsEditMode
  lyrics_edit_mode_invalid?: true
}

// ── Cards ─────────────────────────────────────────────────────────────────────────────────────────

/** The use of a song, a recording or a melody in a plan or a draft. */
interface ReferenceSettings {
  cover_type?: string
  qova_song_id?: string | number
  lyrics_edit_mode?: string
  audio_url?: string | string[]
  melody_reference_id?: string
  generation_reference_id?: string
}

export interface CreationPlan extends ReferenceSettings {
  name?: string
  title?: string
  tags?: string[]
  /** Markdown. */
  content?: string
  visualColor?: string
  /** The message that choosing this plan sends. */
  reply_text?: string
  continuation_context?: PlanContinuation
}

export interface PlanContinuation {
  flow_version?: number
  session_id?: string
  state_revision?: number
  intent?: ContinuationIntent
  source_song_id?: string | number
  reference_song_id?: string | number
  reference_kind?: string
  source_audio_id?: string | number
  melody_reference_id?: string
}

export interface PlanReply {
  tpl?: string
  plans?: CreationPlan[]
  thoughtProcess?: string
  /** Carried over from an earlier conversation: can be read, not chosen. */
  inherited?: boolean
}

export interface TitleOption {
  title: string
  description?: string
  isOriginal?: boolean
  reply_text?: string
}

export interface TitleReply {
  tpl?: string
  content?: string
  titles?: TitleOption[]
  inherited?: boolean
}

export type ReferencePreset = 'creative' | 'balanced' | 'faithful'

/** The strength with which the reference is heard in the song. */
interface ReferenceWeights {
  audio_reference_preset?: ReferencePreset
  weirdness_constraint?: number
  style_weight?: number
  audio_weight?: number
}

/** Names the draft on the server, by the message that holds it or by the turn that wrote it. */
export interface DraftReference extends ReferenceWeights {
  message_id?: string | number
  request_id?: string
  revision?: number
  continuation?: DraftContinuation
}

/** The source of a song. */
interface ContinuationBasis {
  intent?: ContinuationIntent
  source_song_id?: string | number
  reference_song_id?: string | number
  reference_kind?: string
  source?: ContinuationSong
  source_audio?: ContinuationAudio
  melody_reference_id?: string
}

export interface DraftContinuation extends ContinuationBasis {
  flow_version?: number
  session_id?: string
  draft_id?: string
  /** Set once songs are being made from the draft. */
  accepted_task_id?: string | number
}

export interface LyricsDraft extends ReferenceSettings, ReferenceWeights {
  tpl?: string
  title?: string
  planName?: string
  lyrics?: string | string[]
  styles?: string
  tags?: string | string[]
  source_lyrics_revision?: number
  audio_reference_enabled?: boolean
  voice_id?: number
  voice_name?: string
  /** Seconds. */
  duration?: number
  make_instrumental?: boolean
  style_negative?: string
  inspiration_prompt?: string
  user_snapshot?: Record<string, unknown>
  song_profile?: Record<string, unknown>
  change_summary?: string[]
  continuation?: DraftContinuation
  draft_reference?: DraftReference
  /** The conversation in which the draft was written. */
  origin_session_id?: string
  inherited?: boolean
}

export interface GenerationQueueTask {
  tpl?: string
  task_id: string | number
  status: string
  params?: { title?: string; styles?: string; tags?: string | string[] }
  error_message?: string
  message?: string
  origin_session_id?: string
}

export interface MelodyPreparation {
  tpl?: string
  preparation_id: string
  melody_reference_id?: string
  params?: { title?: string; tags?: string | string[] }
}

// ── Melodies ──────────────────────────────────────────────────────────────────────────────────────

export interface MelodyResolution {
  version?: string | number
  message?: string
  candidates?: { id: string; label?: string; audio_url?: string }[]
}

export interface MelodyReference {
  id: string
  status: 'queued' | 'processing' | 'ready' | 'needs_input' | 'failed' | 'cancelled'
  title?: string
  audio_url?: string
  duration?: number | string
  /** The same for all melodies that were read from one score. */
  source_key?: string
  melody_line?: { label?: string }
  resolution?: MelodyResolution
  error?: { message?: string }
}

export interface MelodyGeneration {
  /** "queued" once there is a task, "needs_input", "failed" or "cancelled". Any other status means "still at work". */
  status: string
  task_id?: string | number
  reference_id?: string
  resolution?: MelodyResolution
  error?: { code?: string; message?: string }
}

// ── What the next song builds on ──────────────────────────────────────────────────────────────────

export type ContinuationIntent = 'auto' | 'new' | 'revise' | 'reference'

export interface ContinuationSong {
  song_id: string | number
  task_id?: string | number
  title?: string
  /** The take's number within its conversation. */
  version?: number
  /** The sound in words. */
  style?: string
  duration?: string | number
  cover_url?: string
  audio_url?: string
  [listCoverField: string]: unknown
}

export interface ContinuationAudio {
  media_id: string | number
  title?: string
  duration?: string | number
  cover_url?: string
  audio_url?: string
  cover_type?: string
  /** False if the recording can be played, but not used for a new song. */
  generation_allowed?: boolean
}

export interface ContinuationState extends ContinuationBasis {
  /** Grows with every change. */
  revision: number
  audio_references?: ContinuationAudio[]
  draft_id?: string
  selection_receipt?: SelectionReceipt
}

export interface ContinuationContext {
  state?: ContinuationState
  draft?: { id: string; document?: LyricsDraft }
  phase?: string
  candidates?: ContinuationSong[]
  audio_candidates?: ContinuationAudio[]
  melody_references?: MelodyReference[]
  /** Hosts of the app's own recordings, to recognise a recording that has two addresses. */
  audio_url_origins?: Record<string, string>
}

/** The agent's question for a source, before it continues with `pending_message`. */
export interface SourceSelectorCard {
  tpl: 'creation_source_selector'
  pending_message: string
  state_revision: number
  choice_id?: string
  /** "reference" if the chosen song is only a reference. Otherwise it is changed. */
  target_intent?: string
  reference_kind?: string
  audio_only?: boolean
  candidates?: ContinuationSong[]
  audio_candidates?: ContinuationAudio[]
  melody_candidates?: MelodyReference[]
  inherited?: boolean
  selection_receipt?: SelectionReceipt
}

/** The choice made on a `SourceSelectorCard`, and the state of its turn. */
export interface SelectionReceipt {
  card_revision: number
  original_message: string
  request_id: string
  choice_id?: string
  /** The failed attempt that this one repeats. */
  retry_of?: string
  revision: number
  status: 'selected' | 'running' | 'completed' | 'failed'
  intent?: ContinuationIntent
  source_song_id?: string | number
  reference_song_id?: string | number
  reference_kind?: string
  source?: ContinuationSong
  source_audio?: ContinuationAudio
  source_audio_id?: string | number
  melody_reference_id?: string
}

/** The part of a choice that is sent when it is made, and again with the turn that follows. */
export type SelectionChoice = Pick<
  SelectionReceipt,
  'card_revision' | 'original_message' | 'request_id' | 'choice_id' | 'retry_of'
>
