/** Corrections: "Sunday, not Friday", "her name is Rosie", "replace rain with snow". */
import type { Change } from './changes'
import { capital } from './capital'
import { isSung, type Said, type Scene } from './hearing/said'
import { wordsOf as wordsByLanguage } from './hearing/clauses'
import { folded, type Found, type Sign, signsIn } from './hearing/signs'
import { namesIn } from './listen'
import { quantitiesIn, segmentsOf } from './dictionary'
import { literal } from './lyrics/forbidden'
import { byNameAlone, isIntroduced } from './names'

interface Word {
  text: string
  at: number
  end: number
  kind: 'number' | 'day' | 'kin' | 'name' | 'word'
  /** The kind of a Chinese word in the dictionary. */
  tag?: string
}

/** "He" and "It" are no names, but "I" may be what is wrong: "we, not I". */
const small: ReadonlySet<Found['sign']> = new Set(['person', 'it', 'whose', 'who', 'seems', 'not'])

const isHan = (text: string) => /\p{Script=Han}/u.test(text)

export const articles = /^(?:the|an?|this|that|there|d(?:er|ie|as))$/i

const particles = /^[了的吧是在去把都也就还我你他她它们这那有和跟]$/u

/** Verbs and small words, which end a noun: 买 in 在深圳买的. */
const noPiece = /^(?:v|p|u|c|d|y|r)/

/** Joins the characters of names and nouns that the dictionary doesn't know: 林, 婧. */
function joined(words: readonly Word[]): Word[] {
  const result: Word[] = []
  for (const word of words) {
    const last = result.at(-1)
    const isPiece = word.text.length === 1 && isHan(word.text)
    const isNext = last?.end === word.at && isHan(last.text) && last.text.length < 3
    const isOfName = last?.tag?.startsWith('nr')
    const isNoun = [last, word].every((one) => !noPiece.test(one?.tag ?? ''))
    if (isNext && isPiece && (isOfName || isNoun)) {
      last.text += word.text
      last.end = word.end
    } else result.push(word)
  }
  const isWhole = ({ text, kind }: Word) =>
    !isHan(text) || text.length > 1 || kind === 'kin' || kind === 'name'
  return result.filter(isWhole)
}

/** The words of a clause that can stand in a lyric, with their kind. */
function wordsOf(said: Said, from = 0, to = said.text.length, isAny = false): Word[] {
  const { numeral } = wordsByLanguage[said.scene.language].grammar ?? {}
  const numerals = numeral ? [...said.text.matchAll(numeral)] : []
  const words = segmentsOf(said.text, said.scene.language).flatMap(
    ({ text: segment, tag, at: index, end }): Word[] => {
      const isQuote = /[\uE000-\uF8FF]/u.test(segment)
      if (isQuote && index >= from && end <= to)
        return [{ text: said.full(segment), at: index, end, kind: 'name' }]
      if (!/[\p{L}\p{N}]/u.test(segment) || index < from || end > to) return []
      if (isAny) return [{ text: segment, at: index, end, kind: 'word' }]
      const numeral = numerals.find(
        ({ 0: text, index: at }) => at <= index && end <= at + text.length,
      )
      if (numeral) {
        const { 0: text, index: at } = numeral
        return at === index ? [{ text, at, end: at + text.length, kind: 'number' }] : []
      }
      const found = said.signs.find((one) => one.at < end && index < one.end)
      const sign = found?.sign
      // 下周六, which the dictionary splits
      if (found && sign === 'day' && isHan(segment))
        return index > found.at ? [] : [{ ...found, kind: sign }]
      const isCapital = /^\p{Lu}/u.test(segment) && !articles.test(segment)
      if (sign === 'number' || sign === 'day' || sign === 'kin')
        return [{ text: segment, at: index, end, tag, kind: sign }]
      // 全 in 全马
      const isPiece = isHan(segment) && segment.length === 1 && !!sign && !small.has(sign)
      if (sign && !isPiece && (!isCapital || (small.has(sign) && segment.length > 1))) return []
      const shortest = /\p{Script=Arabic}/u.test(segment) ? 3 : 4
      const isSmall =
        !isCapital && (isHan(segment) ? particles.test(segment) : segment.length < shortest)
      return isSmall
        ? []
        : [{ text: segment, at: index, end, tag, kind: isCapital ? 'name' : 'word' }]
    },
  )
  return isAny ? words : joined(words)
}

