/** Posters and text images as files: drawn by a worker, from pictures that only the page can open. */
import { getFileObject, writeFile } from '@/runtime/files'
import { pluginFailure } from '../failure'
import type { DrawingMessage, DrawingRequest } from './drawingWorker'
import type { Poster, PosterFields, PosterMoment } from './poster'
import type { TextImage } from './textImage'

interface PosterFiles extends PosterFields {
  coverPath: string
  /** If empty, the app's name is written instead. */
  logoPath: string
}

export interface PosterOptions extends PosterFiles, PosterMoment {
  outputPath: string
}

/** The same card at several moments: one entry in each list for each picture. */
export interface PosterBatchOptions extends PosterFiles {
  /**
   * Sets the number of pictures. Entries of the other lists beyond it are ignored.
   */
  outputPaths: string[]
  titleMarqueeOffsets: number[]
  prevLyrics: string[]
  currentLyrics: string[]
  nextLyrics: string[]
  currentPercents: number[]
  animateTitle: boolean
  /** Called after each picture. If it throws, the drawing ends. */
  progress?(count: number): void
}

export interface TextImageOptions extends TextImage {
  outputPath: string
}

/**
 * A batch of one: `card` serves both as the fields and as the only moment. The title counts as
 * moving if its offset is above 0.
 */
export async function renderPoster(options: PosterOptions): Promise<{ filePath: string }> {
  const { outputPath, ...card } = options
  const poster = await preparePoster(card, [card], card.titleMarqueeOffset > 0)
  await drawFiles({ poster }, [outputPath])
  return { filePath: outputPath }
}

export async function renderPosterBatch(options: PosterBatchOptions): Promise<{ count: number }> {
  const { outputPaths, animateTitle, progress, ...lists } = options
  const { titleMarqueeOffsets, prevLyrics, currentLyrics, nextLyrics, currentPercents, ...card } =
    lists
  // Lists that are too short are filled up: with three paths and two percents, the third picture
  // gets 1.
  const moments = outputPaths.map((_, index) => ({
    titleMarqueeOffset: titleMarqueeOffsets[index] ?? 0,
    prevLyric: prevLyrics[index] ?? '',
    currentLyric: currentLyrics[index] ?? '',
    nextLyric: nextLyrics[index] ?? '',
    currentPercent: currentPercents[index] ?? 1,
  }))
  // The poster is prepared before the request goes out, so the worker receives the pictures first
  // and draws with them.
  await drawFiles(
    { poster: await preparePoster(card, moments, animateTitle) },
    outputPaths,
    progress,
  )
  return { count: outputPaths.length }
}

export async function renderTextImage(options: TextImageOptions): Promise<{ filePath: string }> {
  const { outputPath, ...text } = options
  await drawFiles({ text }, [outputPath])
  return { filePath: outputPath }
}

/** The paths of the pictures that the worker already has. */
let sent = ''

async function preparePoster(
  { coverPath, logoPath, ...fields }: PosterFiles,
  moments: PosterMoment[],
  animateTitle: boolean,
): Promise<Poster> {
  // Holds a line break even if both paths are empty, so it never equals the initial `sent`, and a
  // new worker gets its pictures message in any case.
  const wanted = `${coverPath}\n${logoPath}`
  if (sent !== wanted) {
    const [cover, logo] = await Promise.all([coverPath, logoPath].map(openPicture))
    const request: DrawingRequest = { pictures: { cover, logo } }
    // The bitmaps are handed over instead of copied, so the page can't use them afterwards.
    // Missing pictures must be left out of this list, as only real objects can be transferred.
    getWorker().postMessage(
      request,
      [cover, logo].filter((picture) => picture !== undefined),
    )
    sent = wanted
  }
  return { fields, moments, animateTitle }
}

/** Uses an image element, as that can also read SVG. Returns undefined for a missing or broken picture. */
async function openPicture(path: string): Promise<ImageBitmap | undefined> {
  if (!path) return undefined
  let url = ''
  try {
    url = URL.createObjectURL(await getFileObject(path))
    const image = new Image()
    image.src = url
    await image.decode()
    // Without `await`, a failure here would pass by the `catch` and reach the caller.
    return await createImageBitmap(image)
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(url)
  }
}

let worker: Worker | undefined
/**
 * Gives each request its own id, as the answers to all of them come through the same worker.
 */
let requests = 0

const getWorker = () =>
  (worker ??= new Worker(new URL('./drawingWorker.ts', import.meta.url), { type: 'module' }))

/**
 * Sends one request to the worker and writes its pictures to the paths, in order. Resolves after
 * the last file is written, and rejects at the first failure of the drawing, of a write or of
 * `onWritten`.
 */
async function drawFiles(
  drawing: { poster: Poster } | { text: TextImage },
  paths: string[],
  onWritten?: (count: number) => void,
): Promise<void> {
  const current = getWorker()
  const id = ++requests
  const over = new AbortController()
  const { signal } = over
  const request = new Promise<void>((resolve, reject) => {
    // The end of a chain of writes: each picture waits for the one before it, so `onWritten`
    // counts 1, 2, 3 even if pictures arrive faster than they are stored.
    let written: Promise<unknown> = Promise.resolve()
    let count = 0
    const keep = async (picture: Blob, number: number) => {
      await writeFile(paths[number - 1]!, picture)
      onWritten?.(number)
    }
    const receive = ({ data }: MessageEvent<DrawingMessage>) => {
      if (data.id !== id) return
      if ('failure' in data) return reject(new Error(data.failure))
      // The last pictures may still be waiting to be written, so the end of the drawing isn't yet
      // the end of the request.
      if ('isDone' in data) return void written.then(() => resolve(), reject)
      // Taken on arrival, not in the chain, where `count` could already have grown. The first
      // picture gets number 1 and thus `paths[0]`.
      const number = ++count
      written = written.then(() => keep(data.picture, number))
      // Reports a failed write at once instead of after the whole drawing. The writes after it are
      // skipped, as the chain stays rejected.
      written.catch(reject)
    }
    // The worker itself has failed. Clearing `sent` too makes the next poster send its pictures
    // again, as a new worker has none.
    const abandon = ({ message }: ErrorEvent) => {
      worker = undefined
      sent = ''
      reject(new Error(message || 'not loaded'))
    }
    current.addEventListener('message', receive, { signal })
    current.addEventListener('error', abandon, { signal })
    current.postMessage({ id, ...drawing }, [])
  })
  await request
    .catch((cause: unknown) => {
      // Lets the worker stop a batch after the picture in hand, for example when `progress` has
      // thrown.
      current.postMessage({ dropped: id } satisfies DrawingRequest, [])
      throw pluginFailure(cause instanceof Error ? cause.message : String(cause), { logs: '' })
    })
    .finally(() => over.abort())
}
