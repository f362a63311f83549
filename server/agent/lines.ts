/** Single lines of a lyric: finds the one that a user means, and its new words. */
import type { SongPart } from './changes'
import { type SungLine, sungLines } from './sheet'
import type { Language } from './types'

export interface LinePlace {
  /** Counts from 1, or from the end: -1 is the last one. */
  line?: number
  /** Words in the line, if the user gave no number. */
  about?: string
  part?: SongPart
  /** 2 is the second verse. */
  which?: number
  /** The new words follow this line, instead of replacing it. */
  isNew?: true
  /** The user's own words for the place. */
  said: string
}

/** The number of the verse, chorus or bridge that a sentence names: 2 for "the second verse". */
export function whichIn(text: string): { which?: number } {
  const word =
    /\b(first|1st|second|2nd|third|3rd|last) (?:verse|chorus|bridge)|\bverse (\d)|第([一二三四\d])段|(最后)一段|\b(erste|zweite|dritte|letzte)\p{L}? strophe|المقطع (الأول|الثاني|الثالث|الأخير)/iu.exec(
      text,
    )
  const which = numberOf(word?.slice(1).find(Boolean))
  return which ? { which } : {}
}

export interface LineWish {
  place: LinePlace
  /** Empty if the line is to be removed; undefined if the user hasn't said the new words. */
  words?: string
}

const numbers: readonly (readonly [number, RegExp])[] = [
  [1, /^(?:first|1(?:st)?|one|erste\p{L}*|一|首|(?:ال)?أول\p{L}*)$/iu],
  [2, /^(?:second|2(?:nd)?|two|zweite\p{L}*|二|两|(?:ال)?ثاني\p{L}*)$/iu],
  [3, /^(?:third|3(?:rd)?|three|dritte\p{L}*|三|(?:ال)?ثالث\p{L}*)$/iu],
  [4, /^(?:fourth|4(?:th)?|four|vierte\p{L}*|四|(?:ال)?رابع\p{L}*)$/iu],
  [5, /^(?:fifth|5(?:th)?|five|fünfte\p{L}*|五|(?:ال)?خامس\p{L}*)$/iu],
  [6, /^(?:sixth|6(?:th)?|six|sechste\p{L}*|六|(?:ال)?سادس\p{L}*)$/iu],
  [-1, /^(?:last|final|very last|letzte\p{L}*|最后一?|(?:ال)?أخير\p{L}*)$/iu],
  [-2, /^(?:second to last|next to last|vorletzte\p{L}*|倒数第二)$/iu],
]

function numberOf(word = ''): number | undefined {
  const bareWord = word.trim().replace(/^第/, '')
  const known = numbers.find(([, sign]) => sign.test(bareWord))?.[0]
  const counted = Number.parseInt(bareWord, 10)
  return known ?? (Number.isNaN(counted) ? undefined : counted)
}

const english =
  'first|second to last|next to last|second|third|fourth|fifth|sixth|very last|last|final|\\d+(?:st|nd|rd|th)'
const german = '(?:erste|zweite|dritte|vierte|fünfte|sechste|vorletzte|letzte)\\p{L}?|\\d+\\.'
const arabic = 'الأول\\p{L}*|الثاني\\p{L}*|الثالث\\p{L}*|الرابع\\p{L}*|الخامس\\p{L}*|الأخير\\p{L}*'
const englishPart = 'chorus|hook|refrain|verse|bridge'

/**
 * Ways to name a line, with the groups "line", "about", "part" and "which". "nr" means the same as "which", but follows
 * the part, as in "verse 2".
 */
