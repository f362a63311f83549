// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import * as feedback from '@/runtime/feedback'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { authService } from '@/services/authService'
import { socialService } from '@/services/socialService'
import RelationRow from './RelationRow.vue'

// Puts the real service methods back, so that no stub reaches a later test.
afterEach(() => {
  resetRuntime()
  vi.restoreAllMocks()
})

it('asks before unfollowing a person whose follow status had not loaded yet', async () => {
  vi.spyOn(authService, 'isAuthenticated').mockReturnValue(true)
  const done = (following: boolean) => ({ status: 20000, data: { following } })
  // Stubbed to succeed as well, so a wrong call shows up in the last assertion and not as a failed
  // request.
  const follow = vi.spyOn(socialService, 'toggleFollow').mockResolvedValue(done(true))
  const unfollow = vi.spyOn(socialService, 'unfollow').mockResolvedValue(done(false))
  // The server says that person 15 is followed, which contradicts the `isFollowedFirst: false`
  // given to the row below.
  vi.spyOn(socialService, 'getFollowStatus').mockResolvedValue({
    status: 20000,
    data: { following_status: { 15: true } },
  })
  const ask = vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed: true } as never)
  const person = { id: 15, name: 'Ana', avatar: '', qovaNo: '', works: 0, isFan: true }
  await mountPage({ setup: () => () => h(RelationRow, { person, isFollowedFirst: false }) })

  // Clicks without waiting for the status to appear in the row.
  document.querySelector<HTMLElement>('.follow')!.click()
  // The click returns nothing to await, so the test polls until the request to unfollow is made.
  await vi.waitFor(() => expect(unfollow).toHaveBeenCalledWith(15))
  expect(ask).toHaveBeenCalledOnce()
  expect(follow).not.toHaveBeenCalled()
})
