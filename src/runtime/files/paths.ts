/** The two forms of a file's path: `_doc/a b.mp4` and `/app/_doc/a b.mp4`, the latter also as an address. */
import { decoded } from '../navigation/url'

const ROOTS = new Set(['_tmp', '_doc', '_documents', '_downloads', '_www'])
const APP_FOLDER = '/app/'

/** Removes what names must not contain: colons, control characters, "." and "..". */
function cleanSegments(path: string): string[] {
  return path
    .split(/[\\/]/)
    .map((segment) => segment.replace(/[:\p{Cc}]/gu, ''))
    .filter((segment) => !['', '.', '..'].includes(segment))
}

/** Returns the path as the app writes it, or undefined if it isn't in one of the app's folders. */
export function parsePath(path: string): string | undefined {
  const plain = /^file:\/\//i.test(path) ? decoded(path.slice(7)) : path
  const inside = plain.startsWith(APP_FOLDER) ? plain.slice(APP_FOLDER.length) : plain
  if (/^[a-z][a-z\d+.-]*:/i.test(inside)) return undefined
  const segments = cleanSegments(inside)
  return ROOTS.has(segments[0] ?? '') ? segments.join('/') : undefined
}

/** True if the text is a path in the file store, whether or not the file exists. */
export function isFilePath(path: string): boolean {
  return parsePath(path) !== undefined
}

export function toAppPath(path: string): string {
  return parsePath(path) ?? path
}

export function toAbsolutePath(path: string): string {
  const known = parsePath(path)
  return known === undefined ? path : APP_FOLDER + known
}

export const rootOf = (appPath: string): string => appPath.split('/', 1)[0]!
export const nameOf = (path: string): string => path.slice(path.lastIndexOf('/') + 1)
export const cleanName = (name: string): string => cleanSegments(name).join('_')

export function foldersAbove(appPath: string): string[] {
  const segments = appPath.split('/')
  return segments.slice(1).map((_, index) => segments.slice(0, index + 1).join('/'))
}
