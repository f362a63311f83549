/** Finds words that the user doesn't want, and replaces them. */
import type { Language } from '../types'

/** Words that belong to an unwanted mood, such as "sad". */
const moods: readonly (readonly [RegExp, string[]])[] = [
  [
    /^(sad|sadness|sorrow|depress\w*|gloomy|melanchol\w*|tears?|sentimental)$/,
    [
      'sad',
      'cry',
      'cried',
      'tear',
      'lonely',
      'alone',
      'goodbye',
      'hurt',
      'broken',
      'lost',
      'grave',
      'ache',
      'empty',
      'sorrow',
    ],
  ],
  [/悲|伤|难过|哭/, ['悲', '伤', '哭', '眼泪', '孤单', '寂寞', '难过']],
  [/^(traurig\w*|trauer)$/, ['traurig', 'weint', 'weinen', 'tränen', 'einsam', 'allein']],
  [/حز/, ['حزن', 'حزين', 'أبكي', 'دموع', 'وحيد']],
]

/** Replacements that fit the same place in a line, with as many syllables. */
const standIns: Record<Language, Record<string, string>> = {
  en: {
    rain: 'wind',
    snow: 'mist',
    storm: 'wind',
    moon: 'lamp',
    kettle: 'teapot',
    coffee: 'cocoa',
    tea: 'milk',
    cat: 'clock',
    dog: 'boy',
    sea: 'bay',
    ham: 'cheese',
    umbrella: 'tangerine',
  },
  zh: { 雨: '风', 雪: '风', 伞: '灯', 猫: '鸟', 茶: '水', 糖: '梨', 海: '河', 月: '灯' },
  de: { regen: 'Nebel', tee: 'Saft', kaffee: 'Kuchen', wind: 'Klang' },
  ar: {},
}

const unspaced = /\p{Script=Han}/u
const vowelSigns = '[\\u064B-\\u0652\\u0670\\u0640]*'
const sameLetters = ['اأإآ', 'هة', 'يى']

/** Escapes a word for a pattern, and accepts other ways to write it: apostrophes, Arabic vowel signs and hamzas. */
export const literal = (word: string) =>
  word
    .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    .replace(/['’]/g, "[’']")
    .replace(/[\u064B-\u0652\u0670\u0640]/g, '')
    .replace(/\p{Script=Arabic}/gu, (letter, at: number, whole: string) => {
      const isCase = at > 2 && /^[وي]ن$/u.test(whole.slice(at)) // "twenty" as subject or object
      const same = isCase ? 'وي' : sameLetters.find((letters) => letters.includes(letter))
      return (same ? `[${same}]` : letter) + vowelSigns
    })

/** Letters that would belong to the same word. Chinese has no gaps around names and numbers: 我们寝室309. */
const neighbour = (word: string) =>
  /[\p{Script=Latin}\d]/u.test(word) ? '[\\p{Script=Latin}\\d]' : '\\p{L}'

/** Text in front of a whole word. Arabic joins "and", "to" and "the" to it. */
export const edgeBefore = (word: string) =>
  /^\p{Script=Arabic}/u.test(word)
    ? `(?<=(?<!\\p{L})(?:[وف]${vowelSigns})?(?:[بلك]${vowelSigns})?(?:ال${vowelSigns})?)`
    : `(?<!${neighbour(word.at(0)!)})`

/** Text behind a whole word. */
export const edgeBehind = (word: string) => `(?!${neighbour(word.at(-1)!)})`

function pattern(word: string): RegExp {
  const source = literal(word)
  if (unspaced.test(word)) return new RegExp(source, 'gu')
  return new RegExp(`${edgeBefore(word)}${source}(?:s|es|y|ing)?${edgeBehind(word)}`, 'giu')
}

/** Lists the words to avoid. A mood such as "sad" stands for several. */
export function forbidden(not: readonly string[]): string[] {
  return not.flatMap((word) => moods.find(([mood]) => mood.test(word))?.[1] ?? [word])
}

export const isMood = (word: string) => moods.some(([mood]) => mood.test(word))

/** Longer texts aren't searched for. No line has as many characters, and such long patterns would fail. */
const LONGEST = 400

export function mentions(text: string, words: readonly string[]): boolean {
  return words.some((word) => word.length <= LONGEST && pattern(word).test(text))
}

const joint = '(?:,? (?:and|or|und|oder) |, |、|和| و)'

const oldAs = (age: string) =>
  new RegExp(
    `(?<=^|[\\s,，])(?:(?:wird|ist|werde|bin|turn(?:s|ed)?|is|turning|am) (?:\\p{L}+ )?${age}(?: Jahre(?: alt)?| years old)?,? (?:und|and) |${age}岁了?[，,、])`,
    'giu',
  )

/** Takes the words out of a list, as in "She loves tea and pizza", or an age out of "Tom is 40 and loves tea". */
export const outOfLists = (line: string, words: readonly string[]): string =>
  words.reduce((left, word) => {
    if (/^\d+$/.test(word)) return left.replace(oldAs(word), '')
    const edge = unspaced.test(word) ? '' : edgeBehind(word)
    return left.replace(
      new RegExp(`${joint}${literal(word)}${edge}|(?<![\\p{L}])${literal(word)}${joint}`, 'giu'),
      '',
    )
  }, line)

/** Replaces the words in a line. Returns undefined if one can't be replaced. */
export function withStandIns(
  line: string,
  words: readonly string[],
  language: Language,
): string | undefined {
  let changed = line
  for (const word of words.filter((candidate) => mentions(line, [candidate]))) {
    const standIn = standIns[language][word.toLowerCase()]
    // at the end of a line it would break the rhyme
    if (!standIn || mentions(line.slice(-word.length - 2), [word])) return undefined
    changed = changed.replace(pattern(word), standIn)
  }
  return changed
}
