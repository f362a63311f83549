/** The plan of a film: directions, designs and shots. */
import type { Look } from '../media/portraits'
import type { SceneName } from '../media/scenes'
import type { FilmShot, Light } from './film'
import type { Wish } from './hear'

export type Hour = 'dawn' | 'day' | 'dusk' | 'night'

/** Dawn and dusk have the same light. */
export const lightAt = (hour: Hour): Light => (hour === 'dawn' ? 'dusk' : hour)

/** How long each shot lasts. */
export type Pace = 'calm' | 'steady' | 'quick'

export interface Place {
  /** In the words of the user or the song, if they mention the place. */
  name: string
  scene: SceneName
}

export interface Direction {
  id: string
  title: string
  /** Says in a sentence or two how the song would be filmed. */
  promise: string
  place: Place
  hour: Hour
  pace: Pace
  /** The line of the song that `promise` quotes. */
  line?: string
  /** Replaces the main person of a remade video by somebody else or by nobody. */
  lead?: 'new' | 'nobody'
  /** The user's own text for the direction. Its wishes are carried out when the direction is chosen. */
  told?: string
}

/** Everything that is needed to draw a design. */
export interface DesignFacts {
  /** A description that the user can edit. */
  summary: string
  look?: Look
  place: Place
  hour: Hour
  /** The user's own picture, which is shown as it is. */
  materialId?: string
}

/** A person, place or thing that several shots show. */
export interface Design extends DesignFacts {
  id: string
  kind: 'character' | 'scene' | 'object'
  name: string
  /** All pictures drawn so far, latest last. */
  pictures: DesignPicture[]
  /** Changed since the last drawing. */
  isChanged: boolean
  /** The revision of an earlier picture that the user went back to. */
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
  /** The design whose picture hangs in the scene. */
  printId?: string
  /** The photo that shows the lead, if there are several. */
  photoId?: string
  /** The line sung during the shot. */
  line: string
  /** The user's own description, which replaces the director's. */
  words?: string
}

export interface Plan {
  /** Remakes the user's video instead of filming a song. */
  isRemake: boolean
  directions: Direction[]
  /** The chosen direction, with all changes that the user has asked for since. */
  chosen?: Direction
  /** Wishes about the proposals, which later proposals follow as well. */
  wishes: Wish[]
  /** The main person, in the user's words. Empty if none was named. */
  who: string
  isWithoutPeople: boolean
  /** Motifs that the user wants to see beside the film's place, and those that the user doesn't. */
  motifs: Record<'shown' | 'unwanted', SceneName[]>
  designs: Design[]
  shots: PlannedShot[]
}

export const newPlan = (): Plan => ({
  isRemake: false,
  directions: [],
  wishes: [],
  who: '',
  isWithoutPeople: false,
  motifs: { shown: [], unwanted: [] },
  designs: [],
  shots: [],
})
