/** The agent's input, memory and replies. All of it is plain data. */
import type { PictureLook } from '../media/pictureLook'
import type { StyleName } from '../media/styles'
import type { Tune } from '../media/tune'
import type { ChatAttachment } from '@/utils/chatAttachment'
import type { Change, Place, VoiceName } from './changes'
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
  /** A baby. */
  | 'little'
  | 'pet'
  | 'road'
  | 'party'
  | 'work'
  | 'night'
  | 'brave'
  | Occasion

/** Days that people want a song for. */
export type Occasion =
  | 'birthday'
  | 'wedding'
  | 'anniversary'
  | 'lullaby'
  | 'graduation'
  | 'retirement'
  | 'leaving'
  /** Somebody has died. */
  | 'missing'
  /** An animal has died. */
  | 'petGone'
  /** The end of a love. */
  | 'apart'
  | 'sorry'
  | 'thanks'
  | 'comfort'
  | 'team'
  | 'hometown'
  /** New Year, Christmas, Eid, a street party. */
  | 'feast'

/** Kinds of words in an idea. */
export type WordKind = 'who' | 'place' | 'time' | 'thing'

export type NamedWords = Record<WordKind, string[]>

/** The user's idea for a song, as the agent has understood it. */
export interface Idea {
  language: Language
  /** The user's own words. */
  told: string
  theme: Theme
  named: NamedWords
  /** Words and moods to avoid. */
  not: string[]
  /** Facts about people, in whole sentences. */
  facts: string[]
  /** Subjects that the user named with a clear "about". */
  about: string[]
  /** The rest of the message, which may hold wishes for the sound. */
  talk: string
  /** Changes that the user asked for before the first draft was written. */
  wishes?: Change[]
}

/** The agent's memory of a conversation, stored with its session. */
export interface AgentMemory {
  /** The session's id. It decides among stanzas that would all fit. */
  seed: string
  idea?: Idea
  /** All plans offered so far. Those of the last card come last. */
  offers: Offer[]
  chosen?: Offer
  /** All titles offered so far. */
  titles: string[]
  /** The idea for which each title was offered, as cards of older ideas can still be tapped. */
  titled?: Record<string, Offer>
  /** The current draft. The server replaces it when the user edits it, or goes back to a song. */
  draft?: LyricsDraft
  /** The draft before each change, latest last. */
  versions?: LyricsDraft[]
  /** Words from the name and the date of the last picture. */
  glimpsed?: NamedWords
  /** The user's own voice that will sing. */
  singer?: Pick<LyricsDraft, 'voice_id' | 'voice_name'>
  /** The line for which the user may send other words. */
  asked?: Place
  /** The latest changes, so that a correction can refer to them. */
  done?: Change[]
  /** The user's request, while the agent waits for the choice of a source. */
  waiting?: string
  /** The song to remake, or the recording to follow. */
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

/** Things that the server has seen and heard in the turn's files. */
export interface Senses {
  pictures?: SeenPicture[]
  tune?: Tune
}

export interface SeenPicture extends PictureLook {
  /** The file's name. */
  name: string
  taken?: { month: number; hour: number }
}

export interface AgentTurn extends Senses {
  text: string
  ext?: ChatExtension
  attachments?: ChatAttachment[]
  quotedSong?: QuotedSongPayload
  coverType?: string
  /** The user's own voices, which messages may call by name. */
  voices?: OwnVoice[]
  /** Songs, recordings and melodies that a change can refer to. Without them, the agent just changes the draft. */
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

/** The content of a reply, and the agent's memory after it. */
export interface Answer {
  memory: AgentMemory
  prose: string
  card?: AgentCard
  questions?: string[]
}

export interface AgentReply {
  memory: AgentMemory
  /** The whole reply as it is sent. If the server adds to the card, it builds this text again with `replyText`. */
  text: string
  prose: string
  card?: AgentCard
  questions: string[]
  /** The same record as `card`, if that is a draft. */
  draft?: LyricsDraft
  /** A melody for the server to prepare. The card refers to it by `melody_reference_id`. */
  melody?: { id: string; title: string }
}

/** A piece of a reply, with the pause before it. */
export interface SpokenPiece {
  pauseMs: number
  text: string
}
