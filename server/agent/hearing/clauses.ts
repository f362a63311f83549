/** Splits a message into clauses, without greetings, thanks and other words that say nothing about a song. */
import type { Language } from '../types'
import { arabic } from './arabic'
import { chinese } from './chinese'
import { english } from './english'
import { german } from './german'
import { isQuality } from './moods'
import { type Found, framesIn, longest, type Sign, signsIn, type Words } from './signs'

export const wordsOf: Record<Language, Words> = {
  en: english,
  zh: chinese,
  de: german,
  ar: arabic,
}

export interface Clause {
  /** The words, with a placeholder for each quote. */
  text: string
  signs: Found[]
  isQuestion: boolean
}

export interface Heard {
  language: Language
  clauses: Clause[]
  /** Texts in quotes and behind colons. They are never read as wishes. */
  quotes: string[]
  /** Those quotes that can only be names of songs, because they stand in 《》. */
  works: string[]
}

const FIRST_MARK = 0xe000
const marks = /[\uE000-\uF8FF]/u
const markOf = (index: number) => String.fromCharCode(FIRST_MARK + index)

/** Puts the quotes back. */
export const withQuotes = (text: string, quotes: readonly string[]): string =>
  text.replace(/[\uE000-\uF8FF]/gu, (mark) => quotes[mark.charCodeAt(0) - FIRST_MARK] ?? '')

const quoted =
  /„([^“”"\n]+)[“”"]|“([^”\n]+)”|"([^"\n]+)"|«([^»\n]+)»|»([^«\n]+)«|「([^」\n]+)」|『([^』\n]+)』|《([^》\n]+)》|(?<=^|[\s:,])['‘]([^'’\n]+(?:['’]\p{L}+[^'’\n]*)*)['’](?=$|[\s.,!?])/gu

/** No end follows abbreviations such as "Dr." and German ordinals: "am 12. Mai", "2. Strophe". */
const sentenceEnd =
  /(?<!(?:^|[^\p{L}])(?:dr|mr|mrs|ms|st|no|prof|hr|fr|nr|vs|z|b|d|h))(?<!(?:^|(?:^|\s)(?:am|vom|zum|zur|im|d(?:er|ie|as|en|em)|(?:mein|dein|sein|ihr|unser)(?:e[mnrs]?)?)\s)\d{1,2}(?=\.\s+\p{L}))[.]+(?=\s|$)|[!?؟。！？;；\n…؛]+|\.{2,}|(?<=[\p{Script=Han}]) +(?=[\p{Script=Han}\uE000-\uF8FF])/giu

/** Laughter and emojis. */
const noise =
  /(?:\b(?:a?(?:ha){2,}h?|(?:he){2,}|(?:hi){2,}|hh+|x+d+|lo+l|lmf?ao+)\b|哈{2,}|嘿{2,}|呵{2,}|(?<!\p{L})ه{3,}(?!\p{L})|hhh+|\p{Extended_Pictographic}|\uFE0F|\u200D|[~～]+)/giu

/** Emojis between two words, where other people write a full stop. */
const emojiStop = /(?<=\p{L}) ?(?:\p{Extended_Pictographic}[\uFE0F\u200D]*)+ ?(?=\p{L})/gu
/** Tells "for me" from "for my mother" in languages that say 我 for both: 给我妈, 帮我家狗. */
function isPartOfWhose(frame: string, rest: string, words: Words): boolean {
  const mine = words.genitive?.mine
  if (!mine || !frame.endsWith(mine)) return false
  const [next] = signsIn(rest, words)
  const whole = signsIn(mine + rest, words)[0]
  const isRelative = next?.at === 0 && (next.sign === 'kin' || next.sign === 'friend')
  return isRelative || (whole?.sign === 'whose' && whole.at === 0)
}

function withoutStart(text: string, words: Words, isStory: boolean): string {
  const bare = text.replace(/^[\s,.!:،，、–—-]+/u, '')
  const frames = [
    ...framesIn(bare, words, 'start'),
    ...(isStory ? [] : framesIn(bare, words, 'opinion')),
  ]
  // 好多了 is more than 好
  const [lead] = isStory ? [] : signsIn(bare, words)
  const isInSign = (end: number) => !!words.genitive && lead?.at === 0 && lead.end > end
  const found = frames.filter(
    ({ at, end, text: frame }) =>
      at === 0 && !isInSign(end) && !isPartOfWhose(frame, bare.slice(end), words),
  )
  const end = Math.max(0, ...found.map((one) => one.end))
  return end > 0 ? withoutStart(bare.slice(end), words, isStory) : bare
}

