/** Lyrics with a time for each line, as the server keeps them for a song. */
import { randomText } from './randomText'
import {
  asRecord,
  firstFilled,
  firstPresent,
  numberOf,
  parseRecord,
  recordOf,
} from './serverFields'

/**
 * Words read from the server have text and an end later than their start; `readWords` drops the
 * others.
 */
export interface LyricsWord {
  start_ms: number
  end_ms: number
  text: string
}

export interface LyricsLine {
  id: string
  /** Null: not timed yet. */
  start_ms: number | null
  /**
   * Can be null even if the start is known. `shiftLyricLine` then takes the line to be 2000 ms
   * long.
   */
  end_ms: number | null
  text: string
  /** "verse", "chorus" … */
  section: string | null
  words: LyricsWord[]
}

export interface LyricsDocument {
  schema_version: 1
  /** "timed" when every line has a start. */
  timeline_state: 'timed' | 'untimed'
  language: string | null
  alignment_mode: string | null
  lines: LyricsLine[]
}

export interface LyricsTimelineResponse {
  song_id: number
  current_revision: number
  auto_revision: number | null
  public_revision: number | null
  review_status: string
  can_restore_auto: boolean
  is_owner: boolean
  document: LyricsDocument
  song?: {
    id: number
    title: string
    cover_url: string
    cover_url_small: string
    audio_url: string
    duration: number | null
  }
}

/**
 * Upper limit for times that are read: 24 hours in ms.
 */
const LAST_MS = 86_400_000

/**
 * Returns null for what isn't a finite number, and otherwise a whole number within the limits: -5
 * gives 0, and 1500.6 gives 1501.
 */
export function clampLyricMs(value: unknown): number | null {
  const number = numberOf(value)
  if (number === undefined || !Number.isFinite(number)) return null
  return Math.min(LAST_MS, Math.max(0, Math.round(number)))
}

/**
 * Lines made in the same millisecond share the time part, so the position and six random
 * characters tell them apart.
 */
export function newLyricLineId(position: number): string {
  return `line_${Date.now().toString(36)}_${position}_${randomText(6)}`
}

/** Times come in ms or, in older documents, in seconds. */
function readMs(ms: unknown, seconds: unknown): number | null {
  // A value in ms wins even if it can't be read; the seconds aren't tried then.
  if (ms !== undefined && ms !== null) return clampLyricMs(ms)
  // 1.5 seconds become 1500 ms. A missing field has to give null, since 0 would mean a line at the
  // very start.
  return seconds === undefined ? null : clampLyricMs(Number(seconds) * 1000)
}

const textOrNull = (value: unknown) => String(value ?? '') || null

/**
 * Leaves out a word without both times, without text, or with an end that isn't after its start.
 * The rest keep their order.
 */
function readWords(value: unknown): LyricsWord[] {
  if (!Array.isArray(value)) return []
  return value.flatMap((entry) => {
    const word = asRecord(entry)
    const start_ms = readMs(word.start_ms, word.start)
    const end_ms = readMs(word.end_ms, word.end)
    const text = String(word.text ?? '')
    // Compares the times with null, because 0 is a valid start.
    const isWhole = start_ms !== null && end_ms !== null && end_ms > start_ms && text
    return isWhole ? [{ start_ms, end_ms, text }] : []
  })
}

/**
 * Serves as the callback of `map`, so `position` is the index in the list. Line breaks in the text
 * become spaces, which keeps each entry a single line.
 */
function readLine(entry: unknown, position: number): LyricsLine {
  const line = asRecord(entry)
  return {
    id: String(line.id ?? '') || newLyricLineId(position),
    start_ms: readMs(line.start_ms, line.start),
    end_ms: readMs(line.end_ms, line.end),
    text: String(line.text ?? '').replace(/\r\n|\r|\n/g, ' '),
    section: textOrNull(line.section),
    words: readWords(line.words),
  }
}

/** Accepts a record, its JSON text or anything else. Unreadable values give an empty document. */
export function normalizeLyricsDocument(value: unknown): LyricsDocument {
  const document = parseRecord(value) ?? {}
  const lines = Array.isArray(document.lines) ? document.lines.map(readLine) : []
  // `every` is true for an empty list, so the length is tested too. The state follows from the
  // lines; one stored in the input is ignored.
  const isTimed = lines.length > 0 && lines.every((line) => line.start_ms !== null)
  return {
    schema_version: 1,
    timeline_state: isTimed ? 'timed' : 'untimed',
    language: textOrNull(document.language),
    alignment_mode: textOrNull(document.alignment_mode),
    lines,
  }
}

/** An independent copy, also of a reactive document. */
export const cloneLyricsDocument = (document: LyricsDocument): LyricsDocument =>
  JSON.parse(JSON.stringify(document))

/** Turns a document into text. Documents with the same content give the same text, so they can be compared. */
export const serializeLyricsDocument = (document: unknown): string =>
  JSON.stringify(normalizeLyricsDocument(document))

const SHORTEST_LINE_MS = 100
const NEW_LINE_MS = 2000
const LAST_LINE_MS = 3000

/**
 * Has no upper limit, unlike `clampLyricMs`, and lets NaN through. Callers with an uncertain
 * number test it with `Number.isFinite` first.
 */
const wholeMs = (ms: number) => Math.max(0, Math.round(ms))

