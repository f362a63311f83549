/** The moments that a song's progress bar marks. A finger on the bar snaps to them. */
import type { ClimaxSegment } from '@/services/songMapper'

export interface ProgressMark {
  key: string
  /** The marked position, in seconds. */
  anchor: number
  /** From 0.5 to 99.5, so that a mark never sticks out at an end of the bar. */
  anchorPercent: number
  rank: number
  type: 'highlight' | 'vocal_start'
}

const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value))
const percentOf = (anchor: number, duration: number) => clamp((anchor / duration) * 100, 0.5, 99.5)

/** Distance in seconds within which a mark catches the finger. */
export const snapRadius = (duration: number): number =>
  duration > 0 ? clamp(0.006 * duration, 1.2, 2.6) : 0

function highlightMarks(duration: number, segments: readonly Partial<ClimaxSegment>[]) {
  const marks = segments.flatMap((segment, index): ProgressMark[] => {
    const [from, to] = [Number(segment.start), Number(segment.end)]
    if (!Number.isFinite(from) || !Number.isFinite(to) || from < 0 || to <= from) return []
    const start = Math.min(from, duration)
    const end = clamp(to, start, duration)
    if (end - start < 1) return []
    const wanted = Number(segment.anchor ?? start)
    const anchor = clamp(Number.isFinite(wanted) ? wanted : start, start, end)
    const rank = Number.isFinite(Number(segment.rank)) ? Number(segment.rank) : index + 1
    const key = `${rank}-${Math.round(anchor * 1000)}`
    return [{ key, anchor, anchorPercent: percentOf(anchor, duration), rank, type: 'highlight' }]
  })
  return marks.toSorted((a, b) => a.rank - b.rank || a.anchor - b.anchor).slice(0, 2)
}

/** Returns the two best highlights, and the start of the singing if no highlight or end is close to it. */
export function findProgressMarks(
  duration: number,
  segments: readonly Partial<ClimaxSegment>[] = [],
  vocalStart?: number,
): ProgressMark[] {
  if (!(duration > 0)) return []
  const marks = highlightMarks(duration, segments)
  const radius = snapRadius(duration)
  const isFree =
    vocalStart !== undefined &&
    vocalStart > 1.5 &&
    vocalStart < duration - 1 &&
    marks.every(({ anchor }) => Math.abs(anchor - vocalStart) > radius)
  if (isFree) {
    marks.push({
      key: `vocal-${Math.round(vocalStart * 1000)}`,
      anchor: vocalStart,
      anchorPercent: percentOf(vocalStart, duration),
      rank: 2,
      type: 'vocal_start',
    })
  }
  return marks
}

/** Returns the mark that catches a finger at this second. */
export function nearestMark(
  marks: readonly ProgressMark[],
  time: number,
  duration: number,
): ProgressMark | undefined {
  const apart = (mark: ProgressMark) => Math.abs(mark.anchor - time)
  return marks
    .filter((mark) => apart(mark) <= snapRadius(duration))
    .reduce<ProgressMark | undefined>(
      (best, mark) => (best && apart(best) <= apart(mark) ? best : mark),
      undefined,
    )
}
