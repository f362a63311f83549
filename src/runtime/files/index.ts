/**
 * The phone's files, by their paths. Those in `_tmp/` are gone at the next start, and those in `_www/` come with
 * the app. All others are also stored in IndexedDB, from which the next start reads them.
 */
import { digestOf } from '@/runtime/digest'
import { RuntimeError } from '@/runtime/error'
import { mirror, type MirrorRecord } from './mirror'
import { cleanName, foldersAbove, nameOf, parsePath, rootOf } from './paths'
import { extensionOf, extensionOfType, typeOfName } from './types'

export { isFilePath, toAbsolutePath, toAppPath } from './paths'
export { extensionOf, extensionOfType, typeOfName } from './types'

interface StoredFile {
  content: Blob
  /** A copy of the bytes for `readBytesNow`, if the file is small and was written as bytes. */
  bytes?: Uint8Array
  modifiedAt: number
  /** The `blob:` address that all elements share, until the file is replaced or removed. */
  url?: string
}

const SMALL = 16 * 1024 * 1024

const files = new Map<string, StoredFile>()
const folders = new Set<string>()

let resets = 0

/** The list of files from earlier runs. Every asynchronous operation waits for it. */
let listed = listLastingFiles()

async function listLastingFiles(): Promise<void> {
  const resetsBefore = resets
  const records = await mirror.list().catch(() => [])
  if (resets !== resetsBefore) return
  for (const [path, { content, modifiedAt }] of records) {
    if (content) remember(path, { content, modifiedAt })
    else folders.add(path)
  }
}

function remember(path: string, file: StoredFile): void {
  forget(path)
  files.set(path, file)
  for (const folder of foldersAbove(path)) folders.add(folder)
}

function forget(path: string): void {
  const url = files.get(path)?.url
  if (url) URL.revokeObjectURL(url)
  files.delete(path)
}

const lasts = (path: string) => rootOf(path) !== '_tmp'

function failure(operation: string, reason: string, cause?: unknown): RuntimeError {
  return new RuntimeError(`${operation}:fail ${reason}`, { cause })
}

function known(operation: string, path: string): string {
  const parsed = parsePath(path)
  if (parsed === undefined) throw failure(operation, 'no such file')
  return parsed
}

function writable(operation: string, path: string): string {
  const parsed = parsePath(path)
  if (!parsed?.includes('/')) throw failure(operation, 'invalid path')
  if (rootOf(parsed) === '_www') throw failure(operation, 'permission denied, read only')
  return parsed
}

async function keep(operation: string, path: string, record: MirrorRecord): Promise<void> {
  if (!lasts(path)) return
  await mirror.put(path, record).catch((cause: unknown) => {
    if ((cause as DOMException | null)?.name === 'QuotaExceededError') {
      throw new RuntimeError(`${operation}:fail ENOSPC`, { reason: 'noSpace', cause })
    }
    throw failure(operation, String(cause), cause)
  })
}

async function save(operation: string, path: string, file: StoredFile): Promise<void> {
  if (folders.has(path)) throw failure(operation, 'a folder has this name')
  await keep(operation, path, { content: file.content, modifiedAt: file.modifiedAt })
  remember(path, file)
}

/** Fetches a file that comes with the app. Some servers send a page if there is no such file. */
async function fetchShipped(operation: string, path: string): Promise<StoredFile> {
  const response = await fetch(shippedUrl(path)).catch(() => undefined)
  const isPage = response?.headers.get('content-type')?.startsWith('text/html')
  if (!response?.ok || (isPage && typeOfName(path) !== 'text/html')) {
    throw failure(operation, 'no such file')
  }
  return { content: await response.blob(), modifiedAt: 0 }
}

const shippedUrl = (path: string) =>
  import.meta.env.BASE_URL + path.split('/').slice(1).map(encodeURIComponent).join('/')

async function find(operation: string, path: string): Promise<StoredFile> {
  await listed
  const appPath = known(operation, path)
  if (rootOf(appPath) === '_www') return fetchShipped(operation, appPath)
  const file = files.get(appPath)
  if (!file) throw failure(operation, 'no such file')
  return file
}

