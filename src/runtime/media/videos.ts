/** Reads the size, duration and single frames of videos with a hidden video element. */
import { RuntimeError } from '@/runtime/error'
import { addFile, getFileSize } from '@/runtime/files'
import { resolveAddress } from '@/runtime/http'

/**
 * Applies to each awaited event, not to the whole job: `captureVideoFrame` waits for loading and
 * then for seeking, so it can take twice as long.
 */
const PATIENCE_MS = 15_000

/**
 * Waits for one event, and fails on an error of the video or when time runs out. Call it before
 * the step that triggers the event, as it doesn't notice one that has already passed. Whatever
 * comes first decides; a later event has no effect on the settled promise.
 */
function reached(video: HTMLVideoElement, event: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('timeout')), PATIENCE_MS)
    // Builds a listener that stops the timer before it settles the promise.
    const settle = (done: () => void) => () => {
      clearTimeout(timer)
      done()
    }
    video.addEventListener(event, settle(resolve), { once: true })
    video.addEventListener(
      'error',
      settle(() => reject(new Error('not a video'))),
      { once: true },
    )
  })
}

/**
 * Lends a video element to `work` once its first frame is there, and releases it afterwards, also
 * after a failure. `work` must not hand the element on, because its source is gone by then.
 */
async function withVideo<T>(
  operation: string,
  src: string,
  work: (video: HTMLVideoElement) => T | Promise<T>,
): Promise<T> {
  const video = document.createElement('video')
  video.muted = true
  video.playsInline = true
  // Nothing plays the video, so the browser has to be asked to load more than the metadata.
  // `loadeddata` needs a first frame.
  video.preload = 'auto'
  try {
    const loaded = reached(video, 'loadeddata')
    video.src = resolveAddress(src)
    await loaded
    // The `await` matters: without it, `finally` would take the source away while `work` is still
    // busy, and its errors would miss the `catch`.
    return await work(video)
  } catch (cause) {
    const reason = cause instanceof Error ? cause.message : cause
    throw new RuntimeError(`${operation}:fail ${reason}`, { cause })
  } finally {
    video.removeAttribute('src')
    video.load() // releases the decoder
  }
}

/** The duration is in seconds, and 0 for recordings by a browser, which don't contain it. */
export async function getVideoInfo(
  src: string,
): Promise<{ duration: number; width: number; height: number; size: number }> {
  const facts = await withVideo('getVideoInfo', src, (video) => ({
    duration: Number.isFinite(video.duration) ? video.duration : 0,
    width: video.videoWidth,
    height: video.videoHeight,
  }))
  // A negative result of `getFileSize` is reported as 0.
  return { ...facts, size: Math.max(0, await getFileSize(src)) }
}

/** Saves one frame as a JPEG, and returns its path; "" if that fails. */
export async function captureVideoFrame(
  src: string,
  atSeconds = 0.1,
  quality = 85,
): Promise<string> {
  try {
    const frame = await withVideo('captureVideoFrame', src, async (video) => {
      // Listens before the position changes, so that the event can't be missed.
      const sought = reached(video, 'seeked')
      // Keeps the position inside the video: a clip of 0.05 seconds is read at 0.05, not at 0.1.
      // If the duration isn't known, `atSeconds` is used as it is.
      const last = Number.isFinite(video.duration) ? video.duration : atSeconds
      video.currentTime = Math.min(atSeconds, last)
      await sought
      const canvas = document.createElement('canvas')
      canvas.width = video.videoWidth
      canvas.height = video.videoHeight
      canvas.getContext('2d')?.drawImage(video, 0, 0)
      return new Promise<Blob | null>((resolve) => {
        canvas.toBlob(resolve, 'image/jpeg', quality / 100)
      })
    })
    // The canvas gives null if it can't encode the frame, for example when the video has no
    // picture and its size is 0 × 0.
    return frame ? addFile(frame, 'frame.jpg') : ''
  } catch {
    return ''
  }
}
