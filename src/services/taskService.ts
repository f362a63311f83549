/** The tasks that earn credits. */
import { apiClient } from './base/apiClient'
import { unwrap } from './base/unwrap'

export interface TaskCenterVisibility {
  visible: boolean
  reason: string
}

/** Whether to offer the tasks centre to this user. Never rejects. */
export async function checkTaskCenterVisible(): Promise<TaskCenterVisibility> {
  try {
    const { visible, visibility_reason } = unwrap(
      await apiClient.get<{ visible?: boolean; visibility_reason?: string }>('/serv/api/v1/tasks'),
    )
    return { visible: visible !== false, reason: visibility_reason || '' }
  } catch (error) {
    console.warn('[Tasks] nobody knows whether they are open', error)
    return { visible: false, reason: 'task_center_unavailable' }
  }
}
