/** A person's badges, and the one that they wear beside their name. */
import type { BadgeLevel, BadgeWall } from '@/utils/badges'
import type { Id, ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

declare module '@/runtime/events' {
  interface AppEvents {
    /** A badge was claimed, put on or taken off. Screens that show badges load them again. */
    'badge-wall-updated': undefined
  }
}

export interface BadgeClaim {
  claimed_count?: number
  /** The badge to show first. */
  celebration_badge?: BadgeLevel | null
  badges?: BadgeLevel[]
}

const BADGES = '/serv/api/v1/badges'
const CELEBRATIONS = `${BADGES}/celebrations`

/** Keeps the user signed in after a 401. */
const options = { clearTokenOnUnauthorized: false }

export const badgeService = {
  getMine: () => apiClient.get<BadgeWall>(BADGES, {}, options),
  getPublic: (userId: Id) =>
    apiClient.get<BadgeWall>(
      `/serv/api/v1/users/${encodeURIComponent(userId)}/badges`,
      {},
      options,
    ),
  claimAll: () => apiClient.post<BadgeClaim>(`${BADGES}/claim`, undefined, options),
  claimOne: (badge_code: string) =>
    apiClient.post<unknown>(`${BADGES}/claim-one`, { badge_code }, options),
  /** Null takes off the present badge. */
  equip: (badge_code: string | null) =>
    apiClient.put<{ equipped_badge?: { code: string } | null }>(
      `${BADGES}/equipped`,
      { badge_code },
      options,
    ),
}

/** New badges that their owner hasn't seen yet. */
export const badgeCelebrationApi = {
  /** Always asks the server, as a badge may have been shown elsewhere meanwhile. */
  pending: (limit = 1) =>
    apiClient.get<{ items?: ServerRecord[] }>(
      `${CELEBRATIONS}/pending`,
      { limit },
      { ...options, dedupe: false },
    ),
  acknowledge: (id: Id) =>
    apiClient.post<unknown>(`${CELEBRATIONS}/${encodeURIComponent(id)}/ack`, undefined, {
      ...options,
      repeatable: true,
    }),
}
