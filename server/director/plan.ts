/** The plan of a film: what was proposed, chosen, designed and arranged. */
import type { SceneName } from '../media/scenes'
import type { Look } from '../media/portraits'
import type { FilmShot, Light } from './film'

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
  light: Light
  pace: Pace
  /** Whose film it is. */
  who?: string
}

/** Somebody or something that the film shows in several shots. */
export interface Design {
  id: string
  kind: 'character' | 'scene' | 'object'
  name: string
  /** What it looks like, in words that the user may change. */
  summary: string
  look?: Look
  place?: Place
  /** A picture that was given: it is shown as it is. */
  materialId?: string
  /** As it was drawn, the latest last. */
  pictures: DesignPicture[]
  /** The picture that counts; the latest unless an earlier one was brought back. */
  shownRevision?: number
  /** Changed since it was drawn. */
  isChanged?: boolean
}

export interface DesignPicture {
  revision: number
  key: string
  /** The design as it was then. */
  facts: Pick<Design, 'summary' | 'look' | 'place' | 'materialId'>
  light: Light
}

export interface PlannedShot extends Pick<FilmShot, 'start' | 'end' | 'move'> {
  id: string
  place: Place
  light: Light
  hasPerson: boolean
  /** What is sung meanwhile. */
  line: string
  /** In the user's own words, in place of the director's. */
  words?: string
}

export interface Plan {
  directions: Direction[]
  /** With the wishes that came after it was chosen. */
  chosen?: Direction
  isWithoutPeople: boolean
  designs: Design[]
  shots: PlannedShot[]
}

export const newPlan = (): Plan => ({
  directions: [],
  isWithoutPeople: false,
  designs: [],
  shots: [],
})
