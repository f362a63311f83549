/** Splits a message into remarks: single wishes, judgements and statements. */
import {
  type Clause,
  hear,
  type Heard,
  jointsIn,
  withoutFrame,
  withQuotes,
} from '../../agent/hearing/clauses'
import { isQuality, wantedQualities } from '../../agent/hearing/moods'
import { Said, type Scene } from '../../agent/hearing/said'
import type { Quality } from '../../agent/hearing/signs'
import type { Language } from '../../agent/types'
import { isScene } from '../../media/sceneWords'
import { type FilmFound, type FilmSign, filmSignsIn, lexiconOf } from './signs'

const wanting: readonly FilmSign[] = [
  ...([
    'add',
    'drop',
    'change',
    'move',
    'swap',
    'want',
    'forgot',
    'belongs',
    'set',
    'more',
  ] as const),
  ...(['repeat', 'undo', 'other'] as const),
]
const orders: ReadonlySet<FilmSign> = new Set<FilmSign>([...wanting, 'goOn', 'design'])

/** Signs that begin a wish of its own behind "and". */
const openings: ReadonlySet<FilmSign> = new Set<FilmSign>([
  ...orders,
  ...([
    'not',
    'more',
    'less',
    'too',
    'at',
    'to',
    'rather',
    'nobody',
    'closer',
    'wider',
    'person',
    'hair',
  ] as const),
  ...(['dawn', 'daylight', 'dusk', 'night', 'glasses', 'beard', 'good', 'bad'] as const),
])

/** Things that a film shows, and that can be left out. */
const things: ReadonlySet<FilmSign> = new Set<FilmSign>([
  ...(['people', 'photo', 'shot', 'lead', 'kin', 'friend', 'glasses', 'beard'] as const),
  ...(['black', 'brown', 'red', 'blue', 'green', 'yellow', 'white', 'blond', 'grey'] as const),
  ...(['dawn', 'daylight', 'dusk', 'night', 'opening', 'ending'] as const),
])
export const isThing = ({ sign }: FilmFound) => things.has(sign) || isScene(sign)

const refusals: ReadonlySet<FilmSign> = new Set<FilmSign>([
  'not',
  'drop',
  'less',
  'except',
  'bad',
  'instead',
  'none',
])
/** Signs behind which something is wanted again: "no rain but snow". */
const turns: ReadonlySet<FilmSign> = new Set<FilmSign>(['rather', 'add', 'change', 'set'])

const isAnd = ({ text }: { text: string }) => !/[,،，、–—-]/u.test(text)

/** Characters between an order and the beginning of its clause: "maybe", "just". */
const NEAR = 8

const says = (signs: readonly FilmFound[]) =>
  signs.some(
    (one) =>
      isThing(one) ||
      one.sign === 'number' ||
      openings.has(one.sign) ||
      isQuality(one.sign as Quality),
  )

function split(clause: string, language: Language): string[] {
  const signs = filmSignsIn(clause, language)
  for (const { at, end, text } of jointsIn(clause, lexiconOf(language))) {
    if (signs.some((one) => one.at < at && one.end > at)) continue // "black and white"
    const after = signs.filter((one) => one.at >= end)
    const [first] = after
    const isOwn =
      first &&
      first.at - end < NEAR &&
      (openings.has(first.sign) || isQuality(first.sign as Quality))
    if (says(signs.filter((one) => one.end <= at)) && (isAnd({ text }) ? isOwn : says(after))) {
      return [clause.slice(0, at), ...split(clause.slice(end), language)]
    }
  }
  return [clause]
}

const echoes: ReadonlySet<FilmSign> = new Set<FilmSign>([
  ...(['drop', 'it', 'person', 'want', 'change', 'short', 'long', 'too', 'more'] as const),
])

/** "The boat is odd, delete it" and "her hair is too long, cut it short" are one wish each. */
function isEcho(text: string, before: string, language: Language): boolean {
  const signs = filmSignsIn(text, language)
  const isOfHair = filmSignsIn(before, language).some(({ sign }) => sign === 'hair')
  return (
    signs.length > 0 &&
    (isOfHair || signs[0]!.sign === 'drop') &&
    signs.every(({ sign }) => echoes.has(sign))
  )
}

