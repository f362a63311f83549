/*
 * Runs the processing of videos and sounds against a scripted FFmpeg, which records each job and
 * writes real files of chosen sizes into the app's storage. The tests read the recorded arguments,
 * the resulting error codes and the files left behind. They share `jobs` and `putBack`, so the
 * hooks empty the list before each test and restore the plugin after it. Outcomes are used up in
 * the order in which jobs start, so a test's list also states how many tries it expects.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { type Plugins, replacePlugin } from '@/native'
import { listFolder, writeFile } from '@/runtime/files'
import { resetRuntime } from '@/runtime/testing'
import { compressAudioForUpload, extractAudioTrack, processVideoForUpload } from './processMedia'

type Ffmpeg = Plugins['qovaLiteFfmpeg']
type Job = Parameters<Ffmpeg['executeLiteFfmpeg']>[0]

const MB = 1024 * 1024
const input = { file: '_tmp/a/My Song (final).wav', name: 'My Song (final).wav', size: 30 * MB }
const leftFiles = async () => (await listFolder('_doc/qova-upload-media')).length

const jobs: Job[] = []
let putBack = () => {}
let endRunning: ((error: Error) => void) | undefined

/** Makes each job write the given number of bytes, or fail with the given message. */
function playFfmpeg(...outcomes: (number | string)[]) {
  const executeLiteFfmpeg = async (job: Job) => {
    jobs.push(job)
    // Jobs beyond the list write 2000 bytes, which is above the 1024 that count as content.
    const outcome = outcomes.shift() ?? 2000
    if (outcome === 'runs on') {
      // The job hangs until `cancelLiteFfmpeg` calls the stored reject, like an encoding that is
      // stopped halfway.
      await new Promise((_, reject) => (endRunning = reject))
    }
    if (typeof outcome === 'string') throw Object.assign(new Error(outcome), { errMsg: outcome })
    // The last argument is the output path. The code under test measures the file there, so the
    // bytes must really be written.
    await writeFile(job.args.at(-1)!, new Uint8Array(outcome))
    return { logs: '' }
  }
  const cancelLiteFfmpeg = vi.fn(() => endRunning?.(new Error('cancelled')))
  const plugin = { isLiteFfmpegAvailable: () => true, executeLiteFfmpeg, cancelLiteFfmpeg }
  putBack = replacePlugin('qovaLiteFfmpeg', plugin as Partial<Ffmpeg> as Ffmpeg)
  return cancelLiteFfmpeg
}

beforeEach(() => {
  resetRuntime()
  // The array is emptied in place, since the replaced plugin and the tests refer to the same one.
  jobs.length = 0
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => putBack())

it('keeps a small MP4 as it is, and retries others with the next encoder or a lower bitrate', async () => {
  playFfmpeg('no such encoder', 11 * MB, 11 * MB, 9 * MB)
  // The upper-case extension checks that the comparison ignores case. A small MP4 must start no
  // job at all.
  const small = { file: 'a', name: 'clip.MP4', size: 9 * MB }
  expect(await processVideoForUpload(small)).toEqual({ ...small, temporary: false })
  expect(jobs).toHaveLength(0)

  const made = await processVideoForUpload({ ...small, name: 'clip.mov', duration: 60 })
  expect(made).toMatchObject({ name: 'clip.mp4', size: 9 * MB, temporary: true })
  const settings = jobs.map(({ args }) => [
    args[args.indexOf('-c:v') + 1],
    args[args.indexOf('-b:v') + 1],
  ])
  // Both encoders are tried at the first bitrate before it is lowered. The first job fails, the
  // next two exceed the limit with 11 MB, and the fourth fits with 9 MB.
  expect(settings).toEqual([
    ['h264_mediacodec', '1134k'],
    ['mpeg4', '1134k'],
    ['h264_mediacodec', '816k'],
    ['mpeg4', '816k'],
  ])
})

// Problems that another try can't solve end at once: the full storage stops after one of several
// video attempts. The 10 bytes in the second row count as an empty output, not as a success.
it.each([
  { work: compressAudioForUpload, outcomes: [11 * MB, 11 * MB], code: 'AUDIO_OUTPUT_TOO_LARGE' },
  { work: compressAudioForUpload, outcomes: ['odd', 10], code: 'PROCESSING_FAILED' },
  { work: extractAudioTrack, outcomes: ['audio stream missing'], code: 'AUDIO_TRACK_MISSING' },
  { work: processVideoForUpload, outcomes: ['writeFile:fail ENOSPC'], code: 'STORAGE_FULL' },
])('ends with $code after $outcomes.length tries, and leaves no file', async (known) => {
  playFfmpeg(...known.outcomes)
  await expect(known.work(input)).rejects.toMatchObject({ code: known.code })
  expect(jobs).toHaveLength(known.outcomes.length)
  expect(await leftFiles()).toBe(0)
})

describe('several files at once', () => {
  it('are processed one after the other, and can be cancelled separately', async () => {
    // There are two outcomes for three tasks, because the third is cancelled before its turn.
    const cancel = playFfmpeg('runs on', 3000)
    const [first, second, third] = [0, 1, 2].map(() => new AbortController())
    const results = [first, second, third].map((task) =>
      compressAudioForUpload(input, undefined, task!.signal),
    )
    // The results are collected before anything is aborted, so no rejection is left without a
    // handler.
    const outcome = Promise.allSettled(results)
    await vi.waitFor(() => expect(endRunning).toBeDefined())
    // This task is still waiting. Its abort must not reach FFmpeg, where it would stop the first
    // task's job.
    third!.abort()
    expect(cancel).not.toHaveBeenCalled()
    expect(jobs).toHaveLength(1)
    first!.abort()
    expect(await outcome).toMatchObject([
      { reason: { code: 'CANCELED', cancelled: true } },
      { value: { size: 3000, name: 'My Song (final).m4a' } },
      { reason: { code: 'CANCELED' } },
    ])
    expect(cancel).toHaveBeenCalledOnce()
    expect(jobs).toHaveLength(2)
    // The one remaining file is the second task's result, which belongs to the caller.
    expect(await leftFiles()).toBe(1)
  })
})
