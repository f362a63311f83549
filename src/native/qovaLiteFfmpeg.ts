/** FFmpeg on the phone, and the pictures that video cards are made of. Both load at their first use. */
import { getDeviceProfile } from '@/runtime/device'
import type { FfmpegJob } from './ffmpeg/job'
import type { PosterBatchOptions, PosterOptions } from './ffmpeg/poster'
import type { TextImageOptions } from './ffmpeg/textImage'

export type { FfmpegJob, PosterBatchOptions, PosterOptions, TextImageOptions }

/** Rejections carry `errMsg` and `logs`. */
export interface LiteFfmpegPlugin {
  isLiteFfmpegAvailable(): boolean
  executeLiteFfmpeg(job: FfmpegJob): Promise<{ logs: string }>
  /** Ends the running job, whoever started it. */
  cancelLiteFfmpeg(): void
  /** One JPEG. */
  renderLitePoster(options: PosterOptions): Promise<{ filePath: string }>
  renderLitePosterBatch(options: PosterBatchOptions): Promise<{ count: number }>
  /** One PNG. */
  renderLiteTextOverlay(options: TextImageOptions): Promise<{ filePath: string }>
}

export function createLiteFfmpeg(): LiteFfmpegPlugin {
  const ffmpeg = () => import('./ffmpeg/job')
  const posters = () => import('./ffmpeg/poster')
  return {
    isLiteFfmpegAvailable: () =>
      typeof WebAssembly !== 'undefined' && typeof Worker !== 'undefined',
    async executeLiteFfmpeg(job) {
      const encoder = getDeviceProfile().os === 'ios' ? 'h264_videotoolbox' : 'h264_mediacodec'
      return (await ffmpeg()).runFfmpeg(job, encoder)
    },
    cancelLiteFfmpeg: () => void ffmpeg().then(({ cancelFfmpeg }) => cancelFfmpeg()),
    renderLitePoster: async (options) => (await posters()).renderPoster(options),
    renderLitePosterBatch: async (options) => (await posters()).renderPosterBatch(options),
    renderLiteTextOverlay: async (options) =>
      (await import('./ffmpeg/textImage')).renderTextImage(options),
  }
}
