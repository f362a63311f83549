/** Codes that bring memberships, credits and proofs. */
import { apiClient } from './base/apiClient'

export type RedemptionScene = 'membership' | 'evidence'

export interface RedemptionConfig {
  entry_visible?: boolean
  route_available?: boolean
}

export const redemptionApi = {
  getConfig: (scene: RedemptionScene) =>
    apiClient.get<RedemptionConfig>(
      '/serv/api/v1/redemption/config',
      { scene },
      { clearTokenOnUnauthorized: false },
    ),
}
