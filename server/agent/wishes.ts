/** Reads what a message asks to change in a song. `hearing/` explains its words, in any language. */
import { type Change, isSound, type Place } from './changes'
import {
  correctionIn,
  isWholeLine,
  nameIn,
  newDayIn,
  newNumberIn,
  newPeople,
  people,
  replacementIn,
  sungBefore,
  sungWordIn,
  wordNamedIn,
} from './corrections'
import { type Genre, genresIn } from './genres'
import { hear, type Heard, wordsOf } from './hearing/clauses'
import { moodOf, wantedQualities } from './hearing/moods'
import { isSung, Said, type Scene } from './hearing/said'
import { bareSign, folded, type Found, type Sign, signsIn } from './hearing/signs'
import { languageNamed } from './language'
import type { VersionWish } from './versions'

export interface Wishes {
  changes: Change[]
  version?: VersionWish
  /** Orders that the agent didn't understand. */
  unclear: string[]
  /** Thanks or praise. */
  isGlad: boolean
  /** Statements about people beside the wishes. */
  told: string[]
}

export const hasWishes = ({ changes, version }: Wishes): boolean =>
  changes.length > 0 || version !== undefined

/** What earlier clauses were about, for "change it" and "the rest". */
interface Thread {
  focus?: Place
  /** All places of the clause before. */
  both?: Place[]
  /** Places that stay as they are. */
  kept: Place[]
  /** The title was named, and its new words may follow: "… the title. Make it Hafen." */
  isOnTitle?: boolean
  /** A statement that "put that in" may refer to. */
  told?: string
}

type Rule = (said: Said, thread: Thread, next?: Said) => Change[] | undefined

const isSentence = (text: string) => text.split(' ').length > 2 || /\p{Script=Han}{4}/u.test(text)

const orders: readonly Sign[] = ['add', 'drop', 'change', 'swap', 'move', 'other', 'translate']

/** A new title: "call it Plughole", "another title". */
const title: Rule = (said, { isOnTitle }) => {
  const known = said.scene.titles.find(
    (one) => one !== said.scene.title && folded(said.full(said.text)).includes(folded(one)),
  )
  if (known && said.has('title', 'rather', 'undo', 'good')) return [{ kind: 'title', title: known }]
  // "the second title was better"
  const [number] = said.all('number')
  const offered = said.scene.titles.slice(-4)
  const nth = number && said.has('title') && said.has('undo', 'good') && !said.has('bad')
  const preferred = nth
    ? offered.at(number.value! > 0 ? number.value! - 1 : number.value!)
    : undefined
  if (preferred) return [{ kind: 'title', title: preferred }]
  const lone = said.signs.length === 0 ? said.fresh[0] : undefined
  const isOpen = lone !== undefined || said.has('want', 'only', 'to', 'it')
  if (isOnTitle && isOpen && !said.has('title', 'call', ...orders)) {
    const lead = said.all('want', 'only', 'to', 'it').at(-1)
    const words = said.fresh[0] ?? said.wordsBehind(lead!)
    if (words) return [{ kind: 'title', title: words }]
  }
  const isOfLine = !said.has('title') && said.places.some(({ quote }) => !quote)
  if (!said.has('title', 'call') || isOfLine) return undefined
  const sign = said.all('title', 'call').at(-1)!
  const isRefused = said.has('drop', 'less') && !said.has('to', 'call', 'change')
  const isLong = (said.has('not') && !said.has('to')) || isRefused
  const next = said.all('to', 'named').find(({ at }) => at >= sign.end)
  const isNext = next && (sign.sign === 'title' || said.between(sign.end, next.at) === '')
  const lead = isNext ? next : sign.sign === 'call' ? sign : undefined
  const words = said.fresh.at(-1) ?? (lead ? said.wordsBehind(lead) || said.givenTitle : '')
  if (words && !isLong && !said.has('any')) return [{ kind: 'title', title: words }]
  const behind = said.between(sign.end)
  const isAsked = said.has(
    'change',
    'any',
    'others',
    'other',
    'bad',
    'too',
    'less',
    'drop',
    'boring',
    'cheesy',
    'want',
    'long',
    'short',
    'more',
  )
  if (isAsked || (sign.sign === 'call' && !behind)) return [{ kind: 'title' }]
  return behind && !said.has('good', 'keep', 'seems')
    ? [{ kind: 'title', title: behind }]
    : undefined
}

