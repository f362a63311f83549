/** Reads what a message asks to change in a song. `hearing/` explains its words, in any language. */
import { type Change, isSound } from './changes'
import {
  correctionIn,
  genderIn,
  nameIn,
  newDayIn,
  newNumberIn,
  newPlaceIn,
  newQuantityIn,
  spellingIn,
} from './corrections'
import { hear, type Heard } from './hearing/clauses'
import { Said, type Scene } from './hearing/said'
import type { Sign } from './hearing/signs'
import { isSentence, orders, type Rule, type Thread } from './rules/rule'
import {
  addition,
  amount,
  everything,
  unknownWord,
  unsungNews,
  exchange,
  isOther,
  moreOfName,
  quality,
  removal,
  repetition,
  speech,
  trade,
  translation,
  view,
} from './rules/content'
import { place } from './rules/place'
import { singer, sound } from './rules/sound'
import { title } from './rules/title'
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

const name: Rule = (said, { before }, next) => nameIn(said, next, before)

const news: Rule = (said, { last }, next) =>
  newDayIn(said) ??
  newNumberIn(said) ??
  newPlaceIn(said, last, next) ??
  newQuantityIn(said) ??
  genderIn(said) ??
  spellingIn(said)

/** Signs of remarks about the song, such as "I can't stop reading it", which are nothing to sing. */
export const ofTalk: readonly Sign[] = [
  ...(['good', 'thanks', 'yes', 'because', 'song', 'title', 'chorus', 'verse', 'line'] as const),
  ...(['voice', 'idea', 'name'] as const),
]

/** The first rule that fits a clause reads it. The most precise ones come first. */
const rules: readonly Rule[] = [
  ...[
    moreOfName,
    translation,
    repetition,
    speech,
    view,
    title,
    everythingButPlaces(),
    singer,
    trade,
    place,
    exchange,
  ],
  ...[name, news, sound, removal, addition, quality, amount, everything, unknownWord, unsungNews],
]

/** "Everything except the chorus" names a place that isn't meant. */
function everythingButPlaces(): Rule {
  return (said, thread) => {
    // "everything is great except the bridge"
    const isOnly = said.has('except') && said.has('good') && !said.has('bad', 'change', 'drop')
    if (isOnly) return said.places.map((one) => ({ kind: 'another', place: one }))
    const isExcept = said.has('except', 'rest') || (said.has('whole') && said.has('not'))
    return isExcept ? everything(said, thread) : undefined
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
    // "he’s called Alfred, everybody calls him Alf"
    const isRenamed = changes
      .slice(at + 1)
      .some(
        (other) =>
          one.kind === 'exchange' &&
          other.kind === 'exchange' &&
          one.from === other.from &&
          one.to !== other.to,
      )
    if (isRenamed) return false
    const isBareVerse = one.kind === 'add' && !one.about
    if (isBareVerse && changes.some((other) => other.kind === 'add' && other.about)) return false
    // "can my grandpa be in it? His name is Erwin"
    const next = changes[at + 1]
    if (one.kind === 'with' && next?.kind === 'with' && /^\p{Ll}/u.test(one.names[0]!)) return false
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
  const thread: Thread = { kept: [], focus: scene.asked, before: '' }
  const all = heard.clauses.map((clause) => new Said(clause, heard, scene))
  const hasOrder = all.some(
    (said) =>
      !said.isStatement &&
      said.signs.some(({ sign }) => sign !== 'it') &&
      !said.has('good', 'thanks'),
  )
  /** Changes that only a judgement asks for. A wish about the same place replaces them. */
  let weak: Change[] = []
  const isBack = all.some((said) => said.has('original', 'undo'))
  for (const [at, said] of all.entries()) {
    // "scrap that, I liked it better before"
    if (isBack && said.isEcho) continue
    const isBareNo =
      said.signs.length === 1 &&
      said.has('drop') &&
      said.signs[0]!.end === said.text.length &&
      said.text.length < 5
    if (isBareNo || said.isInquiry) continue
    if (said.has('original', 'undo') && !said.has('title')) {
      wishes.version = said.has('original') ? 'first' : (wishes.version ?? 'previous')
      continue
    }
    // "he gave every kid one free sweet" is no praise
    const isLongTale =
      said.isStatement && !said.has('it', 'song', 'whole') && said.text.split(' ').length > 5
    wishes.isGlad ||=
      !isLongTale && said.has('good', 'thanks') && !said.has('bad') && !said.isTooMuch
    const correction = correctionIn(said, all[at - 1], all[at + 1])
    const changes =
      correction ??
      rules.reduce<Change[] | undefined>(
        (found, rule) => found ?? rule(said, thread, all[at + 1]),
        undefined,
      )
    const isReason =
      said.isStatement &&
      hasOrder &&
      !correction &&
      !isOther(said, all[at - 1]) &&
      !!changes?.every(isVague)
    if (changes && !isReason) {
      const isOrder =
        said.has(...orders, 'want', 'startOver') || said.signs.some(({ isMore }) => isMore)
      if (said.places.length === 0 && changes.length > 0 && (isOrder || !said.has('seems'))) {
        wishes.changes = wishes.changes.filter(
          (one) => !weak.includes(one) || !changes.some((other) => isAboutSame(one, other)),
        )
      }
      // "too long, lose a verse"
      const isCut = changes.some(({ kind }) => kind === 'drop')
      wishes.changes = wishes.changes.filter(
        (one) => !isCut || !weak.includes(one) || one.kind !== 'shorter',
      )
      weak = isOrder ? [] : changes.filter(isJudging)
      wishes.changes.push(...changes)
    } else if (wishes.changes.length > 0 && said.isEcho) {
      continue // "… can you fix that?"
    } else if (said.isEcho && said.has('drop')) {
      wishes.version = 'previous' // "scrap that"
    } else if (said.has(...orders) && !said.isStatement && !said.startsWithPeople) {
      wishes.unclear.push(said.full(said.text))
    } else if (said.isStatement && !said.has(...ofTalk)) {
      wishes.told.push(said.full(said.text))
    }
    thread.focus = said.places[0] ?? thread.focus
    thread.both = said.places
    thread.isOnTitle = said.has('title', 'call')
    thread.last = said
    thread.before += `${said.full(said.text)}. `
  }
  const isAlone = all.some(
    (said) =>
      (said.has('keep', 'not') && said.has('rest', 'except', 'whole')) ||
      (said.has('only') && said.has('title')),
  )
  wishes.changes = distinct(wishes.changes)
  // "Damn, no. Put it back"
  if (wishes.version) wishes.changes = wishes.changes.filter(({ kind }) => kind !== 'all')
  // "change everything, not the chorus"
  for (const one of wishes.changes)
    if (one.kind === 'all') one.except = [...new Set([...one.except, ...thread.kept])]
  for (const one of wishes.changes)
    if (one.kind === 'title' && isAlone && one.title !== scene.oldTitle) one.isAlone = true
  const isStory =
    !hasWishes(wishes) &&
    !wishes.isGlad &&
    wishes.unclear.length === 0 &&
    !all.some(({ isQuestion }) => isQuestion)
  const facts = wishes.told.filter(isSentence)
  if (isStory && facts.length > 0) wishes.changes.push({ kind: 'tell', facts })
  return wishes
}
