/** Finds the sentences of a message that are worth singing. The song repeats them word for word. */
import { jointsIn, tell, wordsOf } from './hearing/clauses'
import { genresIn } from './genres'
import { isQuality } from './hearing/moods'
import { type Found, framesIn, type Sign, signsIn, themesIn, type Words } from './hearing/signs'
import type { Language } from './types'

export interface Story {
  facts: string[]
  /** Subjects for the song, in the user's words. */
  about: string[]
  /** Everything else: requests, wishes and questions. */
  talk: string
}

/** The most Chinese characters that are no sentence yet, such as 给她. */
const SHORTEST = 2

/** Signs of sentences to the agent, which aren't about the song's people. */
const talking: readonly Sign[] = ['now', 'others', 'original', 'undo']

interface Piece {
  text: string
  /** The comma or "and" in front of it. */
  joint: string
  kind: 'fact' | 'ask' | 'talk'
  signs: Found[]
}

/** The word for a song behind its subject: 关于暴雨的歌. */
function songAtEnd(text: string, signs: readonly Found[], { genitive }: Words): Found | undefined {
  const last = signs.at(-1)
  const isLast = genitive && last?.sign === 'song' && last.end === text.length
  return isLast && text.slice(0, last.at).endsWith(genitive.word) ? last : undefined
}

function kindOf(
  text: string,
  signs: readonly Found[],
  words: Words,
  isQuestion: boolean,
): Piece['kind'] {
  const has = (...wanted: Sign[]) => signs.some(({ sign }) => wanted.includes(sign as Sign))
  const isTalk = framesIn(text, words, 'talk').length > 0
  // "she sang me a lullaby every night"
  const isTold = ['person', 'kin', 'whose'].includes(signs[0]?.sign ?? '') && signs[0]!.at === 0
  if (isTold && !isTalk && !isQuestion && !has('want', 'newSong', 'about')) return 'fact'
  if (has('ask', 'newSong') || ((isTalk || has('about')) && songAtEnd(text, signs, words)))
    return 'ask'
  const isRequest = words.grammar?.request?.test(text)
  const isStyle = genresIn(text).length > 0 && !has('person', 'whose', 'kin', 'friend')
  const isAboutSong = has('song', 'verse', 'rhyme') || isTalk || isStyle || isRequest
  const isSelf = signs[0]?.sign === 'self' && text.length < 42 && themesIn(text, words).length === 0
  // "no soppy stuff"
  const isRefusal =
    ['drop', 'not', 'less'].includes(signs[0]?.sign ?? '') &&
    signs[0]!.at === 0 &&
    signs.some(({ sign }) => isQuality(sign))
  const isThanks = has('thanks') && text.length < 16
  return isQuestion || isAboutSong || isSelf || isRefusal || isThanks || has(...talking)
    ? 'talk'
    : 'fact'
}

/** The fact in front of a request without a pause: "passed my test i need a song". */
function factBefore(text: string, signs: readonly Found[], words: Words): string {
  const starts = [
    ...framesIn(text, words, 'talk'),
    ...signs.filter(({ sign }) => sign === 'ask' || sign === 'newSong' || sign === 'self'),
  ].map(({ at }) => at)
  const at = Math.min(...starts)
  const before = Number.isFinite(at) ? text.slice(0, at).trim() : ''
  const isFact =
    signsIn(before, words).some(({ sign }) => sign === 'person' || sign === 'whose') ||
    words.grammar?.verb.test(before)
  return isFact && before.split(' ').length > 3 ? before : ''
}

/** Tells a new statement from another noun behind an Arabic "and". */
const startsFact = (text: string, words: Words): boolean =>
  words.grammar?.verb.exec(text)?.index === 0 || signsIn(text, words)[0]?.sign === 'person'

/** Splits a sentence at its commas and "and", and joins neighbouring facts again. */
function piecesOf(sentence: string, words: Words, isQuestion: boolean): Piece[] {
  const pieces: Piece[] = []
  let from = 0
  let joint = ''
  const add = (to: number) => {
    const text = sentence.slice(from, to).trim()
    if (!text) return
    const signs = signsIn(text, words)
    const kind = kindOf(text, signs, words, isQuestion)
    const told = kind === 'fact' || isQuestion ? '' : factBefore(text, signs, words)
    if (told) {
      pieces.push({ text: told, joint, kind: 'fact', signs: [] })
      const rest = text.slice(told.length).trim()
      pieces.push({ text: rest, joint: ' ', kind, signs: signsIn(rest, words) })
      return
    }
    const last = pieces.at(-1)
    // 主题是小蜗牛
    const isSubject = !!words.genitive && signs[0]?.sign === 'about' && signs[0].at === 0
    // "a song for Layla" and "Omar met on the bus"
    const isJoined = joint === ' ' || (!!words.grammar?.written && joint === ' and ')
    const isMore = kind === 'fact' && isJoined && (isTail(text, signs) || !startsFact(text, words))
    // "my english is not so | good"
    const isScrap =
      kind === 'fact' &&
      (/^\d+$/.test(text) || (/^ \p{Script=Latin}/u.test(joint) && text.split(' ').length < 3))
    if (last && last.kind !== 'fact' && (isMore || isScrap)) {
      last.text += joint + text
      last.signs = signsIn(last.text, words)
    } else if (last?.kind === 'fact' && kind === 'fact' && !isSubject) last.text += joint + text
    else pieces.push({ text, joint, kind, signs })
  }
  for (const { at, end, text } of jointsIn(sentence, words)) {
    // "only sleeps in the car"
    const isOnly = signsIn(text, words).some(({ sign }) => sign === 'only')
    if (at < from || isOnly) continue
    add(at)
    const isDouble = !sentence.slice(from, at).trim() // ", and"
    const isSpaced = /^\p{L}/u.test(text) && !words.genitive
    joint = (isDouble ? joint.trimEnd() : '') + (isSpaced ? ` ${text.trim()} ` : text)
    from = end
  }
  add(sentence.length)
  return pieces
}