/** Signs that may stand in a line that the user dictates. */
const told: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['person', 'whose', 'kin', 'friend', 'day', 'it', 'who'] as const),
])

/** New words for a line or a part, in quotes, behind a colon or behind "to". */
function newWords(said: Said): string | undefined {
  const quote = said.fresh.at(-1)
  if (quote) return quote
  const target = said.all('line', 'verse', 'chorus', 'bridge', 'ending', 'word').at(-1)
  const leads = said.has('word') ? said.all('to', 'call', 'want') : said.all('to', 'call')
  const end = said.quoteEnd ?? target?.end
  const lead = leads.find(({ at }) => end !== undefined && at >= end)
  const isLine = said.has('line', 'word') || said.quoteEnd !== undefined
  if (lead && isLine && !said.has('rhyme')) return said.wordsBehind(lead) || undefined
  // "add the line …"
  const line = said.all('line').at(-1)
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
  if (!focus?.quote || !lead || others.length > 0 || said.places.length > 0) return undefined
  const words = said.fresh[0] ?? said.wordsBehind(lead)
  return words.split(' ').length < 4 ? words : undefined
}

const linesOf = (words: string) => words.split(/\s*(?:\/|\n)\s*/).filter(Boolean)

/** Everything about a line, a part or quoted words. */
const place: Rule = (said, thread) => {
  const { places } = said
  const [edge] = said.all('opening', 'ending', 'move', 'front', 'end')
  const isEdge = ({ part, line, quote }: Place) =>
    part === 'ending' || (!part && line === undefined && !quote)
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
  const [named, second] = said.has('swap') && places.length === 0 ? (thread.both ?? []) : places
  const sungWord =
    named && !named.quote && !named.part && named.line === undefined && sungWordIn(said)
  const first = sungWord ? { ...named, about: sungWord } : named
  const number = said.all('number').at(-1)?.value
  // "the first verse is perfect, the second not so much"
  const isSame = !named && thread.focus?.part && number !== undefined && said.has('bad', 'good')
  const here =
    first ??
    (isSame ? { ...thread.focus!, which: number } : undefined) ??
    (said.has('it', 'other', 'change', 'drop', 'bad', 'repeat') || newWords(said)
      ? thread.focus
      : undefined)
  const right = rightWord(said, thread.focus)
  if (right) return [{ kind: 'exchange', from: thread.focus!.quote!, to: right }]
  const isNoun =
    said.has('belongs', 'forgot') && here?.which === undefined && said.fresh.length === 0
  if (!here || isNoun) return undefined
  // "change verse one with verse two"
  const isSwap = said.has('swap') || (said.has('change') && said.has('to') && !newWords(said))
  if (isSwap && first && second) return [{ kind: 'swap', places: [first, second] }]
  if (first?.part && second?.part && said.has('after', 'before') && !newWords(said)) {
    const isBefore = said.has('before')
    return [{ kind: 'moveBeside', place: first, beside: second, isBefore }]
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
    if (!said.has('good', 'keep') || said.has('bad', 'drop', 'change'))
      return [{ kind: 'without', words: [here.quote!] }]
    thread.kept.push(here)
    return []
  }
  const isLine = here.line !== undefined || !!(here.quote ?? here.about) || said.has('line')
  if (words !== undefined) {
    const isNew = said.has('add', 'after', 'before', 'belongs', 'end') && !said.has('change')
    if (isLine && !isNew) return [{ kind: 'line', place: here, words }]
    const isBefore = said.has('before')
    const lines = linesOf(words)
    if (!isLine && !isNew && (lines.length > 1 || said.has('change')))
      return [{ kind: 'another', place: here, lines }]
    return lines.map((line) => ({ kind: 'newLine', place: here, words: line, isBefore }))
  }
  if (said.has('repeat')) return [{ kind: 'repeat', place: here }]
  if (
    said.has('move') ||
    (said.edge && here.part) ||
    (said.has('front', 'end') && here.part && !said.has('bad', 'add', 'drop'))
  ) {
    return [{ kind: 'move', place: here, to: said.edge ?? (said.has('end') ? 'end' : 'front') }]
  }
  const isIn = said.has('belongs') && here.which !== undefined
  // "the first verse should mention the lighthouse"
  const mention = said
    .all('add')
    .find(({ at }) => at > (said.find('verse', 'chorus', 'bridge')?.at ?? Infinity))
  const mentioned = mention ? said.between(mention.end) : ''
  const about = said.subject || (isIn ? said.content : mentioned)
  // 加一段她走之前还叮嘱我多穿衣服
  const verse = said.has('add') ? said.find('verse') : undefined
  const teller = said.signs.find(({ at }) => verse && at >= verse.end)
  if (!about && verse && teller?.at === verse.end && teller.sign === 'person')
    return [{ kind: 'tell', facts: [said.between(verse.end)] }]
  if (about && said.has('add') && said.has('line') && here.line === undefined)
    return [{ kind: 'add', part: 'verse', about }]
  if (about && here.part) {
    const isNew = said.has('add', 'other', 'more') && here.which === undefined
    return isNew
      ? [{ kind: 'add', part: here.part, about }]
      : [{ kind: 'another', place: here, about }]
  }
  if (said.has('drop')) {
    // from the end, so that the numbers of the others still hold
    const gone = places.length > 1 ? places.toReversed() : [here]
    return gone.map((one) =>
      isLine ? { kind: 'line', place: one, words: '' } : { kind: 'drop', place: one },
    )
  }
  const [quality] = wantedQualities(said)
  const mood = quality && moodOf(quality)
  if (mood && !isLine) return [{ kind: 'another', place: here, mood }]
  if (said.has('add', 'more') && here.part && here.which === undefined) {
    const { content } = said
    if (said.has('belongs') && content) return [{ kind: 'add', part: 'verse', about: content }]
    const names = people(said).filter((one) => !isSung(one, said.scene))
    return names.length > 0 ? [{ kind: 'with', names }] : [{ kind: 'add', part: here.part }]
  }
  if (said.has('keep') || (said.has('good') && !said.has('bad', 'change'))) {
    thread.kept.push(here)
    return []
  }
  if (!first && !said.has('other', 'change', 'bad')) return undefined
  return isLine ? [{ kind: 'line', place: here }] : [{ kind: 'another', place: here }]
}

