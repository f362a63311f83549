/** The times at which a clip shows each line of the lyrics. */
import { hasTimedLyrics, lyricTimeOffsetSeconds, parseLrc } from '@/utils/lrc'

export interface TimedLine {
  text: string
  /** In seconds from the start of the clip. */
  start: number
  end: number
}

const SHORTEST_LINE = 0.2
/** Time in seconds. Lines shown for less are left out, and so are shorter pauses between equal lines. */
const BLINK = 0.05

export function buildVideoLyricTimeline(
  lrc: string,
  clipStart: number,
  duration: number,
): TimedLine[] {
  if (!hasTimedLyrics(lrc)) return []
  const clipEnd = clipStart + duration
  const lines = parseLrc(lrc)
  const shown: TimedLine[] = []
  for (const [index, { text, time }] of lines.entries()) {
    const start = index ? Math.max(0, time - lyricTimeOffsetSeconds) : 0
    const next = lines[index + 1]
    const end = Math.max(start + SHORTEST_LINE, next ? next.time - lyricTimeOffsetSeconds : clipEnd)
    const line = {
      text,
      start: Math.max(0, start - clipStart),
      end: Math.min(duration, end - clipStart),
    }
    if (line.end <= line.start + BLINK) continue
    const last = shown.at(-1)
    if (last?.text === text && line.start <= last.end + BLINK) {
      last.end = Math.max(last.end, line.end)
    } else shown.push(line)
  }
  return shown
}
