/** Reads the answer to a card with ideas or titles. */
import { type Clause, type Heard, withQuotes } from './hearing/clauses'
import { Said, type Scene } from './hearing/said'
import { genreIn } from './genres'
import { isQuality } from './hearing/moods'
import { folded, type Found, type Quality, type Sign } from './hearing/signs'
import { type Feel, sounds, usualTempo } from './sounds'
import { mentions } from './lyrics/forbidden'
import type { AgentMemory, Offer } from './types'

/**
 * Several fields can be set at once: “any except the second” refuses one offer and leaves the rest
 * to the agent. An empty `title` means that the user announced a title whose words are still to
 * come.
 */
export interface Choice {
  offer?: Offer
  title?: string
  /** Offers and titles that the user doesn't want. */
  refused: string[]
  /** Leaves the choice to the agent. */
  isAny: boolean
  /** Wants to see others. */
  wantsOthers: boolean
  /** The other clauses of the message. */
  rest: Heard
}

/**
 * Signs that belong to the act of choosing. `numberIn` subtracts their length from the clause to
 * see how much else was said.
 */
const small: ReadonlySet<Found['sign']> = new Set<Sign | 'number'>([
  ...(['it', 'idea', 'title', 'number', 'good', 'want', 'not', 'except', 'any'] as const),
  ...(['seems', 'meant', 'drop', 'bad', 'to'] as const),
])

/** The position that a clause names: "the second one", "2", "the middle one". */
function numberIn(said: Said, count: number): number | undefined {
  // Drops numbers beyond the list, such as an age of 70 among three plans. Values of zero and
  // below pass, since they stand for the middle and for places counted from the end.
  const numbers = said.all('number').filter(({ value }) => value! <= count)
  const found = numbers.findLast((one) => !one.isCount || /^\d/.test(one.text)) ?? numbers.at(-1)
  if (!found || said.has('line', 'verse', 'chorus', 'bridge')) return undefined
  const isJudged = found.at === 0 && said.has('seems')
  const isChoice =
    isJudged ||
    said.has('it', 'idea', 'title', 'good', 'want', 'not', 'except', 'meant', 'bad', 'drop')
  const spoken = said.signs.reduce(
    (length, { at, end, sign }) => length + (small.has(sign) ? end - at : 0),
    0,
  )
  // What is left besides the words of choosing must be short, or the number probably belongs to a
  // story. Chinese says more in fewer characters, hence the lower limit.
  const isShort = said.text.length - spoken < (/\p{Script=Han}/u.test(said.text) ? 6 : 16)
  if ((!isChoice && !isShort) || (said.has('kin', 'person') && !isChoice)) return undefined
  const { value = 0 } = found
  // Turns the value into an index. With four titles, 2 gives 1, -1 gives 3, and 0 gives 2, the
  // later of the two in the middle.
  return value === 0 ? Math.floor(count / 2) : value < 0 ? count + value : value - 1
}

/** "The quiet one", "the waltz", "which is the slowest?" */
function offerBySound(said: Said, shown: readonly Offer[]): Offer | undefined {
  // "which is the happiest?"
  const isWhich = said.signs.every(({ sign }) => sign === 'seems' || isQuality(sign))
  const isOne =
    (isWhich || said.has('it', 'idea')) &&
    !said.has('want', 'more', 'less', 'too', 'not', 'other', 'bad')
  // "these are all gloomy"
  const isJudged = said.has('seems') && !said.isQuestion && !said.isInquiry
  if (!isOne || isJudged || said.signs.some(({ isMore }) => isMore)) return undefined
  if (shown.some((offer) => !('style' in offer))) return undefined // ideas for a film
  const genre = genreIn(said.full(said.text))
  const quality = said.signs.map(({ sign }) => sign).find(isQuality)
  const isPace = quality === 'slow' || quality === 'fast'
  if (isPace) {
    // Sorts a copy, because the order of `shown` is what “the second one” refers to. Of two
    // equally slow offers the first wins, of two equally fast ones the last.
    const byTempo = shown.toSorted((a, b) => usualTempo(a.style) - usualTempo(b.style))
    return byTempo.at(quality === 'slow' ? 0 : -1)
  }
  const feel = quality && feels[quality]
  return shown.find(
    ({ style }) => style === genre?.style || (feel && sounds[style].feel.includes(feel)),
  )
}

