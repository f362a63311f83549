/**
 * The director's ears: the song agent's signs, and those of a film. `server/README.md` tells how the word lists work.
 */
import { wordsOf } from '../../agent/hearing/clauses'
import { isQuality } from '../../agent/hearing/moods'
import { type Found, type Quality, type Sign, signsIn, type Words } from '../../agent/hearing/signs'
import type { Language } from '../../agent/types'
import type { SceneName } from '../../media/scenes'
import { isScene, sceneWords } from '../../media/sceneWords'
import { arabic } from './arabic'
import { chinese } from './chinese'
import { english } from './english'
import { german } from './german'

/** The director's own signs. Each language has a word list for them. */
type OwnSign =
  | 'dawn'
  | 'daylight'
  | 'dusk'
  | 'night'
  /** "Anybody", "faces". */
  | 'people'
  /** "Nobody", "just the landscape". */
  | 'nobody'
  /** "The main character". */
  | 'lead'
  /** People by what they do: "Bäcker". */
  | 'trade'
  | Look
  | 'film'
  | 'shot'
  | 'cuts'
  | 'closer'
  | 'wider'
  /** A photo from the user. */
  | 'photo'
  /** "Mood", "style": nothing that a film could show. */
  | 'vague'
  /** "Film it", "go on": agrees with what the director has proposed. */
  | 'goOn'
  /** "Design one for me". */
  | 'design'
  | 'skip'
  /** In front of a place: "by", "in". */
  | 'at'
  /** "Set it", "move it", in front of a place. */
  | 'set'
  /** "Somewhere else". */
  | 'elsewhere'

/** Hair, clothes and their colours. `blond` and `ginger` only describe hair. */
type Look = 'hair' | 'clothes' | 'glasses' | 'beard' | Cut | Colour
type Cut = 'longHair' | 'shortHair' | 'curls' | 'bun' | 'bob'
type Colour = 'black' | 'brown' | 'red' | 'blue' | 'green' | 'yellow' | 'white' | HairColour
type HairColour = 'blond' | 'ginger' | 'grey'

export type FilmSign = OwnSign | SceneName | Sign | 'number'

/** The director's own signs, and more words for motifs and for the agent's signs. */
export type FilmWords = Record<OwnSign, string> & Partial<Record<Sign | SceneName, string>>

export type FilmFound = Omit<Found, 'sign'> & { sign: FilmSign }

const deeds: ReadonlySet<string> = new Set([
  ...['add', 'drop', 'change', 'move', 'want', 'not', 'too', 'more', 'less', 'good', 'bad'],
])

/** Prefers the director's own signs, then deeds and moods, among equally long expressions: "cold" is no snow. */
function joined(film: FilmWords, language: Language): Words {
  const agent = wordsOf[language]
  const all = Object.entries({ ...film, ...sceneWords, ...agent }) as [string, string][]
  const rankOf = (sign: string) =>
    isQuality(sign as Quality) || deeds.has(sign) ? 1 : sign in agent ? 3 : isScene(sign) ? 2 : 0
  const lists = all
    .toSorted(([one], [other]) => rankOf(one) - rankOf(other))
    .map(([sign, list]) => {
      const more = (sign in agent || isScene(sign)) && film[sign as 'add']
      return [sign, more ? `${more}, ${list}` : list]
    })
  // names of things such as "railway bridge" mean something in a film
  return { ...Object.fromEntries(lists), frame: { ...agent.frame, thing: '' } }
}

const lexicons: Record<Language, Words> = {
  en: joined(english, 'en'),
  zh: joined(chinese, 'zh'),
  de: joined(german, 'de'),
  ar: joined(arabic, 'ar'),
}

export const lexiconOf = (language: Language): Words => lexicons[language]

export const filmSignsIn = (text: string, language: Language): FilmFound[] =>
  signsIn(text, lexicons[language]) as FilmFound[]
