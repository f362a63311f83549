/** Folders and file names of video cards. */
import { listFolder, removeFile, toAbsolutePath } from '@/runtime/files'

export const videoCardCacheFolder = '_doc/qova-video-cards'
/** The folder for the parts of a video, often hundreds of pictures. It is emptied when the app ends. */
export const videoCardPartsFolder = '_tmp/qova-video-cards'

const CLEANUP_MS = 1800
const KEPT_MS = 24 * 3600_000

/** Matches the file name of a finished video, with its time of creation. */
const finished = /_(\d{13})_QOVA\.\w+$/

let names = 0
export const uniqueName = (): string => `${Date.now()}_${++names}`

export function createCardOutputFile(title: string, extension = 'mp4'): string {
  const stem = title
    .replace(/[\\/:*?"<>|]/g, '_')
    .replace(/\s+/g, '_')
    .replace(/_+/g, '_')
    .slice(0, 48)
  return `${videoCardCacheFolder}/${stem || 'QOVA_Music'}_${Date.now()}_QOVA.${extension}`
}

const isLeftover = (name: string): boolean => {
  const madeAt = finished.exec(name)?.[1]
  return !madeAt || Date.now() - Number(madeAt) > KEPT_MS
}

/** Removes leftovers of earlier renders, and videos that are older than a day. Never rejects. */
export async function cleanCardFolder(): Promise<void> {
  const until = Date.now() + CLEANUP_MS
  for (const { name, path } of await listFolder(videoCardCacheFolder).catch(() => [])) {
    if (Date.now() > until) return
    if (isLeftover(name)) await removeCardFile(path)
  }
}

export const removeCardFile = (path: string): Promise<void> => removeFile(path).catch(() => {})

/** Escapes a file's path for the quotes in FFmpeg's list of files to join ("concat"). */
export const escapeConcatPath = (path: string): string =>
  toAbsolutePath(path)
    .replaceAll('\\', '/')
    .replaceAll("'", String.raw`'\''`)

/** Formats a time for FFmpeg. */
export const secondsText = (seconds: number): string =>
  Number.isFinite(seconds) ? Math.max(0, seconds).toFixed(3) : '0'