const feels: Partial<Record<Quality, Feel>> = {
  ...{ calm: 'calm', sad: 'sad', happy: 'bright', funny: 'bright', warm: 'warm', tender: 'warm' },
  ...{ wild: 'loud', hopeful: 'bright' },
}

/** Finds a name in a text, unless it is only a part of a longer sentence. */
function isNamed(text: string, name: string): boolean {
  const [plain, wanted] = [folded(text), folded(name)]
  const at = plain.indexOf(wanted)
  if (at < 0) return false
  const isQuoted = /["“„«「《]$/u.test(plain.slice(0, at))
  // Without quotation marks, the text may have fewer than 44 characters besides the name. “Let’s
  // go with How to swim” has 14 and counts as a choice.
  return isQuoted || plain.length - wanted.length < 44
}

/** Finds the offer of whose name a clause has the most words: "the lamp and piano one". */
function halfNamed(text: string, shown: readonly Offer[]): Offer | undefined {
  const counts = shown.map(({ plan }) => {
    const words = new Set(folded(plan.name!).match(/\p{L}{4,}/gu))
    return [...words].filter((word) => mentions(folded(text), [word])).length
  })
  // An empty list gives minus infinity, so nothing is found. Otherwise one offer alone must lead,
  // with at least two words of its name, as a single shared word says too little.
  const most = Math.max(...counts)
  const isClear = counts.filter((count) => count === most).length === 1
  return most > 1 && isClear ? shown[counts.indexOf(most)] : undefined
}

/** The words of an offered name mean nothing by themselves: "Windows down" is no refusal. */
function withoutNames(clause: Clause, names: readonly string[]): Clause {
  const plain = clause.text.toLowerCase()
  const spans = names.flatMap((name) => {
    const at = plain.indexOf(name.toLowerCase())
    return at < 0 ? [] : [{ at, end: at + name.length }]
  })
  const isInName = (one: Found) => spans.some(({ at, end }) => one.at < end && at < one.end)
  // Returns a copy, so the clause in `heard` keeps its signs. `choiceIn` needs it whole when it
  // passes it on in `rest`.
  return { ...clause, signs: clause.signs.filter((one) => !isInName(one)) }
}

/** "Not the second", but not "the second, without the drums". */
function refuses(said: Said): boolean {
  // The place of what is chosen. “Less” or “drop” in front of it refuses the offer. Behind it,
  // with more words following, they only describe a wish.
  const at = Math.max(said.all('number')[0]?.at ?? 0, said.text.search(/[\uE000-\uF8FF]/u))
  const isRefused =
    said.has('not', 'except', 'bad', 'none') ||
    said.all('less', 'drop').some((sign) => sign.at < at || !said.between(sign.end))
  return isRefused && !said.has('rather', 'meant')
}

/**
 * Goes through the clauses in order, and each one either adds to the choice or goes into `rest`
 * for others to read. The order of the checks matters: a story is set aside first, then come
 * titles in the user's own words, then offers and titles that were shown, and last the general
 * answers. A later clause can replace the choice of an earlier one.
 */
export function choiceIn(
  heard: Heard,
  text: string,
  memory: Pick<AgentMemory, 'offers' | 'titles' | 'chosen'>,
  scene: Scene,
): Choice {
  const { offers, titles, chosen } = memory
  const shown = offers.slice(-3)
  // Titles count only once a plan is chosen. Until then “the last one” is the third plan,
  // afterwards the fourth title.
  const shownTitles = chosen ? titles.slice(-4) : []
  const choice: Choice = {
    refused: [],
    isAny: false,
    wantsOthers: false,
    rest: { ...heard, clauses: [] },
  }
  // Looks at the whole message and at each clause. A name with a comma may be split between
  // clauses, while a long message may exceed the limit of `isNamed` although one clause of it is
  // just the name.
  const texts = [text, ...heard.clauses.map((clause) => withQuotes(clause.text, heard.quotes))]
  const isSaid = (name: string) => texts.some((one) => isNamed(one, name))
  const namedTitle = titles.findLast(isSaid)
  const names = [
    ...offers.flatMap(({ plan }) => (isSaid(plan.name!) ? [plan.name!] : [])),
    ...(namedTitle ? [namedTitle] : []),
  ]
  for (const clause of heard.clauses) {
    const said = new Said(withoutNames(clause, names), heard, scene)
    const full = said.full(said.text)
    // Mentioning an idea, or correcting oneself without mentioning a title, leads back to the
    // plans even while titles are shown.
    const isOfTitle =
      shownTitles.length > 0 && !said.has('idea') && !(said.has('meant') && !said.has('title'))
    const at = numberIn(said, isOfTitle ? shownTitles.length : shown.length)
    const isStory =
      said.startsWithPeople &&
      !said.has('good', 'want', 'title', 'idea', 'meant', 'it', 'any') &&
      !(at !== undefined && said.has('drop', 'bad'))
    // Must come before the search for names. “He taught me how to swim” would otherwise choose an
    // offered title “How to swim”, and the fact would be lost.
    if (isStory) {
      choice.rest.clauses.push(clause)
      continue
    }
    const instruments =
      said.has('it', 'idea', 'word', 'who') && !isOfTitle ? said.all('instrument') : []
    const withInstrument = shown.find(({ plan }) =>
      instruments.some((one) =>
        `${plan.name} ${plan.content}`.toLowerCase().includes(one.text.toLowerCase()),
      ),
    )
    // A full name wins and may belong to an older offer. Next comes the position, and only without
    // one do instruments, parts of a name and the sound decide.
    const offer =
      offers.findLast(({ plan }) => isNamed(full, plan.name!)) ??
      (at !== undefined && !isOfTitle
        ? shown[at]
        : (withInstrument ?? halfNamed(full, shown) ?? offerBySound(said, shown)))
    const title =
      namedTitle && isNamed(full, namedTitle)
        ? namedTitle
        : at !== undefined && isOfTitle
          ? shownTitles[at]
          : undefined
    // "make it Plughole", below the titles
    const [lead] = said.signs
    const isVerb = lead?.sign === 'to' && lead.text.length > 2
    const isName = isVerb || lead?.sign === 'call' || lead?.sign === 'named'
    const isQuoted = !isVerb && said.fresh.length > 0
    const isOwn =
      isName &&
      lead.at === 0 &&
      (isQuoted || (isOfTitle && !said.isQuestion)) &&
      !said.isWishBehind(lead)
    // "could it be called “Last tide”?"
    const isGiven = isOfTitle && said.fresh.length > 0 && said.has('song', 'title', 'call', 'named')
    if (isGiven) {
      choice.title = said.fresh[0]
      continue
    }
    // "The Wet Bottom", below the titles
    const isPhrase = isOfTitle && heard.clauses.length === 1 && /\p{Lu}.* \p{Lu}/u.test(full)
    // An empty title was left by a clause such as “call it”, so a clause without signs now
    // supplies the words.
    const isAwaited = (choice.title === '' || isPhrase) && said.signs.length === 0
    // "“Queen of Falafel” makes me laugh, take it"
    const isProposed =
      isOfTitle && said.fresh.length > 0 && !said.has('about', 'add') && !refuses(said)
    // A title that was already offered goes on to the check below, where it can also be refused.
    if ((isOwn || isAwaited || isProposed) && !title) {
      choice.title = said.fresh[0] ?? (isOwn ? said.wordsBehind(lead) : said.full(said.text))
      continue
    }
    if (offer ?? title) {
      if (refuses(said)) choice.refused.push(offer?.plan.name ?? title!)
      else if (offer) choice.offer = offer
      else choice.title = title
      choice.isAny ||= said.has('any', 'except')
      continue
    }
    const isRefusal = said.has('not', 'bad') && !said.has('now')
    const isBare =
      (said.signs[0]?.sign === 'to' && said.signs[0].text === said.text) || // "write"
      (said.isEcho && said.has('want') && !said.has('drop', 'change')) // "sing it"
    const isAny = (isBare || said.has('any', 'now', 'yes', 'sing')) && !isRefusal
    const wantsOthers =
      said.has('others', 'none', 'startOver') ||
      (isRefusal && said.has('any', 'it')) ||
      ((said.has('bad', 'boring', 'cheesy') || said.isTooMuch) && !said.has('kin', 'person'))
    choice.isAny ||= isAny
    // "the third, but not too sentimental"
    const hasChosen = !!choice.offer || !!choice.title
    // Once something is chosen, a complaint is no call for other ideas. The clause goes into
    // `rest` instead and is kept as a wish about the chosen one.
    choice.wantsOthers ||= wantsOthers && !isAny && !hasChosen
    if (!isAny && (!wantsOthers || hasChosen || said.has('about'))) choice.rest.clauses.push(clause)
  }
  return choice
}
