/*
 * Checks who is invited to the community by walking one user through a sequence of calls on a fake
 * clock. The calls build on each other through storage and the module's own map of orders, so
 * their order matters.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/runtime/storage'
import { isInvitedToCommunity } from './communityInvitation'

const DAY = 86_400_000
beforeEach(() => {
  storage.clear()
  vi.useFakeTimers({ now: new Date('2026-03-10T12:00:00') })
})
afterEach(() => void vi.useRealTimers())

it('invites new users once a week, and keeps the invitation in its conversation, below one order', () => {
  const registered = '2026-03-01 12:00:00'
  expect(isInvitedToCommunity(registered, '', '1')).toBe(false)
  expect(isInvitedToCommunity(registered, 'first', '1')).toBe(true)
  expect(isInvitedToCommunity(registered, 'first', '2')).toBe(false)
  expect(isInvitedToCommunity(registered, 'second', '1')).toBe(false)
  expect(isInvitedToCommunity(registered, 'first', '1')).toBe(true)
  // The limit still blocks at exactly seven days, hence the extra millisecond.
  vi.advanceTimersByTime(7 * DAY + 1)
  expect(isInvitedToCommunity(registered, 'second', '1')).toBe(true)
  // About 46 days after registration, even a conversation that was invited before gets false.
  vi.advanceTimersByTime(30 * DAY)
  expect(isInvitedToCommunity(registered, 'first', '1')).toBe(false)
})
