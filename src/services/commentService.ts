/** What people write under songs. */
import type { Id, ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

export const commentService = {
  index: (songId: Id, page = 1, page_size = 20) =>
    apiClient.get<{ list: (ServerRecord & { id: number })[] }>(
      `/serv/api/v1/songs/${encodeURIComponent(songId)}/comments`,
      { page, page_size },
    ),
}
