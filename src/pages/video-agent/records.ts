/** What the director's conversation is made of. */
import type { VideoAssetKind, VideoInputRequest } from '@/services/videoAgentRecords'
import type { SelectedFile } from '@/utils/selectedFile'

/** The machine part of a button. It lives only at its own revision of the project. */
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
  /** "confirm_current" is the one that leads on. */
  intent: string
  /** What the user says by pressing it. */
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
  /** "text", "progress", "result", "decision", "asset", "error", or as the server names it. */
  message_type: string
  text: string
  actions: VideoAction[]
  media: VideoMedia[]
  /** Empty for plain words. The server may send others than those known here. */
  template: VideoWorkflowTemplate | (string & {})
  templateData: Record<string, unknown>
  progressSteps: VideoProgressStep[]
  error_code?: string
  retryable?: boolean
  recovery_action?: unknown
}

/** Something of the film that the workspace can show. */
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

/** Where a piece of material goes. */
export interface VideoAssetTarget {
  projectId: string
  sessionId: string
  kind: VideoAssetKind
  role: string
  /** As it stood when it was answered. */
  request?: VideoInputRequest
}

export type VideoUploadPhase = 'uploading' | 'binding' | 'completed' | 'failed'

/** The file that is on its way into the project, or was the last one. */
export interface VideoInputUpload {
  /** The director's request that it answers. */
  requestId?: string
  file: SelectedFile
  phase: VideoUploadPhase
  error?: string
}
