/** Collects everything that a message asks to change in a song. */
import { changesIn, type Change, ofSound } from './changes'
import { clausesOf, isOrder } from './clauses'
import { factsIn } from './facts'
import { type LinePlace, lineWishIn, partOf, unquoted, whichIn } from './lines'
import { languageOf } from './listen'
import { mentions } from './lyrics/forbidden'
import {
  agrees,
  isQuestion,
  newSong,
  nowPlease,
  otherPlease,
  positionIn,
  praise,
  singNow,
  smallTalk,
  startOver,
} from './phrases'
import { sungLines, textOf } from './sheet'
import { spelled } from './spelling'
import type { AgentMemory, Language } from './types'
import { versionWishIn, type VersionWish } from './versions'

export interface Wishes {
  changes: Change[]
  version?: VersionWish
  /** A line to change, whose new words the user hasn't said yet. */
  open?: LinePlace
  /** Orders that the agent didn't understand. */
  unclear: string[]
}

export const hasWishes = ({ changes, version, open }: Wishes): boolean =>
  changes.length > 0 || version !== undefined || open !== undefined

/** Requests for a verse about a subject. */
const aboutSigns: Record<Language, RegExp> = {
  en: /\b(?:more|(?:make|let) it|verse|verse (?:\d|one|two|three)|stanza|part|section|bit|lines?|something|paragraph)(?: (?:to |should |could )?be)? (?:about|on|for|of|that (?:tells|talks|sings|says) (?:about|of)|telling|describing|(?=how\b|where\b|when\b))\s*(?<about>\S.+)/i,
  zh: /(?:加|写|来|添|补)(?:上|多)?(?:一|两)?(?:段|节|句|点)(?:主歌|歌词|内容)?[，,]?(?:关于|讲讲|讲|写写|写|唱|说说|说)(?<about>.+?)(?:的(?:主歌|歌词|段落|内容|事|故事))?$|(?:加|写|来|添)(?:上|多)?(?:一|两)?(?:段|节)(?<other>.{3,}?)的(?:主歌|歌词|段落|内容)$|第[一二三四]段(?:主歌)?(?:改成|换成)?(?:写|讲|唱)(?<third>.+)/u,
  de: /\b(?:strophe|zeilen?|teil|abschnitt|etwas|was) (?:über|darüber,?|davon,?) (?<about>.+?)(?: (?:hinzu|dazu|ein|rein))?$|\b(?:erwähn|schreib|sing)\p{L}*(?: rein| hinein| noch| auch)*,? (?<that>dass .+)/iu,
  ar: /(?:مقطع|بيت|شيئ|سطر)[\p{L}\p{M}]*(?: (?:آخر|جديد)[\p{L}\p{M}]*)? (?:عن|حول) (?<about>.+)|(?:اذكر|أضف|اكتب) (?<that>أن.+)/u,
}
const addsSomething =
  /\b(?:add|write|include|another|one more|want|need|give me|put in)\b|加|写|\b(?:füg|schreib|noch eine)|أضف|اكتب/i
/** The order in front of a fact: "Mention that she sings in the shower". */
const thatFollows =
  /^(?:can you |could you )?(?:mention|add|include|say|sing|put in|write|tell (?:them|her|him|people)|work in|you forgot(?: to (?:mention|say|add|include))?)(?: in)?(?: that)? |^(?:提到|提一下|写上|写进去?|加上|加入|再?加一?[句段]|再?写一?[句段])[:：，]?/i
