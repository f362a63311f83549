// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { badgeCelebrationApi } from '@/services/badgeService'
import { writeAuthToken } from '@/utils/authToken'
import { isCommentsDrawerOpen } from './commentsDrawerState'
import FestivalBadgeCelebrationHost from './FestivalBadgeCelebrationHost.vue'

const entryKey = ref(1)
const enabled = ref(true)
let pending: MockInstance<typeof badgeCelebrationApi.pending>
let acknowledge: MockInstance<typeof badgeCelebrationApi.acknowledge>

const open = () =>
  mountPage({
    // The inner function reads both refs while rendering, so changing one in a test passes new
    // props to the host, as a page would.
    setup: () => () =>
      h(FestivalBadgeCelebrationHost, { entryKey: entryKey.value, enabled: enabled.value }),
  })
/**
 * The async variant also lets promises settle between timers, so the mocked answers arrive while
 * time passes.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const card = () => document.querySelector('[role=dialog]')

beforeEach(() => {
  resetRuntime()
  vi.useFakeTimers()
  writeAuthToken('token')
  entryKey.value = 1
  enabled.value = true
  isCommentsDrawerOpen.value = false
  const items = [{ id: 5, series_code: 'moon', title: 'Full moon' }]
  pending = vi
    .spyOn(badgeCelebrationApi, 'pending')
    .mockResolvedValue({ status: 20000, data: { items } })
  acknowledge = vi
    .spyOn(badgeCelebrationApi, 'acknowledge')
    .mockResolvedValue({ status: 20000, data: null })
})
afterEach(() => {
  resetRuntime()
  vi.useRealTimers()
})

describe('the celebration of a new badge', () => {
  it('appears once per visit to the tab, and is acknowledged when it is closed', async () => {
    await open()
    // Changes the key again right after mounting, before any time has passed. Both visits together
    // may cause only one request.
    entryKey.value++
    await pass(600)
    expect(pending).toHaveBeenCalledTimes(1)
    expect(card()?.textContent).toContain('Full moon')
    card()!.querySelector<HTMLElement>('[aria-label=Close]')!.click()
    await pass(2_000)
    // Compares the whole list of calls, so a second acknowledgement of the same badge would fail
    // the test too.
    expect(acknowledge.mock.calls).toEqual([[5]])
    enabled.value = false
    // Lets the host render with `enabled` false. Without this the two assignments would merge into
    // one update, and the host would see no change.
    await nextTick()
    enabled.value = true
    await pass(2_000)
    expect(pending).toHaveBeenCalledTimes(1)
    // Only a new key counts as another visit; being enabled again with the same key did not.
    entryKey.value++
    await pass(600)
    expect(pending).toHaveBeenCalledTimes(2)
  })

  it('waits until the comments are closed, even if they were opened during the request', async () => {
    // The placeholder satisfies the compiler. The promise below replaces it at once, because its
    // executor runs immediately.
    let answer: (answer: never) => void = () => {}
    pending.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    await open()
    await pass(600)
    // The request is already on its way here, so a check made only before the request would miss
    // the open comments.
    isCommentsDrawerOpen.value = true
    answer({ status: 20000, data: { items: [{ id: 5, series_code: 'moon' }] } } as never)
    await pass(5_000)
    expect(card()).toBeNull()
    isCommentsDrawerOpen.value = false
    await pass(600)
    expect(card()).not.toBeNull()
  })

  it('appears again on the next visit if something has covered it', async () => {
    await open()
    await pass(600)
    // Hiding the card is not closing it: nothing is acknowledged, so the badge is still pending
    // when the next visit asks.
    enabled.value = false
    await pass(600)
    expect(acknowledge).not.toHaveBeenCalled()
    entryKey.value++
    enabled.value = true
    await pass(600)
    expect(card()).not.toBeNull()
  })
})

it('requests no new badges for a guest', async () => {
  // Replaces the token from the setup before the host is mounted, so that it starts without a
  // user.
  writeAuthToken('')
  await open()
  await pass(5_000)
  expect(pending).not.toHaveBeenCalled()
})
