/*
 * Checks, without a network, how likes and follows are throttled, when a status request is skipped
 * and how the different follow answers are read. One mock, `send`, replaces both `post` and
 * `delete` of `apiClient`, so its call count covers both. The throttle tests run on fake timers,
 * which also control `Date.now()`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { apiClient } from './base/apiClient'
import { readFollowStatus, socialService } from './socialService'

const send = vi.fn<() => Promise<unknown>>()

beforeEach(() => {
  // The reset removes the calls counted by the previous test and the prepared answer with them, so
  // the answer has to be set again.
  send.mockReset().mockResolvedValue({ status: 20000, data: {} })
  vi.spyOn(apiClient, 'post').mockImplementation(send as typeof apiClient.post)
  vi.spyOn(apiClient, 'delete').mockImplementation(send as typeof apiClient.delete)
})

it('sends the same like or follow at most once in 300 ms', async () => {
  vi.useFakeTimers()
  const tooSoon = { code: 429 }
  await socialService.toggleLike(1)
  // At 299 ms song 1 is refused, while song 2 passes because the key contains the id. One more
  // millisecond lets song 1 through, so the refused attempt didn't restart the wait.
  vi.advanceTimersByTime(299)
  await expect(socialService.toggleLike(1)).rejects.toMatchObject(tooSoon)
  await socialService.toggleLike(2)
  vi.advanceTimersByTime(1)
  await socialService.toggleLike(1)

  await socialService.toggleFollow(1)
  // `toggleFollow` and `follow` are one function with one key. `unfollow` has a key of its own and
  // passes at once.
  await expect(socialService.follow(1)).rejects.toMatchObject(tooSoon)
  await socialService.unfollow(1)
  // Three likes, one follow and one unfollow; the two refused calls never reach `send`.
  expect(send).toHaveBeenCalledTimes(5)
  vi.useRealTimers()
})

it('still sends a like after the clock was set back', async () => {
  vi.useFakeTimers()
  await socialService.toggleLike(3)
  // The last like now lies an hour in the future. The time since then is negative, which a bare
  // "less than 300" would take for too soon.
  vi.setSystemTime(Date.now() - 3_600_000)
  await socialService.toggleLike(3)
  expect(send).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

it('sends no request for an empty list', async () => {
  expect((await socialService.getFollowStatus([])).data).toEqual({ following_status: [] })
  expect((await socialService.getLikeStatus([])).data).toEqual({ like_status: [] })
  expect(send).not.toHaveBeenCalled()
})

// In a list the keys are only 0 and 1, so the user's id must come from the entry; in the record by
// id, the key is the id.
it.each([
  {
    following_status: [
      { user_id: 7, following: true, mutual: 1 },
      { target_user_id: 8, is_following: 0 },
    ],
  },
  { following_status: { 7: { is_following: true, is_mutual: true }, 8: { is_following: false } } },
])('reads who is followed from %j', (data) => {
  expect(readFollowStatus(data)).toEqual({
    7: { isFollowing: true, isMutual: true },
    8: { isFollowing: false, isMutual: false },
  })
})

it('reads who is followed from plain flags', () => {
  expect(readFollowStatus({ following_status: { 7: true, 8: null } })).toEqual({
    7: { isFollowing: true, isMutual: false },
    8: { isFollowing: false, isMutual: false },
  })
})
