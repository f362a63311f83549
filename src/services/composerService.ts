/** The server's ideas for the first words of a song. */
import { apiClient } from './base/apiClient'

export interface InspirationTemplate {
  title?: string
  text: string
}

export interface InspirationTopic {
  id: number | string
  /** The text of the chip. */
  label: string
  type: string
  /** The text that a tap writes into the field. */
  query: string
  templates?: (string | InspirationTemplate)[]
  highlight?: boolean
}

export interface QuickCreateEntry {
  enabled: boolean
  entry_text?: string
}

export const composerService = {
  topics: () => apiClient.get<InspirationTopic[] | null>('/serv/api/v2/topics'),

  greeting: () =>
    apiClient.get<{ text?: string } | null>(
      '/serv/api/v1/config/greeting',
      { client_timestamp: Date.now() },
      { timeout: 2_500, skipToken: true },
    ),

  quickCreateEntry: () =>
    apiClient.get<QuickCreateEntry | null>('/serv/api/v1/config/quick-create-entry', undefined, {
      timeout: 5_000,
    }),
}
