/** Finds wishes for a film in a text: the light, the pace, with or without people, another place, fewer shots. */
import { wordsOf } from '../agent/hearing/clauses'
import { type Quality, themesIn } from '../agent/hearing/signs'
import { listen, namesIn } from '../agent/listen'
import { byNameAlone } from '../agent/names'
import { splitRefusals } from '../agent/refusals'
import type { Idea, Language } from '../agent/types'
import type { SceneName } from '../media/scenes'
import { isScene, scenesNamed } from '../media/sceneWords'
import { type Remark, remarksIn } from './hearing/remarks'
import { type FilmFound, type FilmSign, filmSignsIn } from './hearing/signs'
import { tellsOfLook } from './looks'
import type { Hour, Pace, Place } from './plan'

/** Finds the people, places and things that a film should show, also those in whole sentences about people. */
export function picture(text: string, language: Language): Idea {
  const idea = listen(text, language)
  const named = namesIn(splitRefusals(text, language).rest, language)
  return { ...idea, named: { ...named, who: byNameAlone(named.who, text, language) } }
}

export type Wish =
  /** `isMood`: the user asked for warmth or joy, or only ruled out another hour. */
  | { kind: 'hour'; hour: Hour; isMood?: true }
  | { kind: 'slower' | 'faster' }
  /** `who` is somebody who gets the leading role. */
  | { kind: 'people'; isWanted: boolean; who?: string }
  /** `instead` is the motif that makes room. */
  | { kind: 'place'; place: Place; instead?: SceneName }
  | { kind: 'elsewhere' }
  /** Shows a motif in some shots. */
  | { kind: 'with'; place: Place; instead?: SceneName }
  | { kind: 'without'; place: Place }
  /** Changes the hair or the clothes of the lead, whose name is `who`. */
  | { kind: 'look'; told: string; who: string }
  /** Removes one of the user's pictures: the one that is named, else the latest. */
  | { kind: 'photo'; named: string }
  /** Removes a shot. `shot` counts from 0, or from the end if it is negative. */
  | { kind: 'drop'; shot: number }

const hourOf = { dawn: 'dawn', daylight: 'day', dusk: 'dusk', night: 'night' } as const
const isHour = (one: FilmFound): one is FilmFound & { sign: keyof typeof hourOf } =>
  Object.hasOwn(hourOf, one.sign)

const insteadOf: Record<Hour, Hour> = { night: 'day', dawn: 'day', dusk: 'day', day: 'dusk' }

/** "Not at night" only rules out an hour, so that any other wish for the light is stronger. */
function hourWishes(remark: Remark): Extract<Wish, { kind: 'hour' }>[] {
  const all = remark.signs.filter(isHour)
  const wanted = all.find((one) => !remark.isRefused(one))
  if (wanted) return [{ kind: 'hour', hour: hourOf[wanted.sign] }]
  return all
    .slice(0, 1)
    .map(({ sign }) => ({ kind: 'hour', hour: insteadOf[hourOf[sign]], isMood: true }))
}

/** The hour that a text names. */
export const hourIn = (text: string, language: Language): Hour | undefined =>
  remarksIn(text, language).flatMap(hourWishes)[0]?.hour

export const withoutHours = (text: string, language: Language): string =>
  filmSignsIn(text, language)
    .filter(isHour)
    .reduceRight((left, { at, end }) => `${left.slice(0, at)} ${left.slice(end)}`, text)

/** Answers of a film to a quality: another light, or another pace. */
const moods: Partial<Record<Quality, Hour | 'slower' | 'faster'>> = {
  // a film that is "too short" has too many cuts, because the song gives its length
  ...{ long: 'slower', slow: 'slower', calm: 'slower' },
  ...{ short: 'faster', fast: 'faster', wild: 'faster', funny: 'faster' },
  ...{ sad: 'night', serious: 'dusk', warm: 'dusk', tender: 'dusk', hopeful: 'dawn', happy: 'day' },
}

function moodWishes(remark: Remark): Wish[] {
  return remark.qualities.flatMap((quality): Wish[] => {
    const mood = moods[quality]
    if (!mood) return []
    return mood === 'slower' || mood === 'faster'
      ? [{ kind: mood }]
      : [{ kind: 'hour', hour: mood, isMood: true }]
  })
}

