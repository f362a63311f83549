/*
 * Checks how a list reacts to changes of its songs and what it hands to the player. Page loading
 * is mocked, while the song records and the social state are the real shared ones, so each test
 * uses its own song ids. The first test deletes a song from two loaded pages; the second lets a
 * page and a like request correct what was known before.
 */
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { mapSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { socialService } from '@/services/socialService'
import { writeAuthToken } from '@/utils/authToken'
import * as loader from './playlistLoader'
import { usePlayableList } from './usePlayableList'
import { usePlayer } from './usePlayer'
import { useSocialState } from '../social/useSocialState'

const songs = (from: number, count: number) =>
  Array.from({ length: count }, (_, index) => mapSong({ id: from + index, title: 'Tide' }))

it('removes a deleted song, and tells the player from which page to continue', async () => {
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
  patchSong(7, { isDeleted: true })
  // The list removes the song in a watcher, which runs only with the next flush.
  await nextTick()
  expect(list.items.value).toHaveLength(39)

  // The song is not the current one, so the tap starts it with the shortened list as its queue.
  list.play(list.items.value[0]!)
  expect(play).toHaveBeenCalledWith(list.items.value[0], true, {
    source: 'liked',
    newQueue: list.items.value,
    loadConfig: config,
    currentPage: 1, // the second one is read again: a song of the third has moved up into it
    currentPageSize: 20,
  })
})

it('updates the known counts and likes of songs from a loaded page', async () => {
  const { updateCounts, countsOf, likedSongs, isLiked } = useSocialState()
  writeAuthToken('somebody')
  const [song] = songs(51, 1)
  // The page brings only a new number of likes, so 3 becomes 4 and the 2 comments must survive.
  updateCounts(51, { likesCount: 3, commentsCount: 2 })
  likedSongs.set(51, false)
  vi.spyOn(loader, 'loadPlaylistPage').mockImplementation(async () => ({
    list: [mapSong({ id: 51, likes_count: 4 })],
    hasMore: false,
  }))
  const data = { like_status: [{ song_id: 51, liked: true }] }
  vi.spyOn(socialService, 'getLikeStatus').mockResolvedValue({ status: 20000, data })
  const list = usePlayableList({ type: 'playlist', playlistId: 1 })
  await list.refresh()
  expect(countsOf(song!)).toEqual({ likesCount: 4, commentsCount: 2, shareCount: 0 })
  // refresh does not wait for the like request that the page sets off, so the old value may still
  // stand when it returns.
  await vi.waitFor(() => expect(isLiked(51)).toBe(true))
})
