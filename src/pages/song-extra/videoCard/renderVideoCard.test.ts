/*
 * Runs whole renders against a simulated FFmpeg plugin and checks what was drawn, which encoders
 * were tried and which files are left. Each test installs the plugin with playPhone, which returns
 * a live record of the calls, so a test can also read it while a render is still running. Cleaning
 * up isn't awaited by the render, so the checks of the files wait for it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { type Plugins, replacePlugin } from '@/native'
import { listFolder, readText, writeFile } from '@/runtime/files'
import { resetRuntime } from '@/runtime/testing'
import { runFfmpeg } from '@/services/ffmpegQueue'
import { mapSong } from '@/services/songMapper'
import { videoCardCacheFolder, videoCardPartsFolder } from './cardFiles'
import { cancelVideoCardRender, renderVideoCard } from './renderVideoCard'
import { standardVideoCardProfile as profile } from './videoCardProfiles'

type Ffmpeg = Plugins['qovaLiteFfmpeg']
type Job = Parameters<Ffmpeg['executeLiteFfmpeg']>[0]
type PosterBatch = Parameters<Ffmpeg['renderLitePosterBatch']>[0]

/**
 * Three lines but only two different texts, so the first and the last can share a picture.
 */
const LRC = '[00:01.00]First line\n[00:06.00]Second line\n[00:11.00]First line'
const timeRange = { start: 0, end: 20 }
const song = (title = 'Kettle') =>
  mapSong({
    ...{ id: 7, title, duration: '01:00' },
    ...{ cover_url: 'https://m.example/a.png', audio_url: 'https://m.example/a.mp3' },
  })

/**
 * Does nothing at first, so that afterEach can call it even if no plugin was replaced.
 */
let putBack = () => {}
let ffmpeg: ReturnType<typeof playPhone>

/** Simulates a phone that draws and encodes in no time. `fails` names what doesn't work on it. */
function playPhone(fails = '') {
  const seen = { jobs: [] as string[], posters: 0, frames: 0, texts: 0, list: '', cancels: 0 }
  // Replaced while a job hangs, so that cancelLiteFfmpeg can make that job reject.
  let endRunning = () => {}
  const draw = async (path: string) => {
    await writeFile(path, 'picture')
    return { filePath: path }
  }
  const plugin = {
    isLiteFfmpegAvailable: () => true,
    async executeLiteFfmpeg({ args, finalOutputPath }: Job) {
      const told = args.join(' ')
      // The two questions about FFmpeg's abilities are answered before anything is recorded, so
      // seen.jobs holds encoding jobs only.
      if (told.endsWith('-demuxers')) return { logs: fails === 'concat' ? '' : ' D  concat  Joins' }
      // The hardware encoder is always listed, even if it fails later, so a render has to find
      // that out by trying.
      if (told.endsWith('-encoders')) return { logs: ' V....D h264_mediacodec  H.264' }
      seen.jobs.push(args[args.indexOf('-c:v') + 1]!)
      // The list is read during the job, because it is a temporary file that is gone after the
      // render.
      const list = /-i (\S+\.ffconcat)/.exec(told)?.[1]
      if (list) seen.list = await readText(list)
      if (fails === 'hangs') {
        // Stays pending until cancelLiteFfmpeg rejects it.
        await new Promise<void>((_, reject) => (endRunning = () => reject(new Error('cancelled'))))
      }
      if (fails === 'hardware' && told.includes('mediacodec')) throw new Error('codec')
      if (fails === 'all') throw new Error('codec')
      // Writes the finished path directly, in place of the move from the partial file.
      await writeFile(finalOutputPath!, 'film')
      return { logs: 'made' }
    },
    cancelLiteFfmpeg() {
      seen.cancels += 1
      endRunning()
    },
    renderLitePoster: (options: { outputPath: string }) => {
      seen.posters += 1
      return draw(options.outputPath)
    },
    async renderLitePosterBatch({ outputPaths, progress }: PosterBatch) {
      // Counts on across the batches. The loop doesn't stop on a cancellation, so a batch that has
      // begun is counted to its end.
      for (const _ of outputPaths) progress?.(++seen.frames)
      return { count: outputPaths.length }
    },
    renderLiteTextOverlay: (options: { outputPath: string }) => {
      seen.texts += 1
      return draw(options.outputPath)
    },
  }
  // The cast is needed because only the methods that a render uses are simulated.
  putBack = replacePlugin('qovaLiteFfmpeg', plugin as Partial<Ffmpeg> as Ffmpeg)
  return seen
}

const filesLeft = async () => {
  const folders = [videoCardCacheFolder, videoCardPartsFolder]
  // A folder that can't be listed counts as empty.
  const entries = await Promise.all(folders.map((folder) => listFolder(folder).catch(() => [])))
  return entries.flat().map(({ name }) => name)
}

