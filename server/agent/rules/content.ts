/** Finds wishes for what the song tells, and how. */
import { capital } from '../capital'
import type { Change, Place, Speech } from '../changes'
import {
  articles,
  isWholeLine,
  newPeople,
  people,
  replacementIn,
  sungBefore,
  sungIn,
  unknownIn,
  wordNamedIn,
} from '../corrections'
import { jointsIn, wordsOf } from '../hearing/clauses'
import { moodOf, wantedQualities } from '../hearing/moods'
import { isSung, type Said } from '../hearing/said'
import { type Found, signsIn, type Words } from '../hearing/signs'
import { languageNamed } from '../language'
import { isSentence, type Rule } from './rule'

/** "Say his name more often": once more in each chorus. */
export const moreOfName: Rule = (said) => {
  const [name] = said.scene.names
  const isMore = said.has('name') && said.has('repeat', 'more') && !said.has('drop', 'not', 'less')
  return name && isMore && said.fresh.length === 0
    ? [{ kind: 'mention', place: { part: 'chorus', said: name }, about: name }]
    : undefined
}

/** "More of her garden", "less rain": something to sing more or less about. */
export const amount: Rule = (said) => {
  if (said.places.length > 0 || said.isStatement || said.has('title', 'add')) return undefined
  const [more = '', less = ''] = (['more', 'less'] as const).map((sign) => {
    const degree = said.find(sign)
    const words = degree ? said.thingBehind(degree) : ''
    const isPronoun = said.all('whose', 'person', 'it').some(({ text }) => text === words)
    return words.split(' ').length < 5 && !said.startsWithPeople && !isPronoun ? words : ''
  })
  const gone = less && isSung(less, said.scene) ? [less] : []
  const changes: Change[] = gone.length > 0 ? [{ kind: 'without', words: gone }] : []
  if (more.length > 2) changes.push({ kind: 'add', part: 'verse', about: more })
  return changes.length > 0 ? changes : undefined
}

/** "We're angry" behind "not so sad": the mood that is meant. */
export const isOther = (said: Said, last?: Said): boolean =>
  said.text.split(' ').length < 4 && !!last?.has('less', 'not', 'too', 'drop')

/** "Shorter", "too sad", "a bit cold". */
export const quality: Rule = (said, { focus, last }) => {
  const isTold =
    said.has('person') && said.text.split(' ').length > 6 && !said.signs.some((one) => one.isMore)
  const isAboutSong = said.has('it', 'song', 'too', 'want', 'more', 'less')
  const isAboutPeople =
    (said.isStatement && !said.has('it', 'song', 'too') && !isOther(said, last)) ||
    (isTold && !isAboutSong)
  // "got a plainer word?", behind the one that is wrong
  const isOfWord = said.has('word') && !!last && said.places.length === 0
  const wanted = isAboutPeople || isOfWord ? [] : wantedQualities(said)
  if (isOfWord && focus?.quote) return []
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
    if ((focus?.line !== undefined || focus?.quote) && !said.has('song', 'whole'))
      return newWordsFor(focus, said)
    return [isPart ? { kind: 'another', place: focus, mood } : { kind: 'mood', mood }]
  })
  return changes.length > 0 ? changes : undefined
}

const newWordsFor = (place: Place, { scene }: Said): Change[] =>
  place.quote && !isWholeLine(place.quote, scene)
    ? [{ kind: 'without', words: [place.quote] }]
    : [{ kind: 'line', place }]

/** "Keep the chorus, change everything else", "not her at all". */
export const everything: Rule = (said, { kept, isAlone }) => {
  const isAll =
    said.has('startOver', 'rest', 'whole') || (said.has('except') && said.places.length > 0)
  const isDeed = said.has('startOver', 'change', 'other', 'bad', 'drop', 'boring', 'cheesy', 'cold')
  const isBad =
    said.has('bad') &&
    said.places.length === 0 &&
    (!said.isStatement || said.has('it', 'song', 'whole', 'self'))
  const hasRhyme = said.has('rhyme')
  if (isAlone && said.has('rest') && said.has('drop', 'none')) return []
  if (!(isAll && isDeed) && !isBad && !hasRhyme && !said.isOddlyJudged) return undefined
  // "the first line is great, the rest of the verse isn’t"
  const isWithin = said.has('rest') && said.has('verse', 'chorus') && kept.length > 0
  const except = [...kept, ...said.places.filter(() => !isWithin)]
  return [{ kind: 'all', except, ...(isWithin ? { isWithin } : {}) }]
}

/** Reads short quotes as words of the wish: in “we” form. */
const signsWithQuotes = (said: Said): readonly Found[] =>
  said.fresh.every((quote) => quote.length < 6)
    ? signsIn(said.full(said.text), wordsOf[said.scene.language])
    : said.signs