/** Instruments, styles, voices and tempo. */
const sound: Rule = (said) => {
  const changes: Change[] = []
  const nameOf = (one: Found) => bareSign(one, wordsOf[said.scene.language])
  if (said.isStatement) return undefined
  const bpm = /(\d{2,3})\s*bpm|bpm\D{0,8}(\d{2,3})/i.exec(folded(said.text))
  const isTempo = said.has('tempo', 'fast', 'slow')
  const beats = Number(bpm?.[1] ?? bpm?.[2] ?? (isTempo ? said.all('number').at(-1)?.value : 0))
  if (beats >= 40 && beats <= 220) changes.push({ kind: 'tempo', tempo: beats })
  const instruments = said.all('instrument')
  const lead = said.all('to').at(-1)
  const isReplaced =
    said.has('swap', 'change') && lead && instruments.some(({ at }) => at < lead.at)
  const gone = instruments.filter((one) => (isReplaced ? one.at < lead.at : isGone(one, said)))
  const played = instruments.filter((one) => !gone.includes(one))
  if (said.has('only') && played.length > 0)
    changes.push({ kind: 'only', names: played.map(nameOf) })
  else changes.push(...played.map((one): Change => ({ kind: 'instrument', name: nameOf(one) })))
  changes.push(...gone.map((one): Change => ({ kind: 'silent', name: nameOf(one) })))
  const others = instruments.reduce(
    (text, { at, end }) => text.slice(0, at) + ' '.repeat(end - at) + text.slice(end),
    said.text,
  )
  for (const { at, ...genre } of genresIn(said.full(others))) {
    if (isRefused({ at, ...genre }, said))
      changes.push({ kind: 'notStyle', style: genre.style, said: genre.said })
    else changes.push({ kind: 'style', ...genre })
  }
  const bare = said.find('bare')
  if (bare) changes.push({ kind: 'only', names: [bare.text] })
  const singers = said.all('man', 'woman', 'child', 'choir', 'duet', 'whisper')
  const singer = singers.findLast((one) => !isGone(one, said))
  if (singer) {
    const voice = {
      ...{
        man: 'man',
        woman: 'woman',
        child: 'children',
        choir: 'choir',
        duet: 'duet',
        whisper: 'hummed',
      },
    }[singer.sign as 'man'] as 'man'
    changes.push({ kind: 'voice', voice })
  } else if (singers.length > 0) {
    // "no female voice"
    const others = { woman: 'man', man: 'woman' } as const
    const { sign } = singers[0]!
    changes.push({ kind: 'voice', voice: sign in others ? others[sign as 'man'] : 'alone' })
  }
  return changes.length > 0 ? changes : undefined
}

