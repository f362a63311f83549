// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest'
import { questions, toast } from '@/runtime/feedback/messages'
import { mountPage, resetRuntime } from '@/runtime/testing'
import type { UserRecord } from '@/services/auth/userRecord'
import { authService } from '@/services/authService'
import { logservClient } from '@/services/logserv'
import { taskService } from '@/services/taskService'
import { writeAuthToken } from '@/utils/authToken'
import type { TaskCard } from '@/utils/tasks'
import { useTaskCenter } from './useTaskCenter'

/**
 * Wraps data the way a successful answer of the server arrives, which unwrap opens.
 */
const ok = <T>(data: T) => ({ status: 20000, data })
/**
 * An answer that arrives but says no. unwrap turns it into an ApiError with this msg.
 */
const refused = { status: 40000, msg: 'Not now', data: {} } as never
const card = (facts: Partial<TaskCard> = {}): TaskCard => ({
  code: 'like',
  title: 'Like a song',
  category: 'daily',
  action_type: 'song_liked',
  status: 'in_progress',
  ...facts,
})
let getCenter: MockInstance<typeof taskService.getCenter>
let tracked: MockInstance<typeof logservClient.track>

/**
 * Mounts a page that renders nothing, just to run the composable inside a real page life cycle. It
 * returns once the first load has ended, with tasks or with an error.
 */
async function open() {
  let centre!: ReturnType<typeof useTaskCenter>
  const page = await mountPage({
    setup() {
      centre = useTaskCenter()
      return () => null
    },
  })
  await vi.waitFor(() => expect(centre.tasks.value ?? centre.error.value).toBeDefined())
  return { page, centre }
}
/**
 * Counts how often an event was tracked since the spies were set up, across all pages opened in
 * the test.
 */
const times = (event: string) => tracked.mock.calls.filter(([name]) => name === event).length

beforeEach(() => {
  resetRuntime()
  writeAuthToken('a')
  const noor = { id: 7, credit: 100 } as UserRecord
  vi.spyOn(authService, 'getCurrentUser').mockResolvedValue(noor)
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(taskService, 'closeSession').mockResolvedValue(ok({}))
  tracked = vi.spyOn(logservClient, 'track').mockReturnValue()
  // The default answer has one task in progress. Tests that need another answer replace it, for
  // one call or for good.
  getCenter = vi.spyOn(taskService, 'getCenter').mockResolvedValue(ok({ tasks: [card()] }))
})
afterEach(resetRuntime)

describe('the tasks centre', () => {
  it('shows an error instead of an empty list, and keeps loaded tasks when a later load fails', async () => {
    // Only the first load is refused. The next one gets the default answer again, and the third
    // fails for lack of a network.
    getCenter.mockResolvedValueOnce(refused)
    const { centre } = await open()
    expect([centre.tasks.value, String(centre.error.value)]).toEqual([
      undefined,
      'ApiError: Not now',
    ])
    await centre.load()
    getCenter.mockRejectedValueOnce(new Error('offline'))
    await centre.load()
    expect(centre.tasks.value).toHaveLength(1)
  })

  it('tracks a finished task once, even if the page was closed and opened again meanwhile', async () => {
    const first = await open()
    vi.spyOn(taskService, 'start').mockResolvedValue(ok({}))
    // Starting the task takes the snapshot, in which the card is still in progress. The second
    // page has no memory of its own and compares with that.
    first.centre.tap(card({ destination: { url: '/pages/a', mode: 'navigateTo' } }))
    await vi.waitFor(() => expect(times('task_destination_open')).toBe(1))
    first.page.unload()
    getCenter.mockResolvedValue(ok({ tasks: [card({ status: 'completed', claimable: true })] }))
    const { page } = await open()
    // Coming back to the same page loads again. By then the card was last seen as completed, so no
    // second event follows.
    page.hide()
    page.show()
    // The three views are the first page, the second page and the return to the second page.
    // Waiting for the third makes sure that the last load has been handled before the count.
    await vi.waitFor(() => expect(times('task_center_view')).toBe(3))
    expect(times('task_complete')).toBe(1)
  })
})

