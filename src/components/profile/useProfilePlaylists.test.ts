/*
 * Runs the playlists of a profile against a faked service, with the profile, the tab and the host
 * view supplied by the test. The tests drive the composable from outside, through cache patches,
 * app events and the chosen type, and then read the titles on screen and the counts. Loading is
 * asynchronous, so each test first waits for its list to appear before it changes anything.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref, shallowRef } from 'vue'
import { patchPlaylistCache } from '@/composables/playlist/playlistPatches'
import { appEvents } from '@/runtime/events'
import { playlistService } from '@/services/playlistService'
import { useProfilePlaylists } from './useProfilePlaylists'
import { toUserProfile } from './userProfile'

/**
 * The title is the ID as text, so expected titles name the lists directly. Lists belong to person
 * 7, the profile's owner, unless another ID is given.
 */
const list = (id: number, type = 'playlist', user_id = 7) => ({ id, type, user_id, title: `${id}` })

const tab = ref('playlists')
const user = { id: 7, playlists_count: 2, albums_count: 1, collected_playlists_count: 1 }
const profile = shallowRef(toUserProfile(user))

/**
 * Composables with watchers need a scope outside a component. titles() reads the current list anew
 * each time and would throw on a tab without one.
 */
function start() {
  const view = effectScope().run(() =>
    useProfilePlaylists(
      () => profile.value,
      () => true,
      () => tab.value,
    ),
  )!
  return { ...view, titles: () => view.current.value!.items.value.map(({ title }) => title) }
}

beforeEach(() => {
  vi.spyOn(playlistService, 'getUserPlaylists').mockImplementation(
    async ({ type, playlistType } = {}) => {
      // The answer mixes playlists and albums on purpose, so the kinds are told apart only if the
      // composable filters them itself.
      const found =
        type === 'collected' ? [list(3, 'album', 8)] : [list(1), list(2), list(4, 'album')]
      const asked = playlistType === 'album' ? found.toReversed() : found
      return { status: 20000, data: { list: asked, total: asked.length } }
    },
  )
})

it('shows only lists of the chosen kind, with their latest changes', async () => {
  const view = start()
  await vi.waitFor(() => expect(view.titles()).toEqual(['1', '2']))
  patchPlaylistCache(2, { title: 'Night drives' })
  expect(view.titles()).toEqual(['1', 'Night drives'])
  view.playlistsType.value = 'created_albums'
  await vi.waitFor(() => expect(view.titles()).toEqual(['4']))
})

it('removes a deleted list and lowers its count only once, and never below 0', async () => {
  const view = start()
  view.playlistsType.value = 'collected_all'
  await vi.waitFor(() => expect(view.titles()).toEqual(['3']))
  const deleted = (id: number, ownerId: number) =>
    appEvents.emit('playlist-data-changed', { action: 'deleted', id, type: 'album', ownerId })
  // The first 3 empties the collection and the second is ignored as a repeat. 0, -3 and 1.5 aren't
  // valid IDs. Owner 8 isn't the profile's person, so the album count stays at 1.
  for (const id of [3, 3, 0, -3, 1.5]) deleted(id, 8)
  await nextTick()
  expect(view.titles()).toEqual([])
  expect(view.counts).toEqual({ playlists: 2, albums: 1, collected: 0 })
  // Both albums belong to person 7: the first lowers the count from 1 to 0, and the second must
  // leave it there.
  for (const id of [4, 5]) deleted(id, 7)
  expect(view.counts.albums).toBe(0)
})

it('keeps the loaded lists if reloading fails', async () => {
  const view = start()
  await vi.waitFor(() => expect(view.titles()).toHaveLength(2))
  // Replaces the answer only after the first load, so that there are rows to lose.
  vi.spyOn(playlistService, 'getUserPlaylists').mockRejectedValue(new Error('no network'))
  await view.current.value!.refresh()
  expect(view.titles()).toHaveLength(2)
  expect(view.current.value!.error.value).toBeTruthy()
})
