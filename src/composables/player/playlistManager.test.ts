/*
 * Runs the real PlaylistManager and page loader against a faked song request, so each test covers
 * the way from the server's records to the queue. Fake timers drive both the delayed save and the
 * age of the stored copy. A restart is played by creating a second manager, which reads in its
 * constructor what the first one saved; the save timer must have run, or saveWhatIsDue been
 * called, before that.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/runtime/storage'
import { songService } from '@/services/songService'
import type { PlaySource } from './playQueue'
import { PlaylistManager } from './playlistManager'
import { type ClientSong, mapSong } from '@/services/songMapper'

/**
 * Must equal the key in playlistManager.ts, as the tests read and remove the stored copy directly.
 */
const KEY = 'qova_playlist_state'

/** The server's records. A negative id stands for a song that is still being made. */
const records = (...ids: number[]) =>
  ids.map((id) => ({ id: Math.abs(id), audio_url: id > 0 ? `https://media.test/${id}` : '' }))
const songs = (...ids: number[]) => records(...ids).map(mapSong)
const range = (length: number, from = 1) => Array.from({ length }, (_, index) => index + from)

const config = { source: 'recommend' as PlaySource, loadConfig: { type: 'recommend' as const } }
const ask = vi.fn<typeof songService.getList>()

/** Makes the server answer with these pages, by number. The highest number is the last page. */
function serve(pages: Record<number, number[]>): void {
  // A page below the highest number that isn't listed is answered with an empty list, while the
  // page count still promises more.
  const total_pages = Math.max(...Object.keys(pages).map(Number))
  ask.mockImplementation(async ({ page } = {}) => ({
    status: 20000,
    data: {
      list: records(...(pages[page as number] ?? [])),
      pagination: { page, total_pages },
    },
  }))
}

const idsOf = (manager: PlaylistManager) => manager.getQueue().map(({ id }) => Number(id))

beforeEach(() => {
  vi.useFakeTimers()
  // Has to happen before a test creates its manager, which would otherwise restore the queue of
  // the previous test.
  storage.clear()
  ask.mockReset()
  vi.spyOn(songService, 'getList').mockImplementation(ask)
})

afterEach(() => vi.useRealTimers())

// With five songs, preloading starts at index 2 (5 - 3), so nothing is requested at index 0. Of
// two calls at the same time, the second finds the first still loading and returns an empty list.
// The empty page 3 then ends the list, which leaves two requests in all.
it('fetches the next page near the end, and only then', async () => {
  serve({ 2: [5, 6, 7], 3: [] })
  const manager = new PlaylistManager()
  manager.setQueue(songs(1, 2, 3, 4, 5), config)
  expect(await manager.preloadMore()).toEqual([])
  manager.setCurrentIndex(2)
  const [added, meanwhile] = await Promise.all([manager.preloadMore(), manager.preloadMore()])
  expect([added.length, meanwhile.length]).toEqual([2, 0]) // song 5 was there already
  expect(idsOf(manager)).toEqual([1, 2, 3, 4, 5, 6, 7])

  manager.setCurrentIndex(6)
  expect(await manager.preloadMore()).toEqual([])
  expect(manager.shouldPreload()).toBe(false)
  expect(ask).toHaveBeenCalledTimes(2)
})

// In the first case page 2 has nothing to play, so one call goes on to page 3, and page 4 is still
// to come. In the second, page 2 is the last by the server's count, but song 8 has no sound yet,
// so the manager keeps asking.
it.each<{ why: string; pages: Record<number, number[]>; more: boolean }>([
  { why: 'skips pages of unfinished songs', pages: { 2: [-8, -9], 3: [10], 4: [11] }, more: true },
  {
    why: 'expects more pages after one with an unfinished song',
    pages: { 2: [10, -8] },
    more: true,
  },
  { why: 'ends with the last page', pages: { 2: [10] }, more: false },
])('$why', async ({ pages, more }) => {
  serve(pages)
  const manager = new PlaylistManager()
  manager.setQueue(songs(1), config)
  await manager.preloadMore()
  expect(idsOf(manager)).toEqual([1, 10])
  expect(manager.hasMorePages()).toBe(more)
})

it('drops a page that arrives after the queue was replaced', async () => {
  serve({ 2: [2] })
  const manager = new PlaylistManager()
  manager.setQueue(songs(1), config)
  // Not awaited: the request has to be under way when the next line replaces the queue.
  const late = manager.preloadMore()
  manager.setStandaloneSong(songs(9)[0]!)
  expect(await late).toEqual([])
  expect(idsOf(manager)).toEqual([9])
})

