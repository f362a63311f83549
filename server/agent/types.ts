/** What the creation agent hears, keeps and says. All of it is plain data. */
import type { ChatAttachment } from '@/utils/chatAttachment'
import type {
  ChatExtension,
  ContinuationAudio,
  ContinuationSong,
  LyricsDraft,
  MelodyReference,
  PlanReply,
  QuotedSongPayload,
  SourceSelectorCard,
  TitleReply,
} from '@/utils/chat/types'

/** What a conversation keeps between its turns, to be stored with its session. */
export interface AgentMemory {
  /** The session's id: it chooses among what the agent could write. */
  seed: string
  /** The draft as it stands; the server may put the user's own edit in its place. */
  draft?: LyricsDraft
  /** How many times songs were made here; the server counts. */
  songsMade: number
  /** The request that waits for the choice of a source. */
  waiting?: string
}

export interface AgentTurn {
  text: string
  ext?: ChatExtension
  attachments?: ChatAttachment[]
  quotedSong?: QuotedSongPayload
  coverType?: string
  /** What the next song may build on. Absent while the continuation flow is off: nobody is asked then. */
  sources?: AgentSources
}

export interface AgentSources {
  revision: number
  songs: ContinuationSong[]
  audios?: ContinuationAudio[]
  melodies?: MelodyReference[]
}

export type AgentCard =
  | (PlanReply & { tpl: 'plan_selector' })
  | (TitleReply & { tpl: 'title_selector' })
  | (LyricsDraft & { tpl: 'lyrics_viewer' })
  | SourceSelectorCard

export interface AgentReply {
  memory: AgentMemory
  /** As the wire carries it. A server that completes the card writes it again with `replyText`. */
  text: string
  prose: string
  card?: AgentCard
  questions: string[]
  /** The same record as `card` when that is a draft. */
  draft?: LyricsDraft
  /** A melody that the server begins to prepare now; the card names it as `melody_reference_id`. */
  melody?: { id: string; title: string }
}

/** A piece of a reply, and how long the agent thinks before it says it. */
export interface SpokenPiece {
  pauseMs: number
  text: string
}
