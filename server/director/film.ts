/** A film as it is planned: the director tells of it, `media/film` draws it. */
import type { Look } from '../media/portraits'
import type { SceneName } from '../media/scenes'

export type Light = 'day' | 'dusk' | 'night'

export interface FilmShot {
  /** Seconds of the film. A shot begins where the one before ends, on a bar line of the song. */
  start: number
  end: number
  scene: SceneName
  light: Light
  /** Where the view goes while the shot lasts. */
  move: 'left' | 'right' | 'closer' | 'away'
  /** Who stands in the picture. */
  person?: Look
  /** A picture that the user gave: it hangs as a print in the scene. */
  print?: Uint8Array
}

export type FilmRatio = '9:16' | '16:9' | '1:1'