function withoutClose(text: string, words: Words, isStory = false): string {
  const bare = text.replace(/[\s,،，、–—:-]+$/u, '')
  // "she was right" isn't "…, right"
  const isPart = ({ at, text: word }: Found) =>
    isStory &&
    /\p{Script=Latin}\s*$/u.test(bare.slice(0, at)) &&
    !signsIn(word, words).some(({ sign }) => sign === 'thanks')
  const found = framesIn(bare, words, 'close').filter(
    (one) => one.end === bare.length && !isPart(one),
  )
  const at = Math.min(bare.length, ...found.map((one) => one.at))
  return at < bare.length ? withoutClose(bare.slice(0, at), words, isStory) : bare
}

/** Takes the frame off a sentence. */
export function withoutFrame(text: string, words: Words, isStory = false): string {
  const loose = isStory ? [] : framesIn(text, words, 'loose')
  const bare = longest([...framesIn(text, words, 'anywhere'), ...loose]).reduceRight(
    (left, { at, end }) => `${left.slice(0, at)} ${left.slice(end)}`,
    text,
  )
  return withoutClose(withoutStart(bare, words, isStory), words, isStory)
    .replace(/\s+/g, ' ')
    .trim()
}

/** Takes the greeting and the name from the end of a letter. */
function withoutSignature(text: string, words: Words): string {
  const found = framesIn(text, words, 'signature').find(
    ({ at, end }) =>
      text.length - end < 40 && /(?:^|[\n.!?。！？؟,،，\s])\s*$/u.test(text.slice(0, at)),
  )
  return found ? text.slice(0, found.at) : text
}

/** Signs that show that a clause says something of its own. */
const deeds: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['add', 'drop', 'change', 'swap', 'move', 'repeat', 'keep', 'undo', 'original'] as const),
  ...([
    'call',
    'belongs',
    'forgot',
    'named',
    'rhyme',
    'only',
    'translate',
    'more',
    'less',
    'too',
  ] as const),
  ...(['good', 'bad', 'long', 'short', 'fast', 'slow', 'sad', 'happy', 'warm', 'cold'] as const),
  ...(['funny', 'calm', 'wild', 'tender', 'cheesy', 'hopeful', 'serious', 'boring'] as const),
  ...(['man', 'woman', 'choir', 'duet', 'whisper', 'wordless'] as const),
  ...(['instrument', 'except', 'any'] as const),
  ...(['none', 'startOver', 'other'] as const),
])
const degrees: ReadonlySet<Found['sign']> = new Set<Sign>(['more', 'less', 'too', 'only', 'any'])
const statements: ReadonlySet<Found['sign']> = new Set<Sign>([
  'because',
  'person',
  'seems',
  'ask',
  'self',
])
const contents: ReadonlySet<Found['sign']> = new Set<Sign>([
  'line',
  'title',
  'call',
  'ending',
  'opening',
])

const units = { line: true, verse: true, chorus: true, bridge: true, ending: true, day: true }

const NEAR = 14

/** "And", "but", commas and dashes. Arabic joins "and" to the next word. */
export function jointsIn(sentence: string, words: Words): Pick<Found, 'at' | 'end' | 'text'>[] {
  const pauses = [/[,،，、]\s*|\s[–—-]+\s/gu, words.grammar?.and ?? /(?!)/g].flatMap((pause) =>
    Array.from(sentence.matchAll(pause), ({ 0: text, index }) => ({
      ...{ at: index, end: index + text.length, text },
    })),
  )
  return [...pauses, ...framesIn(sentence, words, 'joint')].toSorted((a, b) => a.at - b.at)
}

