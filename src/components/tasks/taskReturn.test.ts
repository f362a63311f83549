// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { useTaskPageDwell } from '@/composables/tasks/useTaskPageDwell'
import { storage } from '@/runtime/storage'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { apiClient } from '@/services/base/apiClient'
import { logservClient } from '@/services/logserv'
import { taskService } from '@/services/taskService'
import {
  loadTaskReturnContext,
  notifyTaskReturnContextChanged,
  TASK_RETURN_CONTEXT_KEY,
} from '@/utils/taskReturnContext'
import TaskCenterReturnFab from './TaskCenterReturnFab.vue'

const ok = <T>(data: T) => ({ status: 20000, data })
/**
 * The seconds that the fake server has counted so far. Each successful heartbeat adds 5, so four
 * of them answer 0, 5, 10 and 15, and the fourth completes the task.
 */
let stayed = 0
let beats: MockInstance<typeof taskService.heartbeat>
let tracked: MockInstance<typeof logservClient.track>
/** The request that tells whether the tasks centre is available. */
let asked: MockInstance

/**
 * Passes the state of its countdown on to the button, whereas `Plain` gives the button no props
 * and so stands for a page that doesn't count.
 */
const Counting = defineComponent(() => {
  const { active, remainingSeconds } = useTaskPageDwell('plans')
  return () =>
    h(TaskCenterReturnFab, {
      dwellActive: active.value,
      dwellRemainingSeconds: remainingSeconds.value,
    })
})
const Plain = defineComponent(() => () => h(TaskCenterReturnFab))

/**
 * Stores a task and then announces it, in this order because listeners read the stored task when
 * they hear the event. `change` replaces whole fields: a new `destination` keeps nothing of the
 * default one.
 */
function begin(change: object = {}) {
  storage.set(TASK_RETURN_CONTEXT_KEY, {
    taskCode: 'look',
    actionType: 'page_dwell',
    dwellSeconds: 15,
    sessionToken: 'session',
    destination: { code: 'plans', url: '/pages/test/index', mode: 'navigateTo' },
    openedAt: Date.now(),
    returnEntryVisible: true,
    ...change,
  })
  notifyTaskReturnContextChanged()
}
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const events = () => tracked.mock.calls.map(([event]) => event)
/**
 * A heartbeat without a third argument counts as "foreground", so both ways of calling it look the
 * same here.
 */
const lifecycles = () => beats.mock.calls.map(([, , lifecycle = 'foreground']) => lifecycle)

beforeEach(() => {
  resetRuntime()
  vi.useFakeTimers()
  stayed = 0
  tracked = vi.spyOn(logservClient, 'track').mockReturnValue()
  // An answer without `visible` counts as available; the last test overrides it with false.
  asked = vi.spyOn(apiClient, 'get').mockResolvedValue(ok({}))
  beats = vi.spyOn(taskService, 'heartbeat').mockImplementation(async () => {
    // The value is taken before the addition, so the first heartbeat answers 0.
    const seconds = stayed
    stayed += 5
    return ok({ continuous_seconds: seconds, required_seconds: 15, completed: seconds >= 15 })
  })
})
afterEach(() => {
  resetRuntime()
  vi.useRealTimers()
})

describe('a page that counts how long the user stays', () => {
  it('counts down, reports the finished task once, and then sends no more requests', async () => {
    begin()
    const { element } = await mountPage(Counting)
    // Advancing by 0 ms lets the promises of the mocked requests settle without moving the
    // countdown.
    await pass(0)
    expect(element.textContent).toContain('It takes 15 seconds')
    await pass(4_000)
    expect(element.textContent).toContain('It takes 11 seconds')
    // This makes 15.5 seconds in all, just past the 15 required, so that the fourth heartbeat has
    // been sent and answered.
    await pass(11_500)
    expect(element.textContent).toContain('Return to view')
    // Further heartbeats or a second completion event would show up in these 20 seconds.
    await pass(20_000)
    expect(lifecycles()).toEqual(['foreground', 'foreground', 'foreground', 'foreground'])
    expect(events()).toEqual(['task_dwell_start', 'task_dwell_complete'])
  })

  it('ends the task when the user leaves', async () => {
    begin()
    const page = await mountPage(Counting)
    // Two heartbeats fit into 6 seconds, one at the start and one after it; the third call must
    // then be the one for leaving.
    await pass(6_000)
    page.hide()
    // Nothing is awaited after `hide()`, so the request to end the task and the removal of its
    // context must both start at once.
    expect(lifecycles()).toEqual(['foreground', 'foreground', 'leave'])
    expect(loadTaskReturnContext()).toBeNull()
    // The context is gone, so showing the page again must not resume the count: the total stays at
    // 3.
    page.show()
    await pass(20_000)
    expect(beats).toHaveBeenCalledTimes(3)
  })

  it('stops counting after a failed request, and continues when the task is opened again', async () => {
    vi.spyOn(console, 'warn').mockReturnValue()
    begin()
    const { element } = await mountPage(Counting)
    await pass(0)
    // The failure is set up after the first heartbeat has succeeded, so it hits the second one.
    // Later ones would succeed again, which is why a total of 2 proves that the counting stopped.
    beats.mockRejectedValueOnce(new Error('offline'))
    await pass(20_000)
    expect(beats).toHaveBeenCalledTimes(2)
    expect(element.textContent).toContain('Return to view')
    // Only the event is sent again; the stored task is still the one from `begin()`.
    notifyTaskReturnContextChanged()
    await pass(0)
    expect(beats).toHaveBeenCalledTimes(3)
  })

  it('sends nothing for a task whose time the server doesn’t count', async () => {
    // Without a session token there is nothing to send heartbeats for, although the action type is
    // still `page_dwell`.
    begin({ sessionToken: null })
    await mountPage(Counting)
    await pass(10_000)
    expect(beats).not.toHaveBeenCalled()
  })
})

describe('the button back to the tasks centre', () => {
  it('appears only on the task’s page, and not after the user has left the app', async () => {
    begin()
    const { element, hide, show } = await mountPage(Plain)
    await pass(0)
    expect(element.textContent).toContain('Return to view')
    // The first task asks for no button, and the second belongs to another page.
    for (const change of [{ returnEntryVisible: false }, { destination: { url: '/pages/a' } }]) {
      // A page without a countdown ignores the change event and checks the task only when it is
      // shown, so the new task is stored between `hide()` and `show()`.
      hide()
      begin(change)
      show()
      await pass(0)
      expect(element.textContent).not.toContain('Return')
    }
  })

  it('is hidden, and the task ends, if the tasks centre isn’t available', async () => {
    asked.mockResolvedValue(ok({ visible: false }))
    begin()
    const { element } = await mountPage(Plain)
    await pass(0)
    expect(element.textContent).not.toContain('Return')
    // The context is removed too, so that later pages don't offer a way back to a centre that
    // can't be opened.
    expect(loadTaskReturnContext()).toBeNull()
  })
})
