/** Likes, follows, authors' ratings of their songs, and privacy settings. */
import { clickThrottle } from '@/utils/clickThrottle'
import {
  type Id,
  firstPresent,
  parseBoolFlag,
  recordOf,
  type ServerRecord,
} from '@/utils/serverFields'
import { apiClient } from './base/apiClient'
import { type ApiResponse, SUCCESS } from './base/unwrap'

const songPath = (id: Id, part: string) => `/serv/api/v1/songs/${encodeURIComponent(id)}/${part}`
const userPath = (id: Id, part: string) => `/serv/api/v1/users/${encodeURIComponent(id)}/${part}`

interface FollowResult {
  following: boolean
  target_followers_count?: number
  my_following_count?: number
}

async function follow(userId: Id): Promise<ApiResponse<FollowResult>> {
  await clickThrottle(`follow:${userId}`)
  return apiClient.post(userPath(userId, 'follow'))
}

export interface FollowStatus {
  isFollowing: boolean
  /** Both people follow each other. */
  isMutual: boolean
}

/** The follow status by user id. The server answers with a list or with a record by id. */
export function readFollowStatus(data?: {
  following_status?: unknown
}): Record<string, FollowStatus> {
  return Object.fromEntries(
    Object.entries(data?.following_status ?? {}).map(([key, value]) => {
      const entry = recordOf(value) ?? { is_following: value } // some answers are a bare flag
      const { is_following, following, isFollow, follow_status } = entry
      const { is_mutual, mutual, isMutual } = entry
      return [
        firstPresent(entry.user_id, entry.id, entry.target_user_id, key),
        {
          isFollowing: parseBoolFlag(
            firstPresent(is_following, following, isFollow, follow_status),
            false,
          ),
          isMutual: parseBoolFlag(firstPresent(is_mutual, mutual, isMutual), false),
        },
      ]
    }),
  )
}

export interface LikeResult {
  liked: boolean
  likes_count?: number
  /** The likes of all songs by the author, if the server counts them. */
  owner_likes_count?: number
}

/** Like, follow and unfollow reject with code 429 when the same one was sent within 300 ms. */
export const socialService = {
  async toggleLike(songId: Id): Promise<ApiResponse<LikeResult>> {
    await clickThrottle(`like:${songId}`)
    return apiClient.post(songPath(songId, 'like'))
  },
  toggleFollow: follow,
  follow,
  async unfollow(userId: Id): Promise<ApiResponse<FollowResult>> {
    await clickThrottle(`unfollow:${userId}`)
    return apiClient.delete(userPath(userId, 'unfollow'))
  },

  async getFollowStatus(userIds: Id[]): Promise<ApiResponse<{ following_status: unknown }>> {
    if (userIds.length === 0) return { status: SUCCESS, data: { following_status: [] } }
    return apiClient.post('/serv/api/v1/users/follow/status', { user_ids: userIds })
  },
  async getLikeStatus(songIds: Id[]): Promise<ApiResponse<{ like_status: any[] }>> {
    if (songIds.length === 0) return { status: SUCCESS, data: { like_status: [] } }
    return apiClient.post('/serv/api/v1/songs/like/status', { song_ids: songIds })
  },

  /** Sends the author's opinion of a generated song. */
  submitFeedback: (
    songId: Id,
    isLike: number | boolean,
    reasons: string[],
    comment: string,
    action = 'set',
  ) =>
    apiClient.post<ServerRecord>(
      songPath(songId, 'feedback'),
      { is_like: isLike, reasons, comment, action },
      { repeatable: true },
    ),

  getFollowers: (userId: Id, page = 1, limit = 20) =>
    apiClient.get<ServerRecord>('/serv/api/v1/users/followers', { user_id: userId, page, limit }),
  getFollowing: (userId: Id, page = 1, limit = 20, filter = 'all') =>
    apiClient.get<ServerRecord>('/serv/api/v1/users/following', {
      user_id: userId,
      page,
      limit,
      filter,
    }),

  getPrivacySettings: () => apiClient.get<ServerRecord>('/serv/api/v1/user/privacy-settings'),
  updatePrivacySettings: (settings: Record<string, unknown>) =>
    apiClient.post<ServerRecord>('/serv/api/v1/user/privacy-settings', settings, {
      repeatable: true,
    }),
}
