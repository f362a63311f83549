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
}
