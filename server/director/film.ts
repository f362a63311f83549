/** The plan of a film, made by the director and drawn by `media/film`. */
import type { Look } from '../media/portraits'
import type { SceneName } from '../media/scenes'

export type Light = 'day' | 'dusk' | 'night'

export interface FilmShot {
  /** In seconds. Shots follow each other without gaps. */
  start: number
  end: number
  scene: SceneName
  light: Light
  /** The direction in which the view moves. */
  move: 'left' | 'right' | 'closer' | 'away'
  /** The person in the picture. */
  person?: Look
  /** The user's picture, which hangs in the scene as a print. */
  print?: Uint8Array
}

export type FilmRatio = '9:16' | '16:9' | '1:1'
