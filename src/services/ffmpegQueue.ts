/** Runs FFmpeg jobs one after another. Each has its own signal, which stops only that job. */
import { getPlugin } from '@/native'
import type { FfmpegJob } from '@/native/qovaLiteFfmpeg'
import { RuntimeError } from '@/runtime/error'
import { asRecord } from '@/utils/serverFields'

export const isLiteFfmpegReady = (): boolean => {
  try {
    return getPlugin('qovaLiteFfmpeg')?.isLiteFfmpegAvailable() ?? false
  } catch (error) {
    console.warn('[Ffmpeg] availability check failed', error)
    return false
  }
}

let last: Promise<void> = Promise.resolve()

/**
 * The signal takes a waiting job out of the queue and ends a running one. Fails with FFmpeg's message
 * and log in one text.
 */
export function runFfmpeg(job: FfmpegJob, signal?: AbortSignal): Promise<{ logs: string }> {
  return new Promise((resolve, reject) => {
    const leave = () => reject(new RuntimeError('ffmpeg:fail abort', { cancelled: true }))
    if (signal?.aborted) return leave()
    signal?.addEventListener('abort', leave)
    last = last.then(async () => {
      signal?.removeEventListener('abort', leave)
      if (!signal?.aborted) await execute(job, signal).then(resolve, reject)
    })
  })
}

async function execute(job: FfmpegJob, signal?: AbortSignal): Promise<{ logs: string }> {
  const plugin = getPlugin('qovaLiteFfmpeg')
  if (!plugin) throw new RuntimeError('ffmpeg:fail unavailable')
  const cancel = () => plugin.cancelLiteFfmpeg()
  signal?.addEventListener('abort', cancel)
  try {
    return await plugin.executeLiteFfmpeg(job)
  } catch (cause) {
    const { errMsg, logs } = asRecord(cause)
    throw new Error([errMsg || '视频生成失败', logs].filter(Boolean).join('\n'), { cause })
  } finally {
    signal?.removeEventListener('abort', cancel)
  }
}
