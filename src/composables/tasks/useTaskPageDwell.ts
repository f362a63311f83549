/** Counts how long the user stays on the page that a task has sent them to. The server keeps the time. */
import { computed, onScopeDispose, ref } from 'vue'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { onPageHide, onPageShow, onPageUnload, usePage } from '@/runtime/lifecycle'
import { unwrap } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { taskService } from '@/services/taskService'
import {
  clearTaskReturnContext,
  loadTaskReturnContext,
  type TaskReturnContext,
} from '@/utils/taskReturnContext'
import { countOf } from '@/utils/serverFields'

export interface TaskDwellProgress {
  taskCode: string
  active: boolean
  completed: boolean
  remainingSeconds: number
  requiredSeconds: number
}

declare module '@/runtime/events' {
  interface AppEvents {
    'task-center-dwell-progress': TaskDwellProgress
  }
}

/**
 * Milliseconds between two heartbeats.
 */
const BEAT = 5_000

type DwellTask = TaskReturnContext & { sessionToken: string }

/** Expects the server's name for the page, or a part of its route. */
export function useTaskPageDwell(pageCode: string) {
  const { isVisible } = usePage()
  const active = ref(false)
  const completed = ref(false)
  const continuousSeconds = ref(0)
  const requiredSeconds = ref(0)
  // With 30 seconds required and 12 counted, 18 remain; with 35 counted the result is 0, not -5.
  const remainingSeconds = computed(() =>
    Math.max(0, requiredSeconds.value - continuousSeconds.value),
  )
  let timer: ReturnType<typeof setInterval> | undefined
  // Keeps heartbeats from overlapping when an answer takes longer than the interval.
  let isBeating = false
  let started: string | undefined
  // Code of the task whose completion has been logged, so that a repeated completion isn't logged
  // twice.
  let reported: string | undefined

  // Reads the stored context afresh on each call, as it can be cleared or replaced while the page
  // is open. A task without a session token can't be counted.
  function findTask(): DwellTask | undefined {
    const task = loadTaskReturnContext()
    if (!task?.sessionToken) return undefined
    const { actionType, dwellSeconds = 0, destination } = task
    // The page code 'membership' matches '/pages/features/membership?plan=2' through
    // '/membership'. A leading slash in the code is removed first, so it isn't doubled.
    const isHere =
      destination?.code === pageCode ||
      Boolean(destination?.url?.includes(`/${pageCode.replace(/^\//, '')}`))
    return isHere && (actionType === 'page_dwell' || dwellSeconds > 0)
      ? (task as DwellTask)
      : undefined
  }

  const tell = ({ taskCode }: DwellTask) =>
    appEvents.emit('task-center-dwell-progress', {
      taskCode,
      active: active.value,
      completed: completed.value,
      remainingSeconds: remainingSeconds.value,
      requiredSeconds: requiredSeconds.value,
    })

  const track = (event: string, { analyticsContext, ...task }: DwellTask, extra: object = {}) =>
    logservClient.track(event, {
      ...analyticsContext,
      task_code: task.taskCode,
      action_type: task.actionType,
      destination_code: pageCode,
      source_page: pageCode,
      ...extra,
    })

  function stop(): void {
    active.value = false
    clearInterval(timer)
  }

  function finish(task: DwellTask): void {
    // The log entry is sent once per started task, while the progress event and the toast follow
    // each completion.
    if (reported !== task.taskCode) {
      reported = task.taskCode
      track('task_dwell_complete', task, {
        required_seconds: requiredSeconds.value,
        continuous_seconds: continuousSeconds.value,
      })
    }
    stop()
    tell(task)
    showToast(translate('ui.notifications.browsing_task_complete_return_to_the_task'))
  }

  async function beat(): Promise<void> {
    if (isBeating || completed.value) return
    const task = findTask()
    // The task is gone or belongs to another page, so the timer ends too.
    if (!task) return stop()
    isBeating = true
    try {
      const answer = unwrap(await taskService.heartbeat(task.sessionToken, pageCode))
      // The user has left, or has begun another task meanwhile.
      if (!active.value || started !== task.taskCode) return
      continuousSeconds.value = countOf(answer.continuous_seconds)
      requiredSeconds.value = countOf(answer.required_seconds)
      completed.value = answer.completed === true
      if (completed.value) finish(task)
      else tell(task)
    } catch (error) {
      console.warn('[Tasks] the time on this page is not counted', error)
      // One failed heartbeat ends the counting. As `active` is false then, the next `begin` can
      // start it again, and the seconds of the same task are kept.
      stop()
      tell(task)
    } finally {
      isBeating = false
    }
  }

  function begin(): void {
    const task = findTask()
    if (!task || !isVisible.value) return
    // The context event and the page being shown can both lead here for one visit, and the second
    // must not restart the timer.
    if (active.value && started === task.taskCode) return
    if (started !== task.taskCode) {
      started = task.taskCode
      reported = undefined
      continuousSeconds.value = 0
      // The task's own figure serves until the first answer replaces it.
      requiredSeconds.value = task.dwellSeconds ?? 0
      track('task_dwell_start', task)
    }
    completed.value = false
    active.value = true
    tell(task)
    // The first heartbeat goes out at once, so the display needn't wait for the first interval.
    void beat()
    // A timer left from an earlier task would otherwise run on beside the new one, out of reach of
    // `stop`.
    clearInterval(timer)
    timer = setInterval(beat, BEAT)
  }

  function leave(): void {
    // Has to be read before the context is cleared below, as the token and the task code come from
    // it.
    const task = findTask()
    if (task && active.value) {
      // Sent only while counting, so not after completion. Leaving the page doesn't wait for the
      // answer.
      taskService.heartbeat(task.sessionToken, pageCode, 'leave').catch(() => {})
    }
    stop()
    continuousSeconds.value = 0
    if (!task) return
    tell(task)
    // Hiding and unloading can both call `leave`. After this the second call finds no task and
    // only resets the local state.
    clearTaskReturnContext()
  }

  onPageShow(begin)
  onPageHide(leave)
  onPageUnload(leave)
  appEvents.on('task-center-return-context-changed', begin)
  // Without this, the interval would outlive the component.
  onScopeDispose(stop)

  return { active, completed, continuousSeconds, requiredSeconds, remainingSeconds }
}
