/**
 * Signs: the words by which the agent understands a sentence. Each language lists its words for the same signs
 * (`english.ts` and its neighbours), and everything that reads them is shared.
 */
import { simplified } from '../../chinese'
import { singlesIn } from '../dictionary'
import type { Theme } from '../types'
import { listOf } from './lists'
import { isSlip } from './slips'

/** Parts of a song and other things that a wish can be about. */
type Target =
  | 'line'
  | 'verse'
  | 'chorus'
  | 'bridge'
  | 'opening'
  | 'ending'
  | 'title'
  | 'word'
  /** A person's name. */
  | 'name'
  /** The whole song: "everything", "all of it". */
  | 'whole'
  /** "The rest", "everything else". */
  | 'rest'
  /** "It", "that one": something that was named before. */
  | 'it'
  /** "The song", "the lyrics", "the text". */
  | 'song'
  | 'rhyme'
  /** An offered idea. */
  | 'idea'
  /** "The speed", before a number of beats. */
  | 'tempo'
  /** "The music", "the arrangement": everything but the words. */
  | 'style'

type Deed =
  | 'add'
  | 'drop'
  | 'change'
  /** "Another", "a new one". */
  | 'other'
  | 'swap'
  /** Puts a part first or last, with `front` or `end`. */
  | 'move'
  | 'repeat'
  /** "Too often", "keeps coming up". */
  | 'often'
  | 'keep'
  | 'undo'
  /** "The first version". */
  | 'original'
  /** "Call it", with the title behind it. */
  | 'call'
  /** "Must be in it", "goes in", behind what is to be added. */
  | 'belongs'
  /** "Is called", "is spelled", before a person's name. */
  | 'named'
  | 'forgot'
  /** "It says", "you wrote", before a word that is wrong. */
  | 'written'
  /** "Make", "should", "I want": a wish for what follows. */
  | 'want'
  /** "Seems", "sounds", "is": a judgement. */
  | 'seems'
  | 'only'
  /** "From her point of view", "as if she sang". */
  | 'view'
  /** "Talk to her directly", "say you instead of she". */
  | 'speakTo'
  /** "Say we instead of I". */
  | 'together'
  | 'translate'
  /** "We instead of I". */
  | 'together'
  /** German "siezen". */
  | 'formal'

type Link =
  /** Stands before the new words: "to", "should be", "改成". */
  | 'to'
  | 'about'
  /** Begins a clause about something that shall be in the song: "that she …". */
  | 'that'
  | 'instead'
  | 'not'
  | 'except'
  | 'after'
  | 'before'
  | 'front'
  | 'end'
  /** "But", "rather", before what is right. */
  | 'rather'
  | 'because'

type Degree = 'more' | 'less' | 'too' | 'enough'

type Judgement = 'good' | 'bad'

/** Qualities of a song. */
export type Quality =
  | 'long'
  | 'short'
  | 'fast'
  | 'slow'
  | 'sad'
  | 'happy'
  | 'warm'
  | 'cold'
  | 'funny'
  | 'calm'
  | 'wild'
  | 'tender'
  /** Too much feeling. */
  | 'cheesy'
  | 'hopeful'
  | 'serious'
  | 'boring'

/** Singers. `bare` is singing without any instrument, and `wordless` music without singing. */
export type Singer = 'man' | 'woman' | 'child' | 'choir' | 'duet' | 'whisper' | 'bare' | 'wordless'

type Talk =
  | 'yes'
  | 'thanks'
  /** "Just write it". */
  | 'now'
  /** "You choose", "whichever". */
  | 'any'
  /** "None of them". */
  | 'none'
  /** "Other ideas", "show me more". */
  | 'others'
  /** "I meant", "sorry, wrong one". */
  | 'meant'
  /** "Never mind". */
  | 'nothing'
  /** "Sing it", "make the song". */
  | 'sing'
  | 'startOver'
  /** Asks for a new song: "write me a song about". */
  | 'ask'
  /** Asks for a new song while there is one: "another song", "write me a song". */
  | 'newSong'
  /** "How long is it?" */
  | 'askSong'
  /** Questions that have nothing to do with songs. */
  | 'askOther'
  /** "I feel so sad today". */
  | 'hurt'
  /** "I have sheet music". */
  | 'sheet'
  /** "I am", before the writer's own name, age or job. */
  | 'self'