/** Signs that take an instrument away, and signs that let it play. */
const takes: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['drop', 'not', 'less', 'instead', 'bad', 'except', 'too'] as const),
])
const gives: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['add', 'want', 'more', 'only', 'belongs', 'to', 'rather', 'other'] as const),
])

/** "No rap", "rap is awful", but not "rap, without swearing". */
const isRefused = (genre: Genre, said: Said): boolean =>
  said.all('not', 'less', 'drop', 'bad').some(({ at, end }) => {
    const behind = said.between(end)
    const isTakenBack = said.signs.some(
      (one) => gives.has(one.sign) && one.at > at && one.at < genre.at,
    )
    return (
      (at < genre.at && !isTakenBack) ||
      (at > genre.at && (!behind || said.find('it')?.text === behind))
    )
  })

/** Tells whether the nearest order in front of an instrument, or else behind it, takes it away. */
function isGone(instrument: Found, said: Said): boolean {
  const orders = said.signs.filter(({ sign }) => takes.has(sign) || gives.has(sign))
  const nearest = orders.findLast(({ at }) => at < instrument.at)
  const next = orders.find(({ at }) => at > instrument.at)
  if (nearest && takes.has(nearest.sign)) return true
  const isTaken =
    !!next && takes.has(next.sign) && next.sign !== 'instead' && next.sign !== 'except'
  return isTaken && (!nearest || nearest.sign === 'want')
}

/** "Shorter", "too sad", "a bit cold". */
const quality: Rule = (said, { focus }) => {
  const isTold = said.has('person') && said.text.split(' ').length > 6
  const isAboutSong = said.has('it', 'song', 'too', 'want', 'more', 'less')
  const isAboutPeople =
    (said.isStatement && !said.has('it', 'song', 'too')) || (isTold && !isAboutSong)
  const wanted = isAboutPeople ? [] : wantedQualities(said)
  const changes = wanted.flatMap((one): Change[] => {
    if (one === 'long') return [{ kind: 'longer' }]
    if (one === 'short') return [{ kind: 'shorter' }]
    if (one === 'fast') return [{ kind: 'faster' }]
    if (one === 'slow') return [{ kind: 'slower' }]
    const mood = moodOf(one)
    if (!mood) return []
    if (said.has('opening') && said.places.length === 0)
      return [{ kind: 'another', place: { part: 'verse', which: 1, said: '' }, mood }]
    const isPart = focus?.part && !said.has('it', 'song', 'whole')
    // "the second line is clumsy, simpler please"
    if (focus?.line !== undefined && !said.has('it', 'song', 'whole'))
      return [{ kind: 'line', place: focus }]
    return [isPart ? { kind: 'another', place: focus, mood } : { kind: 'mood', mood }]
  })
  return changes.length > 0 ? changes : undefined
}