/** The longest run of words that stands in the song, beginning with one of the first words. */
function sungRun(said: Said, words: readonly Word[], starts = 3): string | undefined {
  for (const [start, first] of words.slice(0, starts).entries()) {
    for (let end = Math.min(words.length, start + 4); end > start; end--) {
      const run = said.full(said.text.slice(first.at, words[end - 1]!.end))
      const forms = [run, bareName(said, run), run.replace(/^ال/u, '')]
      const found = forms.find((one) => isSung(one, said.scene))
      if (found) return found
    }
  }
  return undefined
}

/** The first words of a text that stand in the song, such as "kettle" in "the line about the kettle". */
export const sungWordIn = (said: Said): string | undefined => {
  const about = said.find('about')
  if (about) return sungRun(said, wordsOf(said, about.end))
  // 草莓蛋糕那句
  const line = wordsByLanguage[said.scene.language].genitive && said.find('line')
  return line ? sungBefore(said, line) : undefined
}

/** Sung words that end where a sign begins: 馒头 in 馒头改成包子. */
export function sungBefore(said: Said, { at }: Found): string | undefined {
  const words = wordsOf(said, 0, at)
  const starts = words.map((word) => said.full(said.text.slice(word.at, at)))
  return words.at(-1)?.end === at ? starts.find((one) => isSung(one, said.scene)) : undefined
}

/** The sung words behind "the word". */
export function wordNamedIn(said: Said): string | undefined {
  const sign = said.find('word', 'name')
  const words = sign ? wordsOf(said, sign.end, said.text.length, true) : []
  return sungRun(said, words.slice(0, 4), 1)
}

/** The first sung words between two positions of a clause. */
export const sungIn = (said: Said, from = 0, to = said.text.length): string | undefined =>
  sungRun(said, wordsOf(said, from, to), Infinity)

/** "The hoover" in "scared of the hoover", as a name in its place has no article. */
export function withArticle(thing: string, { scene }: Said): string {
  const [found, before] =
    new RegExp(`(\\p{L}+) ${literal(thing)}(?!\\p{L})`, 'iu').exec(scene.lyrics) ?? []
  return found && articles.test(before!) ? found : thing
}

/** A word that may take the place of the wrong one. */
interface Candidate {
  word: Word
  said: Said
  /** The words beside it, for names of several words. */
  words: readonly Word[]
  score: number
}

/** Signs in front of what is right: "it’s", "but", 吃的是. */
const leads: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['seems', 'rather', 'meant', 'named', 'to'] as const),
])

const isLed = ({ at }: Word, { signs, text }: Said) =>
  signs.some(
    ({ sign, end }) =>
      leads.has(sign) && end <= at && !/[\p{L}\p{N}]{4}/u.test(text.slice(end, at)),
  )

/** Finds the right word for a wrong one: new in the song, of the same kind, behind "it is", and near. */
function counterpart(
  wrong: Word,
  places: readonly { said: Said; words: readonly Word[]; distance: number }[],
): string | undefined {
  const isSpelling = (text: string) => text !== wrong.text && folded(text) === folded(wrong.text)
  const candidates = places.flatMap(({ said, words, distance }) =>
    words.map((word, at): Candidate => {
      const near = distance > 0 ? at : words.length - 1 - at
      const score =
        (word.kind === wrong.kind ? 4 : 0) +
        (isSung(word.text, said.scene) && !isSpelling(word.text) ? 0 : 4) +
        (isSpelling(word.text) ? 4 : 0) +
        (isLed(word, said) ? 3 : 0) +
        (isHan(word.text) && word.text.at(-1) === wrong.text.at(-1) ? 2 : 0) -
        Math.abs(distance) -
        Math.min(near, 4) / 2
      return { word, said, words, score }
    }),
  )
  const [best] = candidates.toSorted((one, other) => other.score - one.score)
  if (!best) return undefined
  const { word, said, words } = best
  // "Whitley Bay"
  const at = words.indexOf(word)
  const isName = (one: Word | undefined) => one?.kind === 'name' && word.kind === 'name'
  let [from, to] = [at, at]
  while (isName(words[from - 1]) && words[from]!.at - words[from - 1]!.end === 1) from--
  while (isName(words[to + 1]) && words[to + 1]!.at - words[to]!.end === 1) to++
  return bareName(said, said.full(said.text.slice(words[from]!.at, words[to]!.end)))
}