// Covers both ways to fail: a promise that rejects, and an answer with an error status. The
// refusal carries an empty list, which would end the queue if its status were ignored. After a
// failure the page number stays as it was, so the second call asks for page 2 again.
it.each([
  { what: 'a lost request', fail: () => ask.mockRejectedValueOnce(new Error('offline')) },
  {
    what: 'a refusal',
    fail: () => ask.mockResolvedValueOnce({ status: 50000, data: { list: [] } }),
  },
])('requests the page again after $what', async ({ fail }) => {
  serve({ 2: [2] })
  fail()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const manager = new PlaylistManager()
  manager.setQueue(songs(1), config)
  expect(await manager.preloadMore()).toEqual([])
  await manager.preloadMore()
  expect(idsOf(manager)).toEqual([1, 2])
})

it('keeps the current song when its list is sorted', () => {
  const manager = new PlaylistManager()
  manager.setQueue(songs(1, 2, 3), config)
  manager.setCurrentIndex(1)
  // Song 2 is current. The second 3 and the unfinished 40 are dropped, which leaves song 2 at
  // index 1. The next list lacks song 2, so it is put in front.
  manager.replaceQueuePreservingCurrent(songs(3, 3, -40, 2, 1))
  expect([idsOf(manager), manager.getCurrentIndex()]).toEqual([[3, 2, 1], 1])
  manager.replaceQueuePreservingCurrent(songs(5))
  expect([idsOf(manager), manager.getCurrentIndex()]).toEqual([[2, 5], 0])
})

// The stored part starts at min(120 - 50, 150 - 100) = 50, which gives the songs 51 to 150. It
// reaches the end of the queue, so page 4 stays the current page and 5 comes next. The song with
// lyrics is at index 50, as that is the first one stored.
it('restores the 100 songs around the current one, without lyrics, after a restart, for half an hour', async () => {
  const manager = new PlaylistManager()
  const queue = songs(...range(150))
  queue[50] = {
    ...queue[50]!,
    lyrics: 'tralala',
    songProfile: { lrc_content: 'tralala', mood: 'calm' },
  }
  manager.setQueue(queue, { ...config, initialPage: 4 })
  manager.setCurrentIndex(120)
  await vi.runAllTimersAsync()

  vi.advanceTimersByTime(29 * 60_000)
  const restored = new PlaylistManager()
  expect(idsOf(restored)).toEqual(range(100, 51))
  expect(restored.getCurrentSong()).toMatchObject({ id: queue[120]!.id })
  const stored = (storage.get(KEY) as { queue: ClientSong[] }).queue[0]
  expect(stored).toMatchObject({ lyrics: '', songProfile: { mood: 'calm' } })
  expect(JSON.stringify(stored)).not.toContain('tralala')
  expect([restored.getLoadConfig(), restored.getNextPage()]).toEqual([config.loadConfig, 5])

  // Now the copy is exactly 30 minutes old, which is already too old. Restoring it above didn't
  // save it anew, so its age still counts from the first save.
  vi.advanceTimersByTime(60_000)
  expect(new PlaylistManager().getQueue()).toEqual([])
  expect(storage.get(KEY)).toBeUndefined()
})

// The copy holds the indexes 45 to 144, and the rest is cut off. The stored page therefore goes
// back from 10 to floor(145 / 20) = 7, and page 8 is loaded next. It brings the songs 141 to 160,
// of which 141 to 145 are known, so 15 are added to the 100.
it('loads songs again that were left out of the stored queue', async () => {
  const manager = new PlaylistManager()
  manager.setQueue(songs(...range(200)), { ...config, initialPage: 10, initialPageSize: 20 })
  manager.setCurrentIndex(95)
  await vi.runAllTimersAsync()
  const restored = new PlaylistManager()
  expect(idsOf(restored)).toEqual(range(100, 46))
  restored.setCurrentIndex(99)
  serve({ 8: range(20, 141), 10: range(20, 181) })
  await restored.preloadMore()
  expect(idsOf(restored)).toEqual(range(115, 46))
})

it('can be saved at once, for when the app leaves the screen', () => {
  const manager = new PlaylistManager()
  manager.setQueue(songs(1, 2), config)
  expect(storage.get(KEY)).toBeUndefined()
  manager.saveWhatIsDue()
  expect(new PlaylistManager().getQueue()).toHaveLength(2)
})

it('saves nothing if the new index does not exist', async () => {
  const manager = new PlaylistManager()
  manager.setQueue(songs(1, 2), config)
  await vi.runAllTimersAsync()
  // The first save is removed, so that anything found under the key later must come from the calls
  // below.
  storage.remove(KEY)
  manager.setCurrentIndex(-1)
  manager.setCurrentIndex(2)
  await vi.runAllTimersAsync()
  expect(storage.get(KEY)).toBeUndefined()
})