/** Creates an empty line between two others. It starts where the song is playing, if that is between them. */
export function createTimelineLine(place: {
  index: number
  timed: boolean
  currentMs?: number
  previous?: LyricsLine
  next?: LyricsLine
}): LyricsLine {
  const { previous, next } = place
  const line: LyricsLine = {
    id: newLyricLineId(place.index),
    start_ms: null,
    end_ms: null,
    text: '',
    section: previous?.section || null,
    words: [],
  }
  // In an untimed document the new line keeps null for both times.
  if (!place.timed) return line

  const before = previous?.start_ms ?? 0
  // Turns null into undefined, so that one test covers both a missing next line and one without a
  // time.
  const after = next?.start_ms ?? undefined
  const now = Number.isFinite(place.currentMs) ? wholeMs(place.currentMs!) : undefined
  // Used as it is only at the end of the list: after a line from 5000 to 8000, the new one runs
  // from 8000 to 10000.
  let start = Math.max(before + SHORTEST_LINE_MS, previous?.end_ms ?? before + NEW_LINE_MS)
  // The playing time must lie strictly between both starts. Otherwise the middle is taken: with
  // starts at 4000 and 8000 and the song at 9000, the line starts at 6000.
  if (now !== undefined && now > before && (after === undefined || now < after)) start = now
  else if (after !== undefined) start = Math.round((before + after) / 2)
  // Fills the gap up to the next line. The minimum length matters more than the gap: between 4000
  // and 4050 the line runs from 4025 to 4125.
  const end = after === undefined ? start + NEW_LINE_MS : Math.max(start + SHORTEST_LINE_MS, after)
  return { ...line, start_ms: start, end_ms: end }
}

/** Moves a line and its words to another time. A line without a time stays as it is. */
export function shiftLyricLine(line: LyricsLine, startMs: number): LyricsLine {
  if (line.start_ms === null) return line
  const start = wholeMs(startMs)
  const length = (line.end_ms ?? line.start_ms + NEW_LINE_MS) - line.start_ms
  // Words move by the same distance as their line. If a line from 5000 to 8000 goes to 7000, a
  // word from 5500 to 6000 goes to 7500 to 8000.
  const moved = start - line.start_ms
  return {
    ...line,
    start_ms: start,
    end_ms: start + Math.max(SHORTEST_LINE_MS, length),
    words: line.words.map((word) => ({
      ...word,
      start_ms: Math.max(0, word.start_ms + moved),
      end_ms: Math.max(1, word.end_ms + moved),
    })),
  }
}

/** Ends each line at the start of the next one, and the last at `positionMs`, if all lines have a start. */
export function finalizeLineEndTimes(document: LyricsDocument, positionMs: number): LyricsDocument {
  const copy = cloneLyricsDocument(document)
  const { lines } = copy
  // One missing start leaves the times of all lines as they were. The caller still gets a copy,
  // never its own document.
  if (!lines.length || lines.some((line) => line.start_ms === null)) return copy
  const position = Number.isFinite(positionMs) ? wholeMs(positionMs) : 0
  for (const [index, line] of lines.entries()) {
    const start = line.start_ms!
    const next = lines[index + 1]
    // A position at or before the start of the last line can't be its end, so the line gets 3000
    // ms instead: 60000 with a position of 58000 ends at 63000.
    const last = position > start ? position : start + LAST_LINE_MS
    line.end_ms = next ? Math.max(start + SHORTEST_LINE_MS, next.start_ms!) : last
    line.words = []
  }
  // The copy may still carry "untimed" from before its lines got their starts.
  copy.timeline_state = 'timed'
  return copy
}

/** 83456 → "01:23.4" */
export function formatLyricTime(ms: number | null): string {
  if (ms === null) return '--:--.-'
  // Rounds down, so the display never runs ahead of the song. 83456 gives 834 tenths, which split
  // into 1 minute, 23 seconds and 4 tenths. Minutes go on after 59: an hour reads "60:00.0".
  const tenths = Math.floor(wholeMs(ms) / 100)
  const two = (value: number) => String(value).padStart(2, '0')
  return `${two(Math.floor(tenths / 600))}:${two(Math.floor(tenths / 10) % 60)}.${tenths % 10}`
}

/**
 * Accepts true, 1 and "1". The text "true" counts as no.
 */
const isYes = (value: unknown) => value === true || Number(value) === 1

export function normalizeLyricsTimelineResponse(
  answer: unknown,
  songId: number | string,
): LyricsTimelineResponse {
  const outer = asRecord(answer)
  // The fields may be wrapped in `data` or stand at the top level.
  const data = recordOf(outer.data) ?? outer
  // If this record has no fields, the result has no `song` key at all.
  const song = asRecord(data.song)
  const status = firstFilled(data.review_status, data.publish_status, data.audit_status) ?? 'none'
  return {
    song_id: Number(firstPresent(data.song_id, song.id, songId)),
    current_revision: Number(
      firstPresent(data.current_revision, data.revision, data.lyrics_revision, 0),
    ),
    auto_revision: numberOf(data.auto_revision) ?? null,
    public_revision: numberOf(data.public_revision) ?? null,
    review_status: status === 'not_required' ? 'none' : String(status),
    can_restore_auto: isYes(data.can_restore_auto),
    is_owner: isYes(data.is_owner),
    document: normalizeLyricsDocument(
      firstFilled(data.document, data.lyrics_document, data.timeline),
    ),
    ...(Object.keys(song).length > 0 && {
      song: {
        id: Number(firstPresent(song.id, songId)),
        title: String(song.title ?? ''),
        cover_url: String(firstFilled(song.cover_url, song.image_url) ?? ''),
        cover_url_small: String(song.cover_url_small ?? ''),
        audio_url: String(song.audio_url ?? ''),
        duration: numberOf(firstPresent(song.duration_seconds, song.duration)) ?? null,
      },
    }),
  }
}
