/** Picture posts for a song. The server draws the pictures, and WeChat's mini program publishes them. */
import type { Id } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

export interface WechatNoteSession {
  /** 64 hexadecimal digits. */
  ticket?: string
  song_id: number
}

const TIMEOUT = 15_000

export const wechatNoteService = {
  create: (songId: Id) =>
    apiClient.post<WechatNoteSession>(
      `/serv/api/v1/songs/${encodeURIComponent(songId)}/wechat-note`,
      {},
      { timeout: TIMEOUT },
    ),
  /** Returns a post that was begun before. */
  read: (ticket: string, retry = false) =>
    apiClient.post<WechatNoteSession>(
      '/serv/api/v1/wechat-note/session',
      { ticket, retry },
      { timeout: TIMEOUT, clearTokenOnUnauthorized: false },
    ),
}
