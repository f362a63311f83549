/**
 * Proposes three ways to film a song, with different places, light and pace. Each is based on the user's words or the
 * lyrics.
 */
import { languageOf } from '../agent/language'
import { namesIn, themeOf } from '../agent/listen'
import type { Idea, Language } from '../agent/types'
import { scenesOfTheme } from '../media/coverIdeas'
import type { SceneName } from '../media/scenes'
import { scenesNamed } from '../media/sceneWords'
import { hashText, randomFrom } from '../random'
import { hourIn, picture, wishesIn, withoutHours } from './hear'
import { type FilmSign, filmSignsIn } from './hearing/signs'
import type { Music } from './music'
import type { Direction, Hour, Pace, Place } from './plan'
import type { VideoFacts } from '../media/film'
import { directorTalk } from './talk/talk'

export interface Subject {
  language: Language
  /** The user's own words; empty if they ask the director for ideas. */
  idea: string
  music: Music
  /** The reference video that sets the light and the rhythm. */
  look?: VideoFacts
  isWithoutPeople: boolean
  /** Proposals that the user has rejected. */
  unwanted: readonly Direction[]
  /** Motifs that the user doesn't want to see. */
  avoided: readonly SceneName[]
  /** Number of earlier proposals. */
  count: number
  seed: string
}

/** A place to film, with the line of the lyrics that names it, if any. */
interface Anchor extends Place {
  line?: string
}

const unseen: ReadonlySet<FilmSign> = new Set<FilmSign>([
  ...(['film', 'shot', 'photo', 'people', 'nobody', 'song', 'idea', 'cuts', 'vague'] as const),
  ...(['dawn', 'daylight', 'dusk', 'night'] as const),
])

/** Tells what a film shows from words that belong to the request: "my three photos". */
function isSeen(word: string, language: Language): boolean {
  const last = filmSignsIn(word, language).at(-1)
  return last === undefined || last.end < word.length || !unseen.has(last.sign)
}

const seenWords = ({ named, language }: Idea) =>
  [...named.place, ...named.thing].filter((word) => isSeen(word, language))

/** The person that the film is about. A word also counts as a person if "who" follows: "a diver who …". */
export function personIn({ named, told, language }: Idea): string {
  const isPerson = (word: string) =>
    filmSignsIn(word, language).some(({ sign }) => sign === 'trade' || sign === 'kin') ||
    new RegExp(String.raw`\b${word.split(' ').at(-1)!.replace(/\W/g, '.')}\s+who\b`, 'i').test(told)
  return named.who.find((word) => isSeen(word, language)) ?? named.thing.find(isPerson) ?? ''
}

/** Motifs of the latest proposals don't return. Older ones do, so that there are always some left. */
const LATEST = 24

/** Places that the user names come first, then those in the lyrics, then those that suit the song. */
function* placesFor(subject: Subject, told: Idea): Generator<Anchor> {
  const { idea, language, music, seed } = subject
  const talk = directorTalk(language)
  const whole = music.song?.arrangement.lines.map(({ text }) => text) ?? []
  const theme = themeOf([idea, music.song?.mood, ...whole].join(' '))
  const fitting = mixed(theme ? scenesOfTheme[theme] : allFitting, seed)
  if (idea) {
    const person = personIn(told)
    for (const name of seenWords(told).filter((word) => word !== person)) {
      for (const scene of [...scenesNamed(name), ...fitting])
        yield { name: talk.yours(name), scene }
    }
    for (const scene of scenesNamed(withoutHours(idea, language))) yield { name: '', scene }
  }
  const lines = music.lines.map(({ text }) => text)
  for (const line of [
    ...mixed(lines, `${seed} lines`),
    music.title,
    ...mixed(whole, `${seed} song`),
  ]) {
    const scenes = scenesNamed(line)
    const isOwn = scenes.length > 0 && languageOf(line) === language
    const words = isOwn ? Object.values(namesIn(line, language)).flat() : []
    for (const scene of scenes) {
      const name = words.find((word) => scenesNamed(word)[0] === scene)
      yield { name: name ? talk.sung(talk.yours(name)) : '', scene, line }
    }
  }
  const worn = music.song?.cover.scene
  for (const scene of [...(worn ? [worn] : []), ...fitting, ...mixed(allFitting, seed)]) {
    yield { name: '', scene }
  }
}

/** Three places that differ from each other and from the latest proposals. */
function anchorsOf(subject: Subject, told: Idea): Anchor[] {
  const { scenes } = directorTalk(subject.language)
  const before = subject.unwanted.slice(-LATEST).map(({ place }) => place)
  const taken = new Set<SceneName>([...subject.avoided, ...before.map(({ scene }) => scene)])
  const names = new Set(before.map(({ name }) => name))
  const anchors: Anchor[] = []
  for (const { name: own, scene, line } of placesFor(subject, told)) {
    const name = own || scenes[scene]
    if (taken.has(scene) || names.has(name)) continue
    taken.add(scene)
    names.add(name)
    if (anchors.push({ name, scene, line }) === 3) break
  }
  return anchors
}

const allFitting = [...new Set(Object.values(scenesOfTheme).flat())]

function mixed<T>(items: readonly T[], seed: string): T[] {
  const random = randomFrom(seed)
  return items
    .map((item) => ({ item, place: random() }))
    .toSorted((one, other) => one.place - other.place)
    .map(({ item }) => item)
}

const lightsApart: Record<Hour, [Hour, Hour]> = {
  dawn: ['night', 'day'],
  day: ['dusk', 'night'],
  dusk: ['day', 'night'],
  night: ['dawn', 'day'],
}
const byNight: ReadonlySet<SceneName> = new Set<SceneName>(['planet', 'eclipse'])

