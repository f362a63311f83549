/*
 * Picks the address of a file's cover: a picture with a preferred role, else the first picture,
 * else a video's still frame.
 */
import type { VideoAsset, VideoFile } from '@/services/videoAgentRecords'

const COVER_ROLES = new Set<unknown>(['thumbnail', 'identity_board', 'standardized_asset'])

/** Returns the picture of a file; empty for sounds and while there is none. */
export function assetCoverUrl({ file_manifest }: Pick<VideoAsset, 'file_manifest'>): string {
  // Read as unknown, because a value that is no list must count as no files.
  const files: unknown = file_manifest?.files
  const known: VideoFile[] = Array.isArray(files) ? files.filter(Boolean) : []
  const pictures = known.filter((file) => file.media_type === 'image' && file.url)
  const picture = pictures.find(({ role }) => COVER_ROLES.has(role)) ?? pictures[0]
  if (picture) return picture.url
  const frame = known.find(({ media_type }) => media_type === 'video')?.thumb_url ?? ''
  return frame.startsWith('https://') ? frame : ''
}
