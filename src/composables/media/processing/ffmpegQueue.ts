/** FFmpeg does one thing at a time: what comes meanwhile waits, and each job is cancelled by its own signal. */
import { getPlugin } from '@/native'
import { asRecord } from '@/utils/serverFields'
import { VideoUploadProcessingError } from './processingError'

export function assertLiteFfmpegAvailable(stage?: 'video' | 'audio'): void {
  if (!getPlugin('qovaLiteFfmpeg')?.isLiteFfmpegAvailable()) {
    throw new VideoUploadProcessingError('FFMPEG_UNAVAILABLE', stage)
  }
}

export function throwIfCancelled(signal: AbortSignal | undefined): void {
  if (signal?.aborted) throw new VideoUploadProcessingError('CANCELED')
}

let last: Promise<unknown> = Promise.resolve()

/** Runs the work when nothing else is running; one that was cancelled by then never begins. */
export function inTurn<T>(work: () => Promise<T>, signal?: AbortSignal): Promise<T> {
  const turn = last.then(() => {
    throwIfCancelled(signal)
    return work()
  })
  last = turn.catch(() => {})
  return turn
}

export interface LiteFfmpegRun {
  args: string[]
  /** In seconds. */
  duration?: number
  requireAudio?: boolean
  signal?: AbortSignal
  onProgress?(percent: number): void
}

/** Fails with FFmpeg's message and log in one text. Called in turn only. */
export async function runLiteFfmpeg({
  args,
  duration = 0,
  requireAudio,
  signal,
  onProgress,
}: LiteFfmpegRun): Promise<void> {
  const plugin = getPlugin('qovaLiteFfmpeg')!
  const output = args.at(-1)!
  const cancel = () => plugin.cancelLiteFfmpeg()
  signal?.addEventListener('abort', cancel)
  try {
    await plugin.executeLiteFfmpeg({
      args,
      workDir: output.slice(0, output.lastIndexOf('/')),
      expectedDurationUs: Math.max(0, duration) * 1_000_000,
      requireAudio,
      nativeProgress: ({ percent }) =>
        onProgress?.(Math.min(100, Math.max(0, Math.round(percent)))),
    })
  } catch (cause) {
    const { errMsg, logs } = asRecord(cause)
    throw new Error([errMsg, logs].filter(Boolean).join('\n'), { cause })
  } finally {
    signal?.removeEventListener('abort', cancel)
  }
}