/** The failure for a picked file that the user has changed or removed since. */
const goneFailure = (operation: string, cause: unknown) => failure(operation, 'no such file', cause)

/** Creates missing folders, and overwrites an existing file. */
export async function writeFile(path: string, content: string | Uint8Array | Blob): Promise<void> {
  const appPath = writable('writeFile', path)
  await listed
  const file: StoredFile = {
    content: content instanceof Blob ? content : new Blob([content as BlobPart]),
    modifiedAt: Date.now(),
  }
  if (content instanceof Uint8Array && content.length <= SMALL) file.bytes = content.slice()
  await save('writeFile', appPath, file)
}

export async function readText(path: string): Promise<string> {
  return (await find('readText', path)).content.text()
}

/** Reads a file without waiting, for plugins that need it at once. Returns undefined if there is none. */
export function readBytesNow(path: string): Uint8Array | undefined {
  const appPath = parsePath(path)
  const file = appPath === undefined ? undefined : files.get(appPath)
  return file && (file.bytes?.slice() ?? readBlobNow(file.content))
}

/** Uses a synchronous request, the only way to read a Blob without waiting. */
function readBlobNow(blob: Blob): Uint8Array | undefined {
  const url = URL.createObjectURL(blob)
  try {
    const request = new XMLHttpRequest()
    request.open('GET', url, false)
    request.overrideMimeType('text/plain; charset=x-user-defined') // one character for each byte
    request.send()
    const text = request.responseText
    const bytes = new Uint8Array(text.length)
    for (let index = 0; index < text.length; index++) bytes[index] = text.charCodeAt(index)
    return bytes
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(url)
  }
}

export async function getFileInfo(
  path: string,
  options: { digest?: 'md5' | 'sha256' } = {},
): Promise<{ size: number; digest?: string; modifiedAt: number }> {
  const file = await find('getFileInfo', path)
  const info = { size: file.content.size, modifiedAt: file.modifiedAt }
  if (!options.digest) return info
  const digest = await digestOf(file.content, options.digest).catch((cause: unknown) => {
    throw goneFailure('getFileInfo', cause)
  })
  return { ...info, digest }
}

/** -1 when the file cannot be read. */
export async function getFileSize(path: string): Promise<number> {
  const file = await find('getFileSize', path).catch(() => undefined)
  return file?.content.size ?? -1
}

/** True for folders, too. */
export async function fileExists(path: string): Promise<boolean> {
  await listed
  const appPath = parsePath(path)
  if (appPath === undefined) return false
  if (folders.has(appPath) || !appPath.includes('/')) return true
  return (await getFileSize(appPath)) >= 0
}

export async function makeFolder(path: string): Promise<void> {
  const appPath = known('makeFolder', path)
  await listed
  if (files.has(appPath)) throw failure('makeFolder', 'a file has this name')
  if (!appPath.includes('/')) return
  await keep('makeFolder', appPath, { modifiedAt: Date.now() })
  for (const folder of [...foldersAbove(appPath), appPath]) folders.add(folder)
}

export interface FolderEntry {
  name: string
  path: string
  isFolder: boolean
  size: number
}

export async function listFolder(path: string): Promise<FolderEntry[]> {
  const appPath = known('listFolder', path)
  await listed
  if (!folders.has(appPath) && appPath.includes('/')) throw failure('listFolder', 'no such file')
  const start = `${appPath}/`
  const inside = (entry: string) => entry.startsWith(start) && !entry.includes('/', start.length)
  return [
    ...[...folders]
      .filter(inside)
      .map((entry) => ({ name: nameOf(entry), path: entry, isFolder: true, size: 0 })),
    ...[...files]
      .filter(([entry]) => inside(entry))
      .map(([entry, { content }]) => ({
        name: nameOf(entry),
        path: entry,
        isFolder: false,
        size: content.size,
      })),
  ]
}

export async function copyFile(from: string, to: string): Promise<void> {
  const target = writable('copyFile', to)
  const { content, bytes } = await find('copyFile', from)
  await save('copyFile', target, { content, bytes, modifiedAt: Date.now() })
}