/** Hears a message with one clause for each wish. */
export function hearFilm(text: string, language: Language): Heard {
  const lexicon = lexiconOf(language)
  const heard = hear(text, language, lexicon)
  const pieces: Pick<Clause, 'text' | 'isQuestion'>[] = []
  for (const clause of heard.clauses) {
    for (const piece of split(clause.text, language)) {
      const before = pieces.at(-1)
      const bare = withoutFrame(piece, lexicon)
      if (before && isEcho(bare, before.text, language)) before.text += `, ${bare}`
      else if (bare) pieces.push({ text: bare, isQuestion: clause.isQuestion })
    }
  }
  const clauses = pieces.map((piece, at) => ({
    text: piece.text,
    signs: filmSignsIn(piece.text, language) as Clause['signs'],
    // "it's a bit gloomy, can it be brighter?" asks once
    isQuestion: piece.isQuestion && !pieces[at + 1]?.isQuestion,
  }))
  return { ...heard, clauses }
}

/** A film has no lyrics that could be changed. */
export const nothingSung = (language: Language): Scene => ({
  language,
  ...{ lyrics: '', title: '', names: [], titles: [] },
})

/** Signs that ask for nothing by themselves. */
const empty: ReadonlySet<FilmSign> = new Set<FilmSign>([
  ...(['change', 'repeat', 'startOver', 'want', 'it', 'person'] as const),
])

export class Remark {
  readonly text: string
  readonly isQuestion: boolean
  readonly signs: readonly FilmFound[]
  private readonly said: Said

  constructor(
    clause: Clause,
    heard: Heard,
    readonly language: Language,
  ) {
    this.isQuestion = clause.isQuestion
    this.signs = clause.signs as FilmFound[]
    this.said = new Said(clause, heard, nothingSung(language))
    const quotes = heard.quotes.map((quote) => `“${quote}”`)
    this.text = withQuotes(clause.text, quotes)
  }

  readonly has = (...wanted: FilmSign[]): boolean =>
    this.signs.some(({ sign }) => wanted.includes(sign))

  find(...wanted: FilmSign[]): FilmFound | undefined {
    return this.signs.find(({ sign }) => wanted.includes(sign))
  }

  /** Tells an order from a description: "make her hair red", but not "she has red hair". */
  get isOrder(): boolean {
    const [first] = this.signs
    return first !== undefined && first.at < NEAR && orders.has(first.sign)
  }

  /** Tells whether the user wants something, even if the director doesn't know what. */
  get asks(): boolean {
    return (
      ((this.isQuestion && !this.has('seems')) || this.has(...wanting)) &&
      !this.said.startsWithPeople &&
      !this.has('good', 'nothing')
    )
  }

  /** "My brother wants to dance" tells about people, and asks for nothing. */
  get isStatement(): boolean {
    return this.said.startsWithPeople && !this.has(...orders)
  }

  /** Qualities that the film should have: "too short" and "longer" mean the same. */
  get qualities(): Quality[] {
    return this.has('good') && !this.has('bad', 'rather', 'want') ? [] : wantedQualities(this.said)
  }

  /** Number of letters that no sign explains. */
  private get unknown(): number {
    const spoken = this.signs.reduce((sum, { at, end }) => sum + end - at, 0)
    return this.text.replace(/\s/g, '').length - spoken
  }

  /** Tells whether hardly anything but signs is said. */
  get isBare(): boolean {
    return this.unknown < 5
  }

  /** "Do it again", beside a wish that says how. */
  get isEcho(): boolean {
    return this.unknown < 2 && this.signs.every(({ sign }) => empty.has(sign))
  }

  /** "No rain", "the rain has to go", "the city instead of the beach". */
  isRefused(thing: FilmFound): boolean {
    const at = this.signs.indexOf(thing)
    const before = this.signs.slice(0, at)
    const lead = before.findLast(({ sign }) => refusals.has(sign) || turns.has(sign))
    if (lead && refusals.has(lead.sign)) {
      const isSpent = before.slice(before.indexOf(lead) + 1).some(isThing)
      return !(isSpent && lead.sign === 'instead')
    }
    const behind = this.signs.slice(at + 1)
    // "too much rain", "it rains too much"
    const isTooMuch = [before.at(-1), behind[0]].some((one) => one?.sign === 'too')
    if (isTooMuch && (isScene(thing.sign) || thing.sign === 'people')) return true
    const end = behind.findIndex(isThing)
    return (
      !lead &&
      behind
        .slice(0, end < 0 ? undefined : end)
        .some(
          ({ sign }, index, { length }) =>
            sign === 'drop' ||
            sign === 'bad' ||
            sign === 'none' ||
            (sign === 'not' && end < 0 && index === length - 1),
        )
    )
  }
}

export function remarksIn(text: string, language: Language): Remark[] {
  const heard = hearFilm(text, language)
  return heard.clauses.map((clause) => new Remark(clause, heard, language))
}

/** Tells an order from a description: "make her hair red", but not "she has red hair". */
export const isOrder = (text: string, language: Language): boolean =>
  remarksIn(text, language)[0]?.isOrder ?? false
