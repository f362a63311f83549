/**
 * Writes a song from a recipe. The same recipe always gives the same lines, so that a change affects only its own part.
 */
import type { LyricsDraft } from '@/utils/chat/types'
import { arrange } from '../media/arrangement'
import { pick, randomFrom, type Random } from '../random'
import { capital } from './capital'
import { bookOf, roomForMore, turns, type Book } from './lyrics/book'
import { forbidden, literal, mentions, outOfLists, withStandIns } from './lyrics/forbidden'
import { verseOfFacts } from './lyrics/toldVerses'
import { isAway } from './listen'
import { stanzasOfSheet } from './sheet'
import { sounds, usualTempo } from './sounds'
import { talkIn } from './talk/talk'
import type { Idea, Language, NamedWords, Offer, Part, Recipe, WordKind } from './types'

const place = /\{(who|place|time|thing|more)(?:\|([^}]*))?\}/g
const hookPlace = /\{hook\|([^}]*)\}/g
const kinds: readonly WordKind[] = ['who', 'place', 'time', 'thing']
const glue: Record<Language, string> = { en: ' and ', zh: '和', de: ' und ', ar: ' و' }

/** The most facts in one verse. Any others get a second verse. */
const FACTS_IN_VERSE = 4

export function newRecipe(idea: Idea, offer: Offer, title: string, seed: string): Recipe {
  const random = randomFrom(`${seed} ${idea.told} ${title}`)
  const book = bookOf(idea.language, idea.theme)
  const out = forbidden(idea.not)
  const [first, second] = choosePair(book, idea.named, out, random)
  const told = [idea.facts.slice(0, FACTS_IN_VERSE), idea.facts.slice(FACTS_IN_VERSE)].map(
    (facts) => (facts.length > 0 ? [factsPart(facts, idea.language, random)] : []),
  )
  const chorus: Part = { kind: 'chorus', index: choose(book.chorus, out, random) }
  return {
    language: idea.language,
    title,
    theme: idea.theme,
    named: idea.named,
    hook: hookOf(idea, title, random),
    not: idea.not,
    voice: offer.voice,
    style: offer.style,
    tempo: usualTempo(offer.style),
    extra: [],
    silent: [],
    exchanged: [],
    parts: [
      { kind: 'verse', index: first },
      chorus,
      ...told[0]!,
      { kind: 'verse', index: second },
      chorus,
      ...told[1]!,
      { kind: 'bridge', index: choose(book.bridge, out, random) },
      chorus,
    ],
  }
}

export const factsPart = (facts: readonly string[], language: Language, random: Random): Part => ({
  kind: 'verse',
  index: -1,
  told: verseOfFacts(facts, language, random),
})

/** The word that every chorus repeats. It isn't part of the title, and never an absent person. */
function hookOf({ named, theme }: Idea, title: string, random: Random): string {
  const { who, place: where, time, thing } = named
  const words = [...thing, ...where, ...time, ...(isAway(theme) ? [] : who)]
  const others = words.filter((word) => !title.includes(word))
  return others.length > 0 ? pick(random, others) : ''
}

const placesIn = (lines: readonly string[]) =>
  [...lines.join('\n').matchAll(place)].map(([, kind]) => kind!)

/** Chooses two verses with placeholders for each kind of word in the idea, and without forbidden words if possible. */
function choosePair(
  { verse }: Book,
  named: NamedWords,
  out: readonly string[],
  random: Random,
): [number, number] {
  const needed = kinds.filter((kind) => named[kind].length > 0)
  const pairs = verse.flatMap((one, first) =>
    verse.flatMap((other, second) => {
      if (first === second) return []
      const places = new Set(placesIn([...one, ...other]))
      const missing = needed.filter((kind) => !places.has(kind)).length
      const wrong = [one, other].filter((lines) => mentions(lines.join('\n'), out)).length
      // prefers words of the idea in the first verse
      const early = placesIn(one).filter((kind) => needed.includes(kind as WordKind)).length
      return [{ pair: [first, second] as [number, number], cost: missing * 4 + wrong * 8 - early }]
    }),
  )
  const lowest = Math.min(...pairs.map(({ cost }) => cost))
  return pick(
    random,
    pairs.filter(({ cost }) => cost === lowest),
  ).pair
}

/** Chooses a stanza without forbidden words, if there is one. */
export function choose(
  stanzas: readonly string[][],
  out: readonly string[],
  random: Random,
  except: readonly number[] = [],
): number {
  const all = stanzas.map((_, index) => index)
  const fine = all.filter((index) => !mentions(stanzas[index]!.join('\n'), out))
  const fresh = fine.filter((index) => !except.includes(index))
  const unused = all.filter((index) => !except.includes(index))
  return pick(
    random,
    [fresh, fine, unused, all].find((list) => list.length > 0)!,
  )
}

