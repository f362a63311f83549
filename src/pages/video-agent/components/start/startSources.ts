/** The current sources of a film, for the start screen. */
import type { PlainMessageKey } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import type { VideoAsset, VideoClip, VideoProject } from '@/services/videoAgentRecords'
import { asRecord, type ServerRecord } from '@/utils/serverFields'
import {
  findHighlightRange,
  findVerseChorusRange,
  isAudioScopeApplied,
  manifestFileOfType,
  parseDurationMs,
  parseJsonList,
  type SongClip,
} from '@/utils/songClips'

export type AudioScope = NonNullable<VideoClip['audio_scope']>

/** A named part of the song. */
export interface SongPart {
  scope: AudioScope
  label: PlainMessageKey
  clip?: SongClip
  /** In ms. */
  length: number
  isAvailable: boolean
  isSelected: boolean
}

const TEXTS = 'video_agent.video_creation_start'
const RUNNING = new Set(['preparing', 'queued', 'processing'])

/** Returns the part that a project uses: the whole song if none is set. */
export const usedClip = (project: VideoClip | null | undefined, songLength: number): SongClip => ({
  start: project?.audio_start_ms ?? 0,
  end: project?.audio_end_ms ?? songLength,
})

export const isSameClip = (one: SongClip, other: SongClip) =>
  one.start === other.start && one.end === other.end

/** Returns the video from which a film starts, and its poster. */
export function referenceFilm(reference: Partial<VideoAsset> | undefined) {
  const video = manifestFileOfType(reference, 'video')
  const files = parseJsonList(reference?.file_manifest?.files).map(asRecord)
  const picture = files.find(({ media_type }) => media_type === 'image')
  return { src: String(video.url ?? ''), poster: String(video.thumb_url || picture?.url || '') }
}

/** True if a song's highlight is its chorus. */
function isClimax(
  song: ClientSong | null | undefined,
  structure: ServerRecord,
  highlight: SongClip | null,
) {
  if (asRecord(structure.ranges).highlight) return true
  return song?.climaxSegments?.some((segment) => {
    if (segment.kind !== 'chorus') return false
    const alone = findHighlightRange({ climax_segments: [segment] })
    return alone?.start === highlight?.start && alone?.end === highlight?.end
  })
}

/** Reads a project's sources. Times are in ms. `song` is the song that the user chose last. */
export function readSources(
  project: VideoProject | null | undefined,
  song: ClientSong | null | undefined,
) {
  const {
    audio_asset: sound,
    source_song_snapshot: snapshot,
    reference_timing: timing,
  } = project ?? {}
  const profile = asRecord(sound?.profile)
  const structure = asRecord(profile.music_structure)
  const songLength =
    parseDurationMs(manifestFileOfType(sound, 'audio').duration_sec) ||
    parseDurationMs(song?.duration) ||
    parseDurationMs(snapshot?.duration_sec)
  const used = usedClip(project, songLength)
  const clipLength = project?.audio_end_ms ? used.end - used.start : songLength

  const partOf = (scope: AudioScope, label: PlainMessageKey, clip: SongClip | null): SongPart => {
    // If the song's analysis lacks this part, only the project may know its times.
    const isUsed = clip
      ? !!project && isAudioScopeApplied(project, scope, clip)
      : project?.audio_scope === scope && clipLength > 0
    const length = clip ? clip.end - clip.start : isUsed ? clipLength : 0
    const isAvailable = !!clip || isUsed
    return { scope, label, clip: clip ?? undefined, length, isAvailable, isSelected: isUsed }
  }
  const highlight = findHighlightRange({ ...song, ...profile })
  const highlightLabel = isClimax(song, structure, highlight) ? 'climax' : 'highlights'
  const whole = songLength > 0 ? { start: 0, end: songLength } : null
  const parts = [
    partOf('highlight', `${TEXTS}.${highlightLabel}`, highlight),
    partOf('verse_chorus', `${TEXTS}.verse_climax`, findVerseChorusRange(structure)),
    partOf('full', `${TEXTS}.the_whole_song`, whole),
  ]
  const scope = project?.audio_scope ?? 'full'
  const part = parts.find((each) => each.scope === scope)
  const isNamed = part && (scope === 'full' || !part.clip || part.isSelected)

  const hasMusic = !!(project?.audio_selection || project?.source_song_id)
  const isFaithful = project?.creative_mode === 'faithful'
  const hasOwnSound = project?.audio_source === 'reference_original'
  const referenceLength = timing?.duration_ms ?? 0
  const isLongEnough =
    project?.audio_source !== 'selected_audio' || songLength - used.start >= referenceLength

  return {
    hasMusic,
    isFaithful,
    /** The film keeps the sound of its reference video. */
    hasOwnSound,
    title: sound?.name || song?.title || snapshot?.title || '',
    songLength,
    clipLength,
    parts,
    partLabel: isNamed ? part.label : (`${TEXTS}.selected_clip` as const),
    /** The server is still looking for the song's parts. */
    isAnalysing: RUNNING.has(profile.music_structure_status),
    referenceLength,
    /** A text such as "12.00"; empty while the length is unknown. */
    referenceSeconds:
      secondsText(timing?.duration_sec) || secondsText((project?.target_duration_ms ?? 0) / 1000),
    isTooShort: isFaithful && songLength > 0 && songLength < referenceLength,
    canStart: isFaithful
      ? timing?.status === 'ready' && isLongEnough
      : hasMusic && !hasOwnSound && clipLength > 0,
  }
}
export type StartSources = ReturnType<typeof readSources>

const secondsText = (seconds: unknown) => (Number(seconds) > 0 ? Number(seconds).toFixed(2) : '')