const places: Record<Language, readonly string[]> = {
  en: [
    `(?:the )?(?:(?<which>${english}) )?(?<part>${englishPart})['’]s (?<line>${english}) line`,
    `(?:the )?(?:(?<which>${english}) )?(?<part>${englishPart}),? line (?<line>\\d+)`,
    `(?:the )?(?<line>${english}) (?:line|sentence|row)(?: (?:of|in|from) (?:the )?(?:(?<which>${english}) )?(?<part>${englishPart})(?: (?<nr>\\d+))?)?`,
    `line (?:number |no\\.? ?)?(?<line>\\d+|one|two|three|four|five|six)(?: (?:of|in|from) (?:the )?(?:(?<which>${english}) )?(?<part>${englishPart})(?: (?<nr>\\d+))?)?`,
    `(?:the )?(?:line|sentence|part|bit|one) (?:about|with|that says|where it says) ["“]?(?<about>[^"”:,]+?)["”]?(?=\\s*(?:[:,]|$| with | to | into | should | has | must | needs | out$))`,
  ],
  zh: [
    '(?:第(?<which>[一二两三四五六\\d])段)?(?<part>主歌|副歌|桥段)?的?(?<line>第[一二两三四五六\\d]+|最后一?|倒数第二|首)(?:句|行)(?:歌?词)?',
  ],
  de: [
    `(?:die |der |den )?(?<line>${german}) Zeile(?: (?:im|des|vom|in der|der|von der) (?:(?<which>${german}) )?(?<part>Refrains?|Strophe|Bridge))?`,
    'Zeile (?<line>\\d+)(?: (?:im|des|in der|der) (?<part>Refrains?|Strophe|Bridge))?',
    '(?:die )?Zeile (?:mit|über) (?:(?:dem|der|den) )?["„]?(?<about>[^"“:,]+?)["“]?(?=\\s*(?:[:,]|$| durch | in | zu ))',
  ],
  ar: [
    `السطر (?<line>${arabic})(?: (?:من|في) (?<part>اللازمة|المقطع|الجسر)(?: (?<which>${arabic}))?)?`,
  ],
}

const parts: readonly (readonly [SongPart, RegExp])[] = [
  ['chorus', /chorus|hook|refrain|副歌|لازمة/i],
  ['bridge', /bridge|桥段|جسر/i],
  ['verse', /verse|主歌|strophe|段|مقطع/i],
]
export const partOf = (text: string): SongPart | undefined =>
  parts.find(([, name]) => name.test(text))?.[0]

