/*
 * Checks the follow state of a song's creator with the server replaced by mocks: `getFollowStatus`
 * answers through `asked`, and a follow goes out through `apiClient.post`. Each test sets its
 * answers before `open`, since the status loads without a further call. What was learned outlives
 * a single `open`, which is why each test starts with its own user.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import * as feedback from '@/runtime/feedback'
import { apiClient } from '@/services/base/apiClient'
import type { ApiResponse } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { socialService } from '@/services/socialService'
import { writeAuthToken } from '@/utils/authToken'
import { useCreatorFollow } from './creatorFollow'

const song = { userId: 7 } as ClientSong
const open = () => effectScope().run(() => useCreatorFollow(() => song))!
const asked = vi.fn<() => Promise<ApiResponse<any>>>()

beforeEach(() => {
  writeAuthToken(crypto.randomUUID()) // another user without any known follows
  vi.spyOn(socialService, 'getFollowStatus').mockImplementation(asked)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('loads whether the user follows the creator, and knows it at once for the creator’s next song', async () => {
  asked.mockResolvedValue({
    status: 20000,
    data: { following_status: { 7: { is_following: true } } },
  })
  const first = open()
  expect(first.isUnknown.value).toBe(true)
  await vi.waitFor(() => expect(first.isUnknown.value).toBe(false))
  expect(first.isFollowing.value).toBe(true)
  // Read with no wait in between, so the state has to come from what the first call learned, not
  // from a new answer.
  const next = open()
  expect([next.isUnknown.value, next.isFollowing.value]).toEqual([false, true])
})

it('lets the user follow when the server does not answer', async () => {
  // A failed load has to end the unknown state too, with "not following" as the result.
  asked.mockRejectedValue(new Error('offline'))
  const follow = open()
  await vi.waitFor(() => expect(follow.isUnknown.value).toBe(false))
  expect(follow.isFollowing.value).toBe(false)
})

it('sends one request and shows one message when the button is tapped several times', async () => {
  asked.mockResolvedValue({ status: 20000, data: {} })
  const toast = vi.spyOn(feedback, 'showToast').mockReturnValue(undefined)
  const send = vi.spyOn(apiClient, 'post')
  send.mockResolvedValue({ status: 20000, data: { following: true } })
  const { toggle, isFollowing } = open()
  // Both taps start before the post is answered, so the second one can't learn from the server's
  // reply that a follow is already under way.
  await Promise.all([toggle(), toggle()])
  await toggle() // too soon after the other taps to be meant as an unfollow
  expect([send.mock.calls.length, isFollowing.value]).toEqual([1, true])
  expect(toast.mock.calls).toEqual([['Follow Success']])
})
