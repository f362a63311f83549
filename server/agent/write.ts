/** Writes the first lyrics for an idea. */
import { arrange } from '../media/arrangement'
import { randomFrom, type Random } from '../random'
import { versesOfFacts, withSubject } from './edit'
import { byWeight, type StanzaKind, stanzaFrom, stanzasFor, textsIn } from './lyrics'
import { mentions } from './lyrics/forbidden'
import { partsOfSheet, type SheetPart, sheetOf, stanzasOfSheet } from './sheet'
import { styleOf, tempoOf } from './sounds'
import { talkIn } from './talk/talk'
import type { Sound } from './soundText'
import type { Place, VoiceName } from './changes'
import { partsAt } from './places'
import type { Idea, Language } from './types'

/**
 * Builds the first lyrics as a list of parts and joins them into one text, in which the headers
 * then say who sings. Stanzas are chosen with one seeded random source, so the order of the calls
 * affects the result. The user's own facts, subjects and people get extra verses where the chosen
 * stanzas leave them out. The marks and the length are worked out from the finished text, so they
 * also work for later drafts.
 */
const and: Record<Language, string> = { en: ' and ', zh: '和', de: ' und ', ar: ' و' }

/** Verses with the user's own sentences, and with people who wouldn't be in the song otherwise. */
function toldVerses(idea: Idea, sung: string, random: Random): string[][] {
  const { facts, about, named, theme, language } = idea
  const verses = facts.length > 0 ? versesOfFacts(facts, { idea, random }) : []
  const present = [sung, ...verses.flat()].join('\n')
  // People are left to the check below, which would otherwise sing them twice.
  const subject = about.find((words) => !mentions(present, [words]) && !named.who.includes(words))
  if (subject) {
    const stanzas = byWeight(textsIn(language).subjects, theme)
    const [lines] = [stanzas[Math.floor(random() * stanzas.length)]!]
    verses.push(withSubject(lines, subject))
  }
  // Looks again, as the verse about the subject may have named somebody.
  const missing = named.who.filter(
    (name) => !mentions([present, ...verses.flat()].join('\n'), [name]),
  )
  if (missing.length > 0) {
    // One missing name is sung together with all the others: if only Bob is missing beside Ana,
    // the line is "Ana and Bob, Bob and Ana".
    const all = missing.length > 1 ? missing : named.who
    const there = all.join(and[language])
    const back = all.toReversed().join(and[language])
    const pause = language === 'ar' ? '،' : ','
    verses.push(versesOfFacts([`${there}${pause} ${back}`], { idea, random })[0]!)
  }
  return verses
}

export function lyricsFor(idea: Idea, title: string, voice: VoiceName, seed: string): string {
  // The same seed, idea and title give the same lyrics again.
  const random = randomFrom(`${seed} ${idea.told} ${title}`)
  const parts: SheetPart[] = []
  const headers = { verse: '[Verse 1]', chorus: '[Chorus]', bridge: '[Bridge]' }
  const add = (kind: StanzaKind, lines: string[]) =>
    parts.push({ kind, header: headers[kind], lines })
  const stanza = (kind: StanzaKind) =>
    stanzaFrom(stanzasFor(idea.language, idea.theme, kind), {
      idea,
      title,
      random,
      sung: sheetOf(parts),
    })
  add('verse', stanza('verse'))
  const chorus = stanza('chorus')
  add('chorus', chorus)
  // Chosen before the told verses, though it is sung after them, so that people in it don't count
  // as missing.
  const second = stanza('verse')
  const [told, ...more] = toldVerses(
    idea,
    [...parts.flatMap(({ lines }) => lines), ...second].join('\n'),
    random,
  )
  if (told) add('verse', told)
  add('verse', second)
  add('chorus', chorus)
  for (const lines of more) add('verse', lines)
  add('bridge', stanza('bridge'))
  add('chorus', chorus)
  return withMarks(sheetOf(parts), voice, idea.language)
}

/** Says in the headers who sings which part. */
export function withMarks(lyrics: string, voice: VoiceName, language: Language): string {
  const { marks } = talkIn(language)
  const all = Object.values(marks)
  // Marks of any voice may be replaced. Others are the user's own and stay.
  const known = new Set([...all.flatMap((mark) => mark.verses), ...all.map((mark) => mark.chorus)])
  const { verses, chorus } = marks[voice]
  let count = 0
  return lyrics.replace(
    /^(\[(Verse|Chorus)[^\]]*\])(?: \(([^)]*)\))?$/gim,
    (whole, header: string, kind: string, mark?: string) => {
      // Counts a verse even if its own mark stays, so the next verse still gets the other singer.
      const next = /verse/i.test(kind) ? verses[count++ % 2] : chorus
      if (mark && !known.has(mark)) return whole // the user's own
      return next ? `${header} (${next})` : header
    },
  )
}

/** Says in the headers of some parts who sings them: "the chorus by a choir". */
export function withMarksAt(lyrics: string, voice: VoiceName, place: Place, language: Language) {
  const { sound } = talkIn(language).marks[voice]
  const parts = partsOfSheet(lyrics)
  for (const at of partsAt(parts, place)) {
    const part = parts[at]!
    // Removes the old mark first, or the header would end with two.
    if (part.header) part.header = `${part.header.replace(/ \([^)]*\)$/, '')} (${sound})`
  }
  return sheetOf(parts)
}

/** The approximate length of the songs, in seconds. */
export function durationOf(title: string, lyrics: string, { styles = '', tags }: Sound): number {
  return arrange(title, styleOf(styles, tags), stanzasOfSheet(lyrics), tempoOf(styles)).duration
}
