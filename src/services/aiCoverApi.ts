/** Covers that the server draws for a song. */
import type { Id } from '@/utils/serverFields'
import { getClientPlatformCode } from '@/utils/systemInfo'
import { apiClient } from './base/apiClient'

export interface AiCoverOptions {
  has_history?: boolean
  /** While pictures are being made. */
  active_job?: unknown
}

export const aiCoverApi = {
  getOptions: (songId: Id) =>
    apiClient.get<AiCoverOptions>(
      `/serv/api/v1/songs/${encodeURIComponent(songId)}/ai-cover/options`,
      undefined,
      { timeout: 12_000, header: { 'X-Qova-Client-Platform': getClientPlatformCode() ?? '' } },
    ),
}
