/** What the address of a picture or a video tells by itself. */

export const isImageUrl = (url: string): boolean => /\.(jpg|jpeg|png|gif|webp|bmp)$/i.test(url)

export const isVideoUrl = (url: string): boolean => /\.(mp4|webm|mov|mkv|avi)$/i.test(url)

/** Nobody in particular, drawn here so that it shows without a network. */
const DEFAULT_AVATAR = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48">' +
    '<path fill="#262626" d="M0 0h48v48H0z"/>' +
    '<g fill="#b9b9bd"><circle cx="24" cy="19" r="8"/><path d="M8 44a16 14 0 0 1 32 0z"/></g></svg>',
)}`

export function avatarOrDefault(url: string | null | undefined): string {
  return url?.trim() ? url : DEFAULT_AVATAR
}