const takesAway =
  /\b(?:remove|delete|drop|cut|without|no|don['’]t|hate|lose)\b|删|去掉|不要|\b(?:streich|lösch|entfern|ohne|kein)|احذف|بدون/i

const rewrites =
  /\b(?:be about|replace|change|rewrite|redo|swap|make|turn)\b|换|改|第.段|\b(?:ersetz|änder)|استبدل|غيّر/i

function subjectIn(text: string, language: Language): string | undefined {
  if (takesAway.test(text)) return undefined
  const found = Object.values(aboutSigns[language].exec(text)?.groups ?? {}).find(Boolean)
  const subject = found
    ?.replace(/[.!?。！？؟]+$/u, '')
    .replace(/ hinzu(?=,)/, '') // "über den Abend hinzu, an dem …"
    .replace(/ (?:to|in|into) the (?:\w+ )?(?:verse|chorus|bridge|song|lyrics)$/i, '')
    .replace(/,? (?:please|pls|thanks|thank you|bitte|danke|in it|too|as well|instead)$/i, '')
    .trim()
  return subject?.replace(/^where\b/i, 'the time')
}

export function wishesIn(text: string, language: Language): Wishes {
  const wishes: Wishes = { changes: [], unclear: [] }
  const clauses = clausesOf(language === 'en' ? spelled(text) : text, language)
  for (const clause of clauses) {
    const line = lineWishIn(clause, language)
    const isNew = line?.place.about !== undefined && addsSomething.test(clause)
    const isAsked = line?.words === undefined && isQuestion(clause) && !isOrder(clause, language)
    if (line && !isNew && !isAsked && (line.words !== undefined || !praise.test(clause))) {
      const { place, words } = line
      if (words === undefined) wishes.open = place
      else wishes.changes.push({ kind: 'line', place, words })
      continue
    }
    const about = subjectIn(clause, language)
    if (about) {
      const { which: instead } = rewrites.test(clause) ? whichIn(clause) : {}
      wishes.changes.push({ kind: 'about', about, ...(instead ? { instead } : {}) })
      continue
    }
    const version = versionWishIn(clause, clauses.length === 1)
    if (version) {
      wishes.version = version
      continue
    }
    const changes = changesIn(clause, language)
    const said = clause.replace(thatFollows, '')
    // "She still dances salsa" is a fact, although it names a style. "She's 51, not 50" is a correction.
    const isWish = isOrder(clause, language) || changes.some(({ kind }) => !ofSound.has(kind))
    const { facts } = isWish && changes.length > 0 ? { facts: [] } : factsIn(said, language)
    if (facts.length > 0) changes.length = 0
    const last = wishes.changes.at(-1)
    if (facts.length > 0 && last?.kind === 'tell') last.facts.push(...facts)
    else if (facts.length > 0) changes.push({ kind: 'tell', facts })
    wishes.changes.push(...changes)
    if (changes.length === 0 && !smallTalk(clause) && isOrder(clause, language)) {
      wishes.unclear.push(clause.replace(/[.!?。！？؟]+$/u, ''))
    }
  }
  return { ...wishes, changes: withoutTwins(wishes.changes) }
}

const withoutTwins = (changes: Change[]) => [
  ...new Map(changes.map((change) => [JSON.stringify(change), change])).values(),
]

/** Orders that only make sense once there is a lyric. */
export const isForDraft = (text: string, language: Language): boolean =>
  isOrder(text, language) &&
  !newSong.test(text) &&
  (lineWishIn(text, language)?.place.line !== undefined ||
    versionWishIn(text) !== undefined ||
    changesIn(text, language).some(({ kind }) => ['another', 'drop', 'add'].includes(kind)))

/** Wishes that can't be mistaken for a line of a song. */
const plainWishes: ReadonlySet<Change['kind']> = new Set([
  ...(['line', 'about', 'exchange', 'title', 'add', 'drop', 'another', 'tempo'] as const),
])

/** Tells whether the answer to "what should the line say?" is that line, and not another wish or a question. */
function isLyric(text: string, { changes, version }: Wishes, language: Language): boolean {
  if (/^["“„«「]/u.test(text.trim())) return true
  const isTalk = [nowPlease, otherPlease, agrees, startOver, singNow].some((sign) =>
    sign.test(text),
  )
  const isAsked =
    isQuestion(text) || /^(?:could|can|should|would) (?:the|it|we|you|i)\b/i.test(text)
  if (version || isTalk || smallTalk(text) || isAsked) return false
  const hasOrder = clausesOf(text, language).some((clause) => isOrder(clause, language))
  return !hasOrder && !changes.some(({ kind }) => plainWishes.has(kind))
}

const wordsIn = (text: string) => text.match(/\p{Script=Han}|[\p{L}\p{N}’']+/gu)?.length ?? 0

const cancels =
  /^(?:never ?mind|forget (?:it|that)|leave it|nothing|no|算了|不用了|egal|lass es|nein|لا يهم|لا)[.!。]*$/i
const FEW_WORDS = 6

const meant =
  /\bi mean(?:t)?\b|\bnot (?:that|this) (?:one|verse|part)\b|我是说|不是[这那]|\bich mein(?:e|te)\b|\bnicht d\p{L}+(?: \p{L}+)?, sondern\b|أقصد|قصدت/iu

const isOfPart = (change: Change): change is Extract<Change, { kind: 'drop' | 'another' }> =>
  change.kind === 'drop' || change.kind === 'another'

/** Repeats the last change on the part that the user really meant: "I meant the first one". */
function correctionOf(done: readonly Change[] = [], text: string): Change | undefined {
  const last = done.findLast(isOfPart)
  const [, said = text] = /.*(?:sondern|\bbut|[，,;])(.+)/u.exec(text) ?? []
  const which = whichIn(said).which ?? positionIn(said) + 1
  return last && which > 0 ? { ...last, part: partOf(said) ?? last.part, which } : undefined
}

/** Reads the answer to the agent's question, which may be words without an order. */
export function answersIn(
  { asked, draft, done }: AgentMemory,
  text: string,
  heard: Wishes,
): Wishes {
  const corrected = meant.test(text) && correctionOf(done, text)
  if (corrected) return { version: 'previous', changes: [corrected], unclear: [] }
  const isEmpty = cancels.test(text.trim())
  if (asked?.line && !heard.open && !isEmpty && isLyric(text, heard, languageOf(text))) {
    return { changes: [{ kind: 'line', place: asked.line, words: unquoted(text) }], unclear: [] }
  }
  if (hasWishes(heard) || heard.unclear.length > 0 || isEmpty || isQuestion(text)) return heard

  const quote = /["“„«「《]([^"”“»」》]+)["”“»」》]/u.exec(text)?.[1]
  const part = asked && !quote && wordsIn(text) <= FEW_WORDS ? partOf(text) : undefined
  if (part) return { changes: [{ kind: 'another', part, ...whichIn(text) }], unclear: [] }
  const answer = asked
    ? text.trim().replace(/^(?:the )?(?:word|line|part|das wort|كلمة) /i, '')
    : ''
  const about = quote ?? unquoted(answer)
  const lyrics = sungLines(textOf(draft?.lyrics)).map((line) => line.text)
  return about.length > 1 && mentions(lyrics.join('\n'), [about])
    ? { changes: [], unclear: [], open: { about, said: quote ? `“${quote}”` : about } }
    : heard
}
