/** One clause of a message, with the places, numbers and new words that it names. */
import type { Place, SongPart } from '../changes'
import { mentions } from '../lyrics/forbidden'
import { sungLines } from '../sheet'
import type { Language } from '../types'
import { type Clause, type Heard, withQuotes, wordsOf } from './clauses'
import { isQuality } from './moods'
import { folded, type Found, framesIn, type Sign } from './signs'

/** The present lyric and everything that was offered. */
export interface Scene {
  language: Language
  lyrics: string
  title: string
  /** People in the song. */
  names: readonly string[]
  /** A line that was just replaced, and whose new words may follow. */
  asked?: Place
  /** Names of places in the song. */
  places?: readonly string[]
  /** The title before the last change of it. */
  oldTitle?: string
  /** Days, months and feasts in the song. */
  times?: readonly string[]
  /** The user's own words about the song. */
  told?: string
  /** All titles that were offered. */
  titles: readonly string[]
}

const units = {
  line: 'line',
  verse: 'verse',
  chorus: 'chorus',
  bridge: 'bridge',
  ending: 'ending',
} as const
type Unit = keyof typeof units
const isUnit = (sign: Found['sign']): sign is Unit => Object.hasOwn(units, sign)

/** Words for "the first" and "the last" in front of a number: 前两句. */
const edges: Partial<Record<Found['sign'], number>> = {
  ...{ before: 1, front: 1, opening: 1, after: -1, end: -1, ending: -1 },
}

/** Languages that say "verse second". */
const ordinalsFollow: ReadonlySet<Language> = new Set(['ar'])

const orders: readonly Sign[] = [
  ...(['add', 'drop', 'change', 'swap', 'move', 'repeat', 'belongs', 'forgot', 'named'] as const),
  ...(['title', 'line', 'verse', 'chorus', 'bridge', 'call', 'want', 'song'] as const),
]

const sounding: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['instrument', 'voice', 'man', 'woman', 'child', 'choir', 'duet', 'whisper'] as const),
])

/** Signs that are no part of what shall be added. */
const ordering: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['add', 'belongs', 'forgot', 'want', 'change', 'more', 'drop', 'whole', 'song'] as const),
  ...(['line', 'verse', 'chorus', 'bridge', 'ending', 'opening'] as const),
])

/** Signs that may be a part of a thing's name: "her uncle’s garden". */
const ofThings: ReadonlySet<Found['sign']> = new Set<Sign>([
  'whose',
  'kin',
  'friend',
  'day',
  'person',
])

/** Signs of clauses that only repeat an order: "fix that", "write it without any". */
const echoing: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['change', 'it', 'want', 'to', 'drop', 'now', 'any', 'startOver'] as const),
])

/** In Arabic "a chorus second" is another one, and "the chorus the second" is the second. */
const isAnother = (target: Found, { text, value, isCount }: Found) =>
  value === 2 && !isCount && /^[تث]ا/u.test(text) && !/^[وفبلكعه]?ال/u.test(target.text)

const bare = (line: string) =>
  folded(line)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()

/** "I don’t like it": praise beside "not" is a judgement against it. */
const isDenied = ({ sign, at, end }: Found, { signs, text }: Clause): boolean =>
  sign === 'good' &&
  signs.some(
    (one) =>
      (one.sign === 'not' || one.sign === 'less') &&
      !/[,،，]/.test(text.slice(Math.min(end, one.end), Math.max(at, one.at))),
  )

/** Names such as "Joy" or "Hadi" ask for no mood. */
function isOfName(one: Found, before: Found | undefined, { names }: Scene): boolean {
  if (!isQuality(one.sign) || one.isMore) return false
  const isIntroduced =
    before !== undefined &&
    ['name', 'named', 'kin', 'friend'].includes(before.sign) &&
    one.at - before.end < 2 &&
    /\p{Script=Arabic}/u.test(one.text)
  return isIntroduced || names.some((name) => folded(name) === folded(one.text))
}

/** Tells whether words stand in the present title or lyric. */
export const isSung = (
  words: string,
  { title, lyrics }: Pick<Scene, 'title' | 'lyrics'>,
): boolean => words.trim() !== '' && mentions(`${title}\n${lyrics}`, [words.trim()])

