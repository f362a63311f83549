/** Finds people, places, times and things in an English sentence. */
import { createRequire } from 'node:module'
import type Tagger from 'compromise/two'
import { capital } from './capital'
import type { NamedWords } from './types'

/**
 * ES modules have no `require` of their own. This one is synchronous, so hearEnglish() can load
 * the tagger without returning a promise.
 */
const load = createRequire(import.meta.url)

interface Term {
  text: string
  pre: string
  post: string
  tags: string[]
}

/**
 * This and the lists below each match one whole word. They carry no `g` flag: with it, `test`
 * would start from the end of its last match and could give another answer for the same word.
 */
export const people =
  /^(mother|mum|mom|mam|mama|father|dad|papa|parents?|sisters?|brothers?|grand(mother|father|ma|pa|dad|mum|parents?|son|daughter)|gran|granny|nan|nana|daughters?|sons?|bab(y|ies)|kids?|child|children|wife|husband|girlfriend|boyfriend|partner|fianc[eé]e?|friends?|mates?|aunt(ie|y)?s?|uncles?|cousins?|nieces?|nephews?|twins?|neighbou?rs?|boss|teacher|coach|colleagues?|ex|family|roommate|flatmate|crush|stranger|dogs?|cats?|pupp(y|ies)|kittens?|rabbit|horse|hamster|parrot|tortoise|team|band|(keeper|driver|baker|nurse|doctor|sailor|singer|dancer|teacher|runner|farmer|janitor|barber|tailor|waiter|stranger|boy|girl|guy|firefighter|turtle)s?|fisherman|postman|m[ae]n|wom[ae]n|lady|ladies|bride|groom|goldfish|budgie)$/i
const places =
  /^(beach|sea|seaside|ocean|coast|kitchen|garden|garage|school|university|station|airport|city|town|village|street|road|river|lake|mountains?|forest|woods|park|harbou?r|island|caf[eé]|bar|pub|hospital|office|bank|church|roof|rooftop|balcony|attic|house|home|room|bedroom|hotel|bridge|hometown|hall|cinema|allotment|hills?|market|library|desert|farm|field|shop|bakery|factory|gym|stadium|theatre|studio|pier|lighthouse|cabin|motorway|playground|bookshop|laundromat|launderette|underground|subway)$/i
const times =
  /^(today|tonight|tomorrow|yesterday|mornings?|evenings?|afternoons?|nights?|midnight|noon|dawn|dusk|sunrise|sunset|weekends?|spring|summers?|autumn|fall|winters?|christmas|easter|eve|diwali|eid|ramadan|hanukkah|thanksgiving|halloween|mondays?|tuesdays?|wednesdays?|thursdays?|fridays?|saturdays?|sundays?|year|month|week|decade|childhood|\d{4}|january|february|march|april|may|june|july|august|september|october|november|december)$/i
/** Nouns that the tagger often takes for verbs. */
const weather = /^(rain|snow|wind|storms?|thunder|fog|frost|sunshine)$/i
/** Words about the song itself, and words too general to sing about. */
const empty =
  /^(songs?|lyrics?|music|melod(?:y|ies)|arrangements?|tune|beat|track|verse|chorus|something|anything|everything|nothing|thing|things|way|lot|bit|kind|sort|time|times|idea|story|help|please|style|mood|feeling|feel|vibe|one|ones|people|someone|somebody|everyone|everybody|nobody|who|what|which|that|this|half|rest|lots|hi|hello|hey|ok|okay|yes|thanks|end|days?|hours?|minutes?|months|weeks|years|life|love|ballad|anthem|lullaby|ode|u|smells?|looks?|sounds?|names?|emojis?|rhymes?|details?|emotions?|repetitions?|intros?|outros?|titles?|words?|lines?|endings?|less|smth|sth|bday|b-day|lol|idk|anyone|anybody)$/i
const soundWords =
  /^(guitars?|pianos?|drums?|strings|synths?|violins?|ukulele|bass|saxophone|trumpet|beat|folk|pop|rock|jazz|indie|ballad|lo-?fi|bossa|waltz|house|disco|techno|rap|hip-?hop|country|soul|funk|acoustic|electronic|upbeat|slow|fast|warm|tempo|voice|vocals?|choir|bpm)$/i

/**
 * The tagger splits the text into sentences and tags the words. Words that belong together then
 * gather in `chunk`, and name() sorts each finished chunk into one of the four lists. In "my
 * brother Tom loves the beach" the verb ends the first chunk, which gives "my brother Tom" in
 * `who`; the end of the sentence closes "the beach", which goes to `place`.
 */
