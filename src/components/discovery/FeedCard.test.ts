// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { useSocialState } from '@/composables/social/useSocialState'
import { authService } from '@/services/authService'
import { mapSong } from '@/services/songMapper'
import { socialService } from '@/services/socialService'
import FeedCard from './FeedCard.vue'

// The like goes through the real shared state. Only the service calls are replaced, so the failure
// comes from the rejected status request.
it('shows a like at once, takes it back if the request fails, and follows counts that change elsewhere', async () => {
  vi.spyOn(authService, 'isAuthenticated').mockReturnValue(true)
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(socialService, 'getLikeStatus').mockRejectedValue(new Error('no network'))
  const song = mapSong({ id: 7, title: 'Porch Light', likes_count: 9_999 })
  const app = createApp(FeedCard, { song })
  const card = app.mount(document.createElement('div')).$el as Element
  const heart = card.querySelector<HTMLElement>('.likes')!
  heart.click()
  await nextTick()
  // One more than 9,999 is 10,000, shortened to "1.0w". One tick is enough, as the rejection
  // hasn't been handled yet.
  expect([heart.textContent, heart.ariaPressed]).toEqual(['1.0w', 'true'])
  // Polls, because the rollback follows the rejection at no fixed tick.
  await vi.waitFor(() => expect([heart.textContent, heart.ariaPressed]).toEqual(['9999', 'false']))
  // Changes the shared state under the same id, 7, and leaves the `song` prop as it is.
  useSocialState().updateCounts(7, { likesCount: 42 })
  await nextTick()
  expect(heart.textContent).toBe('42')
  app.unmount()
})
