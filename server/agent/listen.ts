/** Finds the idea in a message: what it is about, who is in it, and the sentences that are worth singing. */
import { hashText } from '../random'
import { splitRefusals } from './refusals'
import { hearArabic } from './hearArabic'
import { hearGerman } from './hearGerman'
import { hearChinese } from './hearChinese'
import { hearEnglish } from './hearEnglish'
import { isForeign, languageOf } from './language'
import { isHeavy } from './lyrics'
import { byNameAlone } from './names'
import { storyIn } from './story'
import { folded, signsIn, themesIn, type Words } from './hearing/signs'
import { wordsOf } from './hearing/clauses'
import type { Idea, Language, NamedWords, Occasion, Theme } from './types'

const occasions: ReadonlySet<Theme> = new Set<Occasion>([
  ...(['birthday', 'wedding', 'anniversary', 'lullaby', 'graduation', 'retirement'] as const),
  ...(['leaving', 'missing', 'petGone', 'apart', 'sorry', 'thanks', 'comfort'] as const),
  ...(['team', 'hometown', 'feast'] as const),
])

/** In these songs the person is absent, and can't sing along. */
export const isAway = (theme: Theme) =>
  theme === 'missing' || theme === 'petGone' || theme === 'apart'

/** The theme that most words show. If several are equal, a grave one wins, or else the first in the text. */
export function themeOf(text: string, language = languageOf(text)): Theme | undefined {
  const words: Words = wordsOf[language]
  const found = themesIn(text, words)
  const order = Object.keys(words.themes) as Theme[]
  const weightOf = (theme: Theme) =>
    found.filter((one) => one === theme).length * (occasions.has(theme) ? 3 : 1)
  const placeOf = (theme: Theme) => (isHeavy(theme) ? -1 : found.indexOf(theme))
  const best = order
    .filter((theme) => found.includes(theme))
    .toSorted((a, b) => weightOf(b) - weightOf(a) || placeOf(a) - placeOf(b))[0]
  if (!best) return undefined
  const isPet = found.includes('pet') || found.includes('petGone')
  return best === 'missing' && isPet ? 'petGone' : best
}

const hear: Record<Language, (text: string) => NamedWords> = {
  en: hearEnglish,
  zh: hearChinese,
  de: hearGerman,
  ar: hearArabic,
}

/** Finds people, places, days and things in a text. */
export const namesIn = (text: string, language: Language): NamedWords => hear[language](text)

/** In languages that the agent doesn't speak, only capital letters show a name. */
function namesOnly(text: string): NamedWords {
  const names = text.match(/(?<=[\p{L},] )\p{Lu}\p{Ll}{2,}/gu) ?? []
  return { who: [], place: [...new Set(names)].slice(0, 2), time: [], thing: [] }
}

/** Only names, relatives and days are sung. All other nouns just help to choose the theme. */
function properNames({ who, place, time, thing }: NamedWords, language: Language): NamedWords {
  const words = wordsOf[language]
  const has = (text: string, ...signs: string[]) =>
    signsIn(text, words).some(({ sign }) => signs.includes(sign))
  const isName = (text: string) => language === 'zh' || language === 'ar' || /^\p{Lu}/u.test(text)
  return {
    // "my twins", but not "twins"
    who: who.filter(
      (one) => (isName(one) || (one.includes(' ') && has(one, 'kin', 'friend'))) && !/\d/.test(one),
    ),
    place: place.filter(isName),
    time: time.filter((one) => has(one, 'day') && !/\d/.test(one)),
    thing,
  }
}

/** The most words of each kind in an idea. A pasted lyric can name more than a song has room for. */
const MOST_WORDS = 4
const MOST_FACTS = 8
const LONGEST_NAME = 60

