/** Limits the height of a film's frame to this many times its width. */
const TALLEST = 2.4

/** Returns a film's frame for a ratio like "9:16": its height in % of its width. */
export function frameOf(ratio: string) {
  const [width = 0, height = 0] = ratio.split(':').map(Number)
  const isKnown = width > 0 && height > 0
  return {
    height: isKnown ? 100 * Math.min(TALLEST, height / width) : 160,
    isLandscape: isKnown && width >= height,
  }
}
