/** Notifications: likes, followers, comments, and notices of the service. */
import { apiClient } from './base/apiClient'

/**
 * The list exists at run time and the type is derived from it, so a category added here also
 * becomes a required key of `categories` in UnreadCounts.
 */
export const notificationCategories = ['likes', 'follows', 'comments', 'system'] as const
export type NotificationCategory = (typeof notificationCategories)[number]

export interface NotificationAction {
  type: string
  url?: string
  user_id?: number
}

export interface NotificationRecord {
  id: number
  category: NotificationCategory
  /** 0: unread. */
  status: number
  created_at: string
  actor?: { avatar: string; action?: NotificationAction }
  text: string
  segments?: { text: string; action?: NotificationAction }[]
  action?: NotificationAction
  presentation?: {
    layout: string
    /** The person's name. */
    title: string
    title_action?: NotificationAction
    description: string
    /** The words of a comment. */
    content?: string
    target?: {
      cover_url?: string
      cover_url_small?: string
      title?: string
      action?: NotificationAction
    }
    cta?: {
      label: string
      success_label?: string
      disabled?: boolean
      /**
       * Null is possible here, unlike in the other actions, so a check for undefined alone isn't
       * enough.
       */
      action?: NotificationAction | null
    }
  }
}

export interface UnreadCounts {
  total: number
  categories: Record<NotificationCategory, number>
}

const CENTER = '/serv/api/v1/notification-center'

export const notificationCenterApi = {
  list: (params: {
    category: NotificationCategory
    page: number
    page_size: number
    /**
     * The id comes with the `pagination` of an earlier answer, so a first request has none to
     * send.
     */
    snapshot_id?: string
  }) =>
    apiClient.get<{
      list: NotificationRecord[]
      pagination?: { total: number; has_more: boolean; snapshot_id?: string }
      unread_counts?: UnreadCounts
    }>(CENTER, params),
  unreadCounts: () => apiClient.get<UnreadCounts>(`${CENTER}/unread-counts`),
  // A category that is marked twice is still just read, which is why the request may be repeated.
  // The answer can lack the new counts; a caller that needs them then has to ask `unreadCounts`.
  markCategoryRead: (category: NotificationCategory) =>
    apiClient.post<{ unread_counts?: UnreadCounts }>(
      `${CENTER}/read-category`,
      { category },
      { repeatable: true },
    ),
}
