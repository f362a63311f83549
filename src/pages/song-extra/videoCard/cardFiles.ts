/** Where video cards lie, and what they are made of. */
import { listFolder, removeFile, toAbsolutePath } from '@/runtime/files'

export const videoCardCacheFolder = '_doc/qova-video-cards'
/** A film may need hundreds of pictures: nothing here is kept beyond the app's end. */
export const videoCardPartsFolder = '_tmp/qova-video-cards'

const CLEANUP_MS = 1800
const KEPT_MS = 24 * 3600_000

/** The time of its making stands in the name. */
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

/** What earlier renders have left, and films that their owner has had a day to save. Never fails. */
export async function cleanCardFolder(): Promise<void> {
  const until = Date.now() + CLEANUP_MS
  for (const { name, path } of await listFolder(videoCardCacheFolder).catch(() => [])) {
    if (Date.now() > until) return
    if (isLeftover(name)) await removeCardFile(path)
  }
}

export const removeCardFile = (path: string): Promise<void> => removeFile(path).catch(() => {})

/** The path of a file as it stands between the quotes of a concat list. */
export const escapeConcatPath = (path: string): string =>
  toAbsolutePath(path)
    .replaceAll('\\', '/')
    .replaceAll("'", String.raw`'\''`)

/** A time for FFmpeg. */
export const secondsText = (seconds: number): string =>
  Number.isFinite(seconds) ? Math.max(0, seconds).toFixed(3) : '0'
