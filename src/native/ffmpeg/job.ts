/** One FFmpeg job at a time, over the app's file store. */
import program from '@ffmpeg/core?url'
import wasm from '@ffmpeg/core/wasm?url'
import { toAbsolutePath, writeFile } from '@/runtime/files'
import { pluginFailure } from '../failure'
import { collectInputs } from './inputs'
import type { FfmpegMessage, FfmpegRequest } from './worker'

export interface FfmpegJob {
  /** Without the program's name. */
  args: string[]
  workDir: string
  /**
   * In microseconds, like the time in FFmpeg's log. Without it, no progress is reported.
   */
  expectedDurationUs?: number
  /**
   * Makes the job fail if the result has no audio stream.
   */
  requireAudio?: boolean
  /** The path that FFmpeg writes to, as in the last argument. */
  encodedOutputPath?: string
  /** The path of the finished file; default: the one that FFmpeg writes to. */
  finalOutputPath?: string
  nativeProgress?(progress: { percent: number }): void
}

/** Hardware encoders of phones. Browsers don't have them, so a software encoder replaces them. */
const HARDWARE = new Set(['h264_mediacodec', 'h264_videotoolbox'])
/**
 * Three arguments take the place of one: "-c:v h264_mediacodec" becomes "-c:v libx264 -preset
 * ultrafast".
 */
const SOFTWARE = ['libx264', '-preset', 'ultrafast']

let worker: Worker | undefined
/**
 * Set exactly while a job runs. It also serves as the busy mark, and as the identity of the job
 * for `execute`.
 */
let cancelRunning: (() => void) | undefined

export function cancelFfmpeg(): void {
  cancelRunning?.()
}

/**
 * Runs a job and returns FFmpeg's log. Failures carry the log lines written so far in `logs`.
 */
export async function runFfmpeg(
  job: FfmpegJob,
  hardwareEncoder: string,
): Promise<{ logs: string }> {
  // Nothing is awaited between this check and the setting of `cancelRunning`, so two calls can't
  // both get through.
  if (cancelRunning) throw pluginFailure('FFmpeg busy', { logs: '' })
  const lines: string[] = []
  const fail = (errMsg: string) => pluginFailure(errMsg, { logs: lines.join('\n') })
  const cancelled = new Promise<never>((_, reject) => {
    cancelRunning = () => {
      // A stopped worker sends no more answers, so `ask` would stay pending forever. The rejection
      // below is what ends the race.
      closeWorker()
      reject(fail('FFmpeg job cancelled'))
    }
  })
  try {
    await Promise.race([execute(job, lines), cancelled])
    // Adds the phone's encoder to the list of encoders, so that callers find it there. Jobs may
    // then name it, and `inSoftware` replaces the names in `HARDWARE`.
    if (job.args.includes('-encoders')) {
      lines.push(` V....D ${hardwareEncoder}  H.264 by the phone's hardware (codec h264)`)
    }
    return { logs: lines.join('\n') }
  } catch (error) {
    throw error instanceof Error && 'logs' in error ? error : fail(messageOf(error))
  } finally {
    cancelRunning = undefined
  }
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

async function execute(job: FfmpegJob, lines: string[]): Promise<void> {
  // After a cancellation, `cancelRunning` is empty or belongs to a later job. Either way it
  // differs from this one, which tells a cancelled job to stop.
  const running = cancelRunning
  const { args, inputs } = await collectInputs(job.args.flatMap(inSoftware))
  if (cancelRunning !== running) return // cancelled while the files were read

  // Without inputs, as with "-encoders", the last argument is no output path and stays as it is.
  // Otherwise it is made absolute here, since `collectInputs` only does so for inputs.
  const output = inputs.length ? toAbsolutePath(args.pop()!) : undefined
  if (output) args.push(output)
  const { exitCode, output: content } = await ask(
    { core: { program, wasm }, args, inputs, output },
    (line) => {
      lines.push(line)
      reportProgress(job, line)
    },
  )
  const logs = lines.join('\n')
  // FFmpeg also ends with an error if a requested stream isn't there. For jobs that need audio,
  // this becomes the same failure as a result without sound.
  const silent = /matches no streams|does not contain any stream/.test(logs)
  if (exitCode !== 0)
    throw new Error(silent && job.requireAudio ? NO_AUDIO : `exit code ${exitCode}`)
  if (!output || !content) return
  // Looks only behind "Output #0", because the log lists the streams of the input in the same form
  // before it. A silent result would otherwise pass thanks to the sound of its source.
  if (job.requireAudio && !/Output #0[^]*Stream #0:\d+.*: Audio:/.test(logs))
    throw new Error(NO_AUDIO)
  if (cancelRunning === running) {
    await writeFile(job.finalOutputPath || output, content)
  }
}

const NO_AUDIO = 'audio stream missing'

const inSoftware = (argument: string) => (HARDWARE.has(argument) ? SOFTWARE : [argument])

/** With the argument "-progress", FFmpeg writes the time that it has reached into its log. */
function reportProgress({ expectedDurationUs, nativeProgress }: FfmpegJob, line: string): void {
  // Lines without a plain number are skipped. With 6000000 expected, "out_time_us=1500000" gives
  // 25 percent; a result longer than expected stays at 100.
  const reached = /^out_time_us=(\d+)/.exec(line)?.[1]
  if (!reached || !expectedDurationUs) return
  nativeProgress?.({ percent: Math.min(100, (Number(reached) / expectedDurationUs) * 100) })
}

function closeWorker(): void {
  worker?.terminate()
  worker = undefined
}

type Done = Extract<FfmpegMessage, { exitCode: number }>

/**
 * Sends a request to the worker, which is kept for the next job. Any exit code resolves, also one
 * that means an error; only a failure of the worker rejects, and then the next job starts a new
 * one.
 */
function ask(request: FfmpegRequest, onLog: (line: string) => void): Promise<Done> {
  worker ??= new Worker(new URL('./worker.ts', import.meta.url), { type: 'module' })
  const current = worker
  const over = new AbortController()
  return new Promise<Done>((resolve, reject) => {
    const abandon = (reason: string) => {
      closeWorker() // its memory may be broken
      reject(new Error(reason))
    }
    const receive = ({ data }: MessageEvent<FfmpegMessage>) => {
      if ('log' in data) onLog(data.log)
      else if ('failure' in data) abandon(data.failure)
      else resolve(data)
    }
    const { signal } = over
    current.addEventListener('message', receive, { signal })
    current.addEventListener('error', ({ message }) => abandon(message || 'not loaded'), { signal })
    current.postMessage(request, [])
  }).finally(() => over.abort())
}
