/** Places the picture of a medal on its stage exactly where the model's first frame will show the medal. */
import type { BadgeModelSeries } from './types'

/** A square part of the stage. Lengths are fractions of the stage's height. */
interface Frame {
  side: number
  /** How far its middle lies above the stage's middle. */
  rise: number
}

/** The medal turns about a point that lies this far above the middle. */
const AXIS = 0.0638

/** The smallest squares that hold the largest medal of each series. Here, `rise` counts from `AXIS`. */
const frames: Record<BadgeModelSeries, Frame> = {
  plays: { side: 0.84, rise: -0.043 },
  evidence: { side: 0.72, rise: -0.024 },
  'sheaf-rank': { side: 0.67, rise: -0.012 },
  'festival-image-plaque': { side: 0.67, rise: 0 },
}

export function pictureFrame(series: BadgeModelSeries, modelScale = 1): Frame {
  const { side, rise } = frames[series]
  return { side: side * modelScale, rise: AXIS + rise * modelScale }
}
