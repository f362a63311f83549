/** Finds a file's kind by its name and type, and its name in the object store. */
import type { MediaKind } from '@/utils/selectedFile'
import { extensionOf, typeOfName } from '@/runtime/files'
import { randomText } from '@/utils/randomText'
import type { UploadScope } from './uploadTypes'

const defaults: Record<MediaKind, { extension: string; type: string }> = {
  image: { extension: 'jpg', type: 'image/jpeg' },
  audio: { extension: 'mp3', type: 'audio/mpeg' },
  video: { extension: 'mp4', type: 'video/mp4' },
  file: { extension: 'txt', type: 'application/octet-stream' },
}

/** The last part of an address, without its query. The "#" in the name "Take #3.mp3" begins no query. */
const lastPart = (name: string) => {
  const part = name.slice(name.lastIndexOf('/') + 1)
  const withoutQuery = part.replace(/[?#].*/s, '')
  return extensionOf(withoutQuery) ? withoutQuery : part
}

/** Sheet music counts as a document, although MIDI files have a sound's type. */
const isSheetMusic = (name: string) =>
  ['musicxml', 'xml', 'mxl', 'mid', 'midi'].includes(extensionOf(name))

const kinds: MediaKind[] = ['image', 'audio', 'video']

export function getFileType(name: string, mimeType = ''): MediaKind {
  const file = lastPart(name)
  if (isSheetMusic(file)) return 'file'
  const types = [mimeType, typeOfName(file)]
  return kinds.find((kind) => types.some((type) => type.startsWith(`${kind}/`))) ?? 'file'
}

export const contentTypeOf = (name: string, kind: MediaKind): string =>
  typeOfName(lastPart(name)) || defaults[kind].type

export const scopeKeyOf = ({ type, attachmentType }: UploadScope): string =>
  `${type}:${attachmentType ?? ''}`

/** Names a file after its content, so that equal files share an address. */
export function generateFilePath(
  scope: UploadScope,
  file: { name: string; kind: MediaKind; digest?: string },
  baseDir = '',
): string {
  const base = `${baseDir || 'temp'}/`.replace(/^\/+/, '').replace(/\/+$/, '/')
  const stem = file.digest ?? `${Date.now()}_${randomText(13)}`
  const name = `${stem}.${extensionOf(lastPart(file.name)) || defaults[file.kind].extension}`
  if (scope.type === 'avatar') return `${base}avatar_${name}`
  return scope.type === 'voice' ? base + name : `${base}${file.kind}s/${name}`
}
