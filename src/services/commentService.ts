/** Comments under songs. Complaints go through `reportService`. */
import type { Id, ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

export interface CommentPage {
  list: ServerRecord[]
  /** Counts comments without their answers. */
  pagination?: { total?: number }
  /** Counts all comments, answers included. */
  comments_count?: number
}
/** `status` 2: held back for a review. */
export type PostedComment = ServerRecord | null

const below = (songId: Id) => `/serv/api/v1/songs/${encodeURIComponent(songId)}/comments`
const one = (id: Id) => `/serv/api/v1/comments/${encodeURIComponent(id)}`

export const commentService = {
  index: (songId: Id, page = 1, page_size = 20) =>
    apiClient.get<CommentPage>(below(songId), { page, page_size }),

  getReplies: (songId: Id, id: Id, page = 1, page_size = 20) =>
    apiClient.get<CommentPage>(`${below(songId)}/${encodeURIComponent(id)}/replies`, {
      page,
      page_size,
    }),

  store: (songId: Id, content: string) => apiClient.post<PostedComment>(below(songId), { content }),

  /** Expects the id of the comment at the top of the thread, even for an answer to an answer. */
  reply: (songId: Id, content: string, parent_id: number, replied_user_id: number) =>
    apiClient.post<PostedComment>(below(songId), { content, parent_id, replied_user_id }),

  toggleLike: (id: Id) =>
    apiClient.post<{ liked: boolean; likes_count: number }>(`${one(id)}/like`, {}),

  setPinnedState: (songId: Id, id: Id, is_pinned: boolean) =>
    apiClient.put<{ comment_id: number; is_pinned: boolean; pinned_at: string | null }>(
      `${below(songId)}/${encodeURIComponent(id)}/pin`,
      { is_pinned },
    ),

  delete: (id: Id) => apiClient.delete<{ comments_count?: number }>(`${one(id)}/delete`),
}