beforeEach(() => {
  resetRuntime()
  vi.stubGlobal('fetch', async () => new Response('content'))
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
})
afterEach(() => {
  putBack()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

describe('the pictures of a card', () => {
  it('are drawn once for each different line, and shown in the order of the song', async () => {
    ffmpeg = playPhone()
    const shown: number[] = []
    const { localPath } = await renderVideoCard(song(), LRC, { profile, timeRange }, (at) =>
      shown.push(at.percent),
    )
    expect(ffmpeg.posters).toBe(2)
    const seconds = [...ffmpeg.list.matchAll(/^duration (.*)$/gm)].map(([, text]) => text)
    // The times come 0.22 s before those in the lyrics. The first line is shown from 0 to 6 − 0.22
    // = 5.78, the second for 5 s until 10.78, and the third until the end of the clip, 20 − 10.78
    // = 9.22.
    expect(seconds).toEqual(['5.780', '5.000', '9.220'])
    // The progress must not go back.
    expect(shown).toEqual(shown.toSorted((a, b) => a - b))
    // Only the finished video may stay.
    await vi.waitFor(async () => expect(await filesLeft()).toEqual([localPath.split('/').pop()]))
  })

  // One case for each way of drawing: a single poster without lyrics, a poster with two text
  // images if FFmpeg can't join a list, and single frames for a title of thirteen wide letters.
  // The last makes 20 s × 24 fps = 480 frames.
  it.each([
    { title: 'Kettle', lrc: '', fails: '', drawn: { posters: 1, texts: 0, frames: 0 } },
    { title: 'Kettle', lrc: LRC, fails: 'concat', drawn: { posters: 1, texts: 2, frames: 0 } },
    { title: 'W'.repeat(13), lrc: LRC, fails: '', drawn: { posters: 0, texts: 0, frames: 480 } },
  ])(
    'are $drawn for the title $title and the lyrics "$lrc", with "$fails" missing in FFmpeg',
    async ({ title, lrc, fails, drawn }) => {
      ffmpeg = playPhone(fails)
      await renderVideoCard(song(title), lrc, { profile, timeRange })
      expect(ffmpeg).toMatchObject(drawn)
    },
  )
})

describe('rendering a card', () => {
  it('tries the next encoder if one fails, and leaves no files if none works', async () => {
    ffmpeg = playPhone('hardware')
    await renderVideoCard(song(), '', { profile, timeRange })
    expect(ffmpeg.jobs).toEqual(['h264_mediacodec', 'mpeg4'])
    // The next playPhone overwrites putBack, so the first plugin has to be put back before that.
    putBack()
    resetRuntime()
    playPhone('all')
    const render = renderVideoCard(song(), '', { profile, timeRange })
    await expect(render).rejects.toThrow('视频合成失败，请稍后重试')
    await vi.waitFor(async () => expect(await filesLeft()).toEqual([]))
  })

  it('waits until FFmpeg has finished preparing a video for an upload', async () => {
    ffmpeg = playPhone()
    // Not awaited, so that the upload is still in the queue when the render starts.
    const upload = runFfmpeg({ args: ['-c:v', 'upload'], workDir: '', finalOutputPath: '_doc/up' })
    await renderVideoCard(song(), '', { profile, timeRange })
    expect(await upload).toEqual({ logs: 'made' })
    // The order shows that the render waited, and no cancellation shows that its start left the
    // upload alone.
    expect(ffmpeg).toMatchObject({ jobs: ['upload', 'h264_mediacodec'], cancels: 0 })
  })

  it('stops when it is cancelled or another card is requested', async () => {
    ffmpeg = playPhone('hangs')
    // Turns the rejection into a value at once, so that it is never unhandled while the test waits
    // for something else.
    const reasonOf = (render: Promise<unknown>) => render.catch((error: Error) => error.message)
    const first = reasonOf(renderVideoCard(song(), '', { profile, timeRange }))
    // The first render must have reached FFmpeg, or the second would end it before there was a job
    // to cancel.
    await vi.waitFor(() => expect(ffmpeg.jobs).toHaveLength(1))
    const second = reasonOf(renderVideoCard(song(), '', { profile, timeRange }))
    expect(await first).toBe('已取消生成')
    await vi.waitFor(() => expect(ffmpeg.jobs).toHaveLength(2))
    cancelVideoCardRender()
    expect(await second).toBe('已取消生成')
    // One for each of the two renders.
    expect(ffmpeg.cancels).toBe(2)
    await vi.waitFor(async () => expect(await filesLeft()).toEqual([]))
  })

  it('draws no more frames after it was cancelled', async () => {
    ffmpeg = playPhone()
    // Cancels at the first progress report after a frame was drawn.
    const render = renderVideoCard(song('W'.repeat(13)), LRC, { profile, timeRange }, () => {
      if (ffmpeg.frames) cancelVideoCardRender()
    })
    await expect(render).rejects.toThrow('已取消生成')
    // Not exactly 1, as the batch that is running may still finish.
    expect(ffmpeg.frames).toBeLessThan(20) // of 480
    expect(ffmpeg.jobs).toEqual([])
  })
})
