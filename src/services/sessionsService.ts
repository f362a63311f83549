/** The creation conversations that the server keeps. */
import type { ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

export interface ServerSession {
  session_id: string
  title?: string
  last_active_at?: string
  is_pinned?: boolean
}

/** Messages, oldest first. The next older page is before `next_cursor`. */
export interface HistoryPage {
  session_id: string
  messages: ServerRecord[]
  has_more?: boolean
  next_cursor?: number | null
  /** The message with the requested song (`anchorSongId`). */
  anchor?: { message_id: number; song_id: number } | null
}

/**
 * The id is encoded, but `part` isn't and must bring its own leading slash: "a/b" with "/pin" ends
 * in `a%2Fb/pin`.
 */
const pathOf = (id: string, part = '') => `/serv/api/v1/sessions/${encodeURIComponent(id)}${part}`

export const sessionsApi = {
  getRecent: (limit = 20, page = 1) =>
    apiClient.get<{ list: ServerSession[] }>('/serv/api/v1/sessions', { limit, page }),

  delete: (id: string) => apiClient.delete(pathOf(id)),

  checkAvailability: (id: string) =>
    apiClient.get<{ available: boolean }>(pathOf(id, '/availability')),

  // To read the next older page, pass the last page's `next_cursor` as `beforeId`. The cursor may
  // be null, which this parameter doesn't accept, so turn null into undefined first.
  getMessages: (id: string, limit = 10, beforeId?: number, anchorSongId?: number) =>
    apiClient.get<HistoryPage>(pathOf(id, '/messages'), {
      limit,
      before_id: beforeId,
      anchor_song_id: anchorSongId,
    }),

  rename: (id: string, title: string) => apiClient.put(pathOf(id, '/rename'), { title }),

  // The empty body names no wanted state, so take the new one from `is_pinned` in the answer.
  togglePin: (id: string) =>
    apiClient.put<{ is_pinned: boolean }>(pathOf(id, '/pin'), {}, { repeatable: false }),
}
