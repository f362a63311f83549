/** Names, kinds and text of the files that the app makes. */
import type { PublicCollection } from '@/native/qovaFileExport'
import { typeOfName } from '@/runtime/files'

const collections: [PublicCollection, RegExp][] = [
  ['audio', /^(mp3|wav|m4a|aac|flac|ogg)$/i],
  ['video', /^(mp4|mov|mkv|webm)$/i],
  ['image', /^(jpe?g|png|gif|webp|heic)$/i],
]

export function collectionForExtension(extension: string): PublicCollection {
  return collections.find(([, extensions]) => extensions.test(extension))?.[0] ?? 'download'
}

export const mimeTypeForExtension = (extension: string): string =>
  typeOfName(`file.${extension}`) || 'application/octet-stream'

/** Names of devices, which some systems refuse for a file. */
const reserved = /^(con|prn|aux|nul|com[1-9]|lpt[1-9])$/i
const MAX_LENGTH = 80

const trimmed = (name: string) => name.replace(/^[_-]+|[_-]+$/g, '')

/** Keeps the letters and digits of every script. If none are left, the name is the current time in ms. */
export function safeFileName(wanted = ''): string {
  const name = wanted.normalize('NFKC').replace(/[^\p{L}\p{M}\p{N}_-]+|_+/gu, '_')
  const short = trimmed(name.replace(/_+/g, '_'))
    .slice(0, MAX_LENGTH)
    .replace(/[\uD800-\uDBFF]$/, '') // half of a character that was cut in two
  const safe = trimmed(short) || String(Date.now())
  return reserved.test(safe) ? `file_${safe}` : safe
}

/** Returns a short hash, to tell whether a text has changed since it was saved. */
export function contentHash32(text: string): string {
  let hash = 2166136261
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619)
  }
  return (hash >>> 0).toString(16).padStart(8, '0')
}

const BYTE_ORDER_MARK = '\uFEFF'
/**
 * Text files that need a byte order mark. Without it, some players and editors show their characters
 * wrongly.
 */
const isMarked = (extension: string) => /^(lrc|srt|txt)$/i.test(extension)

export interface TextFileOptions {
  extension: string
  isText?: boolean
  /** Adds a byte order mark. By default, only .lrc, .srt and .txt files get one. */
  addUtf8Bom?: boolean
  lineEnding?: 'preserve' | 'crlf'
}

export function prepareText(content: string, options: TextFileOptions): string {
  const { extension, isText = false, addUtf8Bom = isText && isMarked(extension) } = options
  const lines = options.lineEnding === 'crlf' ? content.replace(/\r\n?|\n/g, '\r\n') : content
  return addUtf8Bom && !lines.startsWith(BYTE_ORDER_MARK) ? BYTE_ORDER_MARK + lines : lines
}
