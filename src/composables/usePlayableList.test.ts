/*
 * Runs the list against a mocked page loader and a spy in place of the player's command, to check
 * that a deleted song leaves the list and that the queue handed over continues from the right
 * page.
 */
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { mapSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import * as loader from './player/playlistLoader'
import { usePlayableList } from './usePlayableList'
import { usePlayer } from './usePlayer'

const songs = (from: number, count: number) =>
  Array.from({ length: count }, (_, index) => mapSong({ id: from + index, title: 'Tide' }))

it('lets a deleted song go, and the player go on where the list ends', async () => {
  const pages = [songs(1, 20), songs(21, 20)]
  vi.spyOn(loader, 'loadPlaylistPage').mockImplementation(async (_, page) => ({
    list: pages[page - 1]!,
    hasMore: true,
  }))
  const play = vi.spyOn(usePlayer(), 'handlePlaySong').mockReturnValue()
  const config = { type: 'liked', userId: 5 } as const
  const list = usePlayableList(config)
  await list.refresh()
  await list.loadMore()
  // Two pages count as 40 rows. Dropping one song leaves 39, and floor(39 / 20) gives one fully
  // read page.
  patchSong(7, { isDeleted: true })
  // The watcher that drops deleted songs runs only with Vue's next flush.
  await nextTick()
  expect(list.items.value).toHaveLength(39)

  list.play(list.items.value[0]!)
  expect(play).toHaveBeenCalledWith(list.items.value[0], true, {
    source: 'liked',
    newQueue: list.items.value,
    loadConfig: config,
    currentPage: 1, // the second one is read again: a song of the third has moved up into it
    currentPageSize: 20,
  })
})