export function listen(
  text: string,
  language = languageOf(text),
  isStrange = language === 'en' && isForeign(text),
): Idea {
  const written = isStrange ? text : (wordsOf[language].grammar?.written?.(text) ?? text)
  const { rest, not } = splitRefusals(written, language)
  const { facts, about, talk } = isStrange
    ? { facts: [], about: [], talk: '' }
    : storyIn(rest, language)
  const said = [...facts, ...about, talk].join('. ')
  const named = isStrange ? namesOnly(text) : properNames(hear[language](said), language)
  for (const kind of Object.keys(named) as (keyof NamedWords)[]) {
    named[kind] = named[kind].filter((word) => word.length <= LONGEST_NAME)
  }
  named.who = byNameAlone(named.who, written, language)
  for (const words of Object.values(named)) words.splice(MOST_WORDS)
  return {
    language,
    told: text,
    theme: themeSaid(rest, said, language) ?? themeByWords(named, text),
    named,
    not,
    talk,
    about: about.filter((words) => !isPerson(words, named.who, language)),
    facts: facts
      .filter((fact) => !isDry(fact, language) && namesAtEnd(fact, named.who, language) !== 0)
      .slice(0, MOST_FACTS)
      .map((fact) => byName(withoutNames(fact, named.who, language), named.who, language)),
  }
}

/** A name or a date, such as "her name is Mia" or "the party is on Friday": both come in without the sentence. */
function isDry(fact: string, language: Language): boolean {
  const signs = signsIn(fact, wordsOf[language])
  const last = signs.at(-1)
  const isDate = last?.sign === 'day' && last.end === fact.length
  const isName = signs.some(({ sign }) => sign === 'named')
  return /\p{Script=Latin}/u.test(fact) && fact.split(' ').length < 7 && (isDate || isName)
}

/** Thanks at the end of a message only count if it tells of nothing else. */
function themeSaid(text: string, story: string, language: Language): Theme | undefined {
  const theme = themeOf(text, language)
  const told = theme === 'thanks' ? themeOf(story, language) : undefined
  return told && occasions.has(told) ? told : theme
}

/** "My late wife Selma" is in the song by her name. */
const isPerson = (words: string, who: readonly string[], language: Language) =>
  words.split(' ').length < 5 &&
  who.some(
    (name) =>
      words !== name &&
      folded(words).endsWith(folded(name)) &&
      signsIn(name, wordsOf[language]).length === 0,
  )

/** The position of "their names are Lian and Laith" at the end of a sentence. */
function namesAtEnd(fact: string, who: readonly string[], language: Language): number | undefined {
  const named = signsIn(fact, wordsOf[language]).findLast(({ sign }) => sign === 'named')
  const names = named ? fact.slice(named.end) : ''
  const left = who.reduce((rest, name) => rest.replace(name, ''), names)
  return names && left.replace(/[\s,،.و]|and|und|和/g, '') === '' ? named?.at : undefined
}

/** Leaves out the names at the end, because they are sung in other lines. */
function withoutNames(fact: string, who: readonly string[], language: Language): string {
  const at = namesAtEnd(fact, who, language)
  const before = fact.slice(0, at).trim()
  return at !== undefined && before.split(' ').length > 4 ? before : fact
}

/** "My friend Tom turns forty" is sung as "Tom turns forty". */
function byName(fact: string, who: readonly string[], language: Language): string {
  const signs = signsIn(fact, wordsOf[language])
  const at = signs.findIndex(({ sign }) => sign === 'friend')
  const friend = signs[at]
  if (!friend || !who.some((name) => fact.slice(friend.end).trimStart().startsWith(name)))
    return fact
  const before = signs[at - 1]
  const isWhose = before && ['whose', 'person'].includes(before.sign) && friend.at - before.end < 8
  return fact.slice(0, isWhose ? before.at : friend.at) + fact.slice(friend.end).trimStart()
}

/** Chooses among several themes if no word points to one. */
function themeByWords({ who, place }: NamedWords, text: string): Theme {
  const themes: Theme[] =
    who.length > 0
      ? ['friends', 'home', 'brave']
      : place.length > 0
        ? ['hometown', 'road', 'night']
        : ['home', 'night', 'brave', 'road']
  return themes[hashText(text) % themes.length]!
}

/** Tells whether a message holds an idea: a name, a theme, or at least a sentence. */
export function tellsSomething(text: string): boolean {
  const { named, facts, about } = listen(text)
  return (
    themeOf(text) !== undefined ||
    Object.values(named).flat().length + facts.length + about.length > 0
  )
}