/** Splits a sentence in front of each further wish, judgement or reason. */
function split(sentence: string, words: Words): string[] {
  for (const joint of jointsIn(sentence, words)) {
    const left = sentence.slice(0, joint.at)
    const right = sentence.slice(joint.end)
    if (!/[\p{L}\p{N}\uE000-\uF8FF]/u.test(left) || !right) continue
    const before = signsIn(left, words)
    const after = signsIn(right, words)
    const isQuote = marks.test(left)
    const isWhole = before.some(({ sign }) => deeds.has(sign) && sign !== 'instrument')
    const chosen = before.find(({ sign }) => sign === 'number')
    const isChoice =
      !!chosen && (before.length > 1 || chosen.text === withoutClose(left.trim(), words))
    const isOpen =
      (before.some(({ sign }) => contents.has(sign)) || marks.test(left)) &&
      before.some(({ sign }) => sign === 'to')
    const early = after.filter(({ at }) => at < NEAR)
    const goesOn =
      early.length > 0 && after.some(({ sign }) => deeds.has(sign) && !degrees.has(sign))
    const isDeed = ({ sign, isMore }: Found) =>
      deeds.has(sign) && !(isOpen && isQuality(sign) && !isMore)
    const isSetting =
      early.some(({ sign }) => contents.has(sign)) &&
      after.some(({ sign }) => sign === 'to' || sign === 'others')
    const hasDeed = early.some(isDeed) || isSetting || (goesOn && !isOpen)
    const isHalf =
      (before.some(({ sign }) => sign === 'swap') && !goesOn) ||
      (!isWhole && after.some(({ sign }) => sign === 'swap'))
    const isContrast =
      after[0]?.sign === 'not' && after[0].at < 2 && (before[0]?.sign !== 'not' || before[0].at > 0)
    // "lines 1 and 3"
    const isPair =
      !/[,，]/.test(joint.text) &&
      before.at(-1)?.sign === 'number' &&
      after[0]?.sign === 'number' &&
      after[0].at < 2 &&
      before.at(-1)!.end === left.trimEnd().length
    if (isHalf || isContrast || isPair) continue
    const isStory = before.some(({ sign, at }) => at < 4 && (sign === 'person' || sign === 'whose'))
    const isAdded = isStory && after.some(({ sign }) => sign === 'belongs')
    const isReason =
      /[,،，、–—-]/.test(joint.text) &&
      !isOpen &&
      early.some(({ sign, at }) => at < 4 && (statements.has(sign) || (isStory && sign === 'it')))
    // "no beer and no wine"
    const isRefusal =
      early[0]?.sign === 'not' &&
      early[0].at < 6 &&
      (isStory || (before[0]?.sign === 'not' && before[0].at === 0))
    // "the first, and the bride is my cousin"
    const isNext = isWhole && after[0]?.sign === 'number' && after[0].at === 0
    const isPick =
      (isChoice || isNext) &&
      /[,，]/.test(joint.text) &&
      ![...before, ...after].some(({ sign }) => sign in units)
    // "“One lamp” is too heavy, rather “Old yard”"
    const isJudged = isQuote && marks.test(right) && before.some(({ sign }) => sign === 'bad')
    // "he would never cry, something funnier please"
    const isTurn = isStory && /[,，،]/.test(joint.text) && early.some(({ isMore }) => isMore)
    // "it's for a church so only organ"
    const isReasoned = before[0]?.sign === 'because' && before[0].at < 2 && early.some(isDeed)
    // "about his workshop, it smelled of glue"
    const isAside =
      before.some(({ sign }) => sign === 'about') &&
      /[,，،]/.test(joint.text) &&
      after[0]?.sign === 'it' &&
      after[0].at === 0 &&
      !framesIn(right, words, 'relative').some(({ at }) => at === 0)
    const isOther =
      isAside || isTurn || isRefusal || isAdded || isReason || isPick || isJudged || isReasoned
    if (isOther || ((isWhole || isChoice || isQuote) && hasDeed))
      return [left, ...split(right, words)]
  }
  return [sentence]
}

/** Signs in front of a colon after which new words follow, such as "line 3:" or "the title:". */
const introduces: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['line', 'verse', 'chorus', 'bridge', 'title', 'ending', 'opening', 'word', 'name'] as const),
  'named',
  ...(['add', 'call', 'to', 'change', 'front', 'end', 'belongs'] as const),
])

