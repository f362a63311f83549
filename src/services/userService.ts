/** Requests about users, and about the signed-in user's phone. */
import type { Id, ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

/**
 * Only the first three fields are certain. A missing flag or count means that the server didn't
 * say, which differs from false or 0. Fields that aren't declared can be read too, but as
 * `unknown`.
 */
export interface PublicProfile {
  id: number
  nickname: string
  avatar: string
  avatar_small?: string
  qova_no?: string
  song_count?: number
  followers_count?: number
  following_count?: number
  likes_count?: number
  is_following?: boolean
  is_blocked?: boolean
  [field: string]: unknown
}

export const userService = {
  // Encoding keeps an id with a slash or "?" from changing the path.
  getUser: (id: Id) => apiClient.get<PublicProfile>(`/serv/api/v1/user/${encodeURIComponent(id)}`),
  /** The bare record; `useAuth` holds the one that screens share. */
  getCurrentUser: () => apiClient.get<ServerRecord>('/serv/api/v1/auth/me'),
  getEffectiveSongCount: (userId: Id, visibility = 'public') =>
    apiClient.get<{ song_count: number }>(
      `/serv/api/v1/users/${encodeURIComponent(userId)}/songs/count`,
      { visibility },
    ),
  bindDevice: (body: Record<string, unknown>) =>
    apiClient.post<ServerRecord>('/serv/api/v1/user/device/bind', body),
  // Marked as `repeatable`, which `bindDevice` is not.
  blockUser: (userId: Id) =>
    apiClient.post<ServerRecord>(
      '/serv/api/v1/user/block',
      { user_id: userId },
      { repeatable: true },
    ),
}