export async function moveFile(from: string, to: string): Promise<void> {
  const source = writable('moveFile', from)
  const target = writable('moveFile', to)
  if (source === target) return
  const { content, bytes, modifiedAt } = await find('moveFile', source)
  await save('moveFile', target, { content, bytes, modifiedAt })
  await removeFile(source)
}

/** Removes a file, or a folder with everything in it. Doesn't fail if it is missing. */
export async function removeFile(path: string): Promise<void> {
  await listed
  const appPath = parsePath(path)
  if (!appPath?.includes('/') || rootOf(appPath) === '_www') return
  const gone = files.has(appPath)
    ? [appPath]
    : [...files.keys(), ...folders].filter(
        (entry) => entry === appPath || entry.startsWith(`${appPath}/`),
      )
  for (const entry of gone) {
    forget(entry)
    folders.delete(entry)
  }
  if (gone.length > 0 && lasts(appPath)) await mirror.remove(gone)
}

let added = 0

/** Adds a picked, recorded or drawn file without waiting. The path ends in its name and extension. */
export function addFile(file: File | Blob, name?: string): string {
  const wanted = cleanName(name ?? (file instanceof File ? file.name : '')) || 'file'
  const extension = extensionOf(wanted) ? '' : extensionOfType(file.type)
  added += 1
  const path = `_tmp/${Date.now().toString(36)}${added}/${wanted}${extension && `.${extension}`}`
  remember(path, { content: file, modifiedAt: Date.now() })
  return path
}

/** The stored bytes, for callers that need neither name nor type. */
export const getFileContent = async (path: string): Promise<Blob> =>
  (await find('getFileContent', path)).content

/** Takes a path or a `blob:` address. */
export async function getFileObject(pathOrObjectUrl: string, signal?: AbortSignal): Promise<File> {
  if (/^(blob|data):/.test(pathOrObjectUrl)) {
    const blob = await fetch(pathOrObjectUrl, { signal })
      .then((response) => response.blob())
      .catch((cause: unknown) => {
        throw failure('getFileObject', signal?.aborted ? 'abort' : 'no such file', cause)
      })
    const extension = extensionOfType(blob.type)
    return new File([blob], extension ? `file.${extension}` : 'file', { type: blob.type })
  }
  const { content, modifiedAt } = await find('getFileObject', pathOrObjectUrl)
  if (signal?.aborted) throw failure('getFileObject', 'abort')
  return asFile(parsePath(pathOrObjectUrl)!, content, modifiedAt)
}

function asFile(path: string, content: Blob, modifiedAt: number): File {
  const name = nameOf(path)
  const type = typeOfName(name) || content.type
  return new File([content], name, { type, lastModified: modifiedAt })
}

function stored(path: string): { appPath: string; file: StoredFile } | undefined {
  const appPath = parsePath(path)
  const file = appPath === undefined ? undefined : files.get(appPath)
  return file && { appPath: appPath!, file }
}

const addressOf = (appPath: string, file: StoredFile) =>
  URL.createObjectURL(asFile(appPath, file.content, file.modifiedAt))

/** Returns a new `blob:` address, which only the caller uses; "" if there is no such file. */
export function getFileUrl(path: string): string {
  const found = stored(path)
  return found ? addressOf(found.appPath, found.file) : ''
}

/** Returns the address that all elements share. It is valid until the file is replaced or removed. */
export function getSharedFileUrl(path: string): string | undefined {
  const appPath = parsePath(path)
  if (appPath && rootOf(appPath) === '_www') return shippedUrl(appPath)
  const found = stored(path)
  if (found) found.file.url ??= addressOf(found.appPath, found.file)
  return found?.file.url
}

/** Hands a file to the browser's downloads. */
export async function exportFile(path: string, name?: string): Promise<void> {
  const file = await getFileObject(path)
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name ?? file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000) // the browser may still be reading
}

/** Deletes all files, for tests. */
export function resetFiles(): void {
  resets += 1
  for (const path of [...files.keys()]) forget(path)
  folders.clear()
  listed = mirror.clear().catch(() => {})
}