/** "From her point of view", "talk to her directly". */
export const view: Rule = (said) => {
  const found = signsWithQuotes(said).find(({ sign }) => sign === 'view' || sign === 'speakTo')
  const [who = said.scene.names[0] ?? ''] = people(said)
  const place = said.places.find(({ part }) => part === 'verse')
  return found && [{ kind: found.sign as 'view' | 'speakTo', who, ...(place && { place }) }]
}

/** "His name comes up too often". */
export const repetition: Rule = (said) => {
  if (!said.has('often') || said.has('want', 'repeat')) return undefined
  const somebody = said.scene.names.find((one) => isSung(one, said.scene))
  const word =
    wordNamedIn(said) ??
    sungBefore(said, said.find('often')!) ??
    people(said).find((one) => isSung(one, said.scene)) ??
    (said.has('name') ? somebody : undefined)
  return word ? [{ kind: 'once', word }] : undefined
}

/** "We instead of I", German "bitte siezen". */
export const speech: Rule = (said) => {
  const found = signsWithQuotes(said).find(({ sign }) => sign === 'together' || sign === 'formal')
  if (!found || said.has('word')) return undefined
  return [{ kind: 'speech', speech: found.sign as Speech }]
}

/** "Swap Tom and Lisa", "the names are the wrong way round", "Lisa before Tom". */
export const trade: Rule = (said) => {
  if (!said.has('swap', 'before', 'after', 'move', 'front') || said.places.length > 0)
    return undefined
  const { lyrics, names } = said.scene
  const sung = (all: readonly string[]) => all.filter((one) => isSung(one, said.scene))
  const named = sung(people(said))
  const [one, other] = named.length > 0 || !said.has('name') ? named : sung(names)
  if (!one || !other) return undefined
  const isInOrder = lyrics.indexOf(one) < lyrics.indexOf(other) === !said.has('after')
  const isMeant = said.has('swap') || !isInOrder
  return [{ kind: 'trade', words: [one, isMeant ? other : one] }]
}

export const translation: Rule = (said) => {
  if (!said.has('translate') || said.has('word')) return undefined
  const language = languageNamed(said.text)
  if (said.has('drop')) return language === said.scene.language ? undefined : [] // 不要英文
  if (!language || language === said.scene.language) return []
  const place = said.places.find(({ part }) => part)
  // "some English lines in the chorus", but not "the chorus in English"
  if (said.has('line', 'add', 'more'))
    return [{ kind: 'foreign', language, ...(place && { place }) }]
  return [place ? { kind: 'another', place, language } : { kind: 'language', language }]
}

const news: ReadonlySet<Found['sign']> = new Set<Found['sign']>([
  ...(['not', 'kin', 'friend', 'person', 'whose', 'day', 'number', 'age'] as const),
])

/** "Her wedding is in summer, not in spring", if the song knows of neither. */
export const unsungNews: Rule = (said) => {
  // "she never eats cake" says something else without its end; Arabic often leaves out the comma
  const not = said
    .all('not')
    .find(
      ({ at, text }) =>
        /\p{Script=Arabic}/u.test(text) || /[,，]\s*$/u.test(said.text.slice(0, at)),
    )
  const [told, wrong] = not ? [said.between(0, not.at), said.between(not.end)] : ['', '']
  const isNews = isSentence(`${told} ${wrong}`) && told.includes(' ') && wrong.split(' ').length < 3
  const isWish = said.signs.some(({ sign }) => !news.has(sign))
  return isNews && wrong && !isWish ? [{ kind: 'tell', facts: [told] }] : undefined
}

/** "Instead of candles say sparklers", where no candles are: the user is told so. */
export const unknownWord: Rule = (said) => {
  const found = unknownIn(said)
  return found && [{ kind: 'exchange', ...found }]
}

export const exchange: Rule = (said) => {
  const found = replacementIn(said)
  return found && [{ kind: 'exchange', ...found }]
}

