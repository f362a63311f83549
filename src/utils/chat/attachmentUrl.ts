/** Reads an attachment's kind and name from its address, as stored messages hold little more. */
import type { ChatMessage } from './types'

export type AttachmentKind = 'image' | 'audio' | 'video' | 'file'

const KINDS: [AttachmentKind, RegExp][] = [
  ['image', /\.(?:jpg|jpeg|png|gif|webp|bmp|svg)(?:\?.*)?$/i],
  ['audio', /\.(?:mp3|wav|ogg|m4a|flac|aac)(?:\?.*)?$/i],
  ['video', /\.(?:mp4|avi|mov|wmv|flv|mkv|webm)(?:\?.*)?$/i],
]

export const attachmentKind = (url: string): AttachmentKind =>
  KINDS.find(([, pattern]) => pattern.test(url))?.[0] ?? 'file'

/** The user's own file name, else the one in the address. */
export function attachmentName(message: ChatMessage, url: string): string {
  const item = message.attachment_items?.find((item) => item.url === url)
  return item?.name || url.split('?', 1)[0]!.split('/').at(-1)!
}
