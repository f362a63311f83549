/** The free credits that a user can claim once a day. */
import { apiClient } from './base/apiClient'
import { surely } from './base/surely'
import { unwrap } from './base/unwrap'

export interface DailyTaskStatus {
  reward_credit: number
  validity_days: number
  is_completed: boolean
  /** False if the credits aren't to be offered. */
  show_claim_button: boolean
}

/** Keeps the user signed in after a 401, as the dialog itself reports that the session has ended. */
const options = { clearTokenOnUnauthorized: false }

export const dailyTaskService = {
  checkDailyTask: () =>
    apiClient.get<DailyTaskStatus>('/serv/api/v1/daily-task/check', undefined, options),
  claimDailyTask: () =>
    apiClient.post<{ reward_credit: number }>('/serv/api/v1/daily-task/claim', undefined, options),
}

/** Rejects if the server refuses. */
export const claimDailyCredits = (): Promise<{ reward_credit: number }> =>
  surely('daily credits', dailyTaskService.claimDailyTask, async () => {
    const status = unwrap(await dailyTaskService.checkDailyTask())
    return status.is_completed ? status : undefined
  })
