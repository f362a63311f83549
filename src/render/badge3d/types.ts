/** Types shared by a medal's view and its renderer. */
import type { BadgePresentation } from '@/utils/badges'

export type BadgeModelSeries = 'plays' | 'evidence' | 'sheaf-rank' | 'festival-image-plaque'
export type BadgeModelLevel = 1 | 2 | 3

/** The view hands over a new record with each change. */
export interface BadgeRenderOptions {
  /** False takes the model away. */
  active: boolean
  /** Turns the medal slowly while nobody touches it. */
  autoRotate: boolean
  /** Lets the medal swing into place when it appears. */
  playIntroMotion: boolean
  hideFallbackUntilReady: boolean
  /** CSS colour of the background until the first frame is on the screen. */
  firstFrameBackground: string
  /** "low": fewer pixels, rough edges. */
  quality: string
  badgeLevel: BadgeModelLevel
  badgeSeries: BadgeModelSeries
  /** Multiplied by the scale of the medal's series. */
  modelScale: number
  /** The picture on the front of a plaque. */
  frontTextureSrc: string
  /** Engraved on the back, like `acquiredText`. */
  ownerName: string
  acquiredText: string
  showOwnerEngraving: boolean
  presentationConfig: BadgePresentation | null
}

export type BadgeRenderState =
  /** The first frame is on the screen. */
  | { state: 'ready' }
  /** The user has touched the medal for the first time in this view. */
  | { state: 'first_drag' }
  /** The model can't be shown, and a picture takes its place. */
  | {
      state: 'fallback'
      reason: 'webgl2_unavailable' | 'initialization_failed' | 'artwork_loading_failed'
    }

/** One mesh for each material. The arrays hold the corners of its triangles one after another. */
export interface MedalShape {
  [material: string]: {
    position: Float32Array
    normal: Float32Array
    uv?: Float32Array
    color?: Float32Array
  }
}
