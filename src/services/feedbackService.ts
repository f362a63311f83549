/** Messages to customer service, and its answers. */
import { apiClient } from './base/apiClient'

export interface FeedbackRecord {
  id: number
  category: string
  content: string
  created_at: string
  /** "replied", "resolved"; anything else is pending. */
  status: string
  reply_content?: string
  reply_images?: string[]
}

/** A QR code that leads to the users' chat group. */
export interface FeedbackGroupCard {
  url?: string
  title?: string
  tag?: string
  desc?: string
  action?: string
}

const FEEDBACK = '/serv/api/v1/feedback'

export const feedbackService = {
  list: (page: number, limit: number) =>
    apiClient.get<{ list: FeedbackRecord[]; total: number }>(FEEDBACK, { page, limit }),
  /** `images` holds videos as well. */
  send: (body: { category: string; content: string; contact: string; images: string[] }) =>
    apiClient.post(FEEDBACK, body),
  groupCard: () => apiClient.get<FeedbackGroupCard | null>(`${FEEDBACK}/group-qrcode`),
}