/** "Keep the chorus, change everything else", "not her at all". */
const everything: Rule = (said, { kept }) => {
  const isAll =
    said.has('startOver', 'rest', 'whole') || (said.has('except') && said.places.length > 0)
  const isDeed = said.has('startOver', 'change', 'other', 'bad', 'drop', 'boring', 'cheesy', 'cold')
  const isBad =
    said.has('bad') &&
    said.places.length === 0 &&
    (!said.isStatement || said.has('it', 'song', 'whole', 'self'))
  const hasRhyme = said.has('rhyme')
  if (!(isAll && isDeed) && !isBad && !hasRhyme) return undefined
  return [{ kind: 'all', except: [...kept, ...said.places] }]
}

const view: Rule = (said) => {
  if (!said.has('view')) return undefined
  const [who = said.scene.names[0] ?? ''] = people(said)
  return [{ kind: 'view', who }]
}

const translation: Rule = (said) => {
  if (!said.has('translate') || said.has('word')) return undefined
  const language = languageNamed(said.text)
  if (said.has('drop')) return language === said.scene.language ? undefined : [] // 不要英文
  return language && language !== said.scene.language ? [{ kind: 'language', language }] : []
}

const exchange: Rule = (said) => {
  const found = replacementIn(said)
  return found && [{ kind: 'exchange', ...found }]
}

/** Words to leave out: "no rain", "stop saying “baby”". */
const removal: Rule = (said) => {
  const sign = said.all('drop', 'not').at(-1) ?? (said.has('word') ? said.find('bad') : undefined)
  if (!sign || said.has('good')) return undefined
  const named = wordNamedIn(said)
  if (named) return [{ kind: 'without', words: [named] }]
  const lead = said.find('word')
  const unknown = lead ? said.between(lead.end) : ''
  if (unknown && unknown.split(' ').length < 3) return [{ kind: 'without', words: [unknown] }]
  const behind = said.between(sign.end)
  // "Tom isn't my friend" doesn't take Tom out
  const before = sign.sign === 'not' && behind ? '' : said.between(0, sign.at)
  const words = [behind, before, sungBefore(said, sign) ?? ''].map(withoutArticle)
  const word = words.find(
    (one) =>
      one.length > 1 &&
      one.split(' ').length <= 4 &&
      isSung(one, said.scene) &&
      !said.all('whose', 'person').some(({ text }) => text === one),
  )
  const known = people(said, sign.sign === 'not' ? said.between(sign.end) : undefined)
  const names = word ? [word] : known.filter((one) => isSung(one, said.scene))
  // "I don't want his name in it"
  const somebody = said.scene.names.find((one) => isSung(one, said.scene))
  const isRelative = names.every((one) =>
    said.all('kin', 'friend').some(({ text }) => text === one),
  )
  if (isRelative && somebody && sign.sign === 'drop' && said.has('name', 'named'))
    names.splice(0, names.length, somebody)
  // "no beer", also if there is none yet
  const refusals = said.all('drop', 'not')
  const isPlain = refusals[0]?.at === 0 && wantedQualities(said).length === 0 && !said.isStatement
  const others = refusals.map((one) => said.wordsAfter(one)).filter((one) => one.length > 1)
  if (names.length === 0 && isPlain && others.every((one) => one.split(' ').length < 3))
    names.push(...others)
  return names.length > 0 ? [{ kind: 'without', words: names }] : undefined
}

const withoutArticle = (words: string) =>
  words.replace(
    /^(?:the|a|an|any|all|every|der|die|das|den|dem|ein|eine|einen|kein|keine|keinen) /i,
    '',
  )

