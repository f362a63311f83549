/** The credits that every day brings once. */
import { apiClient } from './base/apiClient'

export interface DailyTaskStatus {
  reward_credit: number
  validity_days: number
  is_completed: boolean
  /** False: not to be offered. */
  show_claim_button: boolean
}

/** The prompt itself reports an ended session. */
const options = { clearTokenOnUnauthorized: false }

export const dailyTaskService = {
  checkDailyTask: () =>
    apiClient.get<DailyTaskStatus>('/serv/api/v1/daily-task/check', undefined, options),
  claimDailyTask: () =>
    apiClient.post<{ reward_credit: number }>('/serv/api/v1/daily-task/claim', undefined, options),
}
