/** Codes that bring memberships, credits and proofs. */
import { apiClient } from './base/apiClient'

export const redemptionScenes = ['settings', 'membership', 'evidence', 'direct'] as const
/** The page that the user came from. */
export type RedemptionScene = (typeof redemptionScenes)[number]

export interface RedemptionConfig {
  entry_visible?: boolean
  route_available?: boolean
}

export interface RedemptionReward {
  type: string
  title: string
  value: number | string
  unit?: string
  valid_until?: string
}

export interface RedemptionResult {
  /** The code had been redeemed before. */
  idempotent?: boolean
  batch_no?: string
  rewards?: RedemptionReward[]
}

export const redemptionApi = {
  getConfig: (scene: RedemptionScene) =>
    apiClient.get<RedemptionConfig>(
      '/serv/api/v1/redemption/config',
      { scene },
      { clearTokenOnUnauthorized: false },
    ),

  redeem: (code: string, scene: RedemptionScene) =>
    apiClient.post<RedemptionResult>('/serv/api/v1/redemption/redeem', {
      code,
      source_scene: scene,
    }),
}