export type Sign =
  /** Expressions that mean nothing, though a part of them would: "first" in "the first time". */
  | 'plain'
  | Target
  | Deed
  | Link
  | Degree
  | Judgement
  | Quality
  | Singer
  | Talk
  | 'instrument'
  | 'voice'
  /** "Raspy", "husky". */
  | 'timbre'
  /** "He", "she", "we", as the subject of a sentence. */
  | 'person'
  /** "Who", "which", before a fact about somebody. */
  | 'who'
  /** "My", "her". */
  | 'whose'
  /** "His age". */
  | 'age'
  /** Relatives and pets. */
  | 'kin'
  /** People who are called by their names alone: "my friend Tom" is Tom. */
  | 'friend'
  | 'day'

/** Words around a wish that say nothing about it. */
export interface Frame {
  /** At the beginning of a sentence: "Hello", "could you", "well". */
  start: string
  /** Before an opinion: "I think", "my wife says". */
  opinion: string
  /** Anywhere: "please". */
  anywhere: string
  /** Small words that mean nothing in a wish, but belong to a story: German "mal". */
  loose?: string
  /** Around the words that shall be added: "somewhere", "also". */
  filler?: string
  /** Verbs that stand behind the new words: German "in Hafen ändern". */
  final?: string
  /** At the beginning of a relative clause, behind a comma: "who". */
  relative?: string
  /** At the end: "thanks", "if you can". */
  close: string
  /** Words that end a question, also without a question mark: 好不好. */
  question?: string
  /** Before the name at the end of a letter: "Kind regards". */
  signature: string
  /** In sentences to the agent that tell nothing about a song's people: "I need it by", "the party is on". */
  talk: string
  /** Between two wishes: "and", "but". */
  joint: string
  /** The writer as the subject of a sentence: "I", "we". */
  writer?: string
  /** At the beginning of a question that asks for no change: "what does". */
  inquiry?: string
  /** Names of things that hold words of other lists: "swing bridge", "last night". */
  thing?: string
}

/** Rules of a language that word lists can't express. */
export interface Grammar {
  /** The beginning of a sentence that tells how something is without a verb: "The chorus long". */
  verbless: RegExp
  /** A verb that begins a fact where other languages need "he" or "she": "a song for Adam loves dinosaurs". */
  verb: RegExp
  /** Numbers of several words: "five and twenty". */
  numeral?: RegExp
  /** Verbs that begin a fact behind the person that a song is for. Elsewhere they may be orders. */
  past?: RegExp
  /** Writes a word of a wish in another way, if it also means something else: "I want" and "my father". */
  clear?: (wish: string) => string
  /** The gap in front of an "and" that is joined to the next word, or of words that need none: German "mehr". */
  and?: RegExp
  /** Takes what leads to the subject off the words behind a request: "(a song) short for my mother". */
  subject: (behind: string, request: string) => string
  /** Writes a story as it can be sung: without the short forms of the phone. */
  written?: (story: string) => string
  /** A sentence that asks for something without a verb: German "was Einfaches halt". */
  request?: RegExp
  /** A word behind "too" that may be an adjective, if other words can stand there as well: German "zu Hause". */
  adjective?: RegExp
  /** Writes a noun as the subject of a sentence: German "(mehr von) ihrem Garten" becomes "ihr Garten". */
  noun?: (words: string) => string
  /** Words for a man, each with the same for a woman: "he" and "she". */
  genders?: readonly (readonly [man: string, woman: string])[]
  /** Makes a sentence of a clause: German "dass sie im Chor singt" becomes "sie singt im Chor". */
  statement?: (clause: string) => string
}

/**
 * Words by sign. Expressions are separated by commas. `(do|did) not` stands for both forms, and `*` for any letters before
 * or after it. These marks may stand in front:
 * - `+` a wish for more: "sadder"
 * - `-` a complaint, where other words may also be wishes: "rushed" for "fast"
 * - `?` counts only beside an order to change something
 * - `~` an article, if a noun follows
 * - `^` counts only at the beginning
 * - `!` Arabic: counts only without "the"; Chinese: a character that also counts inside a longer word
 */
export type Words = Record<Exclude<Sign, 'that' | 'formal' | 'plain'>, string> & {
  that?: string
  formal?: string
  plain?: string
  frame: Frame
  /** Words that show what a song is about. */
  themes: Record<Theme, string>
  /** Ordinal numbers: "first", "last" (-1), "the middle one" (0). */
  numbers: Record<number, string>
  /** Numbers that count only behind a target: "verse two". */
  counts: Record<number, string>
  /**
   * Joins what a song is about to the word for a song behind it: 恐龙的歌. Together with `mine`, relatives don't need it:
   * 我爸 is 爸爸.
   */
  genitive?: { word: string; mine: string }
  /** Other ways to write a word, such as those of dialects: "net" for "nicht". */
  spellings?: Record<string, string>
  grammar?: Grammar
}

