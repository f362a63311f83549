/** Videos that the server fetches from other platforms by their links. */
import type { AudioUploadMeta } from '@/utils/audioKind'
import type { Id } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

export interface ContentTransfer {
  id: number
  /** "queued", "downloading", "transferring", "completed" or "failed". */
  status: string
  /** The video's title. */
  title?: string
  output_type?: string
  /** "completed" once the video is in the media library; "not_requested" if it never will be. */
  archive_status?: string
  /** The file in the media library. */
  media_id?: number | string
  /** True if the same link was imported before. Only the answer to `create` says so. */
  reused?: boolean
}

export interface TransferOrder {
  share_text: string
  audio_meta?: AudioUploadMeta
  output_type?: 'video' | 'audio'
  /** The price that the user saw. The server refuses if it has changed since. */
  expected_credit_cost?: number
}

const ROOT = '/serv/api/v1/third-party-content'
const transferPath = (id: Id) => `${ROOT}/transfers/${encodeURIComponent(id)}`

export const contentTransferService = {
  getPricing: () => apiClient.get<{ credit_cost: number }>(`${ROOT}/transfer-pricing`),
  create: (order: TransferOrder) =>
    apiClient.post<ContentTransfer>(`${ROOT}/transfers`, { ...order }),
  get: (id: Id) => apiClient.get<ContentTransfer>(transferPath(id)),
  archive: (id: Id) =>
    apiClient.post<ContentTransfer>(`${transferPath(id)}/archive`, {}, { repeatable: true }),
}
