// @vitest-environment jsdom
import { expect, it } from 'vitest'
import { createApp, nextTick } from 'vue'
import { useSocialState } from '@/composables/useSocialState'
import type { ClientSong } from '@/services/songMapper'
import FeedSong from './FeedSong.vue'

// The song has its id as text while the update gives it as a number, so the new count reaches the
// card only if both forms lead to the same entry.
it('shows a like that was given in the player', async () => {
  const song = { id: '7', title: 'Porch Light', tags: '', likesCount: 41 } as ClientSong
  const app = createApp(FeedSong, { song, eager: false })
  const card = app.mount(document.createElement('div')).$el as Element
  expect(card.textContent).toContain('41')
  // The mounted card has to follow the shared counts by itself, as its song prop stays the same.
  useSocialState().updateCounts(7, { likesCount: 42 })
  await nextTick()
  expect(card.textContent).toContain('42')
  app.unmount()
})
