/** The sound that previews a user's voice: the recording, or the part of a song that it came from. */
import { asRecord, firstFilled, numberOf, type ServerRecord } from './serverFields'

export interface VoicePreviewSource {
  src: string
  /** In seconds. Only for a voice that was cut from a song. */
  startTime?: number
  endTime?: number
}

export const voicePreviewSourceUrl = (voice: ServerRecord): string =>
  String(firstFilled(voice.original_audio_url, voice.request_audio_url) ?? '').trim()

export const isVoicePreviewable = (voice: ServerRecord): boolean =>
  voice.status === 'succeeded' && voicePreviewSourceUrl(voice) !== ''

export function resolveVoicePreviewSource(voice: ServerRecord): VoicePreviewSource {
  const src = voicePreviewSourceUrl(voice)
  const ext = asRecord(voice.ext)
  if (firstFilled(voice.audio_source_from, ext.source) !== 'song') return { src }
  const startTime = secondsOf(ext.vocal_start_s)
  const endTime = secondsOf(ext.vocal_end_s)
  return startTime >= 0 && endTime > startTime ? { src, startTime, endTime } : { src }
}

function secondsOf(value: unknown): number {
  const isReadable = typeof value === 'number' || (typeof value === 'string' && value.trim())
  const seconds = isReadable ? numberOf(value) : undefined
  return Number.isFinite(seconds) ? seconds! : NaN
}
