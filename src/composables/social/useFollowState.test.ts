/*
 * Follows one person with a mocked post, and checks both the result and the shared state.
 */
import { expect, it, vi } from 'vitest'
import { apiClient } from '@/services/base/apiClient'
import { useFollowState } from './useFollowState'

it('returns the new follower counts after a user was followed', async () => {
  const data = { following: true, target_followers_count: 8, my_following_count: 3 }
  vi.spyOn(apiClient, 'post').mockResolvedValue({ status: 20000, data })
  const { toggleFollow, isFollowing } = useFollowState()
  expect(await toggleFollow(7)).toEqual({
    following: true,
    followersCount: 8,
    myFollowingCount: 3,
  })
  // The answer is also stored, so other screens see the follow without asking again.
  expect(isFollowing(7)).toBe(true)
})
