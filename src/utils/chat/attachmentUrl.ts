/** What the address of an attachment tells: a stored message holds little more. */
import type { ChatMessage } from './types'

/** The app's own store makes still pictures of the videos in it. */
const POSTER_HOSTS = ['store.qova.example', 'media.qova.example']

export type AttachmentKind = 'image' | 'audio' | 'video' | 'file'

const KINDS: [AttachmentKind, RegExp][] = [
  ['image', /\.(?:jpg|jpeg|png|gif|webp|bmp|svg)(?:\?.*)?$/i],
  ['audio', /\.(?:mp3|wav|ogg|m4a|flac|aac)(?:\?.*)?$/i],
  ['video', /\.(?:mp4|avi|mov|wmv|flv|mkv|webm)(?:\?.*)?$/i],
]

export const attachmentKind = (url: string): AttachmentKind =>
  KINDS.find(([, pattern]) => pattern.test(url))?.[0] ?? 'file'

/** As the user named the file, else as its address does. */
export function attachmentName(message: ChatMessage, url: string): string {
  const item = message.attachment_items?.find((item) => item.url === url)
  return item?.name || url.split('?', 1)[0]!.split('/').at(-1)!
}

/** A still picture of a video in the app's own store; foreign videos have none. */
export function videoPosterUrl(url: string): string | undefined {
  if (!POSTER_HOSTS.some((host) => url.includes(host))) return undefined
  const [, address = '', fragment = ''] = /^([^#]*)(.*)$/s.exec(url)!
  const joint = address.includes('?') ? '&' : '?'
  return `${address}${joint}ci-process=snapshot&time=1&format=jpg${fragment}`
}
