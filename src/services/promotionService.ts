/** QOVA's own promotions among the songs. */
import { apiClient } from './base/apiClient'
import { isSuccess } from './base/unwrap'

/** A card that opens a page of the app. */
export interface Promotion {
  id: string
  title: string
  coverUrl: string
  /** A page of the app, with its query. */
  promoUrl: string
  isPromo: true
  tags: string[]
}

const PROMOTIONS = '/serv/api/v1/promotions'

export const promotionService = {
  /** Never rejects. Without an answer there are no promotions. */
  async getActivePromotions(): Promise<Promotion[]> {
    try {
      const answer = await apiClient.get<Promotion[]>(`${PROMOTIONS}/active`)
      return isSuccess(answer) && Array.isArray(answer.data) ? answer.data : []
    } catch (error) {
      console.warn('Failed to fetch promotions:', error)
      return []
    }
  },
  async like(id: string): Promise<{ liked: boolean } | undefined> {
    try {
      const path = `${PROMOTIONS}/${encodeURIComponent(id)}/like`
      const answer = await apiClient.post<{ liked: boolean }>(path)
      return isSuccess(answer) ? answer.data : undefined
    } catch (error) {
      console.warn('Failed to like promotion:', error)
      return undefined
    }
  },
}
