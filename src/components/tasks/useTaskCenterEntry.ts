/** Whether a page offers the way to the tasks centre, with what analytics wants to know of it. */
import { ref } from 'vue'
import { unwrap } from '@/services/base/unwrap'
import { trackLogservEvent } from '@/services/logserv'
import { openPage } from '@/services/openPage'
import { taskService } from '@/services/taskService'
import { latestOnly } from '@/utils/latestOnly'
import { buildTaskAnalyticsContext, type TaskScope } from '@/utils/tasks'

export function useTaskCenterEntry(source_page: string) {
  const isOffered = ref(false)
  const begin = latestOnly()
  let scope: TaskScope = {}

  const track = (event: string, extra: object = {}) =>
    trackLogservEvent(event, { ...buildTaskAnalyticsContext(scope), source_page, ...extra })

  return {
    isOffered,
    /** At each show of the page. */
    async refresh(): Promise<void> {
      const isLatest = begin()
      try {
        const data = unwrap(await taskService.getCenter()) ?? {}
        if (!isLatest()) return
        scope = { experiment: data.experiment, audience: data.audience_context }
        isOffered.value = data.visible !== false
        const { visibility_reason = '' } = data
        if (isOffered.value) track('task_center_entry_impression', { visibility_reason })
      } catch (error) {
        if (!isLatest()) return
        console.warn('[Tasks] nobody knows whether they are open', error)
        isOffered.value = false
        scope = {}
      }
    },
    open(): void {
      track('task_center_entry_click')
      void openPage('/pages/profile/tasks-center')
    },
  }
}
