/** Lyrics with a time for each line, as the server keeps them for a song. */
import { firstFilled, firstPresent, numberOf, parseRecord, recordOf } from './serverFields'

export interface LyricsWord {
  start_ms: number
  end_ms: number
  text: string
}

export interface LyricsLine {
  id: string
  /** Null: not timed yet. */
  start_ms: number | null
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

const LAST_MS = 86_400_000

export function clampLyricMs(value: unknown): number | null {
  const number = numberOf(value)
  if (number === undefined || !Number.isFinite(number)) return null
  return Math.min(LAST_MS, Math.max(0, Math.round(number)))
}

export function newLyricLineId(position: number): string {
  const random = Math.random().toString(36).slice(2, 8).padEnd(6, '0')
  return `line_${Date.now().toString(36)}_${position}_${random}`
}

/** Times come in ms or, in older documents, in seconds. */
function readMs(ms: unknown, seconds: unknown): number | null {
  if (ms !== undefined && ms !== null) return clampLyricMs(ms)
  return seconds === undefined ? null : clampLyricMs(Number(seconds) * 1000)
}

const textOrNull = (value: unknown) => String(value ?? '') || null

function readWords(value: unknown): LyricsWord[] {
  if (!Array.isArray(value)) return []
  return value.flatMap((entry) => {
    const word = recordOf(entry) ?? {}
    const start_ms = readMs(word.start_ms, word.start)
    const end_ms = readMs(word.end_ms, word.end)
    const text = String(word.text ?? '')
    const isWhole = start_ms !== null && end_ms !== null && end_ms > start_ms && text
    return isWhole ? [{ start_ms, end_ms, text }] : []
  })
}

function readLine(entry: unknown, position: number): LyricsLine {
  const line = recordOf(entry) ?? {}
  return {
    id: String(line.id ?? '') || newLyricLineId(position),
    start_ms: readMs(line.start_ms, line.start),
    end_ms: readMs(line.end_ms, line.end),
    text: String(line.text ?? '').replace(/\r\n|\r|\n/g, ' '),
    section: textOrNull(line.section),
    words: readWords(line.words),
  }
}

/** Takes a record, its JSON text or anything else; what is unreadable is an empty document. */
export function normalizeLyricsDocument(value: unknown): LyricsDocument {
  const document = parseRecord(value) ?? {}
  const lines = Array.isArray(document.lines) ? document.lines.map(readLine) : []
  const isTimed = lines.length > 0 && lines.every((line) => line.start_ms !== null)
  return {
    schema_version: 1,
    timeline_state: isTimed ? 'timed' : 'untimed',
    language: textOrNull(document.language),
    alignment_mode: textOrNull(document.alignment_mode),
    lines,
  }
}

const isYes = (value: unknown) => value === true || Number(value) === 1

export function normalizeLyricsTimelineResponse(
  answer: unknown,
  songId: number | string,
): LyricsTimelineResponse {
  const outer = recordOf(answer) ?? {}
  const data = recordOf(outer.data) ?? outer
  const song = recordOf(data.song) ?? {}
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