/** Finds the end of a request's subject, where a fact begins. */
function turnIn(text: string, signs: readonly Found[], { grammar }: Words) {
  // in "the time we got lost", what is written out goes on
  const turns: readonly Found['sign'][] = grammar?.written ? ['who'] : ['person', 'who']
  const found = signs.find(({ sign, at }) => at > 0 && turns.includes(sign))
  const [lead] = signs
  const isPerson = lead?.at === 0 && (lead.sign === 'kin' || lead.sign === 'friend')
  const past = isPerson ? grammar?.past?.exec(text)?.index : undefined
  const at = Math.min(...[grammar?.verb.exec(text)?.index, past].filter((one) => one !== undefined))
  return at > 0 && Number.isFinite(at) && (!found || at <= found.at)
    ? { sign: 'who', at, end: at }
    : found
}

/** "My friend Layla" in "the wedding of my friend Layla". */
function personIn(subject: string, words: Words): string {
  const { grammar } = words
  const person = signsIn(subject, words).find(({ sign }) => sign === 'kin' || sign === 'friend')
  return grammar && person ? grammar.subject(subject.slice(person.at), '') : subject
}

/** The subject in front of the word for a song: 恐龙 in 一个恐龙的歌. Wishes such as 有劲的歌 name none. */
function subjectBefore({ text, signs }: Piece, ask: Found, words: Words): string | undefined {
  const genitive = words.genitive?.word
  const before = text.slice(0, ask.at)
  if (!genitive || !before.endsWith(genitive)) return undefined
  const leads = [
    ...framesIn(before, words, 'talk'),
    ...signs.filter(({ sign }) => leading.has(sign)),
  ]
  const from = Math.max(0, ...leads.map(({ end }) => end).filter((end) => end < ask.at))
  const subject = before.slice(from, -genitive.length).trim()
  const isSound = genresIn(subject).length > 0
  return isSound || signsIn(subject, words).some(({ sign }) => isQuality(sign)) ? '' : subject
}

const leading: ReadonlySet<Found['sign']> = new Set<Sign>([
  'ask',
  'newSong',
  'about',
  'want',
  'add',
])

const isOfPeople = (signs: readonly Found[], { at }: Pick<Found, 'at'>): boolean =>
  signs.some((one) => one.at < at && (one.sign === 'kin' || one.sign === 'friend'))

/** Tells "while he slept" behind a long sentence from a fact of its own. */
const isTail = (text: string, signs: readonly Found[], at = 0): boolean =>
  text.slice(at).split(' ').length < 4 &&
  signs.some((one) => one.sign === 'it' && one.at === at) &&
  (at === 0 || text.slice(0, at).split(' ').length > 4)

/** Reads "a rap for my little brother Leo, he loves dinosaurs": whom it is for, and the fact behind it. */
function requestIn(piece: Piece, words: Words): Pick<Story, 'facts' | 'about'> {
  const { text, signs } = piece
  const ask =
    songAtEnd(text, signs, words) ??
    signs.findLast(({ sign }) => sign === 'ask' || sign === 'newSong')!
  const inFront = subjectBefore(piece, ask, words)
  if (inFront !== undefined) return { facts: [], about: [inFront].filter(Boolean) }
  const isAbout =
    signs.some(({ sign, at }) => sign === 'about' && at <= ask.end + 2) ||
    /about|über|关于|عن/i.test(ask.text)
  const all = framesIn(text, words, 'talk')
    .filter(({ at }) => at >= ask.end)
    .reduceRight((left, { at, end }) => left.slice(0, at) + left.slice(end), text)
    .slice(ask.end)
    .trim()
  const rest = words.grammar?.subject(all, ask.text) ?? all
  const behind = signsIn(rest, words)
  const found = turnIn(rest, behind, words)
  const isName = !!words.grammar?.written && /\p{Lu}\p{L}+\s*$/u.test(rest.slice(0, found?.at))
  const isThing =
    found?.sign === 'who' && found.end > found.at && !isName && !isOfPeople(behind, found)
  // "the house that he built", "years of work while he slept"
  const turn = found && (isThing || isTail(rest, behind, found.at)) ? undefined : found
  const subject = (turn ? rest.slice(0, turn.at) : rest).replace(/[\s,，、]+$/u, '')
  const first = behind[0]
  const lead = first?.at === 0 && (first.sign === 'to' || first.sign === 'about') ? first.end : 0
  const named = subject.slice(lead).trim()
  // 来首国风的 names no subject
  const isSound = genresIn(named).some(({ said }) => said.length * 2 > named.length)
  const bare = isSound ? '' : named
  const fact = !turn
    ? []
    : turn.sign === 'who'
      ? [`${personIn(bare, words)} ${rest.slice(turn.end).trim()}`]
      : [rest.slice(turn.at)]
  return {
    facts: fact,
    about: bare && (isAbout || !turn) ? [bare] : turn?.sign === 'person' ? [bare] : [],
  }
}

