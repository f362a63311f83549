/** Edits of timed lyrics. They return the result, and never change the given document. */
import type { PlainMessageKey } from '@/locales/translate'
import {
  createTimelineLine,
  finalizeLineEndTimes,
  type LyricsDocument,
  type LyricsLine,
  shiftLyricLine,
} from '@/utils/lyricsDocument'

export const isTimed = ({ start_ms }: LyricsLine): boolean => start_ms !== null

export const hasAllTimes = ({ lines }: LyricsDocument): boolean =>
  lines.length > 0 && lines.every(isTimed)

/** Returns the index of the first line without a time, or of the last line if all have one. */
export function nextUntimed({ lines }: LyricsDocument): number {
  const index = lines.findIndex((line) => !isTimed(line))
  return index < 0 ? Math.max(0, lines.length - 1) : index
}

function withLines(document: LyricsDocument, lines: LyricsLine[]): LyricsDocument {
  const timeline_state = lines.length > 0 && lines.every(isTimed) ? 'timed' : 'untimed'
  return { ...document, lines, timeline_state }
}

const withLine = (document: LyricsDocument, index: number, line: LyricsLine) =>
  withLines(document, document.lines.with(index, line))

/** Keeps a line's start between those of its neighbours. */
function betweenNeighbours({ lines }: LyricsDocument, index: number, ms: number): number {
  const lowest = lines[index - 1]?.start_ms ?? 0
  const highest = lines[index + 1]?.start_ms ?? Number.MAX_SAFE_INTEGER
  return Math.max(lowest, Math.min(highest, Math.round(ms)))
}

export function moveLine(document: LyricsDocument, index: number, ms: number): LyricsDocument {
  const line = document.lines[index]
  if (!line || !isTimed(line)) return document
  return withLine(document, index, shiftLyricLine(line, betweenNeighbours(document, index, ms)))
}

/** Moves all lines by the same time. Does nothing until all of them have times. */
export function moveAll(document: LyricsDocument, byMs: number): LyricsDocument {
  if (!hasAllTimes(document)) return document
  const lines = document.lines.map((line) => shiftLyricLine(line, line.start_ms! + byMs))
  return withLines(document, lines)
}

/**
 * Sets the start of the next line without a time. Returns undefined until the song has passed the start of
 * the line before. Once the last line has its start, all lines get their ends.
 */
export function markNext(
  document: LyricsDocument,
  ms: number,
  songEndMs: number,
): { document: LyricsDocument; index: number } | undefined {
  const index = nextUntimed(document)
  const line = document.lines[index]
  if (!line || isTimed(line)) return undefined
  const before = document.lines[index - 1]?.start_ms ?? null
  if (before !== null && ms <= before) return undefined
  const marked = withLine(document, index, { ...line, start_ms: ms, end_ms: null, words: [] })
  return {
    document: hasAllTimes(marked) ? finalizeLineEndTimes(marked, songEndMs) : marked,
    index,
  }
}

/** Removes a line's times, and the ends of all lines, which `markNext` sets again with the last start. */
export function unmark(document: LyricsDocument, index: number): LyricsDocument {
  const lines = document.lines.map((line, position): LyricsLine =>
    position === index
      ? Object.assign({}, line, { start_ms: null, end_ms: null, words: [] })
      : Object.assign({}, line, { end_ms: null }),
  )
  return withLines(document, lines)
}

/** Changes a line's text and drops the times of its words, which no longer fit. */
export function writeLine(document: LyricsDocument, index: number, typed: string): LyricsDocument {
  const line = document.lines[index]
  const text = typed.replace(/\r\n|\r|\n/g, ' ')
  if (!line || line.text === text) return document
  return withLine(document, index, { ...line, text, words: [] })
}

export function insertLine(
  document: LyricsDocument,
  index: number,
  currentMs: number,
): LyricsDocument {
  const { lines } = document
  const line = createTimelineLine({
    index,
    timed: hasAllTimes(document),
    currentMs,
    previous: lines[index - 1],
    next: lines[index],
  })
  return withLines(document, lines.toSpliced(index, 0, line))
}

/** Keeps a section's name when its first line is removed. */
export function removeLine(document: LyricsDocument, index: number): LyricsDocument {
  const { lines } = document
  const next = lines[index + 1]
  const heir = next && !next.section ? { ...next, section: lines[index]!.section } : next
  return withLines(document, lines.toSpliced(index, 2, ...(heir ? [heir] : [])))
}

export interface TimelineFault {
  key: PlainMessageKey
  /** The faulty line, if it is a single one. */
  index?: number
}

/** Returns the first fault that prevents saving. Two lines may start together. */
export function findFault({ lines }: LyricsDocument): TimelineFault | undefined {
  const blank = lines.findIndex(({ text }) => !text.trim())
  if (blank >= 0) {
    return { key: 'ui.lyrics_timeline.there_are_still_blank_lyrics_please', index: blank }
  }
  if (!lines.some(isTimed)) return undefined
  if (!lines.every(isTimed)) return { key: 'ui.lyrics_timeline.the_timeline_is_not_finished_yet' }
  for (const [index, { start_ms, end_ms }] of lines.entries()) {
    if (end_ms === null || end_ms <= start_ms!) {
      return { key: 'ui.lyrics_timeline.the_end_time_of_a_sentence', index }
    }
    if (start_ms! < (lines[index - 1]?.start_ms ?? 0)) {
      return { key: 'ui.lyrics_timeline.lyrics_time_needs_to_be_arranged', index }
    }
  }
  return undefined
}