/** Words to leave out: "no rain", "stop saying “baby”". */
export const removal: Rule = (said, { last }) => {
  // "that hat, lose it"
  const drop = said.find('drop')
  const isPronoun = drop && said.all('it').some(({ text }) => text === said.between(drop.end))
  const object = isPronoun ? (sungIn(said, 0, drop.at) ?? (last && sungIn(last))) : undefined
  if (object) return [{ kind: 'without', words: [object] }]
  // "lose the “first voice”", which tells who sings
  const isMark = said.fresh.some((quote) => said.scene.lyrics.includes(`(${quote})`))
  if (isMark && drop) return [{ kind: 'voice', voice: 'alone' }]
  // "Ray hates cake"
  const hated = said.isStatement ? said.find('bad') : undefined
  const loathed = hated && sungIn(said, hated.end)
  if (loathed) return [{ kind: 'without', words: [loathed] }]
  const sign = said.all('drop', 'not').at(-1) ?? (said.has('word') ? said.find('bad') : undefined)
  if (!sign || said.has('good')) return undefined
  const ages = said.has('age') ? (said.scene.lyrics.match(/(?<!\[.*)\d+/g) ?? []) : []
  if (ages.length > 0) return [{ kind: 'without', words: [...new Set(ages)] }]
  // "stop saying “forever”", also if the song hasn't said it yet
  if (sign.sign === 'drop' && said.fresh.length > 0)
    return [{ kind: 'without', words: [...said.fresh] }]
  const named = wordNamedIn(said)
  if (named) return [{ kind: 'without', words: [named] }]
  const lead = said.find('word')
  const unknown = lead ? withoutArticle(said.wordsAfter(lead)) : ''
  if (unknown.length > 1 && unknown.split(' ').length < 3)
    return [{ kind: 'without', words: [unknown] }]
  const behind = said.between(sign.end)
  // "Tom isn't my friend" doesn't take Tom out
  const before = sign.sign === 'not' && behind ? '' : said.between(0, sign.at)
  const [first = ''] = behind.split(/[,،，]/u) // a reason may follow
  const isDrop = sign.sign === 'drop'
  const inFront = sungBefore(said, sign) ?? (isDrop ? sungIn(said, 0, sign.at) : undefined) ?? '' // 退租 in 退租的事就别提了
  const words = [behind, first, before, inFront]
    .map(withoutArticle)
    .filter((one) => !articles.test(one))
  const word = words.find(
    (one) =>
      one.length > (/\p{Script=Arabic}/u.test(one) ? 2 : 1) &&
      one.split(' ').length <= 4 &&
      isSung(one, said.scene) &&
      !said.all('whose', 'person', 'it').some(({ text }) => text === one),
  )
  const known = people(said, sign.sign === 'not' ? said.between(sign.end) : undefined)
  const names = word ? [word] : known.filter((one) => isSung(one, said.scene))
  // "I don't want his name in it"
  const somebody = said.scene.names.find((one) => isSung(one, said.scene))
  const isRelative = names.every((one) =>
    said.all('kin', 'friend').some(({ text }) => text === one),
  )
  const isNameless = sign.sign === 'drop' || said.has('call')
  if (isRelative && somebody && isNameless && said.has('name', 'named'))
    names.splice(0, names.length, somebody)
  // "no beer", also if there is none yet
  const refusals = said.all('drop', 'not')
  const isPlain = refusals[0]?.at === 0 && wantedQualities(said).length === 0 && !said.isStatement
  const others = refusals
    .flatMap((one) => listed(said.wordsAfter(one), wordsOf[said.scene.language]))
    .filter((one) => one.length > 1 && !articles.test(one))
  if (names.length === 0 && isPlain && others.every((one) => one.split(' ').length < 3))
    names.push(...others)
  const name = said.find('name')
  if (names.length === 0 && name && sign.sign === 'drop') names.push(name.text) // "no names"
  return names.length > 0 ? [{ kind: 'without', words: names }] : undefined
}

/** "Beer or wine". */
function listed(text: string, words: Words): string[] {
  const [joint] = jointsIn(text, words)
  return joint && joint.at > 0
    ? [text.slice(0, joint.at).trim(), ...listed(text.slice(joint.end).trim(), words)]
    : [text]
}

const withoutArticle = (words: string) =>
  words.replace(
    /^(?:the|a|an|any|all|every|der|die|das|den|dem|ein|eine|einen|kein|keine|keinen) |^ال(?=\p{L}{3})/iu,
    '',
  )

/** Something that shall be in the song. */
export const addition: Rule = (said, { last }, next) => {
  // "less about me, more about her"
  if (said.all('about').length > 1) return []
  const told = last?.full(last.text)
  // behind a wish, "it’s for the dance floor" is the reason
  const asks = said.has('ask') && !last
  const that = said.find('that')
  // "my husband would like it known that …" is no wish
  const isWished = said.has('more', 'add', 'belongs') || !said.startsWithPeople
  const clause = that && isWished && !said.subject ? said.between(that.at) : ''
  const statement = wordsOf[said.scene.language].grammar?.statement?.(clause)
  if (statement && said.has('more', 'add', 'want', 'belongs'))
    return [{ kind: 'tell', facts: [statement] }]
  // "what’s missing is the moment when …"
  const forgot = said.find('forgot')
  const isLong = that && forgot && forgot.end < that.at
  const about =
    said.subject || (isLong ? said.withoutFiller(said.between(forgot.end)) : '') || clause
  const isPlain = said.signs.find(({ sign }) => sign !== 'not')?.sign === 'about' // "no, about her house"
  const isWish = said.has('more', 'long', 'add', 'want', 'belongs', 'less', 'other')
  if (about && (isPlain || asks || isLong || isWish)) {
    return said.has('less') && !said.has('more') ? [] : [{ kind: 'add', part: 'verse', about }]
  }
  if (!said.has('add', 'belongs', 'forgot') || said.has('askOther')) return undefined
  // "add la la la at the end", "add the dog at the end"
  const [add, end] = [said.find('add'), said.find('end')]
  const closing = add && end && said.fresh.length === 0 ? said.between(add.end, end.at) : ''
  if (closing && closing.split(' ').length < 8) {
    const isThing = withoutArticle(closing) !== closing || said.has('whose', 'kin', 'name')
    const place: Place = { part: 'ending', said: end!.text }
    return isThing
      ? [{ kind: 'mention', place, about: closing }]
      : [{ kind: 'newLine', place, words: capital(closing) }]
  }
  const quoted = said.fresh.flatMap((words) => people(said, words))
  const pieces = said.fresh.join(', ').split(/,\s*| (?:and|und) /u)
  const isRoll =
    quoted.length > 1 &&
    quoted.length >= pieces.length &&
    pieces.every((one) => one.split(' ').length < 3)
  if (isRoll) return [{ kind: 'with', names: quoted }]
  // "put my name in, I’m Luisa"
  const isOwn = said.has('name') && next?.has('self', 'named')
  const [name] = (isOwn && /\p{L}+$/u.exec(next!.full(next!.text))) || []
  if (name) return [{ kind: 'with', names: [capital(name)] }]
  if (said.fresh.length > 0)
    return said.fresh.map((words) => ({
      ...{ kind: 'newLine', words, place: { part: 'verse', which: -1, said: words } },
    }))
  const content = said.content.replace(/^لل(?=\p{L}{2})/u, 'ال') || told
  if (content === said.content && wantedQualities(said).length > 0 && !said.has('kin', 'friend'))
    return undefined
  const [lead, subject] = signsIn(content ?? '', wordsOf[said.scene.language])
  const isPart = ['opening', 'ending', 'title', 'rhyme', 'song'].includes(lead?.sign ?? '')
  if (isPart) return undefined
  const isFact = lead?.sign === 'it' && subject?.sign === 'person'
  if (isFact) return [{ kind: 'tell', facts: [content!.slice(lead.end).trim()] }]
  if (!content) return undefined
  const isTold = wordsOf[said.scene.language].grammar?.verb.exec(content)?.index === 0
  if (isTold && isSentence(content)) return [{ kind: 'tell', facts: [content] }]
  const before = signsIn(told ?? '', wordsOf[said.scene.language])
  const isTalk = before.some(({ sign }) => ['any', 'yes', 'good', 'bad', 'thanks'].includes(sign))
  if (content === told && isTalk) return undefined
  const isIntroduced =
    newPeople(said, content).length > 0 &&
    before.some(
      ({ sign }) =>
        ['forgot', 'add', 'drop'].includes(sign) ||
        (sign === 'named' && content.split(' ').length < 6),
    )
  // "my aunt will be there, put her in"
  const isMeant = content === told && said.has('person') && !!wordsOf[said.scene.language].genitive
  const meant = isMeant ? newPeople(said, content) : []
  const others = meant.filter((one) => !isSung(one, said.scene))
  if (others.length > 0) return [{ kind: 'with', names: others }]
  if (content === told && !isIntroduced && isSentence(content))
    return [{ kind: 'tell', facts: [content] }]
  // "the basses want a mention, they are Colin and Raj"
  const [who, is] = next?.signs ?? []
  const isList = who?.sign === 'person' && is?.sign === 'seems' && is.at <= who.end + 1
  const members = next && isList ? newPeople(next) : []
  if (members.length > 1) return [{ kind: 'with', names: members }]
  // "put in her nickname. It's Bean"
  const isIntroducing = said.has('name') && who?.sign === 'seems' && who.at === 0
  const [called] = next && isIntroducing ? newPeople(next) : []
  if (called) return [{ kind: 'with', names: [called] }]
  const names = newPeople(said, content)
  const fresh = names.filter((one) => !isSung(one, said.scene))
  if (fresh.length > 0 && content.includes(',')) return [{ kind: 'with', names: fresh }]
  // 她的蓝布围裙 is more than a name
  const genitive = wordsOf[said.scene.language].genitive?.word ?? ''
  const isMore =
    /^\p{Script=Han}+$/u.test(content) &&
    (content.length > names.join('').length + 4 || content.slice(1, -1).includes(genitive))
  if (isMore && content !== told) return [{ kind: 'add', part: 'verse', about: content }]
  if (names.length > 0 && content.split(' ').length <= (content === told ? 8 : 5))
    return [{ kind: 'with', names }]
  return said.has('person') && content === told
    ? [{ kind: 'tell', facts: [content] }]
    : [{ kind: 'add', part: 'verse', about: content }]
}
