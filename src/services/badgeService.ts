/** Badges: what somebody has earned, and the one that they wear beside their name. */
import type { BadgeWall } from '@/utils/badges'
import type { Id } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

declare module '@/runtime/events' {
  interface AppEvents {
    /** One was claimed, put on or taken off: whoever shows badges asks anew. */
    'badge-wall-updated': undefined
  }
}

/** None of these may sign the user out. */
const options = { clearTokenOnUnauthorized: false }

export const badgeService = {
  getMine: () => apiClient.get<BadgeWall>('/serv/api/v1/badges', {}, options),
  getPublic: (userId: Id) =>
    apiClient.get<BadgeWall>(
      `/serv/api/v1/users/${encodeURIComponent(userId)}/badges`,
      {},
      options,
    ),
}
