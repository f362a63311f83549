/** The records of the director's conversation. */
import type { VideoAssetKind, VideoInputRequest } from '@/services/videoAgentRecords'
import type { SelectedFile } from '@/utils/selectedFile'

/** A button's command for the server. It is valid only for its own revision of the project. */
export interface VideoActionCommand {
  intent: string
  project_revision?: number
  request_id?: string
  asset_id?: string
  need_id?: string
  choice?: string
  asset_kind?: string
  usage_role?: string
  creative_mode?: string
  target_mode?: string
  preview_revision?: number
}

export interface VideoAction {
  action_id: string
  label: string
  description?: string
  /** "confirm_current" marks the main button. */
  intent: string
  /** `user_message` is sent as the user's message when they press the button. */
  payload?: { user_message?: string }
  video_action?: VideoActionCommand
}

export type VideoWorkflowTemplate =
  | 'video_creative_directions'
  | 'video_production_plan'
  | 'video_asset_intake_review'
  | 'video_asset_plan'
  | 'video_asset_generation_jobs'
  | 'video_asset_review'
  | 'video_generation_jobs'
  | 'video_generation_confirmation'
  | 'video_input_request'
  | 'video_generation_completed'
  | 'video_artifact_edit'
  | 'video_turn_superseded'

export interface VideoMedia {
  url: string
  type: 'image' | 'video' | 'audio'
  name?: string
}

export interface VideoProgressStep {
  stage: string
  message: string
  status: 'active'
}

export interface VideoDirectorMessage {
  id: string
  turn_id?: string
  role: 'user' | 'assistant'
  /** "text", "progress", "result", "decision", "asset", "error", or another word of the server. */
  message_type: string
  text: string
  actions: VideoAction[]
  media: VideoMedia[]
  /** Empty for plain text. The server may send values that aren't listed here. */
  template: VideoWorkflowTemplate | (string & {})
  templateData: Record<string, unknown>
  progressSteps: VideoProgressStep[]
  error_code?: string
  retryable?: boolean
  recovery_action?: unknown
}

/** An item of the film that the workspace can show. */
export interface VideoEditTarget {
  type: 'direction' | 'shot' | 'asset'
  id: string
  /** Opens its fields at once. */
  edit?: boolean
}

export interface VideoChoiceItem {
  label: string
  description?: string
}

/** The film that uses a file, and the role of the file in it. */
export interface VideoAssetTarget {
  projectId: string
  sessionId: string
  kind: VideoAssetKind
  role: string
  /** The director's request that the file answers, as it was when the user chose the file. */
  request?: VideoInputRequest
}

export type VideoUploadPhase = 'uploading' | 'binding' | 'completed' | 'failed'

/** The file that is being added to the project, or was added last. */
export interface VideoInputUpload {
  /** The id of the director's request that the file answers. */
  requestId?: string
  file: SelectedFile
  phase: VideoUploadPhase
  error?: string
}
