/** Finds parts of a song in the server's analysis: its highlight, and a verse with the following chorus. */
import { asRecord, parseJson, type ServerRecord } from './serverFields'

/** In whole ms. */
export interface SongClip {
  start: number
  end: number
}

/** The shortest climax that counts as a highlight, in ms. */
const SHORTEST = 1000

/** "3:05", "1:02:03" or seconds; 0 for everything else. */
export function parseDurationMs(value: unknown): number {
  const text = String(value ?? '').trim()
  const isClock = /^\d+(:\d{2}){1,2}$/.test(text)
  const seconds = isClock
    ? text.split(':').reduce((sum, part) => sum * 60 + Number(part), 0)
    : Number(text)
  return seconds > 0 && Number.isFinite(seconds) ? Math.round(seconds * 1000) : 0
}

/** Returns a list, also from its JSON text. Anything else gives an empty list. */
export function parseJsonList(value: unknown): unknown[] {
  const list = typeof value === 'string' ? parseJson(value) : value
  return Array.isArray(list) ? list : []
}

/** 65999 → "01:05" */
export function formatClock(ms: unknown): string {
  if (typeof ms !== 'number' || !Number.isFinite(ms) || ms < 0) return '--:--'
  const seconds = Math.floor(ms / 1000)
  return [Math.floor(seconds / 60), seconds % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
}

/** Returns the first file of this type that users can see or hear; an empty record if there is none. */
export function manifestFileOfType(
  asset: unknown,
  mediaType: 'image' | 'video' | 'audio',
): ServerRecord {
  const { files } = asRecord(asRecord(asset).file_manifest)
  const isWanted = (file: ServerRecord) =>
    file.media_type === mediaType && file.role !== 'semantic_carrier'
  return parseJsonList(files).map(asRecord).find(isWanted) ?? {}
}

/** Undefined unless both are times, and in this order. */
function clipOf(start: unknown, end: unknown): SongClip | undefined {
  if (typeof start !== 'number' || typeof end !== 'number') return undefined
  const isClip = Number.isFinite(start) && Number.isFinite(end) && start >= 0 && end > start
  return isClip ? { start: Math.round(start), end: Math.round(end) } : undefined
}

const inMs = (seconds: unknown) => (seconds === undefined ? undefined : Number(seconds) * 1000)

/** Returns the highlight that the server's analysis names, or else the song's first climax. */
export function findHighlightRange(source: unknown): SongClip | null {
  const song = asRecord(source)
  const { highlight } = asRecord(asRecord(song.music_structure).ranges)
  const told = asRecord(highlight)
  const named = clipOf(inMs(told.start), inMs(told.end))
  if (named) return named

  const length = parseDurationMs(song.duration_sec ?? song.duration)
  const segments = parseJsonList(song.climax_segments ?? song.climaxSegments).map(asRecord)
  for (const { start_ms, startMs, start, end_ms, endMs, end } of segments) {
    const from = Number(start_ms ?? startMs ?? inMs(start))
    const clip = clipOf(from, Number(end_ms ?? endMs ?? inMs(end)))
    if (clip && clip.end - clip.start >= SHORTEST && (!length || clip.end <= length)) return clip
  }
  return null
}

/** Returns the part from the first verse to the end of the following chorus. */
export function findVerseChorusRange(structure: unknown): SongClip | null {
  const segments = parseJsonList(asRecord(structure).segments).map(asRecord)
  const verse = segments.find(({ label }) => label === 'verse')
  const chorus = segments.find(({ label, start }) => label === 'chorus' && start >= verse?.end)
  return (verse && chorus && clipOf(inMs(verse.start), inMs(chorus.end))) ?? null
}

/** True when a video project uses this part of its song already. */
export function isAudioScopeApplied(
  project: { audio_scope?: string; audio_start_ms?: number; audio_end_ms?: number },
  scope: string,
  clip?: SongClip | null,
): boolean {
  if (project.audio_scope !== scope) return false
  const start = project.audio_start_ms ?? 0
  const end = project.audio_end_ms
  if (scope === 'full') return start === 0 && (end ?? clip?.end) === clip?.end
  return !!clip && start === clip.start && end === clip.end
}
