/** A clip of a song, in seconds, and how far it may be moved and stretched. */

export interface AudioRange {
  start: number
  end: number
}

export interface RangeLimits {
  duration: number
  minDuration: number
  /** 0: the whole song. */
  maxDuration: number
}

export type RangeHandle = 'start' | 'end'

const USUAL_LENGTH = 30

/** Limits a value. NaN becomes the minimum. */
export const clampToRange = (value: number, min: number, max: number): number =>
  Math.min(max, Math.max(min, Number.isFinite(value) ? value : min))

export const roundToTenth = (value: number): number => Math.round(value * 10) / 10

const lengthOf = (value: number) => (value > 0 && Number.isFinite(value) ? value : 0)

export function normalizeRangeLimits(limits: RangeLimits): RangeLimits {
  const duration = lengthOf(limits.duration)
  const minDuration = Math.min(duration, lengthOf(limits.minDuration))
  const maxDuration = clampToRange(lengthOf(limits.maxDuration) || duration, minDuration, duration)
  return { duration, minDuration, maxDuration }
}

const rangeFrom = (start: number, length: number): AudioRange => ({
  start: roundToTenth(start),
  end: roundToTenth(start + length),
})

export function normalizeAudioRange(range: AudioRange, limits: RangeLimits): AudioRange {
  const { duration, minDuration, maxDuration } = normalizeRangeLimits(limits)
  if (!duration) return { start: 0, end: 0 }
  const start = clampToRange(range.start, 0, duration)
  const end = clampToRange(range.end, 0, duration)
  const wanted = Math.abs(end - start) || Math.min(USUAL_LENGTH, duration)
  const length = clampToRange(wanted, minDuration, maxDuration)
  return rangeFrom(clampToRange(Math.min(start, end), 0, duration - length), length)
}

/** Moves one end of the clip. The other end stays where it is. */
export function moveRangeHandle(
  range: AudioRange,
  handle: RangeHandle,
  time: number,
  limits: RangeLimits,
): AudioRange {
  const { duration, minDuration, maxDuration } = normalizeRangeLimits(limits)
  const { start, end } = normalizeAudioRange(range, limits)
  if (handle === 'start') {
    const earliest = Math.max(0, end - maxDuration)
    const latest = Math.max(0, end - minDuration)
    return { start: roundToTenth(clampToRange(time, earliest, latest)), end }
  }
  const earliest = Math.min(duration, start + minDuration)
  const latest = Math.min(duration, start + maxDuration)
  return { start, end: roundToTenth(clampToRange(time, earliest, latest)) }
}

/** Moves the whole clip, so that it begins at `start`, or as near to it as the song allows. */
export function moveRange(range: AudioRange, start: number, limits: RangeLimits): AudioRange {
  const { duration } = normalizeRangeLimits(limits)
  const shown = normalizeAudioRange(range, limits)
  const length = shown.end - shown.start
  return rangeFrom(clampToRange(start, 0, duration - length), length)
}
