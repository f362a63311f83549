/** Compares a draft with the server's copy, and its source with the conversation's. */
import { asRecord, firstFilled, isSameId, type ServerRecord } from '../serverFields'
import type {
  ContinuationContext,
  ContinuationState,
  DraftContinuation,
  LyricsDraft,
} from './types'

const AUDIO_COVER_TYPES = new Set(['upload_cover', 'overpainting', 'underpainting'])

/** True for the cover types that begin with a recording. */
export const isAudioCoverType = (coverType: string | undefined): boolean =>
  AUDIO_COVER_TYPES.has(coverType ?? '')

/** True if the song will follow a melody or a recording. Only then does the reference strength matter. */
export function isAudioReferenceActive(draft: LyricsDraft): boolean {
  if (draft.melody_reference_id) return true
  if (draft.cover_type === 'none') return false
  if (draft.continuation?.source_audio) return true
  return Boolean(draft.audio_url) && isAudioCoverType(draft.cover_type || 'upload_cover')
}

/** The fields of a draft that a user can change, in comparable form. */
const contentOf = (draft: LyricsDraft) => [
  draft.title,
  draft.lyrics,
  draft.styles,
  draft.duration,
  Number(draft.voice_id ?? 0),
  Boolean(draft.make_instrumental),
  draft.style_negative,
  draft.melody_reference_id,
]

const strengthOf = (draft: LyricsDraft) => [
  draft.audio_reference_preset,
  draft.weirdness_constraint,
  draft.style_weight,
  draft.audio_weight,
]

const differ = (a: unknown[], b: unknown[]) => JSON.stringify(a) !== JSON.stringify(b)

export function isContinuationDocumentChanged(a: LyricsDraft, b: LyricsDraft): boolean {
  if (differ(contentOf(a), contentOf(b))) return true
  const countsStrength = isAudioReferenceActive(a) || isAudioReferenceActive(b)
  return countsStrength && differ(strengthOf(a), strengthOf(b))
}

/** Our media hosts, for conversations without a list of them from the server. */
const OWN_MEDIA = /^https:\/\/(?:media|(?:[a-z0-9-]+\.)?store)\.qova\.example(?::443)?(\/[^?#]*)/i

/** Returns the same text for all addresses of one of our own recordings, whatever their host and signature. */
export function normalizeOwnedAudioUrl(
  url: string | string[] | undefined,
  origins?: Record<string, string>,
): string {
  const text = (Array.isArray(url) ? url[0] : url) ?? ''
  if (!origins) {
    const path = OWN_MEDIA.exec(text)?.[1]
    return path ? `owned-audio:${path}` : text
  }
  const [, host = '', path] = /^https:\/\/([^/:?#]+)(?::443)?(\/[^?#]*)/i.exec(text) ?? []
  const name = host.toLowerCase()
  const alias = origins[name] ?? Object.values(origins).find((known) => known === name)
  return path && alias ? `owned-audio:${alias}${path}` : text
}

/** The recording, or else the song, that a draft builds on. */
export function findContinuationSourceAudio(
  draft: LyricsDraft,
  context: ContinuationContext,
): ServerRecord | undefined {
  const { continuation } = draft
  if (continuation?.source_audio) return continuation.source_audio
  const origins = context.audio_url_origins
  const url = normalizeOwnedAudioUrl(draft.audio_url, origins)
  const recording =
    url &&
    context.state?.audio_references?.find(
      ({ audio_url }) => normalizeOwnedAudioUrl(audio_url, origins) === url,
    )
  if (recording) return recording
  const songId = Number(firstFilled(continuation?.source_song_id, draft.qova_song_id))
  return (
    context.candidates?.find(({ song_id }) => Number(song_id) === songId) ?? continuation?.source
  )
}

export function isSameContinuationSource(
  draft: LyricsDraft,
  context: ContinuationContext,
): boolean {
  const own: DraftContinuation = draft.continuation ?? {}
  const state: Partial<ContinuationState> = context.state ?? {}

  const melody = firstFilled(draft.melody_reference_id, own.melody_reference_id)
  if (melody || state.melody_reference_id) return isSameId(melody, state.melody_reference_id)

  if (own.intent === 'reference' || state.intent === 'reference') {
    return (
      own.intent === state.intent &&
      isSameId(own.reference_song_id, state.reference_song_id) &&
      isSameId(own.reference_kind, state.reference_kind)
    )
  }

  const isNew = draft.cover_type === 'none'
  const song = isNew ? 0 : firstFilled(own.source_song_id, draft.qova_song_id)
  if (Number(song) || Number(state.source_song_id)) return isSameId(song, state.source_song_id)

  const hasAudio = !isNew && Boolean(firstFilled(draft.audio_url, own.source_audio))
  if (!hasAudio || !state.source_audio) return !hasAudio && !state.source_audio
  const { media_id, cover_type } = state.source_audio
  return (
    isSameId(asRecord(findContinuationSourceAudio(draft, context)).media_id, media_id) &&
    (draft.cover_type || 'upload_cover') === cover_type
  )
}
