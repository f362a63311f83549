/** The colour of a song's cover, which also lights the player. */
import type { RgbText } from '@/render/playerGround'

export const DEFAULT_COVER_COLOR: RgbText = '139, 92, 246'
const defaultCoverRgb: RgbText = '167, 139, 250'

/** Reads "#abc", "#aabbcc" or "r, g, b". Returns undefined for a hex text of another length. */
export function readCoverColor(text: string): RgbText | undefined {
  if (!text.startsWith('#')) return text
  const digits = text.length === 4 ? text.replace(/[^#]/g, '$&$&') : text
  if (!/^#[\da-f]{6}$/i.test(digits)) return undefined
  return [1, 3, 5].map((start) => Number.parseInt(digits.slice(start, start + 2), 16)).join(', ')
}

/** Makes the colour light enough for marks on a dark sheet. */
export function accentForCoverColor(color: RgbText): RgbText {
  if (!color || color === DEFAULT_COVER_COLOR) return defaultCoverRgb
  const channels = color.split(',').map((part) => Number.parseInt(part, 10))
  if (channels.length !== 3 || channels.some(Number.isNaN)) return defaultCoverRgb
  const [r, g, b] = channels as [number, number, number]
  const luminance = (299 * r + 587 * g + 114 * b) / 1000
  const lift = luminance < 40 ? 0.7 : luminance < 80 ? 0.4 : 0
  return channels.map((channel) => Math.round(channel + (255 - channel) * lift)).join(', ')
}