/** 周六 and 周日 for 下周六 and 下周日, as the song also names the day alone. */
function withoutCommon(from: string, to: string, said: Said): { from: string; to: string } {
  const isDay = said.all('day').some(({ text }) => text === from)
  return isDay && isHan(from) && from[0] === to[0] && from.length > 2
    ? withoutCommon(from.slice(1), to.slice(1), said)
    : { from, to }
}

/** A name without the small words that Arabic joins to it. */
const bareName = (said: Said, word: string): string =>
  /\p{Script=Arabic}/u.test(word)
    ? (Object.values(namesIn(word, said.scene.language)).flat()[0] ?? word)
    : word

export const isWholeLine = (quote: string, { lyrics }: Scene) =>
  lyrics
    .split('\n')
    .some(
      (line) =>
        line.replace(/[\s.,;:!?…。，；：！？،؛؟–—-]+$/u, '').toLowerCase() === quote.toLowerCase(),
    )

/** A day that takes the place of the only one in the song: "the wedding was moved to Thursday". */
export function newDayIn(said: Said): Change[] | undefined {
  const days = said.all('day').map(({ text }) => text)
  const bare = days.map((day) => bareName(said, day))
  const to = bare.find((day) => !isSung(day, said.scene))
  const old = bare.filter((day) => isSung(day, said.scene))
  // "it’s on Saturday now, I have to work on Friday"
  if (to && old.length === 1 && days.length === 2 && !said.has('add', 'about'))
    return [{ kind: 'exchange', ...withoutCommon(old[0]!, to, said) }]
  const isShort =
    said.text.split(' ').length < 6 &&
    !said.isQuestion &&
    !said.has('add', 'about', 'good', 'bad', 'not')
  const isMoved = isShort || said.has('change', 'move', 'to', 'meant', 'rather')
  if (!to || days.length > 1 || !isMoved) return undefined
  const [from, other] = said.scene.times ?? []
  return from && !other ? [{ kind: 'exchange', from, to }] : undefined
}

/** "Plans changed, it’s the Lake District now", "she lives in Lyon, my mistake", if the song has only one place. */
export function newPlaceIn(said: Said, last?: Said, next?: Said): Change[] | undefined {
  const [from, other] = (said.scene.places ?? []).filter((one) => isSung(one, said.scene))
  if (!from || other || said.fresh.length > 0) return undefined
  const isMoved = said.has('rather', 'meant', 'change') || !!last?.has('meant', 'move')
  const [place, second] = namesIn(said.full(said.text), said.scene.language).place
  if (place && !second && (isMoved || next?.has('meant')) && !isSung(place, said.scene))
    return [{ kind: 'exchange', from, to: place }]
  const [lead] = said.signs
  if (lead?.sign !== 'seems' || lead.at > 0) return undefined
  const to = said.between(lead.end).replace(/ (?:now|jetzt)$/, '')
  return isMoved && to && to.split(' ').length < 4 ? [{ kind: 'exchange', from, to }] : undefined
}