/** "More cuts" and "fewer cuts". */
function cutsWish(remark: Remark): Wish[] {
  const cuts = remark.find('cuts')
  if (!cuts || remark.qualities.length > 0) return []
  if (remark.isRefused(cuts) || remark.has('too')) return [{ kind: 'slower' }]
  return remark.has('more', 'add', 'want') ? [{ kind: 'faster' }] : []
}

const isPet = (who: string, language: Language) => themesIn(who, wordsOf[language]).includes('pet')

/** The words of a remark without the person that makes room: "instead of the sisters". */
function withoutReplaced({ text, signs }: Remark): string {
  const at = signs.findIndex(({ sign }) => sign === 'instead')
  if (at < 0) return text
  const next = signs.slice(at + 1).find(({ sign }) => ['want', 'add', 'set', 'to'].includes(sign))
  const before = text.slice(0, signs[at]!.at).trim()
  return before || text.slice(next?.end ?? signs[at]!.end)
}

function peopleWish(remark: Remark): Wish[] {
  const { language } = remark
  const people = remark.find('people', 'nobody')
  if (people && remark.has('bad') && !remark.has('drop')) return [] // "the faces are off"
  if (people) {
    const isNobody = (people.sign === 'nobody') !== remark.isRefused(people)
    return isNobody || !remark.isStatement ? [{ kind: 'people', isWanted: !isNobody }] : []
  }
  const casts = ['add', 'want', 'belongs', 'instead', 'rather', 'change', 'lead', 'forgot'] as const
  if (!remark.has(...casts) || remark.has('drop')) return []
  // the director only draws people; and Arabic can write "I want" like "my father"
  const wish = remark.find('want')?.text ?? ''
  const who = picture(withoutReplaced(remark), language).named.who.find(
    (one) => !isPet(one, language) && !wish.includes(one),
  )
  return who ? [{ kind: 'people', isWanted: true, who }] : []
}

/** Motifs that a film can show, but not move to. */
export const props: ReadonlySet<SceneName> = new Set<SceneName>([
  ...(['umbrella', 'snow', 'candle', 'thread', 'balloon', 'kite', 'cat', 'fish', 'radio'] as const),
  ...(['record', 'keys', 'cactus', 'leaf', 'eclipse', 'sunrays', 'fruit'] as const),
])

/** The user's own name for a motif, if it is one. */
function placeOf({ text, language }: Remark, scene: SceneName): Place {
  const { place, thing } = namesIn(text, language)
  const name = [...place, ...thing].find((one) => scenesNamed(one)[0] === scene)
  return { name: name ?? '', scene }
}

/** Any other place with a name, such as "in Paris", is shown as a town. */
function townWish(remark: Remark): Wish[] {
  const isMoved = remark.has('set', 'move', 'change', 'want', 'rather')
  const isSet = remark.find('at') && (isMoved || remark.signs.length === 1)
  const [name] = isSet ? namesIn(remark.text, remark.language).place : []
  return name ? [{ kind: 'place', place: { name, scene: 'city' } }] : []
}

const people: ReadonlySet<FilmSign> = new Set<FilmSign>(['kin', 'friend', 'people'])
const isMotif = (one: FilmFound): one is FilmFound & { sign: SceneName } => isScene(one.sign)

/** "At my grandmother's house", but not "it snows on the bakery", which tells a story. */
function isLocated(motif: FilmFound, { signs, has }: Remark): boolean {
  const before = signs.slice(0, signs.indexOf(motif))
  const at = before.findLastIndex(({ sign }) => sign === 'at')
  const isNear = before
    .slice(at + 1)
    .every((one) => isMotif(one) || one.sign === 'whose' || people.has(one.sign))
  const isTold = before.slice(0, at).some((one) => isMotif(one) || people.has(one.sign))
  return at >= 0 && isNear && (!isTold || has('set', 'move', 'change', 'want', 'rather'))
}

