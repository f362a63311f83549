/** The user's invitations and their rewards. */
import { apiClient } from './base/apiClient'

export interface InviteSummary {
  invite_count: number
  total_reward: number
  creatable_songs: number
}

export interface Invitation {
  id: number
  avatar: string
  name: string
  invited_at: string
  /** The server's text in the user's language. */
  status: string
  points: number
}

export const referralApi = {
  getInviteList: (query: { page: number; page_size: number }) =>
    apiClient.get<{ list: Invitation[]; has_more: boolean; page: number }>(
      '/serv/api/v1/user/invites',
      query,
    ),
  getInviteSummary: () => apiClient.get<InviteSummary>('/serv/api/v1/user/invite-summary'),
}
