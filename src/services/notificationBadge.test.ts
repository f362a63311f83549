/*
 * Checks how the unread count follows the server's answers, with the request replaced by a spy and
 * the clock faked. The count is shared module state, so each test signs in before it begins, and
 * signs out and resets the runtime when it ends.
 */
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest'
import { nextTick } from 'vue'
import { getIconBadge } from '@/runtime/device'
import { resetRuntime } from '@/runtime/testing'
import { writeAuthToken } from '@/utils/authToken'
import {
  notificationBadgeApi,
  setUnreadCount,
  syncUnreadCount,
  unreadBadgeCount,
} from './notificationBadge'

type Api = typeof notificationBadgeApi
let ask: MockInstance<Api['unreadCount']>
/**
 * Success is the status 20000 in the body. `unread` is `unknown` so that tests can pass malformed
 * values.
 */
const answer = (unread: unknown, status = 20000) => ({ status, data: { unread } })

beforeEach(() => {
  vi.useFakeTimers()
  writeAuthToken('somebody')
  ask = vi.spyOn(notificationBadgeApi, 'unreadCount')
})
afterEach(() => {
  writeAuthToken('')
  vi.useRealTimers()
  resetRuntime()
})

describe('the unread count', () => {
  // Numeric text is converted, while text that isn't a number and negative counts become 0.
  it.each([
    { unread: 4, count: 4 },
    { unread: '4', count: 4 },
    { unread: 'abc', count: 0 },
    { unread: -3, count: 0 },
  ])('reads $unread as $count', async ({ unread, count }) => {
    ask.mockResolvedValue(answer(unread))
    await syncUnreadCount()
    expect(unreadBadgeCount.value).toBe(count)
    // The icon's badge may be updated only after Vue's next flush, so it is read after that.
    await nextTick()
    expect(getIconBadge()).toBe(count)
  })

  // Each reply is a function, so the rejected promise is created only when something is there to
  // handle it.
  it.each([
    { how: 'no answer', reply: () => Promise.reject(new Error('request:fail timeout')) },
    { how: 'a refusal', reply: () => Promise.resolve(answer(0, 50000)) },
  ])('stays the same after $how', async ({ reply }) => {
    // Starts from a count other than 0, as a wrong reset would otherwise go unnoticed.
    setUnreadCount(7)
    ask.mockImplementation(reply)
    await syncUnreadCount(true)
    expect(unreadBadgeCount.value).toBe(7)
  })

  // Two calls at once share one request, even with `true`. After 2,999 ms a call is still skipped,
  // and 1 ms later it goes through.
  it('is requested at most once in 3 seconds', async () => {
    ask.mockResolvedValue(answer(2))
    await Promise.all([syncUnreadCount(true), syncUnreadCount(true)])
    vi.advanceTimersByTime(2_999)
    await syncUnreadCount()
    expect(ask).toHaveBeenCalledTimes(1)
    vi.advanceTimersByTime(1)
    await syncUnreadCount()
    expect(ask).toHaveBeenCalledTimes(2)
  })

  it('ignores an answer that arrives after the user has signed out', async () => {
    ask.mockResolvedValue(answer(9))
    // Not awaited yet: the token has to change while the request is under way. The answer of 9
    // then belongs to a user who is gone.
    const late = syncUnreadCount(true)
    writeAuthToken('')
    await late
    expect(unreadBadgeCount.value).toBe(0)
  })
})
