/** Finds wishes for a line, a part or quoted words. */
import { capital } from '../capital'
import type { Change, Place } from '../changes'
import { isWholeLine, people, sungWordIn } from '../corrections'
import { wordsOf } from '../hearing/clauses'
import { moodOf, wantedQualities } from '../hearing/moods'
import { isSung, Said } from '../hearing/said'
import type { Found, Sign } from '../hearing/signs'
import { partsOfSheet } from '../sheet'
import type { Rule } from './rule'

/** Signs that may stand in a line that the user dictates. */
const told: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['person', 'whose', 'kin', 'friend', 'day', 'it', 'who'] as const),
])

/** New words for a line or a part, in quotes, behind a colon or behind "to". */
function newWords(said: Said): string | undefined {
  // A fresh quote is settled first, before any lead word and before the complaint check, so quoted
  // words count as new even in a clause that also has a "bad" sign.
  const quote = said.fresh.at(-1)
  if (quote) return quote
  const target = said.all('line', 'verse', 'chorus', 'bridge', 'ending', 'word').at(-1)
  const leads = said.has('word') ? said.all('to', 'call', 'want') : said.all('to', 'call')
  // The lead word must start at or behind this position: the end of the quote, or else the end of
  // the last named target. A "to" in front of the target is ignored, and with neither quote nor
  // target no lead is found.
  const end = said.quoteEnd ?? target?.end
  const lead = leads.find(({ at }) => end !== undefined && at >= end)
  const isLine = said.has('line', 'word') || said.quoteEnd !== undefined
  // "that line makes no sense to me"
  if (said.has('bad') && !said.has('change', 'swap')) return undefined
  // Empty words become undefined here, because the place rule tests the result against undefined
  // and would take an empty string for real new words.
  if (lead && isLine && !said.has('rhyme')) return said.wordsBehind(lead) || undefined
  // "add the line …"
  const line = said.all('line').at(-1)
  // A dictated line is accepted only when each sign behind the last "line" is one of those in
  // told. A pronoun or a day may belong to the dictated words, but another order behind it means
  // that the clause asks for something else.
  const isOpen =
    line &&
    said.has('add') &&
    said.signs.every(({ at, sign }) => at <= line.at || told.has(sign)) &&
    !said.has('about')
  return isOpen ? said.between(line.end) || undefined : undefined
}

/** "We say “bairn” here", after a word that is wrong. */
function rightWord(said: Said, focus?: Place): string | undefined {
  const [lead, ...others] = said.all('to')
  // The wrong word has to come from the thread, as a quoted focus. A clause that names a place of
  // its own, or has more than one "to", is left to the general checks.
  if (!focus?.quote || !lead || others.length > 0 || said.places.length > 0) return undefined
  const words = said.fresh[0] ?? said.wordsBehind(lead)
  // Up to three words pass as a replacement for a word; four or more read as a sentence and are
  // refused.
  return words.split(' ').length < 4 ? words : undefined
}

/** "The geese" in "put the geese into the chorus", without the words that lead to the part. */
function intoPart(said: Said, part: Found): string {
  // The assertion leans on the caller: mentioned comes here only with an "add" in the clause and
  // none behind the part, so one stands in front of it.
  const add = said.all('add').findLast(({ at }) => at < part.at)!
  const to = said.all('to').find(({ at }) => at > add.end && at < part.at)
  const behind = said.between(add.end, to?.at ?? part.at)
  // 把酸奶写进副歌
  if (wordsOf[said.scene.language].genitive) return behind || said.content
  // Without a "to" sign the words run up to the part, so one or two trailing words of at most
  // three letters are cut: "the geese in the" becomes "the geese".
  const words = behind.replace(/(?:(?:^|\s)\p{L}{1,3}){1,2}$/u, '').trim()
  // Six words or more give an empty string, which the place rule reads as no mention at all.
  return words.split(' ').length < 6 ? words : ''
}

