// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { usePagedList } from '@/composables/usePagedList'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { mapPlaylist } from '@/services/playlistRecord'
import PlaylistListTab from './PlaylistListTab.vue'

beforeEach(resetRuntime)

it('loads the next page for visitors if the first one has too few collected playlists', async () => {
  // User 7 is the owner of the tab, so these are the owner's own playlists; those of user 8 are
  // collected ones.
  const made = (id: number) => mapPlaylist({ id, title: `Made ${id}`, user_id: 7 })!
  const kept = (id: number) => mapPlaylist({ id, title: `Kept ${id}`, user_id: 8 })!
  // The first page is full with seven entries, but just one of them is collected, so the tab has
  // to ask for more without a scroll.
  const pages = [[kept(1), ...Array.from({ length: 6 }, (_, place) => made(place + 2))], [kept(9)]]
  const loadPage = vi.fn(async (page: number) => ({ list: pages[page - 1]!, hasMore: page < 2 }))
  const { element } = await mountPage(
    defineComponent(() => {
      const list = usePagedList(loadPage, { pageSize: 7 })
      void list.refresh()
      return () => h(PlaylistListTab, { list, ownerId: 7 })
    }),
  )
  await vi.waitFor(() => expect(element.textContent).toContain('Kept 9'))
  // The second page reports that nothing follows, so a third call would mean that the tab ignores
  // the end of the list.
  expect(loadPage).toHaveBeenCalledTimes(2)
})
