/** The agent's sentences around its cards, in each of its languages. */
import type { VoiceName } from '../changes'
import type { VersionWish } from '../versions'
import type { Idea, Language, NamedWords, Offer } from '../types'
import { arabicTalk } from './arabic'
import { chineseTalk } from './chinese'
import { englishTalk } from './english'
import { germanTalk } from './german'

/** Notes that say who sings, such as "(both voices)" after the header of a verse. */
export interface VoiceMarks {
  verses: [string, string]
  chorus: string
  /** Added to the description of the sound. */
  sound: string
}

export interface Talk {
  marks: Record<VoiceName, VoiceMarks>
  /** "Raspy vocals". */
  voiceLike(name: string): string
  /** Says that an instrument doesn't play: "no drums". */
  without(name: string): string
  /** Says on a plan who sings. `who` is the person that the song is about, and may be empty. */
  speaker(voice: VoiceName, who: string): string
  /** Repeats the idea in two sentences, and offers three plans. */
  heard(idea: Idea): string
  otherIdeas: string[]
  /** Answers a further message about the idea. `named` is empty if it brought no new words. */
  heardMore(named: string[]): string
  ideaQuestions(named: NamedWords): string[]
  /** Asks for an idea, when the user wants a song but names no subject. */
  askIdea: { prose: string; answers: string[] }
  /** Asks for a choice among the plans. */
  whichIdea: string
  titles(offer: Offer): string
  /** Said with other titles for the same idea. */
  otherTitles: string
  titleNotes: [own: string, ...others: string[]]
  chose(planTitle: string): string
  draft(title: string, named: string[]): string
  /** Stands in for the user's facts in a list of words: "your story". */
  told: string
  draftQuestions: string[]
  changed: string
  nothingToChange: string
  /** Asks which part to change. */
  whichPart: string
  /** Asks for the new words of a line. */
  whichWords(place: string): string
  /** Says that the lyric has no such line or words. */
  notFound(words: string): string
  /** Says that one of several wishes wasn't understood. */
  unclear(wish: string): string
  restored(title: string, version: VersionWish): string
  nothingBefore: string
  /** Says that there are no lines to change yet. */
  nothingYet: string
  /** Answers about the user's own voices. */
  singer: {
    chosen(name: string): string
    which: string
    none: string
    /** A suggested answer, with which the user picks this voice. */
    answer(name: string): string
  }
  /** Answers questions about the song. */
  about(title: string, length: string, sound: string): string
  pleased: string
  /** Answers thanks once the songs are ordered. */
  afterSongs: string
  consoled: string
  offSubject: string
  /** Answers questions about the words of the song. */
  explained: string
  /** Says which languages the agent writes in. */
  languages: string
  goOn(title: string): string
  askSource: string
  /** Asks for the file of the sheet music that the user has. */
  sheetFirst: string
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