/** Something that a part shall name: "the first verse should mention the lighthouse". */
function mentioned(said: Said): string {
  if (said.subject || said.has('line', 'drop', 'bad', 'after', 'before', 'change')) return ''
  const part = said.find('verse', 'chorus', 'bridge')
  const isNamed = said.has('name', 'whose') && said.has('add')
  // When a name is being added, the first "add" counts wherever it stands. Otherwise the verb must
  // come behind the part, as in "the first verse should mention the lighthouse"; an "add" in front
  // of the part is left to intoPart.
  const verb = isNamed ? said.find('add') : said.all('add').find(({ at }) => part && at > part.at)
  const degree = said.all('more').find(({ at }) => part && at > part.at)
  if (degree) return said.thingBehind(degree)
  const words = said.has('belongs', 'forgot')
    ? said.content
    : verb
      ? said.between(verb.end) || said.content
      : ''
  const isInto = !verb && part && said.has('add') && !said.has('title', 'word', 'whole', 'other')
  if (isInto) {
    const words = intoPart(said, part)
    // If the words contain a sign for a name, the first name of the scene replaces them, so that
    // the name itself gets into the part and not a phrase such as "his name".
    const isName = said.all('name', 'named').some(({ text }) => words.includes(text))
    return (isName && said.scene.names[0]) || words
  }
  // "the word “launderette” should be in the chorus"
  const { quote } = said.places.find((one) => one.quote) ?? {}
  if (words && quote) return quote
  // "put his name in the chorus"
  if (words && said.has('name')) return said.scene.names[0] ?? words
  // "add a chorus"
  return part && said.text.includes(`${words} ${part.text}`) ? '' : words
}
/** Signs beside "only" that leave no wish but to drop everything else. */
const alone: ReadonlySet<Found['sign']> = new Set<Sign | 'number'>([
  ...(['only', 'keep', 'verse', 'chorus', 'bridge', 'ending', 'number', 'want', 'it'] as const),
])

/** "The very last word should be goodnight": a line of its own. */
function edgeWord(said: Said): Change | undefined {
  const word = said.find('word')
  // This takes the sign directly before "word". If there is no such sign, or no "word" at all,
  // number stays undefined and the check below returns, which is what makes the later assertions
  // hold.
  const number = word && said.signs[said.signs.indexOf(word) - 1]
  const lead = word && said.all('to', 'call').find(({ at }) => at >= word.end)
  const words = said.fresh[0] ?? (lead ? said.wordsBehind(lead) : '')
  if (number?.sign !== 'number' || Math.abs(number.value!) !== 1 || !words) return undefined
  const isBefore = number.value === 1
  const place = { line: number.value!, said: word!.text }
  return { kind: 'newLine', words: capital(words), place, isBefore }
}

/** "Only two verses", "three verses would be nice". */
function verseCount(said: Said): 'longer' | 'shorter' | undefined {
  // Without a verse sign the index is -1, so all three lookups below read negative positions and
  // give undefined, and no count is found.
  const at = said.signs.findIndex(({ sign }) => sign === 'verse')
  const [before, number, verse] = [said.signs[at - 2], said.signs[at - 1], said.signs[at]]
  // The number must end exactly one character before the verse word, and no second number may
  // stand in front of it.
  const isCount = number?.isCount && verse!.at - number.end === 1 && before?.sign !== 'number'
  if (!isCount || number.value! < 2 || said.has('drop', 'add', 'swap', 'bad', 'too', 'more'))
    return undefined
  const verses = partsOfSheet(said.scene.lyrics).filter(({ kind }) => kind === 'verse').length
  // With two verses on the sheet, "three verses" gives longer; with four it gives shorter. An
  // equal count gives undefined, so the place rule goes on to its other readings.
  return verses < number.value! ? 'longer' : verses > number.value! ? 'shorter' : undefined
}

