/** What the agent says around its cards, in each language that it speaks. */
import type { Change } from '../changes'
import type { VersionWish } from '../versions'
import type { Idea, Language, NamedWords, Offer, VoiceName } from '../types'
import { arabicTalk } from './arabic'
import { chineseTalk } from './chinese'
import { englishTalk } from './english'
import { germanTalk } from './german'

/** Who sings what, as notes behind the headers of a lyric. */
export interface VoiceMarks {
  verses: [string, string]
  chorus: string
  /** Joins the sound. */
  sound: string
}

export interface Talk {
  marks: Record<VoiceName, VoiceMarks>
  /** Who speaks, for a plan; `who` may be empty. */
  speaker(voice: VoiceName, who: string): string
  /** Takes up the idea in two sentences, and offers three plans. */
  heard(idea: Idea): string
  otherIdeas: string[]
  /** More was told while plans were on the table; without names it was a wish. */
  heardMore(named: string[]): string
  ideaQuestions(named: NamedWords): string[]
  /** Somebody wants a song, but has said of nothing. */
  askIdea: { prose: string; answers: string[] }
  titles(offer: Offer): string
  titleNotes: [own: string, ...others: string[]]
  chose(planTitle: string): string
  draft(title: string, named: string[]): string
  draftQuestions: string[]
  changed: string
  /** One line for each change, as the draft names it. */
  change(change: Change): string
  nothingToChange: string
  /** Nothing in the words told what to change. */
  whichPart: string
  /** Asks for the new words of a line. */
  whichWords(place: string): string
  /** Neither a line nor words of the lyric. */
  notFound(words: string): string
  /** One of several wishes, which nobody could make out. */
  unclear(wish: string): string
  restored(title: string, version: VersionWish): string
  nothingBefore: string
  /** Somebody wants lines changed that nobody has written yet. */
  nothingYet: string
  /** Of the user's own voices. */
  singer: {
    chosen(name: string): string
    which: string
    none: string
    /** As the user answers. */
    answer(name: string): string
  }
  pleased: string
  consoled: string
  offSubject: string
  goOn(title: string): string
  askSource: string
  melody: string
  cover(title: string, what: 'lyrics' | 'style' | 'inspiration'): string
  wordsStay: string
  ownWords: string
}

const talks: Record<Language, Talk> = {
  en: englishTalk,
  zh: chineseTalk,
  de: germanTalk,
  ar: arabicTalk,
}

export const talkIn = (language: Language): Talk => talks[language]