export class Said {
  readonly text: string
  readonly signs: readonly Found[]
  /** Numbers of lines or parts that are named together: "the first two lines". */
  private readonly ranges = new Map<Found, number[]>()
  readonly isQuestion: boolean
  /** Places in the lyric, in the order in which they are named. */
  readonly places: Place[]
  /** "First" or "last" behind a part: "put the chorus first". */
  edge?: 'front' | 'end'
  /** Quotes that aren't in the lyric yet. */
  readonly fresh: string[]

  constructor(
    clause: Clause,
    private readonly heard: Heard,
    readonly scene: Scene,
  ) {
    this.text = clause.text
    this.signs = clause.signs
      .filter((one, at) => !isOfName(one, clause.signs[at - 1], scene))
      .map((one) => (isDenied(one, clause) ? Object.assign({}, one, { sign: 'bad' }) : one))
    this.signs = this.withoutRanges()
    this.isQuestion = clause.isQuestion
    const quotes = [...clause.text.matchAll(/[\uE000-\uF8FF]/gu)].map(([mark]) => this.full(mark))
    const lines = new Set(sungLines(scene.lyrics).map(({ text }) => bare(text)))
    const isOld = (quote: string) =>
      lines.has(bare(quote)) || isSung(quote, { ...scene, title: '' })
    this.fresh = quotes.filter((quote) => !isOld(quote))
    const words = quotes.length > 0 ? [] : [...this.namedWords(), ...this.lineWith()]
    const old = [...quotes.filter(isOld), ...words].map((quote): Place => ({
      quote,
      said: `“${quote}”`,
    }))
    // in "the line “…”", "the line" names no place of its own
    const isPlace = ({ part, line }: Place) => part !== undefined || line !== undefined
    this.places = [...this.numbered().filter((one) => old.length === 0 || isPlace(one)), ...old]
  }

  /** "The line with the hat": the only line that has a word of the clause. */
  private lineWith(): string[] {
    const sign = this.signs.findLast((one) => one.sign === 'line')
    if (!sign || this.all('number').length > 0 || this.has('to', 'call', 'add', 'about')) return []
    const words = this.text.slice(sign.end).match(/\p{L}{3,}/gu) ?? []
    const all = sungLines(this.scene.lyrics).map(({ text }) => text)
    const found = words.map((word) => new Set(all.filter((text) => mentions(text, [word]))))
    const [line = ''] = found.find((lines) => lines.size === 1) ?? []
    return line ? [line.replace(/[\s.,;:!?…–—-]+$/u, '')] : []
  }