/** The words between the mention of a line and its new text, such as "to" or "should say". */
const leads: Record<Language, RegExp> = {
  en: /^\s*(?:has|must|needs) to go\b|^[^:"“”]{0,24}:\s*|^\s*(?:(?:with|to|into|by|for|as)(?: (?:say|read|be))?|(?:(?:that |it )?(?:should|must|could) )?(?:say|be|read|go|become)(?: like)?|says|[,–-])\s+|^\s*(?:->|=>|→|=)\s*|^\s*(?=["“])/i,
  zh: /^.{0,6}?(?:改成|换成|改为|换为|写成|变成|应该是|唱成|替换为|替换成)[：:，,]?|^\s*[：:]\s*/u,
  de: /^[^:"„]{0,24}:\s*|^\s*soll (?=["„])|^\s*(?:durch|in|zu|mit|soll (?:heißen|lauten|sein)|[,–-])\s+|^\s*(?=["„])/i,
  ar: /^[^:«"]{0,16}:\s*|^\s*(?:إلى|هو|ليصبح)\s+|^\s*بـ\s*/u,
}

export const takesAway =
  /\b(?:remove|delete|drop|cut|take out|lose|get rid of|skip|kill|(?:has|must|needs|should) (?:to )?go|gone)\b|删|去掉|不要|\b(?:streich|lösch|entfern)|احذف|أزل/i
/** Asks for other words without saying which, such as "something better". */
const anyWords =
  /^(?:something|anything|another|a (?:better|different|new|nicer)|better|different|else|etwas|was) ?|^(?:别的|其他|更好)|^شيء/i

/** The text in quotes, or the whole text without a "please" at its end. */
export const unquoted = (text: string) => {
  const words = text.trim().replace(/,? (?:please|pls|thanks|thank you|bitte|danke)[.!]*$/i, '')
  return words
    .replace(/^["“„«「《‘]([^]*)["”“»」》’](?: (?:sein|heißen|lauten))?[.。]?$/u, '$1')
    .trim()
}

/** Asks for a further line in a part: "Add “Happy birthday” to the chorus". */
const insertions: Record<Language, RegExp> = {
  en: /\b(?<part>chorus|hook|refrain|bridge)(?: should| must| could| has to)? (?:say|sing|include|have|end with) ["“](?<words>[^"”]+)["”]|\b(?:add|put|sing|say|use|include|want|have|mention) ["“](?<said>[^"”]+)["”] (?:in|to|into|at the end of) (?:the )?(?<where>chorus|hook|refrain|bridge|(?:\w+ )?verse(?: \d)?)/i,
  zh: /(?<part>副歌|桥段|第.段)(?:里|中|最后)?(?:再|也)?(?:加上?|唱|写)(?:一句)?[：:]?[“"「](?<words>[^”"」]+)[”"」]/u,
  de: /\b(?:im|in (?:den|die|der)|zum|am ende des) (?<part>refrains?|bridge|(?:\p{L}+ )?strophe) (?:soll|noch|muss|bitte|auch) ["„“»](?<words>[^"“”«]+)["“”«]|["„“»](?<said>[^"“”«]+)["“”«] (?:in den|in die|im|in der|zum) (?<where>refrain|bridge|(?:\p{L}+ )?strophe)/iu,
  ar: /(?:أضف|ضع|غنّ) [«"](?<words>[^»"]+)[»"] (?:إلى|في) (?<part>اللازمة|الجسر|المقطع(?: \p{L}+)?)/u,
}

function insertionIn(text: string, language: Language): LineWish | undefined {
  const found = insertions[language].exec(text)?.groups
  const { part = found?.where, words = found?.said } = found ?? {}
  if (!part || !words || takesAway.test(text)) return undefined
  return {
    place: { line: -1, isNew: true, part: partOf(part), ...whichIn(part), said: part },
    words,
  }
}

export function lineWishIn(text: string, language: Language): LineWish | undefined {
  const insertion = insertionIn(text, language)
  if (insertion) return insertion
  for (const source of places[language]) {
    const match = new RegExp(source, 'iu').exec(text)
    if (!match) continue
    const { line, about, part, nr, which = nr } = match.groups as Record<string, string | undefined>
    const place: LinePlace = {
      said: match[0].trim(),
      ...(about ? { about: about.trim() } : { line: numberOf(line) }),
      ...(part || which ? { part: partOf(part ?? 'verse') } : {}),
      ...(which ? { which: numberOf(which) } : {}),
    }
    const after = text.slice(match.index + match[0].length)
    const lead = leads[language].exec(after)
    const words = lead ? unquoted(after.slice(lead[0].length)) : ''
    const isPlace = new RegExp(`^(?:${source})$`, 'iu').test(words)
    if (words && !isPlace && !anyWords.test(words)) return { place, words }
    return takesAway.test(text) ? { place, words: '' } : { place }
  }
  return undefined
}

/** The lines in this place. A line of the chorus is found once in every chorus. */
function found(lines: readonly SungLine[], { line, about, part, which }: LinePlace): SungLine[] {
  const near = lines.filter(
    (one) =>
      (!part || one.kind === part) &&
      (which === undefined || one.nth === (which < 0 ? one.of : which)),
  )
  if (about) {
    const wanted = about.toLowerCase().match(/[\p{L}\p{N}]{2,}/gu) ?? [about]
    const shared = ({ text }: SungLine) =>
      wanted.filter((word) => text.toLowerCase().includes(word)).length
    const best = near.toSorted((one, other) => shared(other) - shared(one))[0]
    return best && shared(best) > wanted.length / 2
      ? near.filter(({ text }) => text === best.text)
      : []
  }
  const one = line ? near.at(line > 0 ? line - 1 : line) : undefined
  if (!one) return []
  if (part !== 'chorus') return [one]
  const same = lines.filter(({ text, kind }) => kind === 'chorus' && text === one.text)
  const inChorus = (nth: number) => same.filter((twin) => twin.nth === nth)
  const position = inChorus(one.nth).indexOf(one)
  return [...new Set(same.map(({ nth }) => nth))].map((nth) => {
    const twins = inChorus(nth)
    return twins[position] ?? twins.at(-1)!
  })
}

/** Replaces a line of the lyric, removes it or adds one after it. Returns undefined if there is no such line. */
export function withLine(lyrics: string, place: LinePlace, words: string): string | undefined {
  const meant = new Set(found(sungLines(lyrics), place).map(({ at }) => at))
  if (meant.size === 0) return undefined
  const lines = lyrics.split('\n')
  return lines
    .flatMap((line, at) => (!meant.has(at) ? line : place.isNew ? [line, words] : words || []))
    .join('\n')
}