/** Something that shall be in the song. */
const addition: Rule = (said, { told }) => {
  const that = said.find('that')
  const clause = that && !said.subject ? said.between(that.at) : ''
  const statement = wordsOf[said.scene.language].grammar?.statement?.(clause)
  if (statement && said.has('more', 'add', 'want', 'belongs'))
    return [{ kind: 'tell', facts: [statement] }]
  const about = said.subject || clause
  const isPlain = said.signs.find(({ sign }) => sign !== 'not')?.sign === 'about' // "no, about her house"
  if (about && (isPlain || said.has('more', 'add', 'want', 'belongs', 'less', 'ask', 'other'))) {
    return said.has('less') && !said.has('more') ? [] : [{ kind: 'add', part: 'verse', about }]
  }
  if (!said.has('add', 'belongs', 'forgot') || said.has('askOther')) return undefined
  const listed = said.fresh.flatMap((words) => people(said, words))
  const isList = listed.length > 1 && listed.length === said.fresh.join(' ').split(' ').length
  if (isList) return [{ kind: 'with', names: listed }]
  if (said.fresh.length > 0)
    return said.fresh.map((words) => ({
      ...{ kind: 'newLine', words, place: { part: 'verse', which: -1, said: words } },
    }))
  const content = said.content || told
  if (content === said.content && wantedQualities(said).length > 0 && !said.has('kin', 'friend'))
    return undefined
  const [lead, subject] = signsIn(content ?? '', wordsOf[said.scene.language])
  const isPart = ['opening', 'ending', 'title', 'rhyme', 'song'].includes(lead?.sign ?? '')
  if (isPart) return undefined
  const isFact = lead?.sign === 'it' && subject?.sign === 'person'
  if (isFact) return [{ kind: 'tell', facts: [content!.slice(lead.end).trim()] }]
  if (!content) return undefined
  const isIntroduced = signsIn(told ?? '', wordsOf[said.scene.language]).some(({ sign }) =>
    ['forgot', 'add', 'named', 'drop'].includes(sign),
  )
  if (content === told && !isIntroduced && isSentence(content))
    return [{ kind: 'tell', facts: [content] }]
  const names = newPeople(said, content)
  const fresh = names.filter((one) => !isSung(one, said.scene))
  if (fresh.length > 0 && content.includes(',')) return [{ kind: 'with', names: fresh }]
  // 她的蓝布围裙 is more than a name
  const isMore = /^\p{Script=Han}+$/u.test(content) && content.length > names.join('').length + 4
  if (isMore && content !== told) return [{ kind: 'add', part: 'verse', about: content }]
  if (names.length > 0 && content.split(' ').length <= (content === told ? 8 : 5))
    return [{ kind: 'with', names }]
  return said.has('person') && content === told
    ? [{ kind: 'tell', facts: [content] }]
    : [{ kind: 'add', part: 'verse', about: content }]
}

const name: Rule = (said, { told }, next) => nameIn(said, next, told)

const day: Rule = (said) => newDayIn(said) ?? newNumberIn(said)

/** The first rule that fits a clause reads it. The most precise ones come first. */
const rules: readonly Rule[] = [
  ...[translation, view, title, everythingButPlaces(), place, exchange, name, day, sound],
  ...[removal, addition, quality, everything],
]

/** "Everything except the chorus" names a place that isn't meant. */
function everythingButPlaces(): Rule {
  return (said, thread) => {
    // "everything is great except the bridge"
    const isOnly = said.has('except') && said.has('good') && !said.has('bad', 'change', 'drop')
    if (isOnly) return said.places.map((one) => ({ kind: 'another', place: one }))
    return said.has('except', 'rest') ? everything(said, thread) : undefined
  }
}

export function wishesIn(text: string, scene: Scene): Wishes {
  return wishesOf(hear(text, scene.language), scene)
}

/** Without wishes that were only said twice, or that a later one replaces. */
function distinct(changes: readonly Change[]): Change[] {
  const said = changes.map((one) => JSON.stringify(one))
  const isLast = (kind: Change['kind'], at: number) =>
    !changes.slice(at + 1).some((one) => one.kind === kind)
  return changes.filter((one, at) => {
    const { kind } = one
    const isBareVerse = one.kind === 'add' && !one.about
    if (isBareVerse && changes.some((other) => other.kind === 'add' && other.about)) return false
    if (kind === 'longer') return !changes.some((one) => one.kind === 'add')
    if (kind === 'mood' || kind === 'title' || kind === 'voice') return isLast(kind, at)
    return said.indexOf(said[at]!) === at
  })
}

