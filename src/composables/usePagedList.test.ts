/*
 * Drives a paged list against small fake servers and compares the ids it shows. A refresh starts
 * from the first page and loadMore appends the next one, while the rows on the server may shift,
 * vanish or arrive late in between. The recurring demand is that no row is lost or shown twice,
 * and that isEnd becomes true at some point, since many tests load in a loop until it does.
 * Several load functions queue their answers, so there the order of the calls decides which answer
 * each one gets.
 */
import { describe, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { setDeviceProfile } from '@/runtime/device'
import { usePagedList } from './usePagedList'

interface Song {
  id: number
}
const songs = (from: number, count: number): Song[] =>
  Array.from({ length: count }, (_, index) => ({ id: from + index }))
const ids = (list: Song[]) => list.map((song) => song.id)

it('loads page after page to the end, and skips duplicates', async () => {
  // Page 2 repeats id 3, so two pages show 5 items and not 6. Page 3 has one row where 3 were
  // asked for, which ends the list.
  const pages = [songs(1, 3), songs(3, 3), songs(6, 1)] // one song was added above meanwhile
  const list = usePagedList(async (page) => pages[page - 1]!, { pageSize: 3 })
  await list.refresh()
  await list.loadMore()
  expect(ids(list.items.value)).toEqual([1, 2, 3, 4, 5])
  await list.loadMore()
  expect([list.items.value.length, list.isEnd.value]).toEqual([6, true])
})

it('skips invalid rows, and continues with the next page', async () => {
  // The page has 3 rows but only 2 valid ones. It must still count as full, or the list would end
  // before page 2.
  const broken = [null as unknown as Song, ...songs(1, 2)]
  const list = usePagedList(async (page) => (page === 1 ? broken : songs(3, 1)), { pageSize: 3 })
  await list.refresh()
  await list.loadMore()
  expect(ids(list.items.value)).toEqual([1, 2, 3])
})

it('keeps its items during a refresh, and after a failed one', async () => {
  const load = vi.fn<() => Promise<Song[]>>().mockResolvedValueOnce(songs(1, 20))
  const list = usePagedList(load)
  await list.refresh()
  load.mockRejectedValueOnce(new Error('offline'))
  const renewed = list.refresh()
  // Checked before the refresh is awaited, while the old items must still be there.
  expect([list.isRefreshing.value, list.items.value.length]).toEqual([true, 20])
  await renewed
  expect(list.error.value).toEqual(new Error('offline'))
  expect([list.isRefreshing.value, list.items.value.length]).toEqual([false, 20])
})

it('reloads all pages when the language changes', async () => {
  const load = vi.fn(async (page: number, size: number) => songs((page - 1) * size + 1, size))
  const list = usePagedList(load, { pageSize: 2 })
  await list.refresh()
  await list.loadMore()
  setLocalePreference('de')
  // Two pages of 2 are fetched again as one page of 4. The change of language returns no promise
  // to await, hence the polling.
  await vi.waitFor(() => expect(load).toHaveBeenLastCalledWith(1, 4))
})

// Old results stay for a short wait, so that the list doesn't flicker, but are removed during a
// long one. The check comes 1 ms before the answer.
it.each([
  { answer: 'quickly', takes: 100, meanwhile: 20 },
  { answer: 'slowly', takes: 5000, meanwhile: 0 },
])('shows $meanwhile old items while a new search is answered $answer', async (times) => {
  vi.useFakeTimers()
  const load = vi.fn<() => Promise<Song[]>>().mockResolvedValueOnce(songs(1, 20))
  const list = usePagedList(load)
  await list.refresh()
  const found = new Promise<Song[]>((resolve) => setTimeout(resolve, times.takes, songs(7, 1)))
  load.mockReturnValueOnce(found)
  const asked = list.refresh({ anew: true })
  await vi.advanceTimersByTimeAsync(times.takes - 1)
  expect(list.items.value).toHaveLength(times.meanwhile)
  await vi.advanceTimersByTimeAsync(1)
  await asked
  expect(ids(list.items.value)).toEqual([7])

  // After a failed new search the list is empty, whereas a failed plain refresh keeps its items.
  load.mockRejectedValueOnce(new Error('offline'))
  await list.refresh({ anew: true })
  expect([list.items.value, list.error.value]).toEqual([[], new Error('offline')])
  vi.useRealTimers()
})

it('retries the failed page when the network returns', async () => {
  const load = vi.fn<(page: number) => Promise<Song[]>>().mockResolvedValueOnce(songs(1, 20))
  const list = usePagedList(load)
  await list.refresh()
  setDeviceProfile({ network: 'none' })
  load.mockRejectedValueOnce(new Error('offline'))
  await list.loadMore()
  // Queued before the network returns, because the retry takes the next prepared answer.
  load.mockResolvedValueOnce(songs(21, 3))
  setDeviceProfile({ network: 'wifi' })
  await vi.waitFor(() => expect(list.items.value.length).toBe(23))
  // Page 2 is asked for twice: a failed request must not move the list on to page 3.
  expect(load.mock.calls.map(([page]) => page)).toEqual([1, 2, 2])
})

it('drops a page that arrives after a refresh', async () => {
  let answerMore: (songs: Song[]) => void = () => {}
  const load = vi
    .fn<() => Promise<Song[]>>()
    .mockResolvedValueOnce(songs(1, 20))
    .mockReturnValueOnce(new Promise((resolve) => (answerMore = resolve)))
    .mockResolvedValueOnce(songs(101, 20))
  const list = usePagedList(load)
  await list.refresh()
  const more = list.loadMore()
  await list.refresh()
  // The answer for the old second page comes only now, after the refresh has replaced the list.
  // Appending it would mix ids from 21 on with those from 101 on.
  answerMore(songs(21, 20))
  await more
  expect(ids(list.items.value)[0]).toBe(101)
  expect(list.items.value).toHaveLength(20)
})

// A total or hasMore outweighs the number of rows: 5 rows of 40 don't end the list, though the
// page is short. An empty page ends it whatever the total says, as loading would otherwise never
// stop.
it.each([
  { page: { list: songs(1, 20), total: 20 }, isEnd: true },
  { page: { list: songs(1, 5), total: 40 }, isEnd: false }, // the server left some out
  { page: { list: songs(1, 20), hasMore: false }, isEnd: true },
  { page: { list: [], total: 40 }, isEnd: true },
])('tells from $page whether the list has ended: $isEnd', async ({ page, isEnd }) => {
  const list = usePagedList(async () => page)
  await list.refresh()
  expect(list.isEnd.value).toBe(isEnd)
})

describe('a list from which the user deletes', () => {
  /** The server's own list, which the user changes as well. */
  function setUp(count: number) {
    let rows = songs(1, count)
    const load = vi.fn<(page: number, size: number) => Promise<Song[]>>(async (page, size) =>
      rows.slice((page - 1) * size, page * size),
    )
    const list = usePagedList(load, { pageSize: 3 })
    // Deletes on the server and in the shown list, which moves all later rows up. With 6 items
    // loaded and id 2 gone, page 3 of the server starts at id 8, so simply asking for it would
    // skip 7.
    const remove = (...gone: number[]) => {
      rows = rows.filter(({ id }) => !gone.includes(id))
      list.change((shown) => shown.filter(({ id }) => !gone.includes(id)))
    }
    return { load, list, remove }
  }

  it.each([
    { gone: [2] },
    { gone: [1, 2, 3] }, // a whole page
    { gone: [1, 2, 3, 4, 5, 6] }, // all that was there
  ])('skips no item after $gone were deleted', async ({ gone }) => {
    const { list, remove } = setUp(20)
    await list.refresh()
    await list.loadMore()
    remove(...gone)
    // The deletion may have started a load of its own, which has to end before the loop asks for
    // more.
    await vi.waitFor(() => expect(list.isLoading.value).toBe(false))
    while (!list.isEnd.value) await list.loadMore()
    expect(ids(list.items.value)).toEqual(ids(songs(1, 20)).filter((id) => !gone.includes(id)))
  })

  it('does not bring back an item that was deleted while a page was loading', async () => {
    const { load, list, remove } = setUp(6)
    const before = songs(1, 3)
    // This answer still contains id 2, which is deleted while the request is running. The expected
    // 1, 3, 4 is the server's first page after the deletion.
    load.mockImplementationOnce(async () => before)
    const refreshed = list.refresh()
    remove(2)
    await refreshed
    expect(ids(list.items.value)).toEqual([1, 3, 4])
  })
})

describe('a refresh of a list with 3 pages', () => {
  // Moves one row to the top and keeps the order of the others: withFirst(8) gives 8, 1, 2 and so
  // on up to 7, then 9.
  const withFirst = (id: number) => [{ id }, ...songs(1, 9).filter((song) => song.id !== id)]
  const without = (gone: number) => songs(1, 9).filter(({ id }) => id !== gone)

  // `left` is what the list shows right after the refresh. With keepTail or whole that is
  // everything the server has now, and without options only the first page of 3.
  it.each([
    { change: 'no change', now: songs(1, 9), options: { keepTail: true }, left: songs(1, 9) },
    { change: 'a new row', now: songs(0, 10), options: { keepTail: true }, left: songs(0, 10) },
    { change: 'a deleted row', now: without(2), options: { keepTail: true }, left: without(2) },
    {
      change: 'a row that moved up',
      now: withFirst(8),
      options: { keepTail: true },
      left: withFirst(8),
    },
    {
      change: 'two rows that moved up',
      now: [7, 9, 1, 2, 3, 4, 5, 6, 8].map((id) => ({ id })),
      options: { keepTail: true },
      left: [7, 9, 1, 2, 3, 4, 5, 6, 8].map((id) => ({ id })),
    },
    {
      change: 'the opposite order',
      now: songs(1, 9).toReversed(),
      options: { keepTail: true },
      left: songs(1, 9).toReversed(),
    },
    {
      change: 'a completely new list',
      now: songs(31, 9),
      options: { keepTail: true },
      left: songs(31, 9),
    },
    {
      change: 'a list with only 2 rows left',
      now: songs(1, 2),
      options: { keepTail: true },
      left: songs(1, 2),
    },
    {
      change: 'a deleted row further down',
      now: without(8),
      options: { whole: true },
      left: without(8),
    },
    { change: 'a new row', now: songs(0, 10), options: { whole: true }, left: songs(0, 10) },
    { change: 'only the first page', now: songs(1, 9), options: {}, left: songs(1, 3) },
  ])('with $options shows $change', async ({ now, options, left }) => {
    let rows = songs(1, 9)
    const list = usePagedList(async (page, size) => rows.slice((page - 1) * size, page * size), {
      pageSize: 3,
    })
    await list.refresh()
    while (!list.isEnd.value) await list.loadMore()
    // The load function reads `rows` at each call, so the refresh already meets the changed
    // server.
    rows = now
    await list.refresh(options)
    expect(ids(list.items.value)).toEqual(ids(left))
    // Loading on to the end shows that the refresh left the list at the right position, with no
    // row skipped or repeated.
    while (!list.isEnd.value) await list.loadMore()
    expect(ids(list.items.value)).toEqual(ids(now))
  })

  it('loads all pages even if a refresh of the first page starts meanwhile', async () => {
    let rows = without(8)
    const list = usePagedList(async (page, size) => rows.slice((page - 1) * size, page * size), {
      pageSize: 3,
    })
    await list.refresh()
    while (!list.isEnd.value) await list.loadMore()
    // Id 8 returns on the third page, out of reach for a look at the first page alone. The second
    // refresh must therefore not cancel the whole one.
    rows = songs(1, 9)
    await Promise.all([list.refresh({ whole: true }), list.refresh({ keepTail: true })])
    expect(ids(list.items.value)).toEqual(ids(rows))
  })
})

// The page is always full, so its length never signals an end. The list has to notice that a page
// brought no new ids.
it('ends if the server sends the same page again and again', async () => {
  const list = usePagedList(async () => songs(1, 20))
  await list.refresh()
  for (let page = 0; page < 3; page++) await list.loadMore()
  expect(list.isEnd.value).toBe(true)
})