/** Tells whether the place can be shown at this hour. Moon and stars need the dark, and the sun doesn't shine there. */
export const isSeenAt = (scene: SceneName, hour: Hour): boolean =>
  hour === 'night' ? scene !== 'sunrays' : hour !== 'day' || !byNight.has(scene)

/** The first direction gets the requested hour. */
function hoursFor([, ...others]: readonly Anchor[], first: Hour): Hour[] {
  const apart = lightsApart[first]
  const areSeen = others.every(({ scene }, index) => isSeenAt(scene, apart[index]!))
  return [first, ...(areSeen ? apart : apart.toReversed())]
}

const pacesApart: Record<Pace, [Pace, Pace]> = {
  calm: ['steady', 'quick'],
  steady: ['calm', 'quick'],
  quick: ['calm', 'steady'],
}

function brightness(colours: readonly string[]): number {
  const shares = colours.flatMap((colour) =>
    [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16) / 255),
  )
  return shares.reduce((sum, share) => sum + share, 0) / (shares.length || 1)
}

/** The time of day that a video seems to show. */
function hourOf({ colours }: VideoFacts): Hour {
  const light = brightness(colours)
  return light < 0.3 ? 'night' : light < 0.55 ? 'dusk' : 'day'
}

const tempos: readonly (readonly [number, Pace])[] = [
  [84, 'calm'],
  [118, 'steady'],
]

function paceOf(subject: Subject, told: Idea): Pace {
  const { music, look } = subject
  if (look) return 'steady' // the video's own cuts set the rhythm
  const wishes = wishesIn(told.told, told.language)
  if (wishes.some(({ kind }) => kind === 'slower')) return 'calm'
  const tempo = music.song?.arrangement.tempo ?? 100
  return tempos.find(([below]) => tempo < below)?.[1] ?? 'quick'
}

const hours: readonly Hour[] = ['dusk', 'day', 'night', 'dawn']

const LONGEST_QUOTE = 26

/** Shortens a line to quote it in a sentence, without a full stop at its end. */
export function bare(line: string): string {
  const parts = line.split(/(?<=[,;:，；：،])/u)
  let quote = parts[0]!
  for (const part of parts.slice(1)) {
    if (quote.length + part.length > LONGEST_QUOTE) break
    quote += part
  }
  return quote.replace(/[\s,.;:!?，。；：！？،؛؟…]+$/u, '')
}

/** Adds a title and a promise that match the direction. */
export function wordDirection(
  direction: Omit<Direction, 'title' | 'promise'>,
  {
    language,
    who,
    isWithoutPeople,
  }: Pick<Subject, 'language' | 'isWithoutPeople'> & { who: string },
): Direction {
  const talk = directorTalk(language)
  const { place, hour, pace, line } = direction
  const promise = talk.promises[pace][hashText(place.name) % 2]!
  return {
    ...direction,
    title: talk.title(place.name, hour),
    promise: promise({
      who: isWithoutPeople ? talk.nobody : who ? talk.yours(who) : talk.somebody,
      line: line ? talk.quote(bare(line)) : talk.loudest,
    }),
  }
}

export interface Proposal {
  who: string
  directions: Direction[]
  /** The first direction uses the user's idea. */
  isTold: boolean
}

export function proposeDirections(subject: Subject): Proposal {
  const { idea, language, music, look, count, seed } = subject
  const told = picture(idea, language)
  const who = idea ? personIn(told) : ''
  const round = `${seed} ${count}`
  const first =
    hourIn(idea, language) ?? (look ? hourOf(look) : hours[hashText(round) % hours.length]!)
  const firstPace = paceOf(subject, told)
  const anchors = anchorsOf(subject, told)
  const quoted = new Set(anchors.map(({ line }) => line))
  const apart = hoursFor(anchors, first)
  const sung = mixed([...new Set(music.lines.map(({ text }) => text))], round)
  const others = sung.filter((text) => !quoted.has(text))
  const directions = anchors.map(({ name, scene, line }, index) =>
    wordDirection(
      {
        id: `direction-${count + index + 1}`,
        place: { name, scene },
        hour: apart[index]!,
        pace: index === 0 ? firstPace : pacesApart[firstPace][index - 1]!,
        line: line ?? others.shift() ?? music.lines[0]?.text,
      },
      { ...subject, who },
    ),
  )
  const isTold = idea !== '' && anchors[0]!.line === undefined
  return { who, directions, isTold }
}

const leads = [undefined, 'new', 'nobody'] as const

/** Words the proposals for a remade video. If the user wants nobody in it, the one without people comes first. */
export function wordRemakes({
  language,
  who,
  isWithoutPeople,
}: Pick<Subject, 'language' | 'isWithoutPeople'> & { who: string }) {
  const talk = directorTalk(language)
  const remakes = talk
    .remakes(who ? talk.yours(who) : talk.somebody)
    .map(([title, promise], index) => ({ title, promise, lead: leads[index] }))
  return isWithoutPeople ? remakes.toReversed() : remakes
}

/** Proposes who appears in a remade video. Nothing else in it changes. */
export function proposeRemakes(subject: Subject, video: string): Proposal {
  const { idea, language, look, count } = subject
  const who = idea ? personIn(picture(idea, language)) : ''
  const directions = wordRemakes({ ...subject, who }).map(
    ({ title, promise, lead }, index): Direction => ({
      id: `direction-${count + index + 1}`,
      title,
      promise,
      lead,
      place: { name: video, scene: 'record' },
      hour: look ? hourOf(look) : 'day',
      pace: 'steady',
    }),
  )
  return { who, directions, isTold: idea !== '' }
}