export function hearEnglish(text: string): NamedWords {
  // Loaded on the first use: the dictionary is large, and would delay the server's start.
  const tag = load('compromise/two') as typeof Tagger
  const named: NamedWords = { who: [], place: [], time: [], thing: [] }
  // These repairs come before the tagging, as they change how the text is cut. The comma behind
  // "sad" closes the phrase there; without it the adjective could join the next word and give the
  // time "sad today".
  const told = text
    .replaceAll(/\bthe name (?=\p{Lu})/gu, '') // "put the name Otto in it"
    .replaceAll(/\b(Mr|Mrs|Ms|Dr|St|Prof)\.(?= \p{Lu})/gu, '$1') // the tagger ends a sentence there
    .replaceAll(/\b(sad|happy|tired|lonely|angry) (?=to(day|night)\b|this\b)/gi, '$1, ') // "I am sad today"
  for (const sentence of tag(told).json({ terms: { tags: true } }) as { terms: Term[] }[]) {
    let chunk: Term[] = []
    let before = ''
    const close = () => {
      if (chunk.length > 0) name(named, chunk, before)
      chunk = []
    }
    if (beginsWithName(sentence.terms)) sentence.terms[0]!.tags.push('ProperNoun', 'Person')
    for (const term of sentence.terms) {
      // Here a new phrase starts without a gap, so the words in front of the old one are
      // forgotten: in "from Leeds my brother" the "from" says nothing about the brother.
      if (beginsAnother(term, chunk)) {
        close()
        before = ''
      }
      if (isPartOfName(term, chunk)) {
        chunk.push(term)
        // The chunk ends but `before` stays, so in "from Ayr, Wick" both names still stand behind
        // "from".
        if (/[,;:.!?–—]/.test(term.post)) close()
        continue
      }
      close()
      // close() has to come first, as it still needs the words in front of the chunk. Two words
      // are kept for the pairs that `placed` looks for: "i moved" becomes "moved to".
      before = `${before.split(' ').at(-1)} ${term.text.toLowerCase()}`
    }
    close()
  }
  return named
}

const doing =
  /^(taught|told|said|says|sings|sang|asked|married|wants|bought|wrote|called|left|gave|made|cooked|drives|drove|laughed|sold|plays|played|moves|moved|kissed|danced|waited|promised|loves|loved|lives|works|is|was|has|had|got|gets|turns|turned|teaches|shows|tells|sells|finds|fixes|cooks|bakes|paints|reads|walks|runs|waits|dances|learns|looks)$/i

/** Rare names at the start of a sentence look like any noun: "Priya and I", "Jarek taught me". */
function beginsWithName([first, second, third]: Term[]): boolean {
  if (!first || !second || !/^\p{Lu}/u.test(first.text) || !has(first, 'Noun')) return false
  // A word from the lists keeps its own meaning: "Summer is over" stays a time, and "Mum and I" a
  // relative.
  if (has(first, 'Pronoun', 'Possessive', 'Date') || isKnown(first.text)) return false
  if (/^and$/i.test(second.text)) return /^(i|me|my|we)$/i.test(third?.text ?? '')
  return doing.test(second.text) && !/^(the|this|that|what|there|here)$/i.test(first.text)
}

const isKnown = (word: string) =>
  [people, places, times, weather, empty].some((list) => list.test(word))

function has(term: Term, ...tags: string[]): boolean {
  return tags.some((tag) => term.tags.includes(tag))
}

/** Tells whether a new phrase begins with this word, as after the bar in "her tooth | this morning". */
function beginsAnother(term: Term, chunk: Term[]): boolean {
  const last = chunk.at(-1)
  if (!last) return false
  // In "the song Otto" the first two words are closed here and later dropped as empty, so that
  // "Otto" stands alone.
  if (has(term, 'ProperNoun') && empty.test(last.text)) return true
  // "my brother Tom | fishing"
  if (has(last, 'ProperNoun', 'Person') && /^\p{Ll}+ing$/u.test(term.text)) return true
  if (/^(next|last)$/i.test(term.text)) return !isOpener(last)
  const isTime = times.test(term.text)
  // An opener breaks off what came before it, so within a chunk it can only stand first; the
  // checks on `chunk[0]` depend on that. A time starts anew behind another noun, as in "my
  // birthday | yesterday", but "Friday night" holds together because both words are times.
  return (
    isOpener(term) || (isTime && has(last, 'Noun') && !times.test(last.text) && !isOpener(last))
  )
}

