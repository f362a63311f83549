/** The kinds of files for the director, and their uses. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { VideoAsset, VideoAssetKind } from '@/services/videoAgentRecords'
import type { SelectedFile } from '@/utils/selectedFile'
import type { VideoAssetTarget, VideoMedia } from '../records'
import { isWebAddress } from './directorReply'

/** A file that is, or will be, part of the film. */
export type MaterialFile = SelectedFile & { asset_id?: string; asset_kind?: VideoAssetKind }

const SOUNDS = new Set<string>(['music', 'audio', 'voice', 'sfx', 'ambience'])
/** True for sounds that may belong to others. "audio" is the user's own. */
export const needsRights = (kind: VideoAssetKind) => SOUNDS.has(kind) && kind !== 'audio'

export function mediaTypeOf(kind: VideoAssetKind): VideoMedia['type'] {
  if (kind === 'reference_video') return 'video'
  return SOUNDS.has(kind) ? 'audio' : 'image'
}

const ROLES: Partial<Record<VideoAssetKind, string>> = {
  character: 'lead',
  object: 'prop',
  music: 'content_audio',
  voice: 'voice_reference',
  reference_video: 'visual_reference',
}
export const usageRoleForKind = (kind: VideoAssetKind): string => ROLES[kind] ?? kind

/**
 * Returns the next step for an attached file: a step of the start screen, an analysis by the director, or
 * the next message.
 */
export function nextStepOf({ kind, request }: Pick<VideoAssetTarget, 'kind' | 'request'>) {
  const isSong = kind === 'music' || kind === 'audio'
  if (isSong && (!request || request.usage_role === 'content_audio')) return 'music'
  if (kind === 'reference_video') return 'reference'
  return SOUNDS.has(kind) ? 'message' : 'analysis'
}

const USES: Partial<Record<VideoAssetKind, PlainMessageKey>> = {
  character: 'video_agent.director.use_character',
  wardrobe: 'video_agent.director.use_outfit',
  object: 'video_agent.director.use_prop',
  product: 'video_agent.director.use_prop',
  logo: 'video_agent.director.use_prop',
  scene: 'video_agent.director.use_scene',
  style: 'video_agent.director.use_style',
}
export const assetUseText = (kind: VideoAssetKind): string =>
  translate(USES[kind] ?? 'video_agent.director.use_asset')

/** Returns the web address of a file's preview. For a video without one, the server uses a frame of the video. */
export function posterOf({ type, preview, url }: SelectedFile): string | undefined {
  if (isWebAddress(preview)) return preview
  return type === 'image' ? url : undefined
}

/** Returns the file for a message, or an empty list if it has no web address. */
export const mediaOf = ({ url, preview, type, name }: SelectedFile): VideoMedia[] => {
  const address = [url, preview].find(isWebAddress)
  return address && (type === 'image' || type === 'video' || type === 'audio')
    ? [{ url: address, type, name }]
    : []
}

export function assetToSelectedFile(asset: VideoAsset): MaterialFile {
  const { asset_id, asset_kind, name, file_manifest } = asset
  const files = file_manifest?.files ?? []
  const isDesign = (role?: string) => role === 'identity_board' || role === 'standardized_asset'
  const file =
    files.find(({ media_type, role }) => media_type === 'image' && isDesign(role)) ?? files[0]
  return {
    id: asset_id,
    asset_id,
    asset_kind,
    type: file?.media_type ?? (asset_kind === 'reference_video' ? 'video' : 'image'),
    name,
    url: file?.url,
    preview: file?.thumb_url || file?.url,
    uploading: false,
  }
}
