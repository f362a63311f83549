/** What the creation agent hears, keeps and says. All of it is plain data. */
import type { PictureLook } from '../media/pictureLook'
import type { StyleName } from '../media/styles'
import type { Tune } from '../media/tune'
import type { ChatAttachment } from '@/utils/chatAttachment'
import type { LinePlace } from './lines'
import type {
  ChatExtension,
  ContinuationAudio,
  ContinuationSong,
  CreationPlan,
  LyricsDraft,
  MelodyReference,
  PlanReply,
  QuotedSongPayload,
  SourceSelectorCard,
  TitleReply,
} from '@/utils/chat/types'

export type Language = 'en' | 'zh' | 'de' | 'ar'

export type Theme =
  | 'love'
  | 'home'
  | 'friends'
  | 'little'
  | 'pet'
  | 'leaving'
  | 'road'
  | 'apart'
  | 'missing'
  | 'party'
  | 'work'
  | 'night'
  | 'brave'

/** What an idea can name. */
export type WordKind = 'who' | 'place' | 'time' | 'thing'

export type NamedWords = Record<WordKind, string[]>

/** What the agent has understood of what somebody wants to sing about. */
export interface Idea {
  language: Language
  /** In the words it was told with. */
  told: string
  theme: Theme
  named: NamedWords
  /** Words and moods that stay out. */
  not: string[]
  /** Wishes for the sound: styles, instruments and moods. */
  sound: string[]
  /** What was told of somebody in whole sentences. */
  facts: string[]
}

export interface Part {
  kind: 'verse' | 'chorus' | 'bridge' | 'sad' | 'bright'
  index: number
  /** Came later and takes no words of the idea, which have their places already. */
  isPlain?: true
  /** Written by the user: the lines, and the header as it stood. */
  own?: { header: string; lines: string[] }
  /** Around words that are sung as they were said. */
  told?: string[]
}

/** From what a draft was put together, so that a change touches nothing else. */
export interface Recipe {
  language: Language
  title: string
  theme: Theme
  named: NamedWords
  /** The word of the idea that returns in the chorus. */
  hook: string
  not: string[]
  parts: Part[]
  voice: VoiceName
  style: StyleName
  /** Beats per minute. */
  tempo: number
  /** Instruments that were asked for beside those of the style, and those that mustn't play. */
  extra: string[]
  silent: string[]
  /** Words that were exchanged for others. */
  exchanged: [from: string, to: string][]
}

export type VoiceName = 'alone' | 'duet' | 'choir' | 'letter' | 'child' | 'hummed'

/** What a conversation keeps between its turns, to be stored with its session. */
export interface AgentMemory {
  /** The session's id: it chooses among what the agent could write. */
  seed: string
  idea?: Idea
  /** All plans that were offered, those of the last card last. */
  offers: Offer[]
  chosen?: Offer
  /** Titles that were offered. */
  titles: string[]
  /**
   * The draft as it stands. The server puts the user's own edit in its place, and the draft of the song
   * that somebody goes back to.
   */
  draft?: LyricsDraft
  /** The draft as it stood before each change, the latest last. */
  versions?: LyricsDraft[]
  /** Words for what was seen in a picture, until a song is made of them. */
  glimpsed?: NamedWords
  /** Who shall sing, of the user's own voices. */
  singer?: Pick<LyricsDraft, 'voice_id' | 'voice_name'>
  /** What the agent has asked, so that the answer is heard as one. */
  asked?: { line?: LinePlace }
  /** The latest last. */
  written: { lyrics: string; recipe: Recipe }[]
  /** The request that waits for the choice of a source. */
  waiting?: string
  /** The song that is remade, or the recording that is leaned on. */
  reference?: Reference
}

export interface Offer {
  plan: CreationPlan
  style: StyleName
  voice: VoiceName
}

export interface Reference {
  fields: Pick<
    LyricsDraft,
    'audio_url' | 'cover_type' | 'lyrics_edit_mode' | 'melody_reference_id' | 'qova_song_id'
  >
  title?: string
  lyrics?: string
  styles?: string
}

/** What the server has seen and heard of the files that came along. */
export interface Senses {
  picture?: SeenPicture
  tune?: Tune
}

export interface SeenPicture extends PictureLook {
  /** Of the file. */
  name: string
  taken?: { month: number; hour: number }
}

export interface AgentTurn extends Senses {
  text: string
  ext?: ChatExtension
  attachments?: ChatAttachment[]
  quotedSong?: QuotedSongPayload
  coverType?: string
  /** The user's own, which can be called by their names. */
  voices?: OwnVoice[]
  /** What the next song may build on. Absent while the continuation flow is off: nobody is asked then. */
  sources?: AgentSources
}

export interface OwnVoice {
  id: number
  name: string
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
