/** Runs FFmpeg for things that a real server would have ready, such as still pictures and short clips. */
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { Worker } from 'node:worker_threads'

export interface FfmpegJob {
  args: string[]
  /** Files by the names that the arguments use. */
  inputs?: Record<string, Uint8Array>
  /** A file that the arguments name, or "log.txt" for FFmpeg's log. */
  output: string
}

/** FFmpeg's program, compiled once for all jobs. */
let core: Promise<WebAssembly.Module> | undefined
const loadCore = async () =>
  WebAssembly.compile(await readFile(createRequire(import.meta.url).resolve('@ffmpeg/core/wasm')))

let last: Promise<unknown> = Promise.resolve()

/** Runs one job at a time, since each keeps a processor busy. */
export function runFfmpeg(job: FfmpegJob): Promise<Uint8Array> {
  const result = last.then(async () => {
    const compiled = await (core ??= loadCore())
    return new Promise<Uint8Array>((resolve, reject) => {
      const worker = new Worker(new URL('ffmpegWorker.mjs', import.meta.url), {
        workerData: { compiled, inputs: {}, ...job },
        // Drops the options that let the server read TypeScript: the worker starts in half the time.
        execArgv: [],
      })
      worker.once('message', resolve)
      worker.once('error', reject)
    })
  })
  last = result.catch(() => {})
  return result
}

/** The frame at this second as a JPEG, or the first frame if the video is shorter. */
export const frameOf = async (video: Uint8Array, second: number): Promise<Uint8Array> => {
  const frameAt = (at: number) =>
    runFfmpeg({
      args: ['-ss', String(at), '-i', 'video', '-frames:v', '1', '-f', 'mjpeg', 'frame.jpg'],
      inputs: { video },
      output: 'frame.jpg',
    })
  return frameAt(second).catch(() => frameAt(0))
}