function placeWishes(remark: Remark): Wish[] {
  const { signs, has } = remark
  if (has('elsewhere')) return [{ kind: 'elsewhere' }]
  const motifs = signs.filter(isMotif)
  if (motifs.length === 0) return townWish(remark)
  const gone = motifs.filter((one) => remark.isRefused(one))
  const left = motifs.filter((one) => !gone.includes(one))
  const wanted = left.findLast(({ sign }) => !props.has(sign)) ?? left.at(-1)
  if (!wanted) return gone.map(({ sign }) => ({ kind: 'without', place: placeOf(remark, sign) }))
  const isAsked = remark.isQuestion && has('seems') // "is that a boat?"
  if (isAsked || remark.isStatement || (has('good') && !has('want', 'set', 'rather'))) return []
  const place = placeOf(remark, wanted.sign)
  // "change the ferry to a train"
  const isChange =
    has('change', 'swap') &&
    signs.some(({ sign, at }) => /^(?:to|at)$/.test(sign) && at > left[0]!.at && at < wanted.at)
  const instead = gone[0]?.sign ?? (isChange ? left[0]!.sign : undefined)
  if (instead && instead !== wanted.sign) return [{ kind: 'place', place, instead }]
  const isAdded = has('add', 'more', 'belongs', 'forgot', 'want')
  const isAt = isLocated(wanted, remark)
  const isShort = remark.isBare || (/\s/.test(remark.text) && remark.text.split(/\s+/).length < 4)
  const isMoved =
    isAt ||
    has('set', 'move', 'change', 'rather') ||
    (isShort && !isAdded && (left.length === 1 || !has('at')))
  if (isMoved && (isAt || !props.has(wanted.sign))) return [{ kind: 'place', place }]
  return isMoved || isAdded ? [{ kind: 'with', place }] : []
}

/** "Without the last shot", "drop shots 2 and 3". Later ones go first, so that the others keep their numbers. */
function dropWishes(remark: Remark): Wish[] {
  const shot = remark.find('shot', 'photo')
  if (!shot && remark.has('drop') && remark.has('ending')) return [{ kind: 'drop', shot: -1 }]
  if (!shot || !remark.has('drop', 'not', 'bad')) return []
  const numbers = remark.signs.flatMap(({ sign, value }) =>
    sign === 'number' && value ? value : [],
  )
  if (numbers.length > 0) {
    return numbers
      .toSorted((one, other) => other - one)
      .map((number) => ({ kind: 'drop', shot: number > 0 ? number - 1 : number }))
  }
  return shot.sign === 'photo' && !remark.has('bad') ? [{ kind: 'photo', named: remark.text }] : []
}

export function wishesOf(remark: Remark): Wish[] {
  const gone = dropWishes(remark)
  if (gone.length > 0) return gone
  if (tellsOfLook(remark)) return [{ kind: 'look', told: remark.text, who: '' }]
  const wishes = [
    ...hourWishes(remark),
    ...moodWishes(remark),
    ...cutsWish(remark),
    ...placeWishes(remark),
  ]
  const isExchange = wishes.some((wish) => wish.kind === 'place' && wish.instead)
  const isOfPlace =
    wishes.some((wish) => 'place' in wish) &&
    !remark.has('kin', 'friend', 'lead', 'people', 'nobody')
  return isExchange || isOfPlace ? wishes : [...wishes, ...peopleWish(remark)]
}

/** Joins wishes that belong together, and drops those that a clearer one replaces. */
function joined(wishes: readonly Wish[]): Wish[] {
  const hours = wishes.filter((one) => one.kind === 'hour')
  const hour = hours.findLast(({ isMood }) => !isMood) ?? hours[0]
  const said = wishes.map((one) => JSON.stringify(one))
  // "why a ferry? I want a car"
  const gone = wishes.find((one) => one.kind === 'without')
  const next = gone && wishes.find((one) => one.kind === 'with')
  return wishes
    .filter((one, at) => (one.kind === 'hour' ? one === hour : said.indexOf(said[at]!) === at))
    .filter((one) => !next || one !== gone)
    .map((one) =>
      one === next && gone ? { kind: 'place', place: next.place, instead: gone.place.scene } : one,
    )
}

export const wishesIn = (text: string, language: Language): Wish[] =>
  joined(remarksIn(text, language).flatMap(wishesOf))

const paces: readonly Pace[] = ['calm', 'steady', 'quick']

export const changedPace = (pace: Pace, kind: 'slower' | 'faster'): Pace =>
  paces[Math.min(2, Math.max(0, paces.indexOf(pace) + (kind === 'slower' ? -1 : 1)))]!
