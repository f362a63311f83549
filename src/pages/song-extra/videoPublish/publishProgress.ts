/** The shown progress of a video. The server reports little, so it is also estimated. */
import type { PlainMessageKey } from '@/locales/translate'

/** The highest percentage before the video is ready. */
const MOST = 92
const FIRST = 8
const EASED = 86

/** Rises from 8 to 86 % in about three times the estimated time, then slowly to 92 %. */
export function estimatedProgress(elapsedMs: number, estimatedSeconds: number): number {
  const span = 1000 * Math.max(64, 3.4 * (estimatedSeconds || 18))
  const share = Math.min(1, elapsedMs / span)
  const eased = FIRST + (EASED - FIRST) * (1 - (1 - share) ** 1.25)
  const crept = elapsedMs > span ? EASED + 6 * Math.min(1, (elapsedMs - span) / 90_000) : 0
  return Math.min(MOST, Math.max(eased, crept))
}

/** Lowers the server's progress towards the end, as its last steps take longest. */
function mapServerProgress(progress: number): number {
  if (progress >= 96) return 89
  if (progress >= 82) return 82 + 0.5 * (progress - 82)
  if (progress >= 55) return 58 + 0.7 * (progress - 55)
  return progress >= 28 ? 30 + 0.85 * (progress - 28) : progress
}

export const shownProgress = (serverProgress: number, estimated: number): number =>
  Math.min(MOST, Math.max(Math.round(mapServerProgress(serverProgress)), Math.round(estimated)))

const stages: { below: number; title: PlainMessageKey; text: PlainMessageKey }[] = [
  {
    below: 18,
    title: 'song_extra.video_publish.read_song_information',
    text: 'song_extra.video_publish.confirming_the_song_audio_and_cover',
  },
  {
    below: 36,
    title: 'song_extra.video_publish.optimize_the_cover_screen',
    text: 'song_extra.video_publish.will_organize_the_cover_into_a',
  },
  {
    below: 58,
    title: 'song_extra.video_publish.lay_song_track',
    text: 'song_extra.video_publish.is_writing_the_song_to_the',
  },
  {
    below: 78,
    title: 'song_extra.video_publish.synthesize_vertical_video',
    text: 'song_extra.video_publish.is_generating_9_16_video_to',
  },
  {
    below: MOST,
    title: 'song_extra.video_publish.compressed_into_film',
    text: 'song_extra.video_publish.is_compressing_and_verifying_the_video',
  },
  {
    below: Infinity,
    title: 'chat.voice_recording.itll_ready_soon',
    text: 'song_extra.video_publish.the_video_is_being_finalized_once',
  },
]

export const publishStage = (percent: number) => stages.find(({ below }) => percent < below)!