/** Counts the characters that only name somebody: all of 我女朋友. */
const namedLength = (text: string, words: Words): number => {
  const people = signsIn(text, words).filter(({ sign }) => sign === 'kin' || sign === 'friend')
  return people.reduce((sum, { at, end }) => sum + end - at - 1, 0)
}

/** Reads 我和我哥偷西瓜，他被狗追 behind 关于: a subject, and what is told of it. */
function tellSubject({ facts, about }: Story, text: string, words: Words): void {
  const [subject = '', ...rest] = text.split(/[,，]/u)
  const told = rest.join('，').trim()
  about.push(subject)
  if (told && !framesIn(told, words, 'joint').some(({ at }) => at === 0)) facts.push(told)
}

export function storyIn(text: string, language: Language): Story {
  const words = wordsOf[language]
  const story: Story = { facts: [], about: [], talk: '' }
  const talk: string[] = []
  for (const { text: sentence, isQuestion } of tell(text, language)) {
    /** Kind of the piece before, or the person it asked a song for: "for Leo", and then "who loves dinosaurs". */
    let before: string | undefined
    const isPlea = signsIn(sentence, words).some(({ sign }) => sign === 'ask' || sign === 'newSong')
    for (const piece of piecesOf(sentence, words, isQuestion && !isPlea)) {
      const isRelative = framesIn(piece.text, words, 'relative').some(({ at }) => at === 0)
      // "for my brother, he never …", where German says "der"
      const isClause = isRelative && words.grammar?.verb.exec(`… x ${piece.text}`)?.index === 4
      const goesOn = isRelative && piece.kind === 'fact' ? before : undefined
      before = piece.kind === 'ask' ? requestIn(piece, words).about[0] : piece.kind
      const isOfPerson = piece.signs.some(({ sign }) => sign === 'kin' || sign === 'friend')
      if (piece.kind === 'talk' && isOfPerson) before = piece.text
      if (piece.kind === 'talk' || goesOn === 'talk') talk.push(piece.text)
      else if (piece.signs[0]?.sign === 'about' && piece.signs[0].at === 0 && words.genitive)
        tellSubject(story, piece.text.slice(piece.signs[0].end).trim(), words)
      else if (piece.kind === 'fact') {
        const isWhose = goesOn !== undefined && goesOn !== 'fact'
        const [who] = piece.signs
        const isNew = isClause || (who?.sign === 'who' && who.at === 0)
        const told = isNew ? piece.text.slice(piece.text.indexOf(' ') + 1) : piece.text
        const person = isWhose ? personIn(goesOn, words).replace(/,$/u, '') : ''
        story.facts.push(isWhose ? person + (isNew ? ' ' : piece.joint) + told : piece.text)
      } else {
        const { facts, about } = requestIn(piece, words)
        story.facts.push(...facts)
        story.about.push(...about.filter(Boolean))
        talk.push(piece.text)
      }
    }
  }
  const isWhole = (told: string) =>
    !/^\p{Script=Han}+$/u.test(told) || told.length > SHORTEST + namedLength(told, words)
  const isPronoun = (told: string) =>
    signsIn(told, words).some(
      ({ sign, text: word }) => word === told && ['it', 'person', 'whose'].includes(sign),
    )
  // 奶茶 as the whole message
  const [only = '', ...others] = [...story.facts, ...story.about, ...talk]
  const isSubject =
    words.genitive && others.length === 0 && only.length > 1 && signsIn(only, words).length === 0
  if (isSubject && !isWhole(only)) story.about.push(only)
  return {
    facts: story.facts.filter(isWhole),
    about: story.about
      .map((one) => (words.genitive && one.endsWith(words.genitive.word) ? one.slice(0, -1) : one))
      .filter((one) => one.length > 1 && !isPronoun(one)),
    talk: talk.join('. '),
  }
}
