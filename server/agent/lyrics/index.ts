/** Stanzas for lyrics, in all languages. */
import { pick, type Random } from '../../random'
import { stanzasOf } from '../../seed/songText'
import type { Idea, Language, NamedWords, Theme } from '../types'
import { arabic } from './arabic'
import { chinese } from './chinese'
import { mentions } from './forbidden'
import { english } from './english'
import { german } from './german'
import type { ByWeight, Texts } from './texts'

/**
 * Turns a language, a theme and a stanza kind into one finished stanza. The theme's text is split
 * into stanzas and narrowed to the wanted kind; then every candidate has its slots filled before
 * one is chosen, so the checks for repeated and unwanted words see the final wording. A separate
 * split into heavy and light themes decides which of two pools a text comes from. The Record type
 * makes the compiler demand an entry for each language.
 */
const texts: Record<Language, Texts> = { en: english, zh: chinese, de: german, ar: arabic }

export const textsIn = (language: Language): Texts => texts[language]

/**
 * These are the same words that head the stanzas inside the theme texts, so a new kind needs both
 * a member here and matching header lines there.
 */
export type StanzaKind = 'verse' | 'chorus' | 'bridge'

/**
 * Splits the theme's text again on each call and returns the lines with {title} and the other
 * slots still in them; stanzaFrom fills those. A theme with no stanza of this kind gives an empty
 * list, which stanzaFrom can't work with.
 */
export const stanzasFor = (language: Language, theme: Theme, kind: StanzaKind): string[][] =>
  stanzasOf(textsIn(language).themes[theme].stanzas)
    .filter((stanza) => stanza.kind === kind)
    .map(({ lines }) => lines)

/** Themes whose songs shouldn't sound glad. */
const heavy: ReadonlySet<Theme> = new Set(['missing', 'petGone', 'apart', 'sorry', 'comfort'])

/**
 * Leaving counts as light although its texts sit beside the heavy ones in partings.ts, because
 * only membership in the set above decides.
 */
export const isHeavy = (theme: Theme): boolean => heavy.has(theme)

/**
 * Hands back the pool itself, not a copy, so a caller that changes the list changes the shared
 * texts. The parameter hides the module's own texts inside this function.
 */
export const byWeight = (texts: ByWeight, theme: Theme): string[][] =>
  isHeavy(theme) ? texts.heavy : texts.light

/**
 * What a stanza has to fit: fill reads the title and the named words, stanzaFrom the unwanted
 * words, the random source and the text already sung.
 */
export interface Wanted {
  idea: Pick<Idea, 'language' | 'theme' | 'named' | 'not'>
  /**
   * Put in before the other slots are filled, so a slot inside the title is filled as well.
   */
  title: string
  random: Random
  /** Stanzas with lines of this text come last. */
  sung: string
}

/**
 * Matches all six slot kinds, not just places. The first group is the kind, the second the
 * optional fallback, which can't contain a closing brace. {who|jemand} gives who and jemand; {who}
 * leaves the second group undefined. {title} isn't matched and is replaced separately.
 */
const place = /\{(who|place|time|thing|hook|more)(?:\|([^}]*))?\}/g

/** Takes a stanza that isn't sung yet, without unwanted words, and puts in the words of the idea. */
export function stanzaFrom(stanzas: readonly string[][], wanted: Wanted): string[] {
  // Filling comes before the checks because a title or named word may itself bring in unwanted
  // text or make a line equal to one already sung.
  const filled = stanzas.map((lines) => fill(lines, wanted))
  // Joins the lines so that the whole stanza is tested at once, inserted words included.
  const isFine = (lines: readonly string[]) => !mentions(lines.join('\n'), wanted.idea.not)
  // The first line is left out of the comparison: a chorus opens with the title, so a new title
  // would make that line look new and an old one would make it look sung. One later line found in
  // the sung text is enough to call the stanza stale. The test is for a substring, so an empty
  // later line would always count as sung.
  const isFresh = (lines: readonly string[]) =>
    !lines.some((line, at) => at > 0 && wanted.sung.includes(line))
  // Tries four lists from strictest to loosest and takes the first that isn't empty. Being fresh
  // outranks being free of unwanted words: if the only fresh stanza mentions one and a sung stanza
  // doesn't, the fresh one wins. The last list is everything, so the assertion holds as long as
  // the caller passes at least one stanza.
  const best = [
    filled.filter((lines) => isFresh(lines) && isFine(lines)),
    filled.filter(isFresh),
    filled.filter(isFine),
    filled,
  ].find((list) => list.length > 0)!
  // Chooses only within the winning list, so a looser candidate never competes with a stricter
  // one.
  return pick(wanted.random, best)
}

/**
 * Fills one stanza from left to right and top to bottom, using up the words as it goes. With the
 * single name Anna, a first {who|jemand} becomes Anna and a second one in the same stanza becomes
 * jemand.
 */
function fill(lines: readonly string[], { idea, title }: Wanted): string[] {
  // The shift below removes words, so it must work on a copy; otherwise the first candidate would
  // use up the idea's words and leave the others with fallbacks.
  const waiting: NamedWords = structuredClone(idea.named)
  // A list of its own for hook slots, places first, then times, then names. Taking from it doesn't
  // shorten the lists in waiting: with the place Kiel and the time Freitag, {hook} {hook} {place}
  // gives Kiel, Freitag, Kiel.
  const all = [...waiting.place, ...waiting.time, ...waiting.who]
  // The title goes in through a function so that a dollar sign in it stays plain text instead of
  // being read as a replacement pattern. The lists outlive each line, so a word used in one line
  // is gone for the next.
  return lines.map((line) =>
    line
      .replaceAll('{title}', () => title)
      .replace(place, (_, kind: string, usual = '') => {
        // The kinds thing and more get an empty list and so end up as their fallback each time.
        // The remaining kinds, who, place and time, are keys of waiting, which is what the cast
        // relies on.
        const words =
          kind === 'hook'
            ? all
            : kind === 'thing' || kind === 'more'
              ? []
              : waiting[kind as keyof NamedWords]
        // An exhausted list yields undefined and so the fallback, or empty text when the slot has
        // none. An empty string among the named words would still be inserted, since only null and
        // undefined trigger the fallback.
        return words.shift() ?? usual
      }),
  )
}
