/** The user's material for films, and the director's pictures made from it, kept for later films. */
import { apiClient } from './base/apiClient'
import { videoAgentClientType } from './videoAgent'
import type { VideoAsset, VideoAssetKind } from './videoAgentRecords'

const ASSETS = '/serv/api/v1/video-agent/assets'
export const VIDEO_ASSET_PAGE = 20

export const listVideoAssets = (asset_kind: VideoAssetKind, page: number) =>
  apiClient.get<{ list?: VideoAsset[]; pagination?: { total_pages?: number } }>(ASSETS, {
    client_type: videoAgentClientType(),
    asset_kind,
    page,
    page_size: VIDEO_ASSET_PAGE,
  })

/** Films that were made with the asset stay as they are. */
export const deleteVideoAsset = (id: string) =>
  apiClient.delete(`${ASSETS}/${encodeURIComponent(id)}`, { client_type: videoAgentClientType() })
