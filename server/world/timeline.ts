/** The timed lyrics of a song: made with the song, edited by its owner, sent as LRC and SRT. */
import type { Arrangement } from '../media/arrangement'
import { singLine } from '../media/singing'
import type { LyricsDocument, LyricsTimeline, TimelineLine } from './types'

const DAY_MS = 86_400_000
const ms = (seconds: number) => Math.round(seconds * 1000)

/**
 * Line ids count from 1, and times go from seconds to whole milliseconds, so 12.3456 becomes
 * 12346. Without `withWords`, each line gets an empty word list, and `lrcOf` then writes its plain
 * text.
 */
export function timelineOf(
  arrangement: Arrangement,
  language: string,
  withWords: boolean,
): LyricsDocument {
  return {
    schema_version: 1,
    timeline_state: arrangement.lines.length > 0 ? 'timed' : 'untimed',
    language: language || null,
    alignment_mode: 'auto',
    lines: arrangement.lines.map((line, index) => ({
      id: `line_${index + 1}`,
      start_ms: ms(line.start),
      end_ms: ms(line.end),
      text: line.text,
      section: line.section,
      words: withWords
        ? singLine(arrangement, line).map((word) => ({
            start_ms: ms(word.start),
            end_ms: ms(word.end),
            text: word.text,
          }))
        : [],
    })),
  }
}

/**
 * Works on a copy, so the stored revision keeps its times. The state has to change together with
 * the times, because `lrcOf` and `srtOf` rely on a start for every line of a timed document.
 */
export const withoutTimes = (document: LyricsDocument): LyricsDocument => ({
  ...document,
  timeline_state: 'untimed',
  lines: document.lines.map(({ id, text, section }) => ({
    ...{ id, text, section },
    ...{ start_ms: null, end_ms: null, words: [] },
  })),
})

function timeOf(value: unknown): number | null {
  // `Number(null)` and `Number('')` are both 0, so without this check a missing time would turn
  // into the very start of the song.
  if (value === null || value === undefined || value === '') return null
  const time = Number(value)
  // Clamps to one day: -5 becomes 0, and 1234.6 becomes 1235. Text that isn't a number gives null.
  return Number.isFinite(time) ? Math.min(DAY_MS, Math.max(0, Math.round(time))) : null
}

/** Checks an edited document. Returns undefined if it isn't valid. */
export function readDocument(value: unknown): LyricsDocument | undefined {
  const document = value as Partial<LyricsDocument> | null
  if (!document || !Array.isArray(document.lines)) return undefined
  const lines = document.lines.map((line: Partial<TimelineLine>, index): TimelineLine => ({
    id: String(line.id || `line_${index + 1}`),
    start_ms: timeOf(line.start_ms),
    end_ms: timeOf(line.end_ms),
    text: String(line.text ?? '').replace(/\r\n?|\n/g, ' '),
    section: line.section ? String(line.section) : null,
    words: Array.isArray(line.words) ? line.words : [],
  }))
  // A single line without a start makes the whole document untimed. A missing end is allowed,
  // since `srtOf` fills it in.
  const timed = lines.length > 0 && lines.every((line) => line.start_ms !== null)
  return {
    schema_version: 1,
    timeline_state: timed ? 'timed' : 'untimed',
    language: document.language ?? null,
    alignment_mode: 'manual',
    lines,
  }
}

export function revisionOf({ revisions, current }: LyricsTimeline, wanted = 0): LyricsDocument {
  // Revisions count from 1. The default 0 reads index -1, finds nothing and falls back to the
  // current revision, as does a number past the end.
  return revisions[wanted - 1] ?? revisions[current - 1]!
}

const two = (value: number) => String(Math.floor(value)).padStart(2, '0')

function lrcTime(time: number): string {
  // Each part is rounded down, so none can spill over into the next: 61,234 ms gives 01:01.23.
  return `${two(time / 60_000)}:${two((time / 1000) % 60)}.${two((time / 10) % 100)}`
}

export function lrcOf({ lines, timeline_state }: LyricsDocument): string {
  if (timeline_state === 'untimed') return lines.map((line) => line.text).join('\n')
  return lines
    .map(({ start_ms, text, words }) => {
      const last = words.at(-1)
      const sung = last
        ? words.map((word) => `<${lrcTime(word.start_ms)}>${word.text}`).join('') +
          `<${lrcTime(last.end_ms)}>`
        : text
      return `[${lrcTime(start_ms!)}]${sung}`
    })
    .join('\n')
}

function srtTime(time: number): string {
  const clock = `${two(time / 3_600_000)}:${two((time / 60_000) % 60)}:${two((time / 1000) % 60)}`
  return `${clock},${String(time % 1000).padStart(3, '0')}`
}

export function srtOf({ lines, timeline_state }: LyricsDocument): string {
  if (timeline_state === 'untimed') return ''
  return lines
    .map((line, index) => {
      // Without an end, a line lasts until the next one starts. The last line gets three seconds,
      // so a start at 10,000 ends at 13,000.
      const end = line.end_ms ?? lines[index + 1]?.start_ms ?? line.start_ms! + 3000
      return `${index + 1}\n${srtTime(line.start_ms!)} --> ${srtTime(end)}\n${line.text}\n`
    })
    .join('\n')
}