/**
 * The first test that applies decides, so the order counts: pronouns and verbs behind a person are
 * refused before the lists are asked, and the lists come before most tags. A "no" makes
 * hearEnglish() close the chunk.
 */
function isPartOfName(term: Term, chunk: Term[]): boolean {
  const last = chunk.at(-1)
  const word = term.text
  if (/^(i|me|we|us|you|he|him|she|it|they|them|mine|yours|who|which)$/i.test(word)) return false
  if (isOpener(term) || /^(next|last)$/i.test(word)) return true
  // "my sister moves": a verb that looks like a noun follows the person
  if (
    last &&
    people.test(last.text) &&
    !has(last, 'Possessive') &&
    !has(term, 'ProperNoun') &&
    !places.test(word)
  ) {
    return false
  }
  if ([people, places, times, weather].some((list) => list.test(word))) return true
  if (has(term, 'Demonym')) return false
  // "Mr Alvarez shovels": so does a plural noun behind a name
  if (
    last &&
    has(last, 'ProperNoun', 'Person') &&
    !has(last, 'Possessive') &&
    /^\p{Ll}+s$/u.test(word)
  )
    return false
  // "platform 9", "her daughter's 6th birthday"
  if (last && !isOpener(last) && /^\d{1,4}$/.test(word))
    return has(last, 'Noun') && !times.test(last.text)
  if (last && has(last, 'Possessive') && has(term, 'Value', 'Adjective')) return true
  if (has(term, 'Date', 'Time')) return !has(term, 'Preposition')
  if (has(term, 'Noun') && !has(term, 'Pronoun')) return true
  // An adjective or number may lead a phrase or follow its opener, as in "my old dog", but behind
  // a noun it ends the phrase.
  if (has(term, 'Adjective', 'Value', 'Cardinal', 'Ordinal'))
    return !last || !has(last, 'Noun') || isOpener(last)
  // "his fishing boat": a noun that looks like a verb
  if (last && isOpener(chunk[0]!) && has(last, 'Singular') && has(term, 'Infinitive')) {
    // name() accepts a head only with a noun or time tag or from a list, so without this tag the
    // whole phrase could be thrown away.
    term.tags.push('Noun')
    return true
  }
  // "the driving test", "a cancelled flight"
  return has(term, 'Gerund', 'PastTense') && !!last && isOpener(last)
}

const isOpener = (term: Term) =>
  /^(my|our|his|her|their|your|the|a|an|some|this|that|these|those)$/i.test(term.text)

