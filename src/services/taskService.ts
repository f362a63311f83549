/** The tasks that earn credits and badges. The server alone decides what counts. */
import type { TaskDestination } from '@/utils/taskReturnContext'
import type { TaskCenterData, TaskReward, TaskScope } from '@/utils/tasks'
import { apiClient } from './base/apiClient'
import { isUnanswered } from './base/refusal'
import { unwrap } from './base/unwrap'

export interface TaskSession {
  destination?: TaskDestination | null
  session_token?: string
  expires_at?: string
}
export interface TaskHeartbeatResult {
  /** The time that the user has stayed without interruption, and the time needed. */
  continuous_seconds?: number
  required_seconds?: number
  completed?: boolean
}
export interface TaskClaimResult {
  rewards: TaskReward[]
  current_credit?: number
}
export interface TaskCheckInResult {
  progress?: number
  completed?: boolean
  already_checked_in?: boolean
}

const TASKS = '/serv/api/v1/tasks'
const taskPath = (code: string, action: string) => `${TASKS}/${encodeURIComponent(code)}/${action}`

/** Keeps the user signed in after a 401. */
const options = { clearTokenOnUnauthorized: false }

export const taskService = {
  getCenter: () => apiClient.get<TaskCenterData>(TASKS, { task_cards_version: 2 }, options),
  claim: (code: string) =>
    apiClient.post<TaskClaimResult>(taskPath(code, 'claim'), undefined, options),
  start: (code: string) =>
    apiClient.post<TaskSession>(taskPath(code, 'start'), undefined, {
      ...options,
      repeatable: true,
    }),
  checkIn: (code: string) =>
    apiClient.post<TaskCheckInResult>(taskPath(code, 'check-in'), undefined, options),
  /** "leave": the user has gone, and the counted time is lost. */
  heartbeat: (
    session_token: string,
    page_code: string,
    lifecycle: 'foreground' | 'leave' = 'foreground',
  ) =>
    apiClient.post<TaskHeartbeatResult>(
      '/serv/api/v1/task-sessions/heartbeat',
      { session_token, page_code, lifecycle },
      options,
    ),
  closeSession: () => apiClient.post('/serv/api/v1/task-sessions/close', undefined, options),
}

export interface TaskCenterVisibility {
  visible: boolean
  reason: string
  /** Data for the task's events. */
  scope: TaskScope
}

/** Asks whether this user may see the tasks centre. Rejects if the server hasn't answered. */
export async function checkTaskCenterVisible(): Promise<TaskCenterVisibility> {
  try {
    const data: TaskCenterData = unwrap(await taskService.getCenter()) ?? {}
    const { visible, visibility_reason: reason = '' } = data
    const scope = { experiment: data.experiment, audience: data.audience_context }
    return { visible: visible !== false, reason, scope }
  } catch (error) {
    if (isUnanswered(error)) throw error
    console.warn('[Tasks] nobody knows whether they are open', error)
    return { visible: false, reason: 'task_center_unavailable', scope: {} }
  }
}
