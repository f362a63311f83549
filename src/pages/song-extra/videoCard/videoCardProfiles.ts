/** The size and quality of a video card, and whether this phone can make it. */
import { isLowEndDevice } from '@/composables/deviceTier'
import { isLiteFfmpegReady } from '@/services/ffmpegQueue'
import type { DurationMode } from '@/services/songVideos'
import { getSystemInfoCached } from '@/utils/systemInfo'

/**
 * Bitrates are in kilobits per second and sizes in pixels. A profile is chosen once for a card and
 * then handed on within its content.
 */
export interface VideoCardProfile {
  width: number
  height: number
  fps: number
  videoBitrateKbps: number
  audioBitrateKbps: number
}

/**
 * Derives the height from the width for an upright 9:16 picture: 720 gives 1280 and 1080 gives
 * 1920. Widths divisible by 9 keep the height whole.
 */
const profile = (
  width: number,
  fps: number,
  videoBitrateKbps: number,
  audioBitrateKbps: number,
): VideoCardProfile => ({
  width,
  height: (width / 9) * 16,
  fps,
  videoBitrateKbps,
  audioBitrateKbps,
})

export const standardVideoCardProfile = profile(720, 24, 4000, 192)
export const efficientVideoCardProfile = profile(720, 24, 3200, 160)
export const highVideoCardProfile = profile(1080, 24, 6000, 192)

const STRONG_MEMORY = 8192
const STRONG_BENCHMARK = 40

/**
 * Either value is enough. One that is missing turns into NaN or 0 and fails its comparison, so an
 * unknown phone counts as not strong.
 */
const isStrongDevice = (): boolean => {
  const { memorySize, benchmarkLevel } = getSystemInfoCached()
  return Number(memorySize) >= STRONG_MEMORY || Number(benchmarkLevel) >= STRONG_BENCHMARK
}

/**
 * Check `mode` before reading `profile`, as the cloud variant has none.
 */
export type VideoCardMode =
  | { mode: 'cloud'; reason: 'native_ffmpeg_unavailable' }
  | {
      mode: 'local'
      reason: 'efficient_native_ffmpeg' | 'high_native_ffmpeg' | 'standard_native_ffmpeg'
      profile: VideoCardProfile
    }

/** Never renders a whole song at full size, as that would take minutes. */
export function chooseVideoCardMode({
  durationMode,
}: {
  durationMode: DurationMode
}): VideoCardMode {
  if (!isLiteFfmpegReady()) return { mode: 'cloud', reason: 'native_ffmpeg_unavailable' }
  // Asked before the strength, so a low-end phone gets the efficient profile even for a clip.
  if (isLowEndDevice()) {
    return { mode: 'local', reason: 'efficient_native_ffmpeg', profile: efficientVideoCardProfile }
  }
  if (durationMode === 'clip' && isStrongDevice()) {
    return { mode: 'local', reason: 'high_native_ffmpeg', profile: highVideoCardProfile }
  }
  return { mode: 'local', reason: 'standard_native_ffmpeg', profile: standardVideoCardProfile }
}
