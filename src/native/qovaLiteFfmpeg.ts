/** FFmpeg on the phone, and the pictures that video cards are made of. Both load at their first use. */
import { getDeviceProfile } from '@/runtime/device'
import type { PosterBatchOptions, PosterOptions, TextImageOptions } from './ffmpeg/drawings'
import type { FfmpegJob } from './ffmpeg/job'

export type { FfmpegJob, PosterBatchOptions, PosterOptions, TextImageOptions }

/** Rejections carry `errMsg` and `logs`. */
export interface LiteFfmpegPlugin {
  isLiteFfmpegAvailable(): boolean
  executeLiteFfmpeg(job: FfmpegJob): Promise<{ logs: string }>
  /** Cancels the running job of any caller. */
  cancelLiteFfmpeg(): void
  /** Writes one JPEG. */
  renderLitePoster(options: PosterOptions): Promise<{ filePath: string }>
  renderLitePosterBatch(options: PosterBatchOptions): Promise<{ count: number }>
  /** Writes one PNG. */
  renderLiteTextOverlay(options: TextImageOptions): Promise<{ filePath: string }>
}

export function createLiteFfmpeg(): LiteFfmpegPlugin {
  const ffmpeg = () => import('./ffmpeg/job')
  const drawings = () => import('./ffmpeg/drawings')
  return {
    isLiteFfmpegAvailable: () =>
      typeof WebAssembly !== 'undefined' && typeof Worker !== 'undefined',
    async executeLiteFfmpeg(job) {
      const encoder = getDeviceProfile().os === 'ios' ? 'h264_videotoolbox' : 'h264_mediacodec'
      return (await ffmpeg()).runFfmpeg(job, encoder)
    },
    cancelLiteFfmpeg: () => void ffmpeg().then(({ cancelFfmpeg }) => cancelFfmpeg()),
    renderLitePoster: async (options) => (await drawings()).renderPoster(options),
    renderLitePosterBatch: async (options) => (await drawings()).renderPosterBatch(options),
    renderLiteTextOverlay: async (options) => (await drawings()).renderTextImage(options),
  }
}