describe('the button of a task', () => {
  it('claims once for two taps, and reloads the tasks if the answer is lost', async () => {
    const { centre } = await open()
    const claim = vi.spyOn(taskService, 'claim').mockRejectedValue(new Error('offline'))
    // The list already shows the task as claimed, as it would if the server had done its work and
    // only the answer had got lost.
    getCenter.mockResolvedValue(ok({ tasks: [card({ status: 'claimed' })] }))
    const claimable = card({ status: 'completed', claimable: true })
    centre.tap(claimable)
    // The second tap comes before the first claim has ended and finds its key still held.
    centre.tap(claimable)
    await vi.waitFor(() => expect(centre.tasks.value?.[0]?.status).toBe('claimed'))
    expect(claim).toHaveBeenCalledOnce()
    expect(times('task_claim_success')).toBe(0)
  })

  it('claims several tasks one after the other, and shows them as claimed before the list reloads', async () => {
    const codes = ['like', 'share', 'listen']
    const cards = codes.map((code) => card({ code, status: 'completed', claimable: true }))
    getCenter.mockResolvedValue(ok({ tasks: cards }))
    const { centre } = await open()
    // From here on a reload never ends, so a claimed status can only come from the change made on
    // the page itself.
    getCenter.mockReturnValue(new Promise(() => {}))
    const claim = vi.spyOn(taskService, 'claim').mockResolvedValue(ok({ rewards: [] }))
    // The first card is tapped again at the end. Its key is still held, so just three calls are
    // made, in the order of the taps.
    for (const one of [...cards, cards[0]!]) centre.tap(one)
    const claimed = () => centre.tasks.value?.filter(({ status }) => status === 'claimed').length
    await vi.waitFor(() => expect(claimed()).toBe(3))
    expect(claim.mock.calls.flat()).toEqual(codes)
  })

  it('opens no page if the user has left the tasks centre meanwhile', async () => {
    const { page, centre } = await open()
    let answer = (_value: Awaited<ReturnType<typeof taskService.start>>) => {}
    // Keeps the request open until the test calls answer, so that the page can close in between.
    vi.spyOn(taskService, 'start').mockReturnValue(new Promise((resolve) => (answer = resolve)))
    const liked = card()
    centre.tap(liked)
    page.unload()
    answer(ok({ destination: { url: '/pages/a', mode: 'navigateTo' } }))
    // Waits for the start to finish first. Otherwise the missing event would prove nothing.
    await vi.waitFor(() => expect(centre.isStarting(liked)).toBe(false))
    expect(times('task_destination_open')).toBe(0)
  })

  it('says why a task could not be started', async () => {
    const { centre } = await open()
    vi.spyOn(taskService, 'start').mockResolvedValue(refused)
    centre.tap(card({ progress_mode: 'attributed' }))
    await vi.waitFor(() => expect(toast.value?.text).toBe('Not now'))
    // An accepted start without a destination leaves nowhere to go, and the user is told so
    // instead of seeing nothing happen.
    vi.spyOn(taskService, 'start').mockResolvedValue(ok({ destination: null }))
    centre.tap(card())
    await vi.waitFor(() => expect(toast.value?.text).toContain('configuration is abnormal'))
  })

  it('shows the task’s message before it opens another page', async () => {
    const { centre } = await open()
    const destination = { url: '/pages/a', mode: 'navigateTo', friendly_message: 'Hello' } as const
    centre.tap(card({ destination }))
    // The message waits among the open questions, and the destination isn't opened as long as
    // nobody has answered it.
    await vi.waitFor(() => expect(JSON.stringify(questions)).toContain('Hello'))
    expect(times('task_destination_open')).toBe(0)
  })
})