const clean = (text: string) => text.replace(/[^\p{L}\p{N}’' &-]/gu, '').trim()

function name(named: NamedWords, chunk: Term[], before: string): void {
  // Parts an owner from what is owned. In "my sister's wedding" `owner` is 1, and the chunk
  // becomes "my sister" and "the wedding", each filed by its own call. "My sister's husband" stays
  // whole, as it names a person again. The owner is passed no words in front, so the "in" of "in
  // Otto's garden" can't make Otto a place. In the first inner call the possessive is the last
  // word, which stops the recursion.
  const owner = chunk.findIndex((term) => has(term, 'Possessive') && !isOpener(term))
  const ownsPerson = chunk.slice(owner + 1).some((term) => people.test(clean(term.text)))
  if (owner >= 0 && owner < chunk.length - 1 && !ownsPerson) {
    const whose = chunk.slice(0, owner + 1)
    const last = whose.at(-1)!
    name(named, [...whose.slice(0, -1), { ...last, text: last.text.replace(/['’]s?$/, '') }], '')
    const the = { text: 'the', pre: '', post: '', tags: ['Determiner'] }
    name(named, [the, ...chunk.slice(owner + 1)], before)
    return
  }
  // A bare number isn't the head, so "platform 9" is judged by "platform". If there are only
  // numbers, as in "1998", the last one serves. kindOf() picks the head by the same rule, and the
  // two must agree.
  const head = chunk.findLast((term) => !/^\d+$/.test(term.text)) ?? chunk.at(-1)!
  const word = clean(head.text).replace(/['’]s?$/, '')
  const isNoun =
    has(head, 'Noun', 'Date', 'Time') ||
    [people, places, times, weather].some((list) => list.test(word))
  if (!word || isOpener(head) || !isNoun) return
  const kind = kindOf(chunk, word, before)
  const opener = isOpener(chunk[0]!) ? chunk[0]!.text.toLowerCase() : ''
  // A time with one more word besides its opener is kept: "the last days" has 3 words, more than
  // 2, and passes; "the days" has 2 and is dropped.
  if (empty.test(word) && !(kind === 'time' && chunk.length > (opener ? 2 : 1))) return
  if (soundWords.test(word) && !/^(my|the|his|her|our|that)$/.test(opener)) return
  const rest = clean((opener ? chunk.slice(1) : chunk).map((term) => clean(term.text)).join(' '))
    .replace(/['’]s?$/, '')
    .replace(/^happy /i, '')
    .replaceAll("'", '’')
  const isBare = !opener && /^(who|thing)$/.test(kind) && isOneOfMany(chunk)
  const phrase = `${isBare ? 'the ' : openerOf(opener, kind)}${lowered(rest, chunk)}`
  if (!named[kind].some((known) => known.toLowerCase() === phrase.toLowerCase()))
    named[kind].push(phrase)
}

const kinNames = /^(m[aou]m|mama|dad|papa|gran(ny|dma|dpa|dad|dmother|dfather)?|nan|nana)$/i

/** Tells whether a phrase needs an article: "retired firefighter" does, but not "Mum", "Joe" or "two kids". */
function isOneOfMany(chunk: Term[]): boolean {
  const head = chunk.at(-1)!
  const isName = chunk.some((term) => has(term, 'ProperNoun', 'Person', 'Cardinal'))
  return has(head, 'Singular', 'Uncountable') && !isName && !kinNames.test(head.text)
}

function openerOf(opener: string, kind: keyof NamedWords): string {
  // A time keeps "this" but loses "my" and "a": "a summer" becomes "summer". Its other openers go
  // on to the last line, which turns "that summer" into "the summer".
  if (!opener || (kind === 'time' && /^(this|my|a|an)$/.test(opener)))
    return opener === 'this' ? 'this ' : ''
  // People keep their owner, as in "her brother", while "her tooth" becomes "the tooth".
  if (kind === 'who')
    return /^(my|our|his|her|their|the|a|an)$/.test(opener) ? `${opener} ` : 'the '
  return /^(my|our)$/.test(opener) ? `${opener} ` : 'the '
}

/** Removes a capital letter that only marks the start of a sentence. "Mum" always gets one, but "my mum" doesn't. */
function lowered(phrase: string, chunk: Term[]): string {
  const first = chunk.find((term) => !isOpener(term))
  if (kinNames.test(phrase) && !isOpener(chunk[0]!)) {
    return capital(phrase)
  }
  return first && has(first, 'ProperNoun', 'Person', 'Place', 'WeekDay', 'Month', 'Holiday')
    ? phrase
    : phrase.replace(/^\p{Lu}(?=\p{Ll})/u, (letter) => letter.toLowerCase())
}

/** "To" leads to a place behind a journey, and else to a person: "married to Priya". */
const placed =
  /\b(?:in|from|at|of|near|through|across|around|into|via|towards?|outside|(?:mov|go|driv|fly|sail|emigrat|relocat|travel|walk|cycl)\w* to|(?:went|flew|drove|off|back|trip|way|over|down|up|home|bus|train|flight|ferry|road|miles) to)$/

/**
 * The order settles words that fit several kinds. A time wins over a name, so "April" is a month.
 * A place word comes next, unless a person's name begins the phrase. After that, one person
 * anywhere in the chunk makes it `who`. An opener then makes a `thing`, even of a word with a
 * capital letter.
 */
function kindOf(chunk: Term[], word: string, before: string): keyof NamedWords {
  const head = chunk.findLast((term) => !/^\d+$/.test(term.text)) ?? chunk.at(-1)!
  if (times.test(word) || has(head, 'Date', 'Time', 'Holiday')) return 'time'
  if (places.test(word) && !has(chunk[0]!, 'Person')) return 'place'
  if (chunk.some((term) => people.test(clean(term.text)) || has(term, 'Person'))) return 'who'
  if (weather.test(word)) return 'thing'
  if (has(head, 'Place')) return 'place'
  if (isOpener(chunk[0]!)) return 'thing'
  if (has(head, 'ProperNoun') || /^\p{Lu}/u.test(word)) {
    return placed.test(before) ? 'place' : 'who'
  }
  return 'thing'
}
