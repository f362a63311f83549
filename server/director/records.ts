/** What the director keeps of each film in the making. Times of songs are in ms, those of films in seconds. */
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

/** Something that a user has brought: a photo, a sound, a video. */
export interface Material {
  id: string
  userId: number
  kind: VideoAssetKind
  name: string
  file: VideoFile
  updatedAt: number
  isDeleted: boolean
  /** Of a sound or a video, once it is read. */
  seconds?: number
  /** Of a picture. */
  size?: { width: number; height: number }
  /** Of a video. */
  look?: VideoFacts
  reading?: Promise<void>
  hasFailed?: true
}

/** What the user lets the film be made from. */
export interface Sources {
  sessionId?: string
  songId?: number
  /** A song is listened to for a while before its parts are known. */
  songAt?: number
  /** In place of a song: a sound that was uploaded. */
  soundId?: string
  audioSource?: VideoProject['audio_source']
  clip: VideoClip
  mode?: VideoProject['creative_mode']
  referenceId?: string
  brief?: string
}

/** What was given for the film, and what for. */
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
  /** From 0. */
  index: number
}

export interface Film {
  /** Nobody can guess its address. */
  key: string
  jobId: string
  madeAt: number
}

export interface Card {
  tpl: string
  data: Record<string, unknown>
  /** The work that it tells of, and the request that it makes: both are shown as they stand when it is read. */
  jobs?: readonly Job[]
  request?: InputRequest
}

export interface DirectorMessage {
  id: number
  turnId: string
  role: 'user' | 'assistant'
  text: string
  card?: Card
  /** What came with the words, or the edit that they tell of. */
  extras?: Record<string, unknown>
}

/** How far the user and the director have come together. */
export type Step = 'sources' | 'directions' | 'designs' | 'review' | 'shots' | 'confirm' | 'done'

/** A film and the conversation about it. */
export interface Project {
  id: string
  sessionId: string
  userId: number
  title: string
  isPinned: boolean
  isDeleted: boolean
  activeAt: number
  /** Grows with choices, material and plans; not with progress or messages. */
  revision: number
  step: Step
  /** Chosen after the plan was made, which has to be looked at again. */
  hasNewSources?: boolean
  /** In which the director was last spoken to. */
  language: Language
  sources: Sources
  parts: Part[]
  request?: InputRequest
  plan: Plan
  /** The designs that were drawn last. */
  drawing: Job[]
  /** The shots of the latest film, and its assembly. */
  filming: Job[]
  /** Shots that are filmed, by what they show. */
  segments: Map<string, Uint8Array>
  films: Film[]
  /** What was said of the finished film and isn't done yet. */
  feedback: string[]
  messages: DirectorMessage[]
  /** Edits that were made, by the id of their request. */
  edits: Map<string, object>
}