/** Marks the words behind a colon, up to a sentence that says something else. */
function maskColon(text: string, quotes: string[], words: Words): string {
  return text
    .split('\n')
    .map((line) => {
      const match = /^([^:：]{1,90})[:：]\s*(?=\S)/u.exec(line)
      if (!match || marks.test(line.slice(match[0].length, match[0].length + 1))) return line
      // "one last thing: no trumpet"
      if (!withoutFrame(match[1]!, words)) return line.slice(match[0].length)
      const head = signsIn(match[1]!, words)
      const [lead] = signsIn(line.slice(match[0].length), words)
      if (lead?.sign === 'named' && lead.at === 0) return line
      const isPlace = head.some(
        ({ sign }) => sign === 'line' || sign === 'chorus' || sign === 'verse',
      )
      const isRequest = head.some(({ sign }) => sign === 'ask') && !isPlace
      // "instead of “…” I'd rather have: …"
      const isInstead =
        marks.test(match[1]!) && head.some(({ sign }) => sign === 'instead' || sign === 'want')
      if ((!head.some(({ sign }) => introduces.has(sign)) && !isInstead) || isRequest) return line
      const behind = line.slice(match[0].length)
      const [first = '', ...others] = behind.split(/(?<=[.!?؟])\s+|(?<=[。！？])\s*(?=.)/u)
      let content = first
      // 妈妈你好吗？我想你了 goes on, and 再慢一点 doesn't
      const endsSong = ({ sign, at }: Found) =>
        at < NEAR && (words.genitive ? deeds.has(sign) || sign === 'thanks' : sign !== 'it')
      while (others.length > 0 && !signsIn(others[0]!, words).some(endsSong)) {
        content += (words.genitive ? '' : ' ') + others.shift()
      }
      const dictated = content.replace(noise, ' ').trim()
      const closed = withoutClose(dictated, words)
      // particles such as 啦 belong to the words in front of them
      const isJoined =
        /\p{Script=Han}$/u.test(closed) && /^\p{L}/u.test(dictated.slice(closed.length))
      const bare = isJoined ? dictated : closed
      quotes.push(bare.replace(/(?<=[^.])[.。]$/u, ''))
      return [match[1], markOf(quotes.length - 1), '.', ...others].join(' ')
    })
    .join('\n')
}

interface Sentence {
  text: string
  isQuestion: boolean
}

/** Signs behind which new words follow, also after a space: "歌名改成 一路平安". */
const waiting: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['to', 'call', 'named', 'about', 'add', 'line', 'change'] as const),
])

function isWaiting(text: string, words: Words): boolean {
  const last = signsIn(text, words).at(-1)
  return last !== undefined && last.end === text.length && waiting.has(last.sign)
}

/** Splits a text into sentences without their frame. */
function sentencesIn(text: string, words: Words, isStory = false): Sentence[] {
  const sentences: Sentence[] = []
  let from = 0
  const add = (to: number, end = '') => {
    const bare = withoutFrame(text.slice(from, to), words, isStory)
    const said = text.slice(from, to).trimEnd()
    const asks = framesIn(said, words, 'question').some((one) => one.end === said.length)
    if (/[\p{L}\p{N}\uE000-\uF8FF]/u.test(bare))
      sentences.push({ text: bare, isQuestion: asks || /[?？؟]/u.test(end) })
    from = to + end.length
  }
  for (const { 0: end, index } of text.matchAll(sentenceEnd)) {
    if (end.trim() || !isWaiting(text.slice(from, index), words)) add(index, end)
  }
  add(text.length)
  return sentences
}

function masked(text: string): { open: string; quotes: string[] } {
  const quotes: string[] = []
  const open = text.replace(quoted, (...found) => {
    const inside = found.slice(1, 10).find((one): one is string => typeof one === 'string')!
    return markOf(quotes.push(inside.trim()) - 1)
  })
  return { open, quotes }
}

/** The sentences of a story, with the words in quotes. */
export function tell(text: string, language: Language): Sentence[] {
  const words = wordsOf[language]
  const { open, quotes } = masked(text)
  // laughter often stands for a full stop
  const story = withoutSignature(open, words)
    .replace(noise, words.grammar?.written ? '. ' : ' ')
    .replace(/[:：](?!\d)/gu, '.\n')
  return sentencesIn(story, words, true).map(({ text: sentence, isQuestion }) => ({
    text: withQuotes(sentence, quotes),
    isQuestion,
  }))
}

/** `words` are the word lists to hear with. The video director has some of his own. */
export function hear(text: string, language: Language, words = wordsOf[language]): Heard {
  const { open, quotes } = masked(words.grammar?.clear?.(text) ?? text)
  const works = Array.from(text.matchAll(/《([^》\n]+)》/gu), ([, work]) => work!.trim())
  const letter = withoutSignature(open, words).replace(emojiStop, '. ')
  const order = maskColon(letter, quotes, words).replace(noise, ' ')
  const clauses = sentencesIn(order, words).flatMap((sentence) =>
    split(sentence.text, words).flatMap((piece): Clause[] => {
      const bare = withoutFrame(piece, words)
      return /[\p{L}\p{N}\uE000-\uF8FF]/u.test(bare)
        ? [{ text: bare, signs: signsIn(bare, words), isQuestion: sentence.isQuestion }]
        : []
    }),
  )
  return { language, clauses, quotes, works }
}
