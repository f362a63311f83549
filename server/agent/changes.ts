/** Changes that users ask for, in a form that no language matters for. */
import type { StyleName } from '../media/styles'
import type { Mood } from './lyrics/texts'
import type { Language, Offer } from './types'

export type SongPart = 'verse' | 'chorus' | 'bridge' | 'ending'

/** A line, a part or some words of a lyric. */
export interface Place {
  part?: SongPart
  /** 2 is the second verse, -1 the last one. */
  which?: number
  /** The number of a line in the part or the song. Counts from the end if negative. */
  line?: number
  /** Words that the user took from the lyric. */
  quote?: string
  /** A word of the line that is meant: "the line about the kettle". */
  about?: string
  /** The user's own words for the place. */
  said: string
}

export type Speech = 'together' | 'formal'

export type VoiceName =
  | 'alone'
  | 'duet'
  | 'choir'
  | 'letter'
  | 'child'
  | 'hummed'
  | 'man'
  | 'woman'
  | 'children'
  /** Plays the music without any words. */
  | 'nobody'

/** Changes of the words. */
export type TextChange =
  /** Replaces a line. Without `words`, the agent finds some. An empty text removes the line. */
  | { kind: 'line'; place: Place; words?: string }
  /** Adds a line behind the place, before it, or at the end of a part. Without `words`, the agent finds some. */
  | { kind: 'newLine'; place: Place; words?: string; isBefore?: boolean }
  /** Puts other words in place of a part, about something or in a mood if given. */
  | {
      kind: 'another'
      place: Place
      about?: string
      mood?: Mood
      lines?: string[]
      language?: Language
    }
  | { kind: 'add'; part: SongPart; about?: string; lines?: string[] }
  | { kind: 'drop'; place: Place }
  /** Drops everything but these places. */
  | { kind: 'dropOthers'; places: Place[] }
  /** Adds some lines in another language, to a part or behind the last line. */
  | { kind: 'foreign'; language: Language; place?: Place }
  | { kind: 'swap'; places: [Place, Place] }
  | { kind: 'move'; place: Place; to: 'front' | 'end' }
  /** Puts a part behind another one, or before it. */
  | { kind: 'moveBeside'; place: Place; beside: Place; isBefore: boolean }
  | { kind: 'repeat'; place: Place }
  /** Writes everything anew, or only the parts of these places with `isWithin`, except for the places themselves. */
  | { kind: 'all'; except: Place[]; isWithin?: true }
  /** Changes the length of the song, or of one part. */
  | { kind: 'shorter' | 'longer'; place?: Place }
  | { kind: 'mood'; mood: Mood }
  /** `isAlone` leaves the words alone, also where the chorus begins with the title. */
  | { kind: 'title'; title?: string; isAlone?: true }
  /** Replaces words wherever they stand. */
  | { kind: 'exchange'; from: string; to: string }
  /** Puts each of two words in place of the other. */
  | { kind: 'trade'; words: [string, string] }
  | { kind: 'without'; words: string[] }
  /** Keeps words in one place only. */
  | { kind: 'once'; word: string }
  /** Names something in a part, in one more line. */
  | { kind: 'mention'; place: Place; about: string }
  /** The person that speaks, and the one spoken to: "we", or a formal "you". */
  | { kind: 'speech'; speech: Speech }
  /** Adds the user's own sentences. */
  | { kind: 'tell'; facts: string[] }
  /** Adds people by name. */
  | { kind: 'with'; names: string[] }
  /** Lets the person that the song is about speak. */
  | { kind: 'view'; who: string; place?: Place }
  /** Speaks to that person instead. */
  | { kind: 'speakTo'; who: string; place?: Place }
  | { kind: 'language'; language: Language }
  | { kind: 'idea'; offer: Offer }

/** Changes of the sound, which leave the words alone. */
export type SoundChange =
  | { kind: 'faster' | 'slower' }
  | { kind: 'tempo'; tempo: number }
  /** `said` is the user's name for a style that the agent only comes near. */
  | { kind: 'style'; style: StyleName; said: string; isNear?: true }
  | { kind: 'notStyle'; style: StyleName; said: string }
  /** "Other music": `drafting.ts` finds a style that fits the song. */
  | { kind: 'otherStyle' }
  | { kind: 'instrument'; name: string }
  | { kind: 'silent'; name: string }
  /** Nothing but these instruments. */
  | { kind: 'only'; names: string[] }
  /** Without `place`, the whole song is sung so. */
  | { kind: 'voice'; voice: VoiceName; place?: Place }

export type Change = TextChange | SoundChange

const sounding: ReadonlySet<Change['kind']> = new Set<SoundChange['kind']>([
  ...([
    'faster',
    'slower',
    'tempo',
    'style',
    'notStyle',
    'otherStyle',
    'instrument',
    'silent',
    'only',
    'voice',
  ] as const),
])

export const isSound = (change: Change): change is SoundChange => sounding.has(change.kind)
