/** What an address of a picture or a video tells by itself. */
import { buildEnv } from './buildEnv'

export const isImageUrl = (url: string): boolean => /\.(jpg|jpeg|png|gif|webp|bmp)$/i.test(url)

export const isVideoUrl = (url: string): boolean => /\.(mp4|webm|mov|mkv|avi)$/i.test(url)

const DEFAULT_AVATAR = `${buildEnv.MEDIA_BASE_URL}/avatars/default.svg`

export function avatarOrDefault(url: string | null | undefined): string {
  return url?.trim() ? url : DEFAULT_AVATAR
}
