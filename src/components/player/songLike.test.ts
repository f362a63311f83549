/*
 * Presses the heart of song 7 for a user whose likes the client doesn't know, and checks that a
 * toggle is sent only if the server says the song isn't liked yet. A blind toggle would take back
 * an existing like.
 */
import { expect, it, vi } from 'vitest'
import { useSocialState } from '@/composables/useSocialState'
import { socialService } from '@/services/socialService'
import { writeAuthToken } from '@/utils/authToken'
import { pressHeart } from './songLike'

it.each([
  { liked: true, toggles: 0 },
  { liked: false, toggles: 1 },
])('a heart pressed before the server has told of it ends up full: $liked', async (row) => {
  writeAuthToken(crypto.randomUUID()) // somebody else, of whom nothing is known
  const data = { like_status: [{ song_id: 7, liked: row.liked }] }
  vi.spyOn(socialService, 'getLikeStatus').mockResolvedValue({ status: 20000, data })
  // Spying again on the same method returns the same spy, so the calls of the previous row have to
  // be dropped.
  const toggle = vi.spyOn(socialService, 'toggleLike').mockReset()
  toggle.mockResolvedValue({ status: 20000, data: { liked: !row.liked, likes_count: 4 } })
  await pressHeart(7)
  expect(toggle).toHaveBeenCalledTimes(row.toggles)
  expect(useSocialState().isLiked(7)).toBe(true)
})
