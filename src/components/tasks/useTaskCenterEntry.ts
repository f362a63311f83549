/** Decides whether a page shows the button to the tasks centre, and reports it to analytics. */
import { ref } from 'vue'
import { logservClient } from '@/services/logserv'
import { openPage } from '@/services/openPage'
import { checkTaskCenterVisible } from '@/services/taskService'
import { latestOnly } from '@/utils/latestOnly'
import { buildTaskAnalyticsContext, type TaskScope } from '@/utils/tasks'
import { keepTrying } from '@/utils/keepTrying'

export function useTaskCenterEntry(source_page: string) {
  const isOffered = ref(false)
  const begin = latestOnly()
  let scope: TaskScope = {}

  const track = (event: string, extra: object = {}) =>
    logservClient.track(event, { ...buildTaskAnalyticsContext(scope), source_page, ...extra })

  return {
    isOffered,
    /** Call this at each show of the page. */
    refresh: keepTrying('[Tasks] the way to their centre', async () => {
      const isLatest = begin()
      const { visible, reason, ...known } = await checkTaskCenterVisible()
      if (!isLatest()) return
      scope = known.scope
      isOffered.value = visible
      if (visible) track('task_center_entry_impression', { visibility_reason: reason })
    }),
    open(): void {
      track('task_center_entry_click')
      void openPage('/pages/profile/tasks-center')
    },
  }
}