/** "He is 71 actually", if the song has only one number. */
export function newNumberIn(said: Said): Change[] | undefined {
  const [to, second] = said.all('number').filter(({ text }) => /^\d+$/.test(text))
  // "it was 12 dogs" corrects "11 dogs", whatever else is counted
  const counted = to && /^ \p{L}{3,}/u.exec(said.text.slice(to.end))?.[0]
  const old =
    counted && new RegExp(`(?<!\\p{L})(\\d+)${literal(counted)}`, 'iu').exec(said.scene.lyrics)
  if (old && old[1] !== to.text && !said.has('add', 'more'))
    return [{ kind: 'exchange', from: old[0], to: to.text + counted }]
  const [from, other] = new Set(said.scene.lyrics.match(/(?<!\[.*)\d+/g)) // without “[Verse 1]”
  if (!to || second || !from || other || !said.has('rather', 'meant')) return undefined
  return [{ kind: 'exchange', from, to: to.text }]
}

/** 是二十三年, if the song counts only other years. */
export function newQuantityIn(said: Said): Change[] | undefined {
  const [to, second] = quantitiesIn(said.full(said.text))
  const isRight = said.has('rather', 'meant', 'seems', 'to', 'change') && !said.has('add', 'not')
  if (!to || second || !isRight || isSung(to, said.scene) || said.places.length > 0)
    return undefined
  const known = quantitiesIn(said.scene.lyrics).filter((one) => one.at(-1) === to.at(-1))
  const [from, other] = new Set(known)
  return from && !other ? [{ kind: 'exchange', from, to }] : undefined
}

/** "Sunday, not Friday", "not Friday but Sunday", "Porto instead of Lisbon". */
export function correctionIn(said: Said, last?: Said, next?: Said): Change[] | undefined {
  const isOfTitle = said.has('title') && said.fresh.length > 0
  if (said.signs[0]?.sign === 'because' || isOfTitle) return undefined
  const usage = usageIn(said, next)
  if (usage) return usage
  const all = wordsOf(said)
  const hasQuote = (one?: Said) => !!one && /[\uE000-\uF8FF]/u.test(one.text)
  // "say “you”, don’t say “she”"
  const isQuoted = hasQuote(said) && (hasQuote(last) || hasQuote(next))
  for (const sign of said.all(
    'not',
    'instead',
    'written',
    ...(isQuoted ? (['drop'] as const) : []),
  )) {
    if (sign.sign === 'instead' && said.has('instrument')) continue
    // in "not married in May, married in June", "married" is right
    const isTwice = ({ text }: Word) => all.filter((one) => one.text === text).length > 1
    const behind = wordsOf(said, sign.end).filter((word) => !isTwice(word))
    const quote = behind.find(({ text }) => said.fresh.includes(text))
    const run = quote ? undefined : sungRun(said, behind)
    // "never “ship”", which isn't in the song yet
    if (quote && said.isStatement) return [{ kind: 'without', words: [quote.text] }]
    const wrong = /\d+$/.exec(run ?? '')?.[0] ?? run // "not the number 9"
    if (!wrong || isWholeLine(wrong, said.scene)) continue
    const found = behind.findLast(({ text }) => wrong.endsWith(text) || text.endsWith(wrong))!
    const isOther = (word: Word) => !isTwice(word)
    const isNear = (one: Said | undefined): one is Said =>
      one !== undefined && !one.isQuestion && one.places.length === 0
    const after = wordsOf(said, found.end).filter(isOther)
    // "not a taxi but a bus"
    const turn = said.find('rather')
    if (after.length === 0 && turn && turn.at >= found.end)
      after.push(...wordsOf(said, turn.end, said.text.length, true).slice(-1))
    // "it says sixty, but she is seventy"
    const isWritten = sign.sign === 'written'
    const isSetRight = said
      .all('rather', 'meant', 'named', 'to', 'not')
      .some(({ at, text }) => at >= found.end && text.length > 2)
    if (isWritten && !isSetRight && (said.isQuestion || after.length > 0)) continue
    const before = isWritten ? [] : wordsOf(said, 0, sign.at).filter(isOther)
    // behind "it is", or alone: "not Lisbon. Porto!"
    const isStated = (one: Said) => (word: Word) => one.signs.length === 0 || isLed(word, one)
    // German nouns are often typed without a capital letter
    const isNoun = said.scene.lyrics.includes(capital(wrong)) && /^\p{Ll}/u.test(wrong)
    const kind = isNoun && found.kind === 'word' ? 'name' : found.kind
    const right = counterpart({ ...found, kind, text: wrong }, [
      { said, words: before, distance: -0.5 },
      { said, words: after, distance: 0.5 },
      ...(isNear(next)
        ? [{ said: next, words: wordsOf(next).filter(isStated(next)), distance: 1 }]
        : []),
      ...(isNear(last) ? [{ said: last, words: wordsOf(last), distance: -2 }] : []),
    ])
    if (right && right !== wrong)
      return [{ kind: 'exchange', ...withoutCommon(wrong, right, said) }]
  }
  return undefined
}

const isKin = (said: Said, words: string) =>
  said.all('kin', 'friend').some(({ text }) => words.includes(text))

/** "Turn it into a waltz" is about the song. */
const isPronoun = (said: Said, word: string) =>
  said.all('it', 'person').some(({ text }) => text === word)

/** "Replace rain with snow", "“rain” should be “snow”". */
export function replacementIn(said: Said): { from: string; to: string } | undefined {
  const lead = said.all('to').at(-1)
  const deed = said.find('change', 'swap', 'instead', 'other', 'drop')
  // "take “most” out and write “amp” instead"
  const instead = deed?.sign === 'drop' ? said.all('rather', 'instead').at(-1) : undefined
  if (deed && instead && instead.at > deed.at && !said.has('instrument')) {
    const from = sungRun(said, wordsOf(said, 0, instead.at))
    const to = said.between(instead.end)
    if (from && to && to.split(' ').length < 4) return { from, to }
  }
  if (deed && !lead) {
    // "mach aus Rosa Rosemarie"
    const words = wordsOf(said, deed.end)
    const from = deed.sign === 'change' ? sungRun(said, words, 1) : undefined
    const to = from ? said.withoutFiller(said.between(deed.end).slice(from.length).trim()) : ''
    return from && to && to.split(' ').length < 4 && words.length < 5 ? { from, to } : undefined
  }
  const replaced = lead && !said.isStatement ? sungBefore(said, lead) : undefined
  if (replaced && wordsByLanguage[said.scene.language].genitive) {
    const [to] = said.between(lead!.end).split(/[,，]/u)
    return to ? { from: replaced, to } : undefined
  }
  if (!lead || !deed) return undefined
  const isLast = deed.at > lead.at // German: "Freitag durch Samstag ersetzen"
  const named = said.between(isLast ? 0 : deed.end, lead.at)
  const name = said.all('word', 'name').find(({ at, end }) => at >= deed.end && end <= lead.at)
  const found =
    [
      named,
      name ? said.between(name.end, lead.at) : '',
      named.replace(/^(?:the )?(?:word |words |phrase )?/i, ''),
    ].find((one) => isSung(one, said.scene)) ??
    sungRun(said, wordsOf(said, isLast ? 0 : deed.end, lead.at))
  // "change my uncle's name to Kamal"
  const called = name && found && isKin(said, found) ? said.scene.names : []
  const from = called.find((one) => isSung(one, said.scene)) ?? found
  const reason = said.all('meant', 'because').find(({ at }) => at > lead.end)?.at
  const words = isLast ? said.between(lead.end, deed.at) : said.between(lead.end, reason)
  // Arabic "the bakery" was found without "the"
  const to = from && named.endsWith(`ال${from}`) ? words.replace(/^ال/u, '') : words
  return from && to && !isPronoun(said, from) ? { from, to } : undefined
}

/** Words to replace that aren't in the song, so that the user can be told. */
export function unknownIn(said: Said): { from: string; to: string } | undefined {
  const lead = said.all('to').at(-1)
  const deed = said.find('instead', 'swap', 'change')
  if (!lead || !deed || deed.at > lead.at || said.isStatement) return undefined
  const [from, to] = [said.between(deed.end, lead.at), said.between(lead.end)]
  const isWord = (words: string) => words !== '' && words.split(' ').length < 3
  const isOther = said.signs.some((one) => one.at >= deed.end && one !== lead)
  return isWord(from) && isWord(to) && !isOther ? { from, to } : undefined
}

/** "We don’t say icing round here, we say frosting". */
function usageIn(said: Said, next?: Said): Change[] | undefined {
  const verbOf = (one?: Said) => one?.all('to', 'call', 'named').at(0)
  const [wrongVerb, verb] = [verbOf(said), verbOf(next)]
  const isPerson = (one?: Said) => one?.signs[0]?.sign === 'person' && one.signs[0].at === 0
  const isSame = !!wrongVerb && !!verb && folded(wrongVerb.text) === folded(verb.text)
  const not = said.find('not')
  if (!wrongVerb || wrongVerb.text.length < 3 || !not || !isPerson(said)) return undefined
  const from = Math.max(wrongVerb.end, not.end)
  const wrong = sungRun(said, wordsOf(said, from, said.text.length, true), 1)
  if (!wrong) return undefined
  const right = isSame && isPerson(next) ? (next!.fresh[0] ?? next!.wordsBehind(verb)) : ''
  if (right) return [{ kind: 'exchange', from: wrong, to: right }]
  // "we never say hubby"
  const isRefused = wrongVerb.sign === 'to' && not.at < wrongVerb.at
  return isRefused ? [{ kind: 'without', words: [wrong] }] : undefined
}

/** "Robin is a girl": she is no "he" and no "boy" any more. */
export function genderIn(said: Said): Change[] | undefined {
  const sex = said.find('woman', 'man')
  const pairs = wordsByLanguage[said.scene.language].grammar?.genders
  const isTold = said.isStatement && said.has('seems') && !said.has('voice')
  const behind = said.between(said.find('seems')?.end)
  const isAll = !!sex && [sex.text, `a ${sex.text}`].includes(behind)
  if (!sex || !pairs || !isTold || !isAll) return undefined
  // "she isn't a boy"
  const isDenied = said.has('not') || /n['’]t$/.test(said.find('seems')!.text)
  const swaps = pairs.map(([man, woman]) =>
    (sex.sign === 'woman') !== isDenied ? { from: man, to: woman } : { from: woman, to: man },
  )
  const sung = swaps.filter(({ from }) => isSung(from, said.scene))
  return (sung.length > 0 ? sung : swaps.slice(0, 1)).map(({ from, to }) => ({
    kind: 'exchange',
    from,
    to,
  }))
}

/** The people that a text names. */
export const people = (said: Said, text = said.full(said.text)): string[] =>
  namesIn(text, said.scene.language).who

/** The people that shall come into the song, without the relative in "my grandmother is called Rosa". */
export function newPeople(said: Said, text?: string): string[] {
  const words = text ?? said.full(said.text)
  const all = byNameAlone(people(said, words), words, said.scene.language)
  const signs = signsIn(text ?? said.full(said.text), wordsByLanguage[said.scene.language])
  const named = signs.find(({ sign }) => sign === 'named')
  const isRelative = (one: string) =>
    signs.some((sign) => sign.sign === 'kin' && sign.at < named!.at && one.includes(sign.text))
  return named && !all.every(isRelative) ? all.filter((one) => !isRelative(one)) : all
}

const likeness = (one: string, other: string) => {
  const [letters, others] = [new Set(folded(one)), new Set(folded(other))]
  const common = [...others].filter((letter) => letters.has(letter))
  return common.length / Math.max(letters.size, others.size, 1)
}

const namesOf = ({ names, places = [] }: Scene) => [...names, ...places]

/** Tells another spelling of a name in the song: "it's Lisboa". */
const isLikeSung = (word: string | undefined, scene: Scene): boolean =>
  word !== undefined && namesOf(scene).some((name) => likeness(word, name) > 0.6)

/** "Yusuf has a second s: Yussuf". */
export function spellingIn(said: Said): Change[] | undefined {
  const isFew = said.text.split(' ').length < 9 && said.places.length === 0
  const names = isFew
    ? wordsOf(said).filter(({ text, kind }) => kind === 'name' && text.length > 3)
    : []
  const to = names.find(({ text }) => !isSung(text, said.scene))?.text
  const from = namesOf(said.scene).find(
    (name) => to && isSung(name, said.scene) && name[0] === to[0] && likeness(to, name) > 0.75,
  )
  return from && to && said.text.includes(from) ? [{ kind: 'exchange', from, to }] : undefined
}

/** "Her name is Rosie", "it’s spelled Zoey". */
export function nameIn(said: Said, next?: Said, told = ''): Change[] | undefined {
  const words = wordsOf(said)
  // "Cathrin!", for Katrin
  const [lone] = said.signs.length === 0 && words.length === 1 ? said.scene.names : []
  const isAlike =
    lone && likeness(words[0]!.text, lone) > 0.6 && !isSung(words[0]!.text, said.scene)
  if (isAlike) return [{ kind: 'exchange', from: lone, to: capital(words[0]!.text) }]
  // "He’s Frankie"
  const isBare =
    said.signs.length === 1 &&
    (said.has('person', 'meant') ||
      (said.has('seems') && isLikeSung(words[0]?.text, said.scene))) &&
    words.length === 1 &&
    words[0]!.kind === 'name' &&
    (said.has('seems') || people(said).length > 0)
  const sign: Found | undefined = isBare ? said.signs[0] : said.all('named').at(-1)
  if (!sign) return undefined
  // German also puts the verb behind the name: "den hat keiner Franz genannt".
  const behind = words.filter(({ at }) => at >= sign.end)
  const isPlausible = ({ text }: Word) =>
    people(said, text).length > 0 ||
    people(said, `${sign.text} ${text}`).length > 0 ||
    people(said, said.text.slice(sign.at)).includes(text) || // 叫梓涵
    said.scene.names.some((one) => likeness(text, one) > 0.5)
  const first =
    behind.find(({ kind }) => kind === 'name') ??
    (behind[0] && isPlausible(behind[0]) ? behind[0] : undefined) ??
    words.findLast(({ at, kind }) => kind === 'name' && at < sign.at)
  const [full] = people(said, said.between(sign.end)) // "Abd al-Rahim"
  const isFull = full?.includes(' ') && !/^\p{Ll}/u.test(full)
  // "called The Wet Socks"
  const [long] = /^\p{Lu}[\p{L}’'-]*(?: \p{Lu}[\p{L}’'-]*)+/u.exec(said.between(sign.end)) ?? []
  const given = said.fresh[0] ?? long ?? (isFull ? full : first?.text)
  const isThere = given !== undefined && isSung(given, said.scene)
  // "you spelled Lisbon wrong"
  if (isThere && !next && sign.sign === 'named' && said.has('bad')) return []
  const isOld = isThere && next !== undefined
  // 用大名吧，陈知夏
  const later = given === undefined && next?.signs.length === 0 ? people(next)[0] : undefined
  const spelled = isOld ? wordsOf(next).find(({ kind }) => kind === 'name')?.text : (given ?? later)
  if (!spelled) return undefined
  const to = capital(spelled)
  if (isOld) return [{ kind: 'exchange', from: given, to }]
  // "Lisbon is spelt Lisboa"
  const subject = sungIn(said, 0, sign.at)
  if (subject && /^\p{Lu}/u.test(subject) && likeness(to, subject) > 0.5)
    return [{ kind: 'exchange', from: subject, to }]
  const known = namesOf(said.scene).filter((name) => isSung(name, said.scene))
  // "my dog Cola" has a name that can be wrong, and "my dog" hasn't
  const isRelative = (one: string) =>
    signsIn(one, wordsByLanguage[said.scene.language])[0]?.text.length === one.length
  const called = known.filter((one) => !isRelative(one))
  const [from] = (called.length > 0 ? called : known).toSorted(
    (a, b) => likeness(to, b) - likeness(to, a),
  )
  // "his dog is called Poldi"
  const relatives = [
    ...said.signs.filter(({ at }) => at < sign.at),
    ...signsIn(told, wordsByLanguage[said.scene.language]),
  ].filter((one) => one.sign === 'kin' || one.sign === 'friend')
  const isOfOther = relatives.some(
    ({ text }) => !from || !isIntroduced(said.scene.told ?? '', text, from),
  )
  if (from && !(isOfOther && likeness(to, from) < 0.5)) return [{ kind: 'exchange', from, to }]
  // without the end of "wife’s"
  const kin = said
    .all('kin', 'friend')
    .filter(({ at }) => at < sign.at)
    .map(({ text }) => text.replace(/['’]s$/u, ''))
    .find((word) => isSung(word, said.scene))
  const relative = kin ?? (said.has('whose') && !isOfOther ? relativeIn(said.scene) : undefined)
  if (relative) return [{ kind: 'exchange', from: relative, to: `${relative} ${to}` }]
  const all = newPeople(said)
  return [{ kind: 'with', names: all.includes(to) ? all : [to] }]
}

/** The only relative of the user in the song, such as "grandad" in "my grandad", without a name. */
function relativeIn({ lyrics, language }: Scene): string | undefined {
  const signs = signsIn(lyrics, wordsByLanguage[language])
  const relatives = signs.filter(({ sign, at, end }, place) => {
    const before = signs[place - 1]
    const isOwn = before?.sign === 'whose' && at - before.end < 2
    return (sign === 'kin' || sign === 'friend') && isOwn && !/^ \p{Lu}/u.test(lyrics.slice(end))
  })
  const [one, other] = new Set(relatives.map(({ text }) => text))
  return other ? undefined : one
}