/** The written song, with headers. */
export function sheetOf(recipe: Recipe): string {
  const { language, parts, voice } = recipe
  const book = bookOf(language, recipe.theme)
  const out = forbidden(recipe.not)
  const stanzas = parts.map((part) => {
    const lines = stanzaOf(part, book, recipe, out)
    return { part, lines: part.isPlain ? lines.map((line) => line.replace(place, '$2')) : lines }
  })
  const { filled, left } = fillIn(
    stanzas.map(({ lines }) => lines),
    recipe,
  )
  const blocks = stanzas.map(({ part }, index) => ({
    kind: headerKind(part),
    own: part.own?.header,
    lines: filled[index]!,
  }))
  if (left.length > 0) {
    const before = Math.max(
      1,
      blocks.findLastIndex(({ kind }) => kind !== 'Chorus'),
    )
    blocks.splice(before, 0, {
      kind: 'Verse',
      own: undefined,
      lines: moreVerse(left, language, out),
    })
  }
  const marks = talkIn(language).marks[voice]
  let verses = 0
  const sheet = blocks
    .map(({ kind, own, lines }) => {
      const number = kind === 'Verse' ? ++verses : 0
      const mark = kind === 'Chorus' ? marks.chorus : marks.verses[(number - 1) % 2]
      const header = `[${kind}${number ? ` ${number}` : ''}]${mark && kind !== 'Bridge' ? ` (${mark})` : ''}`
      return [own?.replace(/(?<=^\[Verse )\d+/, String(number)) ?? header, ...lines]
        .filter(Boolean)
        .join('\n')
    })
    .join('\n\n')
  return recipe.exchanged.reduce((text, [from, to]) => exchange(text, from, to), sheet)
}

/** Replaces words, whatever their case. If they begin with a capital letter, the new words do, too. */
export function exchange(text: string, from: string, to: string): string {
  const edge = /\p{Script=Han}/u.test(from) ? ['', ''] : ['(?<!\\p{L})', '(?!\\p{L})']
  return text.replace(new RegExp(`${edge[0]}${literal(from)}${edge[1]}`, 'giu'), (found) =>
    /^\p{Lu}/u.test(found) ? capital(to) : to,
  )
}

const headerKind = ({ kind }: Part) =>
  kind === 'verse' ? 'Verse' : kind === 'chorus' ? 'Chorus' : 'Bridge'

/** Replaces forbidden words in a stanza, or takes another stanza. */
function stanzaOf(
  part: Part,
  book: Book,
  { language, parts }: Recipe,
  out: readonly string[],
): string[] {
  const given = part.own?.lines ?? part.told
  if (given) {
    return given.flatMap((line) => withStandIns(outOfLists(line, out), out, language) ?? [])
  }
  const shelf =
    part.kind === 'sad' || part.kind === 'bright' ? turns[language][part.kind] : book[part.kind]
  const lines = shelf[part.index % shelf.length]!
  const cleaned = lines.map((line) => withStandIns(line, out, language))
  if (cleaned.every((line) => line !== undefined)) return cleaned
  const isFree = (index: number) =>
    !parts.some(({ kind, index: taken }) => kind === part.kind && taken === index)
  const another = shelf.find((stanza, index) => isFree(index) && !mentions(stanza.join('\n'), out))
  return another ?? lines.map((line, index) => cleaned[index] ?? line)
}

const allowed = (words: readonly string[], out: readonly string[]) =>
  words.filter((word) => !mentions(word, out))

/**
 * Replaces the placeholders with words of the idea, in turn. The last placeholder for a kind of word takes two, and any
 * further words are returned as `left`. If a word is forbidden later, the default text takes its place, so that the other
 * words don't move.
 */
function fillIn(stanzas: string[][], { language, named, not, title, hook }: Recipe) {
  const out = forbidden(not)
  const slots = new Map<WordKind, number>()
  for (const kind of placesIn(stanzas.flat()) as WordKind[])
    slots.set(kind, (slots.get(kind) ?? 0) + 1)
  const waiting = structuredClone(named)
  const filled = stanzas.map((lines) =>
    lines.map((line) => {
      const sung = line
        .replaceAll('{title}', () => title)
        .replace(hookPlace, (_, usual: string) => allowed([hook], out)[0] || usual)
        .replace(place, (_, name: WordKind, usual = '') => {
          const left = slots.get(name)! - 1
          slots.set(name, left)
          const words = waiting[name].splice(0, left === 0 ? 2 : 1)
          return allowed(words, out).join(glue[language]) || usual
        })
      return sung
    }),
  )
  return { filled, left: kinds.flatMap((kind) => waiting[kind]) }
}

function moreVerse(left: readonly string[], language: Language, out: readonly string[]): string[] {
  const half = Math.ceil(left.length / 2)
  const halves = [left.slice(0, half), left.slice(half)]
  let next = 0
  return roomForMore[language].map((line) =>
    line.replace(
      place,
      (_, _kind, usual = '') => allowed(halves[next++]!, out).join(glue[language]) || usual,
    ),
  )
}

export function draftOf(
  recipe: Recipe,
  idea: Idea,
  planName = '',
): LyricsDraft & { tpl: 'lyrics_viewer' } {
  const lyrics = sheetOf(recipe)
  return {
    tpl: 'lyrics_viewer',
    title: recipe.title,
    planName,
    ...soundOf(recipe),
    duration: durationOf(recipe, lyrics),
    inspiration_prompt: idea.told,
    lyrics, // last, because it is the longest: the app shows the card while it streams
  }
}

export function soundOf({ language, style, tempo, extra, silent, voice }: Recipe) {
  const [, sound, ...tags] = sounds[style].words[language]
  const voices = talkIn(language).marks[voice].sound
  const comma = { en: ', ', de: ', ', zh: '，', ar: '، ' }[language]
  return {
    styles: [sound, ...extra, voices, `${tempo} bpm`].filter(Boolean).join(comma),
    tags,
    ...(silent.length > 0 ? { style_negative: silent.join(', ') } : {}),
  }
}

/** The approximate length of the songs, in seconds. */
export function durationOf({ title, style, tempo }: Recipe, lyrics: string): number {
  return arrange(title, style, stanzasOfSheet(lyrics), tempo).duration
}