export interface Found {
  sign: Sign | 'number' | 'theme' | keyof Frame
  theme?: Theme
  at: number
  end: number
  text: string
  /** The number that the words stand for. */
  value?: number
  /** "Sadder" instead of "sad". */
  isMore?: true
  /** Nobody wants a song to be so: "wordy". */
  isFault?: true
  /** A number that counts only behind a target. */
  isCount?: true
  /** Counts only beside an order to change something. */
  isWeak?: true
  /** An article, unless it stands alone. */
  isArticle?: true
  isFirst?: true
}

interface Token {
  at: number
  end: number
  /** All ways to read it: Arabic joins small words such as "and" and "the" to the next one. */
  forms: readonly string[]
}

/** One expression of a list. A word that ends in `*` stands for all that begin so. */
interface Entry extends Pick<
  Found,
  'sign' | 'theme' | 'value' | 'isMore' | 'isFault' | 'isCount' | 'isWeak' | 'isArticle' | 'isFirst'
> {
  words: string[]
  /** Counts only as it stands, not behind joined words such as "the". */
  isBare?: true
}

/** Without differences in writing: capitals, hamza, vowel signs, traditional characters. */
export const folded = (text: string): string =>
  simplified(
    text
      .toLowerCase()
      .replace(/[’‘`´]/g, "'")
      .replace(/[\u064B-\u0652\u0670\u0640]/g, '')
      .replace(/[أإآٱ]/g, 'ا')
      .replaceAll('ة', 'ه')
      .replace(/[ىئ]/g, 'ي')
      .replaceAll('ؤ', 'و')
      .replaceAll('ß', 'ss')
      .replace(/[٠-٩]/g, (digit) => String(digit.charCodeAt(0) - 0x0660)),
  )

const piece =
  /\p{Script=Han}|\p{Nd}+(?:[.:]\p{Nd}+)?|\*?[\p{L}\p{M}](?:[\p{L}\p{M}\p{N}]|['’-](?=\p{L}))*\*?|[^\s\p{L}\p{M}\p{N}]/gu

/** Small words that Arabic joins to the next one. */
const joined = /^[وف]?(?:[بلكع]?ه?ال|لل|[بلك])?(?=\p{L}{2})/u

const bareNegation = /^(do|does|did|ca|wo|is|are|was|were|have|has|should|would|could)nt$/
const bareVerb = /^(it|that|he|she|there|what|who|let)s$|^(i)(m|ve|d)$|^(they|you)(re|ve)$/

const umlauts: Record<string, string> = { a: 'ä', o: 'ö', u: 'ü' }

function formsOf(word: string): string[] {
  const plain = folded(word)
  if (bareNegation.test(plain)) return [plain, plain.replace(/t$/, "'t")]
  if (plain.startsWith("z'")) return [plain.slice(2)] // Bavarian "z'laut"
  if (bareVerb.test(plain)) return [plain, plain.replace(/(re|ve|[smd])$/, "'$1")]
  if (plain.endsWith("'s")) return [plain, plain.slice(0, -2)] // "the title's a bit long"
  // German "kürzere", "lustigen"
  const stem = /^(\p{L}+(?:er|ig|lich|isch|voll|sam|los|bar))e[mnrs]?$/u.exec(plain)?.[1]
  if (stem) return [plain, stem]
  // "kuerzer" for "kürzer"
  if (/[aou]e/.test(plain))
    return [plain, plain.replace(/([aou])e/g, (_, one: string) => umlauts[one]!)]
  if (!/\p{Script=Arabic}/u.test(plain)) return [plain]
  const short = plain.replace(/(\p{L})\1{2,}/gu, '$1') // "sloooow"
  const all = joined.exec(short)?.[0] ?? ''
  const slices = Array.from({ length: all.length + 1 }, (_, size) => short.slice(size))
  const forThe = all.endsWith('لل') ? [`ال${short.slice(all.length)}`] : []
  const forms = [...slices, ...forThe]
  // an object has one letter more: "a drum" in "I want a drum"
  const bases = /\u064Bا$|ا\u064B$/u.test(word) ? forms.map((form) => form.slice(0, -1)) : []
  return [...new Set([...forms, ...bases])]
}

const tokensIn = (text: string): Token[] =>
  [...text.matchAll(piece)].map((match) => ({
    at: match.index,
    end: match.index + match[0].length,
    forms: formsOf(match[0]),
  }))

const marks: Record<string, Partial<Entry>> = {
  '+': { isMore: true },
  '-': { isFault: true },
  '?': { isWeak: true },
  '~': { isArticle: true },
  '^': { isFirst: true },
  '!': { isBare: true },
}

function entriesOf({ numbers, counts, frame, themes, ...signs }: Words): Entry[] {
  const entries: Entry[] = []
  const add = (list: string, entry: Omit<Entry, 'words'>) => {
    for (const one of listOf(list)) {
      const [, mark = '', text = ''] = /^([+?~^!-]?)(.*)$/.exec(one)!
      const words = [...text.matchAll(piece)].map(([word]) => folded(word))
      entries.push({ ...entry, words, ...marks[mark] })
    }
  }
  for (const [sign, list] of Object.entries({ ...signs, ...frame }))
    if (typeof list === 'string') add(list, { sign: sign as Sign })
  for (const [theme, list] of Object.entries(themes))
    add(list, { sign: 'theme', theme: theme as Theme })
  for (const [value, list] of Object.entries(numbers))
    add(list, { sign: 'number', value: Number(value) })
  for (const [value, list] of Object.entries(counts))
    add(list, { sign: 'number', value: Number(value), isCount: true })
  return entries
}

/** Entries by their first word, or by the first letter if that stands for several words. */
interface Index {
  byWord: Map<string, Entry[]>
  byLetter: Map<string, Entry[]>
  /** Entries whose first word stands for all that end so: German "*lied". */
  byEnd: Entry[]
  /** Words that typing errors are compared with. */
  usual: string[]
  /** The usual way to write a word of a dialect. */
  spelled: Map<string, string[]>
  /** Signs of the latest texts, as each is searched for several kinds. */
  latest: Map<string, Found[]>
}
const KEPT_TEXTS = 400
const indexes = new Map<Words, Index>()

function indexOf(words: Words): Index {
  const known = indexes.get(words)
  if (known) return known
  const index: Index = {
    byWord: new Map(),
    byLetter: new Map(),
    byEnd: [],
    usual: [],
    spelled: new Map(),
    latest: new Map(),
  }
  for (const [usual, others] of Object.entries(words.spellings ?? {})) {
    for (const other of listOf(others).map(folded))
      index.spelled.set(other, [...(index.spelled.get(other) ?? []), folded(usual)])
  }
  for (const entry of entriesOf(words)) {
    const first = entry.words[0]!
    if (first.startsWith('*')) {
      index.byEnd.push(entry)
      continue
    }
    const [map, key] = first.endsWith('*') ? [index.byLetter, first[0]!] : [index.byWord, first]
    const others = map.get(key)
    if (others) others.push(entry)
    else map.set(key, [entry])
  }
  index.usual = [...index.byWord]
    .filter(([, entries]) => entries.some(({ theme }) => !theme))
    .map(([word]) => word)
    .filter((word) => /^\p{Script=Latin}{5,}$/u.test(word))
  indexes.set(words, index)
  return index
}

const isWord = ({ forms }: Token, word: string) =>
  word.endsWith('*')
    ? forms.some((form) => form.startsWith(word.slice(0, -1)))
    : word.startsWith('*')
      ? forms.some((form) => form.length > word.length && form.endsWith(word.slice(1)))
      : forms.includes(word)

/** All expressions of the lists in a text, also where they overlap. */
function expressionsIn(text: string, words: Words): Found[] {
  const index = indexOf(words)
  const known = index.latest.get(text)
  if (known) return known
  const found = searched(text, index)
  if (index.latest.size >= KEPT_TEXTS) index.latest.clear()
  index.latest.set(text, found)
  return found
}

function searched(text: string, { byWord, byLetter, byEnd, usual, spelled }: Index): Found[] {
  const tokens = tokensIn(text)
  for (const token of tokens)
    token.forms = token.forms.flatMap((form) => [form, spelled.get(form) ?? []].flat())
  const isChinese = /\p{Script=Han}/u.test(text)
  const singles = isChinese ? singlesIn(text) : undefined
  return tokens.flatMap((token, start) => {
    const entries = token.forms.flatMap((form) => [
      ...(byWord.get(form) ?? []),
      ...(byLetter.get(form[0]!) ?? []),
    ])
    entries.push(...byEnd.filter(({ words: [first] }) => isWord(token, first!)))
    if (entries.length === 0 && /^\p{Script=Latin}{5,}$/u.test(token.forms[0]!)) {
      const meant = usual.find((word) => isSlip(token.forms[0]!, word))
      if (meant) {
        token.forms = [meant]
        entries.push(...byWord.get(meant)!)
      }
    }
    return entries.flatMap(({ words: expected, isBare, ...entry }) => {
      const isThere = expected.every((word, offset) => {
        const next = tokens[start + offset]
        return next && (isBare ? next.forms[0] === word : isWord(next, word))
      })
      const { end } = tokens[start + expected.length - 1] ?? token
      const isPartOfWord = end - token.at === 1 && singles && !singles.has(token.at)
      if (isPartOfWord && !isBare) return []
      return isThere ? [{ ...entry, at: token.at, end, text: text.slice(token.at, end) }] : []
    })
  })
}

/** Kinds that are looked for by themselves. */
const apart: ReadonlySet<Found['sign']> = new Set<keyof Frame | 'theme'>([
  ...(['start', 'anywhere', 'close', 'opinion', 'signature', 'talk', 'joint', 'theme'] as const),
  ...(['loose', 'filler', 'final', 'relative', 'question', 'thing', 'writer', 'inquiry'] as const),
])

/** Keeps the longer one of two expressions that overlap: "not bad" is no "bad". */
export function longest(found: readonly Found[]): Found[] {
  const taken: Found[] = []
  for (const one of found.toSorted((a, b) => b.end - b.at - (a.end - a.at) || a.at - b.at)) {
    if (!taken.some((other) => one.at < other.end && other.at < one.end)) taken.push(one)
  }
  return taken.toSorted((a, b) => a.at - b.at)
}

export function signsIn(text: string, words: Words): Found[] {
  const plain = tokensIn(text).filter(({ forms }) => /^[1-9]\d{0,2}$/.test(forms[0]!))
  const counts = plain.map(({ at, end, forms }): Found => {
    const value = Number(forms[0])
    return { sign: 'number', at, end, text: text.slice(at, end), value, isCount: true }
  })
  const things = framesIn(text, words, 'thing')
  const isOfThing = (one: Found) => things.some(({ at, end }) => at <= one.at && one.end <= end)
  const found = expressionsIn(text, words).filter(
    (one) => !apart.has(one.sign) && (!one.isFirst || one.at === 0) && !isOfThing(one),
  )
  const isChange = found.some(({ sign }) => sign === 'change' || sign === 'swap')
  const signs = longest([...found.filter(({ isWeak }) => isChange || !isWeak), ...counts])
  return signs.filter(
    (one) => one.sign !== 'plain' && (!one.isArticle || !isBeforeNoun(one, signs, text, words)),
  )
}

const nouns: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['line', 'verse', 'chorus', 'bridge', 'opening', 'ending', 'title', 'word'] as const),
  ...(['name', 'song', 'rhyme', 'idea', 'instrument', 'voice', 'kin', 'friend', 'day'] as const),
])

/** Tells whether a noun, or a word that the agent doesn't know, follows. */
function isBeforeNoun(
  { end }: Found,
  signs: readonly Found[],
  text: string,
  words: Words,
): boolean {
  if (expressionsIn(text, words).some((one) => one.sign === 'filler' && one.at === end + 1))
    return false
  const next = signs.find(({ at }) => at === end + 1)
  return next ? nouns.has(next.sign) : /^ \p{L}/u.test(text.slice(end))
}

/** The words of a sign without those that Arabic joins to them: "with the oud" is an oud. */
export function bareSign({ text, sign }: Found, words: Words): string {
  if (!/^\p{Script=Arabic}/u.test(text)) return text
  const slices = [4, 3, 2, 1, 0].map((size) => text.slice(size))
  return (
    slices.find((one) =>
      signsIn(one, words).some(
        (found) => found.sign === sign && found.at === 0 && found.end === one.length,
      ),
    ) ?? text
  )
}

export const framesIn = (text: string, words: Words, kind: keyof Frame): Found[] =>
  expressionsIn(text, words).filter(
    ({ sign, isFirst, at }) => sign === kind && (!isFirst || at === 0),
  )

export const themesIn = (text: string, words: Words): Theme[] =>
  longest(expressionsIn(text, words).filter(({ sign }) => sign === 'theme')).map(
    ({ theme }) => theme!,
  )
