/**
 * The texts from which lyrics are made, in one language. They keep to these rules, so that all of them can be mixed:
 *
 * - A placeholder such as `{who|you}` is replaced by a word of the user's idea, or by the text after the bar if the
 *   idea has none. It never ends a line that has to rhyme.
 * - `who` is a person, an animal or a team: "Linda", "my sister". `place` is the name of a place, `time` that of a day,
 *   a month or a feast. The grammar around a placeholder works with each of them.
 * - Every chorus begins with the title. It may have one placeholder for a word of any kind: `{hook|the moon}`.
 */
import type { Theme } from '../types'

export interface ThemeTexts {
  /** The agent's answer to an idea of this kind, in one sentence. */
  opening: string
  titles: string[]
  /** Verses, choruses and bridges, each below its name. */
  stanzas: string
}

/** Moods that users ask for, with "warmer" or "too cold". */
export type Mood =
  | 'sad'
  | 'happy'
  | 'warm'
  | 'funny'
  | 'calm'
  | 'wild'
  | 'tender'
  | 'hopeful'
  | 'serious'

/** Texts for glad and for heavy themes. */
export interface ByWeight {
  light: string[][]
  heavy: string[][]
}

/** Texts that fit every theme. */
export interface CommonTexts {
  /** Bridges that change the mood of a song. */
  moods: Record<Mood, string[][]>
  /** Last lines of a verse that tells the user's own facts, word for word. */
  closings: ByWeight
  /** Verses about anything, with the placeholder `{about}`. */
  subjects: ByWeight
  /** Verses in which the person that the song is about speaks, with the placeholder `{who}`. */
  views: string[][]
  /** Verses that speak to the person that the song is about, with the placeholder `{who}`. */
  letters: string[][]
  /** Lines that name something in any part, with the placeholder `{about}`. */
  mentions: string[]
  /** Words that show who sings, and to whom. */
  pronouns: Record<'I' | 'you', RegExp>
  /** A verse that names further people, with two placeholders `{more|…}`. */
  company: string[]
  /** Last words of a song. */
  endings: string[][]
  /** Single lines that can replace any other one. */
  lines: string[]
  /** Titles with one of the placeholders `{who}`, `{place}` or `{time}`. */
  titles: string[]
}

export interface Texts extends CommonTexts {
  themes: Record<Theme, ThemeTexts>
}