const linesOf = (words: string) => words.split(/\s*(?:\/|\n)\s*/).filter(Boolean)

/** Everything about a line, a part or quoted words. */
export const place: Rule = (said, thread) => {
  // The checks below run from special to general and the first match answers, so their order
  // matters. Undefined means that this rule found no wish, while an empty list follows a place
  // that was noted in thread.kept and needs no change.
  const { places } = said
  if (said.has('bare')) return undefined
  const [edge] = said.all('opening', 'ending', 'move', 'front', 'end')
  const isEdge = ({ part, line, quote }: Place) =>
    part === 'ending' || (!part && line === undefined && !quote)
  // Places may be present only if they are an ending or hold no part, line or quote; a clause
  // without places passes too. Any other place means that the fresh words belong there and not at
  // the edge of the song.
  if (edge && places.every(isEdge) && said.fresh.length > 0) {
    const isFirst =
      edge.sign === 'opening' ||
      edge.sign === 'front' ||
      /start|begin|open|kick|بد[أاء]/.test(edge.text)
    return said.fresh.map((words) => ({
      ...{ kind: 'newLine', words, place: { line: isFirst ? 1 : -1, said: edge.text } },
      ...(isFirst ? { isBefore: true } : {}),
    }))
  }
  // "another opening"
  if (edge?.sign === 'opening' && places.length === 0 && said.has('change', 'other', 'bad')) {
    if (!newWords(said) && wantedQualities(said).length === 0)
      return [{ kind: 'another', place: { part: 'verse', which: 1, said: edge.text } }]
  }
  const word = edgeWord(said)
  if (word) return [word]
  // "start with the old sewing machine"
  if (edge?.sign === 'opening' && places.length === 0 && said.subject)
    return [
      { kind: 'another', place: { part: 'verse', which: 1, said: edge.text }, about: said.subject },
    ]
  // A swap that names nothing falls back on the places of the clause before; if there are none,
  // both stay undefined.
  const [named, second] = said.has('swap') && places.length === 0 ? (thread.both ?? []) : places
  const sungWord =
    named && !named.quote && !named.part && named.line === undefined && sungWordIn(said)
  const isByTopic =
    said.has('line') || (said.has('drop') && named?.part === 'verse' && named.which === undefined)
  const part = said.find('verse')
  // "the part with the bread"
  const withIt = part && said.all('to').find(({ at }) => at > part.end && at - part.end < 3)
  const topic = named?.line === undefined && isByTopic ? (said.find('about') ?? withIt) : undefined
  const unsung = topic && !sungWord ? said.thingBehind(topic) : ''
  // The topic goes into a copy, so the place in said.places keeps its own fields.
  const first = sungWord
    ? { ...named, about: sungWord }
    : named && unsung
      ? { ...named, about: unsung, said: unsung }
      : named
  const number = said.all('number').at(-1)?.value
  // "the first verse is perfect, the second not so much"
  const isSame = !named && thread.focus?.part && number !== undefined && said.has('bad', 'good')
  // "the first lines are great, then it gets odd" means other lines
  const focus = thread.focus && thread.kept.includes(thread.focus) ? undefined : thread.focus
  // The place comes from the clause itself if possible, then from the earlier part with a new
  // number, then from the focus. The focus needs a sign that refers back or new words, and one
  // that is already in thread.kept is not used, except for "startOver".
  const here =
    first ??
    (isSame ? { ...thread.focus!, which: number } : undefined) ??
    (said.has('it', 'other', 'change', 'drop', 'bad', 'repeat') || newWords(said)
      ? focus
      : // "the last verse is weak, rewrite it"
        said.has('startOver') && thread.focus !== said.scene.asked
        ? thread.focus
        : undefined)
  const count = verseCount(said)
  if (count) return [{ kind: count }]
  const right = rightWord(said, thread.focus)
  // rightWord returns words only when the focus has a quote, so both assertions hold.
  if (right) return [{ kind: 'exchange', from: thread.focus!.quote!, to: right }]
  // "he always says “hop, hop”. That’s one for the chorus!"
  const [quote] = thread.last?.fresh ?? []
  if (
    quote &&
    first?.part &&
    said.has('it', 'belongs') &&
    !newWords(said) &&
    !said.has('bad', 'drop')
  )
    return [{ kind: 'newLine', place: first, words: quote }]
  const mention = mentioned(said)
  if (
    here?.part &&
    mention &&
    said.fresh.length === 0 &&
    (here.which !== undefined || first?.part === 'chorus')
  )
    return [{ kind: 'mention', place: here, about: mention }]
  const isNoun =
    said.has('belongs', 'forgot') && here?.which === undefined && said.fresh.length === 0
  // From here on a place is certain. A part without a number beside "belongs" or "forgot", with
  // nothing in quotes, is given up first.
  if (!here || isNoun) return undefined
  // "change verse one with verse two"
  const isSwap = said.has('swap') || (said.has('change') && said.has('to') && !newWords(said))
  if (isSwap && first && second) return [{ kind: 'swap', places: [first, second] }]
  const isPart = (one?: Place) => !!one?.part && one.line === undefined
  if (isPart(first) && isPart(second) && said.has('after', 'before') && !newWords(said)) {
    const isBefore = said.has('before')
    return [{ kind: 'moveBeside', place: first!, beside: second!, isBefore }]
  }
  // "swap the verses"
  if (said.has('swap') && first && !first.quote && first.which === undefined && !first.line) {
    const [one, two] = first.part ? [{ which: 1 }, { which: 2 }] : [{ line: 1 }, { line: 2 }]
    return [
      {
        kind: 'swap',
        places: [
          { ...first, ...one },
          { ...first, ...two },
        ],
      },
    ]
  }
  const words = newWords(said)
  const isExchange = first?.quote !== undefined && second?.quote !== undefined && said.has('to')
  if (isExchange) return [{ kind: 'exchange', from: first.quote!, to: second.quote! }]
  const isWord = here.quote !== undefined && !isWholeLine(here.quote, said.scene)
  if (isWord) {
    if (words) return [{ kind: 'exchange', from: here.quote!, to: words }]
    // A quoted word without a replacement is removed by default. It stays only with a sign of
    // approval and no sign against it, so "good" together with "not" still removes it.
    if (!said.has('good', 'keep', 'want') || said.has('bad', 'drop', 'change', 'not', 'less'))
      return [{ kind: 'without', words: [here.quote!] }]
    thread.kept.push(here)
    return []
  }
  // A quote that gets this far is a whole line, since single words have returned above. A place
  // found by its topic is treated as a line as well.
  const isLine = here.line !== undefined || !!(here.quote ?? here.about) || said.has('line')
  if (words !== undefined) {
    const isNew = said.has('add', 'after', 'before', 'belongs', 'end') && !said.has('change')
    if (isLine && !isNew) return [{ kind: 'line', place: here, words }]
    const isBefore = said.has('before')
    const lines = linesOf(words)
    // For a part, two or more lines such as "one / two" replace its text, and so does a single
    // line beside "change". A single line without "change" is added to the part instead.
    if (!isLine && !isNew && (lines.length > 1 || said.has('change')))
      return [{ kind: 'another', place: here, lines }]
    return lines.map((line) => ({ kind: 'newLine', place: here, words: line, isBefore }))
  }
  // One sign outside the alone set, such as "bad", is enough to stop this, because dropping
  // everything else is too much for a clause that also wants something different.
  const isAlone = said.has('only') && said.signs.every(({ sign }) => alone.has(sign))
  if (isAlone && places.length > 0 && places.every(({ part }) => part)) {
    thread.isAlone = true
    return [{ kind: 'dropOthers', places }]
  }
  if (said.has('repeat') && !said.has('change')) return [{ kind: 'repeat', place: here }]
  if (
    said.has('move') ||
    (said.edge && here.part) ||
    (said.has('front', 'end') && here.part && !said.has('bad', 'add', 'drop'))
  ) {
    return [{ kind: 'move', place: here, to: said.edge ?? (said.has('end') ? 'end' : 'front') }]
  }
  const about = said.subject
  // 加一段她走之前还叮嘱我多穿衣服
  const verse = said.has('add') ? said.find('verse') : undefined
  const teller = said.signs.find(({ at }) => verse && at >= verse.end)
  // The person sign must start exactly where the verse word ends, with no space between, as in the
  // Chinese example. Everything behind the verse word then becomes the fact to tell.
  if (!about && verse && teller?.at === verse.end && teller.sign === 'person')
    return [{ kind: 'tell', facts: [said.between(verse.end)] }]
  if (about && said.has('add') && said.has('line') && here.line === undefined)
    return [{ kind: 'add', part: 'verse', about }]
  if (about && here.part) {
    // An unnumbered part with "add", "other" or "more" asks for a further part; a numbered one is
    // rewritten about the subject.
    const isNew = said.has('add', 'other', 'more') && here.which === undefined
    return isNew
      ? [{ kind: 'add', part: here.part, about }]
      : [{ kind: 'another', place: here, about }]
  }
  if (said.has('drop')) {
    // from the end, so that the numbers of the others still hold
    const gone = places.length > 1 ? places.toReversed() : [here]
    // A line is dropped by giving it empty words, a part by its own kind of change. The choice is
    // made once, from the place in here, and holds for all the places.
    return gone.map((one) =>
      isLine ? { kind: 'line', place: one, words: '' } : { kind: 'drop', place: one },
    )
  }
  const [quality] = wantedQualities(said)
  // "the chorus is too slow"
  if (quality === 'fast' || quality === 'slow')
    return [{ kind: quality === 'fast' ? 'faster' : 'slower' }]
  const isLength = quality === 'long' || quality === 'short'
  // An ending is not made longer or shorter by this check, and neither is a line; both go on to
  // the checks below.
  if (isLength && here.part && here.part !== 'ending' && !isLine)
    return [{ kind: quality === 'long' ? 'longer' : 'shorter', place: here }]
  const mood = quality && moodOf(quality)
  if (mood && !isLine) return [{ kind: 'another', place: here, mood }]
  if (said.has('add', 'more') && here.part && here.which === undefined) {
    const { content } = said
    if (said.has('belongs') && content) return [{ kind: 'add', part: 'verse', about: content }]
    // Names that are sung already are filtered out; if none remain, the wish is simply for one
    // more part.
    const names = people(said).filter((one) => !isSung(one, said.scene))
    return names.length > 0 ? [{ kind: 'with', names }] : [{ kind: 'add', part: here.part }]
  }
  const isOnlyRefused =
    said.signs[0]?.sign === 'not' && said.signs[0].at === 0 && !said.has('bad', 'to')
  if (said.has('keep') || isOnlyRefused || (said.has('good') && !said.has('bad', 'change'))) {
    thread.kept.push(...(places.length > 1 ? places : [here]))
    return []
  }
  // When the place comes only from the thread, a mere "it" is not enough for a rewrite; the clause
  // must also carry one of these signs.
  if (!first && !said.has('other', 'change', 'bad', 'startOver')) return undefined
  // "add a line"
  if (isLine && said.has('add') && !said.has('change', 'other', 'bad')) {
    const { part, which } = here
    return [{ kind: 'newLine', place: { part: part ?? 'verse', which, said: here.said } }]
  }
  const all = places.length > 1 ? places : [here]
  // Nothing more exact was found, so each place is redone without further instructions.
  return all.map((one) => ({ kind: isLine ? 'line' : 'another', place: one }))
}
