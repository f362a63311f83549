/** Records of film projects. Times within songs are in ms, those within films in seconds. */
import type {
  VideoAssetKind,
  VideoClip,
  VideoFile,
  VideoJob,
  VideoProject,
} from '@/services/videoAgentRecords'
import type { Language } from '../agent/types'
import type { VideoFacts } from '../media/film'
import type { Plan } from './plan'

/** A photo, sound or video for films. */
export interface Material {
  id: string
  userId: number
  kind: VideoAssetKind
  name: string
  file: VideoFile
  updatedAt: number
  isDeleted: boolean
  /** The length of a sound or video, once it is analysed. */
  seconds?: number
  /** Pictures only. */
  size?: { width: number; height: number }
  /** Videos only. */
  look?: VideoFacts
  reading?: Promise<void>
  hasFailed?: true
}

/** Everything that the film is made from. */
export interface Sources {
  sessionId?: string
  songId?: number
  /** The time at which the song was added. Analysing its parts takes a while. */
  songAt?: number
  /** An uploaded sound that replaces the song. */
  soundId?: string
  audioSource?: VideoProject['audio_source']
  clip: VideoClip
  mode?: VideoProject['creative_mode']
  referenceId?: string
  brief?: string
}

/** Material with its role in the film. */
export interface Part {
  materialId: string
  role: string
  /** The design that it belongs to. */
  needId?: string
}

export interface InputRequest {
  id: string
  needId: string
  name: string
  kind: VideoAssetKind
  role: string
  status: 'waiting' | 'fulfilled' | 'consumed' | 'skipped'
  isRequired: boolean
  canDesign: boolean
  materialId?: string
}

export interface Job {
  id: string
  type: VideoJob['job_type']
  status: VideoJob['status']
  /** Position of the job in its list, counted from 0. */
  index: number
}

export interface Film {
  /** The secret part of its address. */
  key: string
  jobId: string
  madeAt: number
}

export interface Card {
  tpl: string
  data: Record<string, unknown>
  /** Jobs and requests are shown in their present state whenever the card is read. */
  jobs?: readonly Job[]
  request?: InputRequest
}

export interface DirectorMessage {
  id: number
  turnId: string
  role: 'user' | 'assistant'
  text: string
  card?: Card
  /** Attachments of the message, or the edit that it describes. */
  extras?: Record<string, unknown>
}

/** The step that the user and the director have reached. */
export type Step = 'sources' | 'directions' | 'designs' | 'review' | 'shots' | 'confirm' | 'done'

/** A film and the conversation about it. */
export interface Project {
  id: string
  sessionId: string
  /** Conversations that the app began for the same film, after the user had left it. */
  otherSessions: Set<string>
  userId: number
  title: string
  isPinned: boolean
  isDeleted: boolean
  activeAt: number
  /** Rises with choices, material and plans, but not with progress or messages. */
  revision: number
  step: Step
  /** The sources have changed since the plan was made, so that it must be checked again. */
  hasNewSources?: boolean
  /** The language in which the director answers. */
  language: Language
  sources: Sources
  parts: Part[]
  request?: InputRequest
  plan: Plan
  /** The latest drawing jobs. */
  drawing: Job[]
  /** The jobs for the latest film: one for each shot, and one to join them. */
  filming: Job[]
  /** Finished shots, by their signature. */
  segments: Map<string, Uint8Array>
  films: Film[]
  /** Number of films that were finished when the app last loaded the project. */
  seenFilms: number
  /** Remarks about the finished film that wait for its next version. */
  feedback: string[]
  messages: DirectorMessage[]
  /** Earlier answers to edits, by request id. */
  edits: Map<string, object>
}
