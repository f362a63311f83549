/** Types shared by a medal's view and its renderer. */
import type { BadgePresentation } from '@/utils/badges'

export type BadgeModelSeries = 'plays' | 'evidence' | 'sheaf-rank' | 'festival-image-plaque'
export type BadgeModelLevel = 1 | 2 | 3

/** The view hands over a new record with each change. */
export interface BadgeRenderOptions {
  /** False takes the model away. */
  active: boolean
  /** Turns slowly after the user has let go. */
  autoRotate: boolean
  /** Swings in when it is seen first. */
  playIntroMotion: boolean
  hideFallbackUntilReady: boolean
  /** A colour of CSS: behind the first frame, so that nothing shines through. */
  firstFrameBackground: string
  /** "low": fewer pixels, rough edges. */
  quality: string
  badgeLevel: BadgeModelLevel
  badgeSeries: BadgeModelSeries
  /** On top of the scale of its series. */
  modelScale: number
  /** The picture that a plaque wears. */
  frontTextureSrc: string
  /** On the back, with `acquiredText`. */
  ownerName: string
  acquiredText: string
  showOwnerEngraving: boolean
  presentationConfig: BadgePresentation | null
}

export type BadgeRenderState =
  /** The first frame is on the screen. */
  | { state: 'ready' }
  /** Once for each view. */
  | { state: 'first_drag' }
  /** The picture stands in for the model. */
  | {
      state: 'fallback'
      reason: 'webgl2_unavailable' | 'initialization_failed' | 'artwork_loading_failed'
    }

/** A mesh for each material: triangles, three numbers a corner. */
export interface MedalShape {
  [material: string]: {
    position: Float32Array
    normal: Float32Array
    uv?: Float32Array
    color?: Float32Array
  }
}
