/**
 * Decides whether a page shows the button back to the tasks centre, and how long the user still has to stay.
 */
import { onScopeDispose, readonly, ref, watch } from 'vue'
import type { TaskDwellProgress } from '@/composables/tasks/useTaskPageDwell'
import { appEvents } from '@/runtime/events'
import { onPageHide, onPageShow } from '@/runtime/lifecycle'
import { checkTaskCenterVisible } from '@/services/taskService'
import { latestOnly } from '@/utils/latestOnly'
import {
  clearTaskReturnContext,
  isOnTaskDestinationPage,
  loadTaskReturnContext,
  returnToTaskCenter,
  type TaskReturnContext,
} from '@/utils/taskReturnContext'
import { keepTrying } from '@/utils/keepTrying'

/** The countdown of a page that counts how long the user stays. */
export interface DwellState {
  active: boolean
  remainingSeconds: number
}

const isDwell = ({ actionType, sessionToken, dwellSeconds = 0 }: TaskReturnContext): boolean =>
  actionType === 'page_dwell' || (Boolean(sessionToken) && dwellSeconds > 0)

/** `dwell` returns undefined on pages that don't count how long the user stays. */
export function useTaskReturn(dwell: () => DwellState | undefined) {
  const isShown = ref(false)
  /** 0 while no countdown runs. */
  const secondsLeft = ref(0)
  const begin = latestOnly()
  let isCentreOpen = false
  let taskCode: string | undefined
  let timer: ReturnType<typeof setInterval> | undefined

  function countDown(seconds: number): void {
    clearInterval(timer)
    secondsLeft.value = Math.max(0, Math.ceil(seconds) || 0)
    if (secondsLeft.value === 0) return
    timer = setInterval(() => {
      secondsLeft.value--
      if (secondsLeft.value === 0) clearInterval(timer)
    }, 1_000)
  }
  const takePageValues = () => {
    const { active, remainingSeconds } = dwell() ?? { active: false, remainingSeconds: 0 }
    countDown(active ? remainingSeconds : 0)
  }

  const check = keepTrying('[Tasks] the way back to their centre', async () => {
    const isLatest = begin()
    const task = loadTaskReturnContext()
    const isOffered =
      task !== null &&
      isOnTaskDestinationPage(task) &&
      (dwell() !== undefined || task.returnEntryVisible !== false)
    if (!isOffered) {
      isShown.value = isCentreOpen = false
      taskCode = undefined
      return countDown(0)
    }
    // Keeps the button of the same task while asking again.
    if (task.taskCode !== taskCode) isShown.value = isCentreOpen = false
    taskCode = task.taskCode
    takePageValues()
    const { visible } = await checkTaskCenterVisible()
    if (!isLatest()) return
    isShown.value = isCentreOpen = visible
    if (!visible) clearTaskReturnContext()
  })

  function hear(progress: TaskDwellProgress): void {
    const task = loadTaskReturnContext()
    if (!task || !isDwell(task) || task.taskCode !== progress.taskCode) return
    isShown.value = isCentreOpen
    const left = progress.completed ? 0 : progress.remainingSeconds || task.dwellSeconds || 0
    if (!progress.active) return countDown(0)
    // A running countdown never jumps up.
    if (secondsLeft.value === 0 || left < secondsLeft.value) countDown(left)
  }

  onPageShow(check)
  onPageHide(() => {
    if (dwell()) return // the page's own countdown ends the task
    begin()
    isShown.value = false
  })
  appEvents.on('task-center-return-context-changed', () => void (dwell() && check()))
  appEvents.on('task-center-dwell-progress', (progress) => dwell() && hear(progress))
  watch(dwell, takePageValues)
  onScopeDispose(() => {
    begin()
    clearInterval(timer)
  })

  return {
    isShown: readonly(isShown),
    secondsLeft: readonly(secondsLeft),
    goBack() {
      isShown.value = false
      countDown(0)
      void returnToTaskCenter()
    },
  }
}
