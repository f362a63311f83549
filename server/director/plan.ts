/** The plan of a film: what was proposed, chosen, designed and arranged. */
import type { Look } from '../media/portraits'
import type { SceneName } from '../media/scenes'
import type { FilmShot, Light } from './film'
import type { Wish } from './hear'

export type Hour = 'dawn' | 'day' | 'dusk' | 'night'

/** Low light is the same in the morning and in the evening. */
export const lightAt = (hour: Hour): Light => (hour === 'dawn' ? 'dusk' : hour)

/** How long one picture stays. */
export type Pace = 'calm' | 'steady' | 'quick'

export interface Place {
  /** As the user or the song calls it. */
  name: string
  scene: SceneName
}

export interface Direction {
  id: string
  title: string
  promise: string
  place: Place
  hour: Hour
  pace: Pace
  /** The sung line that it grew from. */
  line?: string
  /** What the user has written into it, which counts as soon as it is taken. */
  told?: string
}

/** What a picture of somebody or something shows. */
export interface DesignFacts {
  /** In words that the user may change. */
  summary: string
  look?: Look
  place: Place
  hour: Hour
  /** A picture that was given: it is shown as it is. */
  materialId?: string
}

/** Somebody or something that the film shows in several shots. */
export interface Design extends DesignFacts {
  id: string
  kind: 'character' | 'scene' | 'object'
  name: string
  /** As it was drawn, the latest last. */
  pictures: DesignPicture[]
  /** Changed since it was drawn. */
  isChanged: boolean
  /** An earlier picture that was brought back. */
  restoredRevision?: number
}

export interface DesignPicture {
  revision: number
  key: string
  facts: DesignFacts
}

export interface PlannedShot extends Pick<FilmShot, 'start' | 'end' | 'move'> {
  id: string
  place: Place
  hour: Hour
  hasPerson: boolean
  /** The design whose given picture hangs in it. */
  printId?: string
  /** What is sung meanwhile. */
  line: string
  /** In the user's own words, in place of the director's. */
  words?: string
}

export interface Plan {
  /** Of a video that is made again. */
  isRemake: boolean
  directions: Direction[]
  /** With the wishes that came after it was chosen. */
  chosen?: Direction
  /** Asked of what was proposed, and heeded in every later proposal. */
  wishes: Wish[]
  /** Whose film it is, as the user calls them; empty where nobody was named. */
  who: string
  isWithoutPeople: boolean
  designs: Design[]
  shots: PlannedShot[]
}

export const newPlan = (): Plan => ({
  isRemake: false,
  directions: [],
  wishes: [],
  who: '',
  isWithoutPeople: false,
  designs: [],
  shots: [],
})
