/** The agent's input, memory and replies. All of it is plain data. */
import type { PictureLook } from '../media/pictureLook'
import type { StyleName } from '../media/styles'
import type { Tune } from '../media/tune'
import type { ChatAttachment } from '@/utils/chatAttachment'
import type { Change } from './changes'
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
  /** Styles, instruments and moods that the user asked for. */
  sound: string[]
  /** Facts about people, in whole sentences. */
  facts: string[]
  /** Changes that the user asked for before the first draft was written. */
  wishes?: Change[]
}

export interface Part {
  kind: 'verse' | 'chorus' | 'bridge' | 'sad' | 'bright'
  index: number
  /** Set for parts that were added later. They take no words of the idea, which already stand in the other parts. */
  isPlain?: true
  /** The user's own lines, with their header. */
  own?: { header: string; lines: string[] }
  /** The lines of a verse around the user's own words. */
  told?: string[]
}

/** The ingredients of a draft. Each change is made here, so that all other lines of the draft stay the same. */
export interface Recipe {
  language: Language
  title: string
  theme: Theme
  named: NamedWords
  /** The word of the idea that every chorus repeats. */
  hook: string
  not: string[]
  parts: Part[]
  voice: VoiceName
  style: StyleName
  /** In beats per minute. */
  tempo: number
  /** `extra` instruments play beside those of the style, `silent` ones never. */
  extra: string[]
  silent: string[]
  /** Replaced words. */
  exchanged: [from: string, to: string][]
}

export type VoiceName = 'alone' | 'duet' | 'choir' | 'letter' | 'child' | 'hummed'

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
  /** The current draft. The server replaces it when the user edits it, or goes back to a song. */
  draft?: LyricsDraft
  /** The draft before each change, latest last. */
  versions?: LyricsDraft[]
  /** Words from the name and the date of the last picture. */
  glimpsed?: NamedWords
  /** The user's own voice that will sing. */
  singer?: Pick<LyricsDraft, 'voice_id' | 'voice_name'>
  /** The agent's last question, so that the answer is recognised. */
  asked?: { line?: LinePlace }
  /** The latest changes, so that a correction can refer to them. */
  done?: Change[]
  /** Written lyrics with their recipes, latest last. */
  written: { lyrics: string; recipe: Recipe }[]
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
  picture?: SeenPicture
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