/** Changes that a reason beside a wish may seem to ask for. */
const isVague = ({ kind }: Change) =>
  !['exchange', 'with', 'title', 'line', 'newLine', 'language'].includes(kind)

const lengths: readonly Change['kind'][] = ['longer', 'shorter']
const paces: readonly Change['kind'][] = ['faster', 'slower', 'tempo']

/** Changes that may come from a judgement alone: "too long". */
const isJudging = ({ kind }: Change) =>
  [...lengths, ...paces, 'mood', 'another', 'all', 'line', 'without'].includes(kind)

/** "Too short" and "make it longer" are about the same, "too sad" and "make it longer" aren't. */
const isAboutSame = (one: Change, other: Change) =>
  isSound(one) === isSound(other) &&
  [lengths, paces].every((matter) => matter.includes(one.kind) === matter.includes(other.kind))

export function wishesOf(heard: Heard, scene: Scene): Wishes {
  const wishes: Wishes = { changes: [], unclear: [], isGlad: false, told: [] }
  const thread: Thread = { kept: [], focus: scene.asked }
  const all = heard.clauses.map((clause) => new Said(clause, heard, scene))
  const hasOrder = all.some(
    (said) => !said.isStatement && said.signs.length > 0 && !said.has('good', 'thanks'),
  )
  /** Changes that only a judgement asks for. A wish about the same place replaces them. */
  let weak: Change[] = []
  for (const [at, said] of all.entries()) {
    const isBareNo =
      said.signs.length === 1 &&
      said.has('drop') &&
      said.signs[0]!.end === said.text.length &&
      said.text.length < 5
    if (isBareNo) continue
    if (said.has('original', 'undo') && !said.has('title')) {
      wishes.version = said.has('original') ? 'first' : (wishes.version ?? 'previous')
      continue
    }
    wishes.isGlad ||= said.has('good', 'thanks') && !said.has('bad') && !said.isTooMuch
    const changes =
      correctionIn(said, all[at - 1], all[at + 1]) ??
      rules.reduce<Change[] | undefined>(
        (found, rule) => found ?? rule(said, thread, all[at + 1]),
        undefined,
      )
    if (changes && !(said.isStatement && hasOrder && changes.every(isVague))) {
      const isOrder =
        said.has(...orders, 'want', 'startOver') || said.signs.some(({ isMore }) => isMore)
      if (said.places.length === 0 && changes.length > 0 && (isOrder || !said.has('seems'))) {
        wishes.changes = wishes.changes.filter(
          (one) => !weak.includes(one) || !changes.some((other) => isAboutSame(one, other)),
        )
      }
      weak = isOrder ? [] : changes.filter(isJudging)
      wishes.changes.push(...changes)
    } else if (wishes.changes.length > 0 && said.isEcho) {
      continue // "… can you fix that?"
    } else if (said.has(...orders) && !said.isStatement && !said.startsWithPeople) {
      wishes.unclear.push(said.full(said.text))
    } else if (said.isStatement && !said.has('good', 'thanks', 'yes', 'because')) {
      wishes.told.push(said.full(said.text))
    }
    thread.focus = said.places[0] ?? thread.focus
    thread.both = said.places
    thread.isOnTitle = said.has('title')
    thread.told = said.full(said.text)
  }
  const isAlone = all.some(
    (said) =>
      (said.has('keep', 'not') && said.has('rest', 'except', 'whole')) ||
      (said.has('only') && said.has('title')),
  )
  wishes.changes = distinct(wishes.changes)
  for (const one of wishes.changes) if (one.kind === 'title' && isAlone) one.isAlone = true
  const isStory =
    !hasWishes(wishes) &&
    !wishes.isGlad &&
    wishes.unclear.length === 0 &&
    !all.some(({ isQuestion }) => isQuestion)
  const facts = wishes.told.filter(isSentence)
  if (isStory && facts.length > 0) wishes.changes.push({ kind: 'tell', facts })
  return wishes
}
