/** Recognises addresses of pictures and videos, and draws pictures for people, songs and advertisements without one. */

export const isImageUrl = (url: string): boolean => /\.(jpg|jpeg|png|gif|webp|bmp)$/i.test(url)

export const isVideoUrl = (url: string): boolean => /\.(mp4|webm|mov|mkv|avi)$/i.test(url)

/** Makes a picture that doesn't need a network. */
const drawing = (content: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48">' +
      `<path fill="#262626" d="M0 0h48v48H0z"/>${content}</svg>`,
  )}`

/** A neutral figure. */
const DEFAULT_AVATAR = drawing(
  '<g fill="#b9b9bd"><circle cx="24" cy="19" r="8"/><path d="M8 44a16 14 0 0 1 32 0z"/></g>',
)

export function avatarOrDefault(url: string | null | undefined): string {
  return url?.trim() ? url : DEFAULT_AVATAR
}

/** QOVA's own avatar, for advertisements without another one. */
export const qovaAvatarUrl = drawing(
  '<path fill="#f5f5f7" d="M0 0h48v48H0z"/>' +
    '<g fill="none" stroke="#0b0b0c" stroke-width="5" stroke-linecap="round">' +
    '<circle cx="24" cy="24" r="11"/><path d="m28 28 7 7"/></g>',
)

/** A single note, for songs without a cover or with a broken one. */
export const defaultSongCoverUrl = drawing(
  '<g fill="none" stroke="#95959b" stroke-width="1.25" stroke-linecap="round" stroke-linejoin="round">' +
    '<circle cx="21" cy="28.5" r="3"/><path d="M24 28.5v-12l5.25 3"/></g>',
)
