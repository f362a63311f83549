/** Reads the length of a sound or video, and checks its limit. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import { createClipPlayer } from '@/runtime/audio'
import { getVideoInfo } from '@/runtime/media'
import { withinTime } from '@/utils/withinTime'
import { UploadError } from './uploadTypes'

const LONGEST_MINUTES = 10
const MEASURED_WITHIN = 4_000

export const mediaDurationLimitText = (): string =>
  translate('ui.file_handler.media_duration_limit', { minutes: LONGEST_MINUTES })

export function toPositiveNumber(value: unknown): number | undefined {
  const number = Number(value)
  return Number.isFinite(number) && number > 0 ? number : undefined
}

function toldByPlugin(path: string): number | undefined {
  try {
    const duration = getPlugin('srFileChoose')?.readAudioDurationFromModule(path)
    return toPositiveNumber(Number(duration) / 1000)
  } catch {
    return undefined
  }
}

async function measureSound(path: string, within = MEASURED_WITHIN): Promise<number> {
  const clip = createClipPlayer()
  try {
    const ready = new Promise<number>((resolve) => {
      clip.on('canplay', ({ duration }) => resolve(duration))
      clip.on('error', () => resolve(0))
      clip.src = path
    })
    return await withinTime(ready, within)
  } finally {
    clip.destroy()
  }
}

/** Resolves with the length in seconds of a local or remote sound, or undefined if it can't be read in time. */
export async function readSoundDuration(
  source: string,
  within: number,
): Promise<number | undefined> {
  return toldByPlugin(source) ?? toPositiveNumber(await measureSound(source, within).catch(() => 0))
}

async function measure(path: string, type: string): Promise<number | undefined> {
  try {
    if (type === 'audio') return toPositiveNumber(await measureSound(path))
    return toPositiveNumber((await withinTime(getVideoInfo(path), MEASURED_WITHIN)).duration)
  } catch {
    return undefined
  }
}

/**
 * Resolves with the length in seconds, or undefined if it can't be read, which is allowed. Rejects above ten
 * minutes. The length of a `File` is never read, only taken from `known`.
 */
export async function probeMediaDuration(
  source: string | File,
  type: string,
  known?: number,
): Promise<number | undefined> {
  if (type !== 'audio' && type !== 'video') return undefined
  let duration = toPositiveNumber(known)
  if (typeof source === 'string') {
    duration ??= toldByPlugin(source) ?? (await measure(source, type))
  }
  if ((duration ?? 0) > LONGEST_MINUTES * 60) {
    throw new UploadError(mediaDurationLimitText(), { code: 'MEDIA_DURATION_EXCEEDED' })
  }
  return duration
}
