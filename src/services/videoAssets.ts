/** The user's material for films, and the director's pictures made from it, kept for later films. */
import { apiClient } from './base/apiClient'
import { surely } from './base/surely'
import { unwrap } from './base/unwrap'
import { registerVideoAsset, videoAgentClientType } from './videoAgent'
import type { VideoAsset, VideoAssetKind, VideoAssetSource } from './videoAgentRecords'

const ASSETS = '/serv/api/v1/video-agent/assets'
export const VIDEO_ASSET_PAGE = 20

export const listVideoAssets = (asset_kind: VideoAssetKind, page: number) =>
  apiClient.get<{ list?: VideoAsset[]; pagination?: { total_pages?: number } }>(ASSETS, {
    client_type: videoAgentClientType(),
    asset_kind,
    page,
    page_size: VIDEO_ASSET_PAGE,
  })

/** Adds material, unless `isSame` finds it after the answer was lost. */
export const addVideoAsset = (
  source: VideoAssetSource,
  isSame: (asset: VideoAsset) => boolean,
): Promise<VideoAsset> =>
  surely(
    `material ${JSON.stringify(source)}`,
    () => registerVideoAsset(source),
    async () => unwrap(await listVideoAssets(source.asset_kind, 1)).list?.find(isSame),
  )

/** Films that were made with the asset stay as they are. */
export const deleteVideoAsset = (id: string) =>
  apiClient.delete(`${ASSETS}/${encodeURIComponent(id)}`, { client_type: videoAgentClientType() })
