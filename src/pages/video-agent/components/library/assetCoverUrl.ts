import type { VideoAsset, VideoFile } from '@/services/videoAgentRecords'

const COVER_ROLES = new Set<unknown>(['thumbnail', 'identity_board', 'standardized_asset'])

/** What a piece of material looks like; empty for sounds and for what has no picture yet. */
export function assetCoverUrl({ file_manifest }: Pick<VideoAsset, 'file_manifest'>): string {
  const files: unknown = file_manifest?.files
  const known: VideoFile[] = Array.isArray(files) ? files.filter(Boolean) : []
  const pictures = known.filter((file) => file.media_type === 'image' && file.url)
  const picture = pictures.find(({ role }) => COVER_ROLES.has(role)) ?? pictures[0]
  if (picture) return picture.url
  const frame = known.find(({ media_type }) => media_type === 'video')?.thumb_url ?? ''
  return frame.startsWith('https://') ? frame : ''
}
