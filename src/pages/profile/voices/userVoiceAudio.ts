/** Voice samples: their limits, picking a file, and reading its length. */
import { chooseFile } from '@/composables/media/chooseFile'
import { shownLocale, translate } from '@/locales/translate'
import { checkPickedFileSize } from '@/services/upload/fileSizes'
import { readSoundDuration } from '@/services/upload/mediaDuration'
import { formatUnit } from '@/utils/formatUnit'
import { formatSecondsClock } from '@/utils/time'

export const voiceFormats = ['mp3', 'wav'] as const
export type VoiceFormat = (typeof voiceFormats)[number]

export interface SampleLimits {
  minDurationMs: number
  maxDurationMs: number
  maxFileSizeBytes: number
  formats: readonly VoiceFormat[]
}

export const voiceAudioLimits: SampleLimits = {
  minDurationMs: 10_000,
  maxDurationMs: 180_000,
  maxFileSizeBytes: 20_971_520,
  formats: voiceFormats,
}

export const LONGEST_VOICE_NAME = 20

export interface VoiceSample {
  path: string
  name: string
  extension: VoiceFormat
  durationMs: number
  /** In bytes; 0 if unknown. */
  size: number
  /** The path of a temporary copy, which we have to delete. */
  copy?: string
}

/** Its message is meant for the user. */
export class VoiceSampleError extends Error {
  override readonly name = 'VoiceSampleError'
}

const MEASURED_WITHIN = 5_000

/** Returns the format by the file's name, or "" for one that can't be used. */
export function voiceAudioExtension(name: string): VoiceFormat | '' {
  const file = name.split('?')[0]!.split('#')[0]!
  const extension = file.includes('.') ? file.slice(file.lastIndexOf('.') + 1).toLowerCase() : ''
  return voiceFormats.find((known) => known === extension) ?? ''
}

export const defaultVoiceFileName = (extension: VoiceFormat = 'mp3'): string =>
  `voice_${Date.now()}.${extension}`

/** "MP3 / WAV" */
export const formatNames = (formats: readonly VoiceFormat[]): string =>
  formats.map((format) => format.toUpperCase()).join(' / ')

/** Returns "1 min 30 sec" in the user's language. */
export function formatVoiceDuration(milliseconds: number): string {
  const isLength = Number.isFinite(milliseconds) && milliseconds > 0
  const whole = isLength ? Math.round(milliseconds / 1000) : 0
  const [minutes, seconds] = [Math.floor(whole / 60), whole % 60]
  try {
    const inUnits = (value: number, unit: 'minute' | 'second') =>
      formatUnit(value, unit, 'short', shownLocale.value)
    const parts = [minutes && inUnits(minutes, 'minute'), seconds && inUnits(seconds, 'second')]
    return parts.filter(Boolean).join(' ') || inUnits(0, 'second')
  } catch {
    return formatSecondsClock(whole) // this phone can't write units in the language
  }
}

/** Returns the allowed length, such as "10 sec–3 min". */
export const durationRule = ({ minDurationMs, maxDurationMs }: SampleLimits): string =>
  `${formatVoiceDuration(minDurationMs)}–${formatVoiceDuration(maxDurationMs)}`

/** Resolves with the length in ms. Rejects with a message for the user. */
export async function probeVoiceSampleDuration(source: string): Promise<number> {
  const seconds = await readSoundDuration(source, MEASURED_WITHIN)
  if (seconds) return seconds * 1000
  console.warn('[VoiceAudio] the length could not be read', /^https?:/i.test(source))
  throw new VoiceSampleError(translate('profile.voice_manager.unable_to_read_the_audio_duration'))
}

export function checkSampleDuration(
  durationMs: number,
  { minDurationMs, maxDurationMs }: SampleLimits,
): void {
  if (!Number.isFinite(durationMs) || durationMs <= 0) {
    throw new VoiceSampleError(translate('profile.voice_manager.unable_to_read_the_audio_duration'))
  }
  const isShort = durationMs < minDurationMs
  if (!isShort && durationMs <= maxDurationMs) return
  const key = isShort
    ? 'profile.voice_manager.audio_cannot_be_shorter_than'
    : 'profile.voice_manager.audio_cannot_exceed'
  const limit = formatVoiceDuration(isShort ? minDurationMs : maxDurationMs)
  const message = translate(key, { value1: limit })
  throw new VoiceSampleError(`${message} (${formatVoiceDuration(durationMs)})`)
}

/** Rejects with a `RuntimeError` with `cancelled: true` when the user picks nothing. */
export async function pickVoiceSampleFile(limits: SampleLimits): Promise<VoiceSample> {
  const { maxFileSizeBytes, formats } = limits
  return chooseFile(async ({ path, size = 0, copy, ...chosen }) => {
    const name = chosen.name || path.slice(path.lastIndexOf('/') + 1) || defaultVoiceFileName()
    const { ok, limit } = checkPickedFileSize(size, 'audio', maxFileSizeBytes)
    if (!ok) {
      const key = 'profile.voice_manager.the_audio_file_is_too_large'
      throw new VoiceSampleError(translate(key, { value1: limit }))
    }
    const extension = voiceAudioExtension(name)
    if (!extension || !formats.includes(extension)) {
      const key = 'profile.voice_manager.the_audio_format_or_content_is'
      throw new VoiceSampleError(translate(key, { value1: formatNames(formats) }))
    }
    const durationMs = Math.round(await probeVoiceSampleDuration(path))
    checkSampleDuration(durationMs, limits)
    return { path, name, size, extension, durationMs, copy }
  })
}