  /** Words of the song behind "the word", without quotes. */
  private namedWords(): string[] {
    return this.all('word', 'written').flatMap((word) => {
      const { end } = word
      const number = this.signs[this.signs.indexOf(word) - 1]
      if (number?.sign === 'number' && Math.abs(number.value!) === 1)
        return this.edgeWord(number.value!)
      const next = /^\s+(?:(?:der|die|das|dem|den|eine?[mnr]?|the|an?) )?([\p{L}’'-]+)/u.exec(
        this.text.slice(end),
      )?.[1]
      const isWord = next && !this.signs.some(({ at }) => at > end && at < end + 3)
      return isWord && isSung(next, this.scene) ? [next] : []
    })
  }

  /** "The first word", "the very last word". */
  private edgeWord(number: number): string[] {
    const line = sungLines(this.scene.lyrics).at(number > 0 ? 0 : -1)?.text ?? ''
    return line.match(/[\p{L}’'-]+/gu)?.slice(number > 0 ? 0 : -1, number > 0 ? 1 : undefined) ?? []
  }

  /** Tells a statement about people, such as "my brother wants to dance to it", from an order or a judgement. */
  get isStatement(): boolean {
    return (this.startsWithPeople || this.isNews) && !this.isQuestion && !this.has(...orders)
  }

  /** "It’s a girl", which asks for no other singer. */
  private get isNews(): boolean {
    const child = this.find('man', 'woman')
    const before = this.signs[this.signs.indexOf(child!) - 1]
    return (
      (before?.sign === 'seems' || before?.sign === 'that') &&
      !this.has('voice', 'want', 'too', 'more', 'rather', 'instead')
    )
  }

  /** Repeats an order without anything new: "change it", "fix that". */
  get isEcho(): boolean {
    const spoken = this.signs.reduce((sum, { at, end }) => sum + end - at, 0)
    return (
      this.text.replace(/\s/g, '').length - spoken < 3 &&
      this.signs.every(({ sign }) => echoing.has(sign))
    )
  }

  /** Asks about the song, but for no change: "what does line 5 mean?" */
  get isInquiry(): boolean {
    const found = framesIn(this.text, wordsOf[this.heard.language], 'inquiry')
    const isWish = this.has('drop', 'change', 'other', 'bad', 'too', 'want', 'rather', 'belongs')
    return found.some(({ at }) => at === 0) && !isWish && this.fresh.length === 0
  }

  /** Names a piece of the song in quotes. */
  get isQuoted(): boolean {
    return this.places.some(({ quote }) => quote !== undefined)
  }

  /** "Too much", but not "very nice", which Arabic says with the same word behind. */
  get isTooMuch(): boolean {
    return this.signs.some(({ sign }, at) => sign === 'too' && this.signs[at - 1]?.sign !== 'good')
  }

  /** "Too" with a word that the agent doesn't know: "too wordy". */
  get isOddlyJudged(): boolean {
    const too = this.find('too')
    if (!too || this.startsWithPeople || this.has('good')) return false
    const [word = '', ...more] = this.wordsAfter(too).split(' ')
    const { adjective = /./u } = wordsOf[this.scene.language].grammar ?? {}
    return word.length > 1 && more.length < 4 && adjective.test(word)
  }

  /** End of a quoted piece of the song. */
  get quoteEnd(): number | undefined {
    const at = this.text.search(/[\uE000-\uF8FF]/u)
    return at >= 0 && this.fresh.length === 0 ? at + 1 : undefined
  }

  /** Tells how something is, without any verb. */
  get isVerbless(): boolean {
    return (
      !!wordsOf[this.scene.language].grammar?.verbless.test(folded(this.text)) &&
      !this.has('want', 'to')
    )
  }

  get startsWithPeople(): boolean {
    if (this.scene.names.some((name) => this.text.startsWith(`${name} `))) return true
    const { grammar } = wordsOf[this.scene.language]
    if (grammar?.verb.exec(this.text)?.index === 0 && this.text.split(' ').length > 3) return true
    const [first] = this.signs
    const isAtStart = first !== undefined && first.at < 4
    return (
      isAtStart &&
      ['person', 'whose', 'kin', 'friend', 'because', 'self', 'who'].includes(first.sign)
    )
  }

  has(...signs: Sign[]): boolean {
    return this.signs.some(({ sign }) => signs.includes(sign as Sign))
  }

  find(...signs: Sign[]): Found | undefined {
    return this.signs.find(({ sign }) => signs.includes(sign as Sign))
  }

  all(...signs: (Sign | 'number')[]): Found[] {
    return this.signs.filter(({ sign }) => signs.includes(sign as Sign))
  }

  /** Puts the quotes back into a piece of the text. */
  full(text: string): string {
    return withQuotes(text, this.heard.quotes).trim()
  }

  get works(): readonly string[] {
    return this.heard.works
  }

  /** The user's words between two positions. */
  between(from = 0, to = this.text.length): string {
    return this.full(this.text.slice(from, to)).replace(/^[\s,.:،，：-]+|[\s,.،，。!-]+$/gu, '')
  }

  /** Tells a wish from new words: "make it sadder" and "make it Hafen". */
  isWishBehind(lead: Found): boolean {
    const behind = this.signs.filter(({ at }) => at >= lead.end)
    const spoken = behind.reduce((sum, { at, end }) => sum + end - at, 0)
    return (
      behind.some(({ sign }) => isQuality(sign) || sounding.has(sign)) &&
      this.between(lead.end).replace(/\s/g, '').length <= spoken
    )
  }

  /** The new words behind a sign, without verbs that belong to it: German "in Hafen ändern". */
  wordsBehind(sign: Found): string {
    const words = this.between(sign.end)
    // "I want a simpler one" says no words
    const behind = this.signs.filter(({ at }) => at >= sign.end)
    const spoken = behind.reduce((sum, { at, end }) => sum + end - at, 0)
    // "let the title be her name: Hiba"
    if (behind.length === 1 && behind[0]!.sign === 'named' && behind[0]!.text === words) return ''
    if (behind.some(({ isMore }) => isMore) && words.replace(/\s/g, '').length <= spoken) return ''
    const isOpen = !this.signs.some(
      ({ at, sign: one }) => at < sign.at && ['change', 'swap', 'call'].includes(one),
    )
    const final = framesIn(words, wordsOf[this.heard.language], 'final').find(
      ({ at, end }) => at > 0 && end === words.length,
    )
    return isOpen && final ? words.slice(0, final.at).trim() : words
  }

  /** The words between a sign and the next one. */
  wordsAfter(sign: Found): string {
    const next = this.signs.find(({ at }) => at >= sign.end)
    return this.withoutFiller(this.between(sign.end, next?.at))
  }

  /** The thing behind a sign, as a noun: "their garden" in "more of their garden". */
  thingBehind(sign: Found): string {
    // "rhyme properly, my grandson noticed"
    if (/^\s*[,，،]/u.test(this.text.slice(sign.end))) return ''
    const next = this.signs.find((one) => one.at >= sign.end && !ofThings.has(one.sign))
    const words = this.between(sign.end, next?.at)
    const { noun } = wordsOf[this.scene.language].grammar ?? {}
    return noun ? noun(words) : this.withoutFiller(words)
  }

  /** Words that the song shall contain: the first piece of the text between the signs of an order. */
  get content(): string {
    const all = this.signs.filter(
      ({ sign, isCount }) => ordering.has(sign) || (sign === 'number' && !isCount),
    )
    const pieces = [...all, { at: this.text.length, end: this.text.length }].map(({ at }, index) =>
      this.withoutFiller(this.between(all[index - 1]?.end ?? 0, at)),
    )
    return pieces.find((piece) => piece.length > 1) ?? ''
  }

  /** A title that stands in front of its verb: German "soll Hafen heißen". */
  get givenTitle(): string {
    const signs = this.all('title', 'call', 'to', 'want')
    const pieces = signs.map(({ at }, index) => this.between(signs[index - 1]?.end ?? at, at))
    return pieces.findLast(Boolean) ?? ''
  }

  withoutFiller(text: string): string {
    const isPronoun = this.signs.some(
      (one) => (one.sign === 'it' || one.sign === 'person') && one.text === text,
    )
    if (isPronoun) return ''
    const words = wordsOf[this.heard.language]
    const pronouns = framesIn(text, words, 'relative').filter(({ end }) => end === text.length)
    const found = [...framesIn(text, words, 'filler'), ...pronouns]
    const start = Math.max(0, ...found.filter(({ at }) => at === 0).map(({ end }) => end))
    const end = Math.min(
      text.length,
      ...found.filter((one) => one.end === text.length && one.at >= start).map(({ at }) => at),
    )
    const bare = text.slice(start, end).replace(/^[\s,]+|[\s,]+$/gu, '')
    return bare === text ? text : this.withoutFiller(bare)
  }

  /** Subject of the clause: "a verse about our old car". Verbs such as "hinzu" may stand in its middle. */
  get subject(): string {
    const about = this.find('about') ?? this.find('ask')
    if (!about) return ''
    const verbs = this.all('add', 'belongs').filter(({ at }) => at > about.end)
    const words = verbs.reduceRight(
      (text, { at, end }) => text.slice(0, at).trimEnd() + text.slice(end),
      this.text,
    )
    const subject = this.full(words.slice(about.end)).replace(/^[\s,:]+|[\s,.،，。!-]+$/gu, '')
    const { grammar, genitive } = wordsOf[this.heard.language]
    if (genitive) {
      // 说唱一段 names no subject
      const spoken = this.signs.filter(({ at }) => at >= about.end)
      const length = spoken.reduce((sum, { at, end }) => sum + end - at, 0)
      if (length >= subject.length && spoken.some(({ sign }) => isUnit(sign))) return ''
      const bare = this.withoutFiller(subject)
      return bare.endsWith(genitive.word) ? bare.slice(0, -genitive.word.length) : bare
    }
    if (about.sign === 'ask' && grammar) return grammar.subject(subject, about.text)
    const final = framesIn(subject, wordsOf[this.heard.language], 'final').find(
      ({ at, end }) => at > 0 && end === subject.length,
    )
    return final ? subject.slice(0, final.at).trim() : subject
  }

  /** Takes the words for "the first two" off the signs, because they name neither a place nor a number. */
  private withoutRanges(): readonly Found[] {
    const inRange = new Set<Found>()
    for (const [at, sign] of this.signs.entries()) {
      const range = isUnit(sign.sign) ? this.rangeBefore(sign) : []
      if (range.length === 0) continue
      this.ranges.set(sign, range)
      for (const one of this.signs.slice(at - 2, at)) inRange.add(one)
    }
    return this.signs.filter((sign) => !inRange.has(sign))
  }

  /** "The first two lines", "the last three lines". */
  private rangeBefore(target: Found): number[] {
    const at = this.signs.indexOf(target)
    const [edge, count] = [this.signs[at - 2], this.signs[at - 1]]
    if (!edge || !count?.isCount || count.at - edge.end > 1) return []
    // 前两句 has no gaps
    const from =
      edge.sign === 'number' && !edge.isCount
        ? edge.value!
        : /\p{Script=Han}$/u.test(edge.text) // also 结尾那两句
          ? (edges[edge.sign] ?? 0)
          : 0
    if (Math.abs(from) !== 1) return []
    return Array.from({ length: count.value! }, (_, index) => from * (index + 1))
  }

  /**
   * Joins numbers to the targets beside them: "the second line of verse two". A number in front counts first, but "two"
   * only behind.
   */
  private numbered(): Place[] {
    const used = new Set<Found>()
    const numberOf = (at: number) => {
      const target = this.signs[at]!
      const [before, after] = [this.signs[at - 1], this.signs[at + 1]]
      const isNear = (one: Found | undefined): one is Found =>
        one?.sign === 'number' &&
        !used.has(one) &&
        Math.max(one.at - target.end, target.at - one.end) < 6
      const number =
        isNear(before) && !(before.isCount && !/^\d+\.?$/.test(before.text))
          ? before
          : isNear(after) &&
              !isAnother(target, after) &&
              (after.isCount || ordinalsFollow.has(this.scene.language))
            ? after
            : undefined
      if (number) used.add(number)
      return number?.value
    }
    const found = this.signs.flatMap((sign, at) => {
      if (!isUnit(sign.sign)) return []
      const numbers = this.ranges.get(sign) ?? [numberOf(at)]
      return numbers.map((number) => ({ unit: sign.sign as Unit, number, sign }))
    })
    const last = found.at(-1)
    const parts = found.filter(
      ({ unit }) => unit !== 'line' && (unit !== 'ending' || found.length === 1),
    )
    const lines = found.filter(({ unit }) => unit === 'line')
    const placeOf = ({ unit, number, sign }: (typeof found)[number]): Place => ({
      part: unit as SongPart,
      ...(number === undefined ? {} : { which: number }),
      said: sign.text,
    })
    // "verse one and two"
    const more = this.signs.filter((one) => one.sign === 'number' && !used.has(one))
    const loose = more.find(({ isCount, value }) => !isCount && (value === 1 || value === -1))
    if (loose && parts.length === 1 && !this.has('person'))
      this.edge = loose.value === 1 ? 'front' : 'end'
    const others =
      found.length === 1 &&
      last!.number !== undefined &&
      more.length === 1 &&
      more[0]!.at - last!.sign.end < 20
        ? [{ ...last!, number: more[0]!.value }]
        : []
    if (lines.length === 0) return [...parts, ...others].map(placeOf)
    const [part] = parts.map(placeOf)
    return [...lines, ...others].map(({ number, sign }) =>
      Object.assign({}, part, number !== undefined && { line: number }, { said: sign.text }),
    )
  }
}
