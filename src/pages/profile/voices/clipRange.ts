/** The chosen part of a song, in seconds. */
export interface Clip {
  start: number
  end: number
}

export interface ClipBounds {
  duration: number
  shortest: number
  longest: number
}

const USUAL_LENGTH = 30

/**
 * An inverted range yields `low`, so clamp(5, 8, 3) is 8.
 */
const clamp = (value: number, low: number, high: number) =>
  high < low ? low : Math.min(high, Math.max(low, value))
const rounded = (clip: Clip): Clip => ({
  start: Math.round(clip.start * 100) / 100,
  end: Math.round(clip.end * 100) / 100,
})

/** Lets the clip be the whole song if the song is shorter than any clip. `isClipValid` then refuses it. */
function within({ duration, shortest, longest }: ClipBounds): ClipBounds {
  // The floor keeps the length above zero even before a song's duration is known.
  const length = Math.max(0.01, duration)
  return {
    duration: length,
    shortest: Math.min(shortest, length),
    longest: Math.min(longest, length),
  }
}

export const firstClip = ({ duration, shortest }: ClipBounds): Clip => ({
  start: 0,
  end: Math.min(duration, Math.max(shortest, USUAL_LENGTH)),
})

export function moveStart({ end }: Clip, time: number, bounds: ClipBounds): Clip {
  const { shortest, longest } = within(bounds)
  // With an end of 40 and limits of 10 to 30 seconds, the start may lie between 10 and 30.
  const start = clamp(time, Math.max(0, end - longest), Math.max(0, end - shortest))
  return rounded({ start, end })
}

export function moveEnd({ start }: Clip, time: number, bounds: ClipBounds): Clip {
  const { duration, shortest, longest } = within(bounds)
  const last = Math.min(duration, start + longest)
  // Close to the song's end both limits meet: with a duration of 60, a start of 55 and a shortest
  // clip of 10, the end is 60. That clip of 5 seconds is left for `isClipValid` to refuse.
  return rounded({ start, end: clamp(time, Math.min(duration, start + shortest), last) })
}

/** Moves the whole clip to begin at `time`. */
export function moveClip(clip: Clip, time: number, bounds: ClipBounds): Clip {
  const { duration, shortest, longest } = within(bounds)
  // A length of 0 counts as unset and becomes 30 before the limits apply.
  const length = clamp(clip.end - clip.start || USUAL_LENGTH, shortest, longest)
  const start = clamp(time, 0, Math.max(0, duration - length))
  return rounded({ start, end: start + length })
}

export function isClipValid({ start, end }: Clip, bounds: ClipBounds): boolean {
  // Subtracting decimals leaves tiny errors, as 0.3 - 0.1 gives slightly less than 0.2, so the
  // length is rounded before it is compared.
  const length = Math.round((end - start) * 100) / 100
  // The tolerance is for an end rounded up past the song: 61.237 becomes 61.24.
  return length >= bounds.shortest && length <= bounds.longest && end <= bounds.duration + 0.05
}
