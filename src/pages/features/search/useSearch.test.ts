/*
 * Checks the search page's state: completions while typing, results and their tabs, the history,
 * and the popular words. The three requests of `searchService` are replaced by shared stubs, which
 * get their default answers back before each test. Time is faked, so a test moves the clock by 250
 * ms to let a completion request go out, or by 0 ms to let pending answers arrive. The history is
 * kept in storage, which is therefore cleared each time too.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { storage } from '@/runtime/storage'
import { type SearchData, type SearchParams, searchService } from '@/services/searchService'
import { useSearch } from './useSearch'

const success = <Data>(data: Data) => ({ status: 20000, data })
/**
 * Each call creates independent state, as if the page were opened anew, while the storage stays
 * the same.
 */
const open = () => effectScope().run(useSearch)!
const find = vi.fn<(params: SearchParams) => Promise<ReturnType<typeof success<SearchData>>>>()
const suggest = vi.fn<typeof searchService.suggest>()
const hot = vi.fn<typeof searchService.hot>()

beforeEach(() => {
  vi.useFakeTimers()
  storage.clear()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(searchService, 'search').mockImplementation(find)
  vi.spyOn(searchService, 'suggest').mockImplementation(suggest)
  vi.spyOn(searchService, 'hot').mockImplementation(hot)
  // The reset also removes recorded calls and one-time answers that an earlier test left over.
  find.mockReset().mockResolvedValue(success({ songs: [{ id: 1 }] }))
  suggest.mockReset().mockResolvedValue(success({ list: [] }))
  hot.mockReset().mockResolvedValue(success({ list: [{ keyword: ' rain ' }, {}] }))
  // Vitest runs a function returned from `beforeEach` after the test, which brings back the real
  // clock.
  return () => vi.useRealTimers()
})

it('requests completions once after fast typing, and drops duplicates and those that don’t match', async () => {
  // "rock" repeats "Rock" in another case, and "Pop rock" contains "ro" but doesn't start with it.
  const texts = ['Rock', 'rock', 'Rocket', 'Pop rock']
  suggest.mockResolvedValue(success({ list: texts.map((text) => ({ text })) }))
  const { type, suggestions } = open()
  // The last text ends in a space, yet the request below is for "ro", as the text is trimmed.
  for (const text of ['r', 'ro', 'ro ']) type(text)
  await vi.advanceTimersByTimeAsync(250)
  expect(suggest.mock.calls).toEqual([['ro']])
  expect(suggestions.list.value.map(({ text }) => text)).toEqual(['Rock', 'Rocket'])
})

it('keeps matching completions while the user types on, until the server answers or fails', async () => {
  suggest.mockResolvedValueOnce(success({ list: [{ text: 'Rain' }, { text: 'Rock' }] }))
  const { type, suggestions } = open()
  const texts = () => suggestions.list.value.map(({ text }) => text)
  type('r')
  await vi.advanceTimersByTimeAsync(250)
  type('ra')
  // Checked before the clock moves, so the list was filtered on the spot, without a request for
  // "ra".
  expect(texts()).toEqual(['Rain'])
  suggest.mockRejectedValueOnce(new Error('offline'))
  await vi.advanceTimersByTimeAsync(250)
  // Once the request has failed, even "Rain" goes, although it would still match.
  expect(texts()).toEqual([])
})

it('requests no more completions once the server has switched them off', async () => {
  suggest.mockResolvedValue(success({ enabled: false }))
  const { type } = open()
  for (const text of ['r', 'ro']) {
    // Waits for the first answer before typing on, since only that answer says that completions
    // are off.
    type(text)
    await vi.advanceTimersByTimeAsync(250)
  }
  expect(suggest).toHaveBeenCalledOnce()
})

it('ignores late results of an earlier search', async () => {
  let answerLate = (_answer: ReturnType<typeof success<SearchData>>) => {}
  // Holds back the answer to "slow", while "quick" gets the default one.
  find.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
  const { searchAll, results, history } = open()
  searchAll('slow')
  searchAll('quick')
  await vi.advanceTimersByTimeAsync(0)
  // Differs from the newer answer in both its song and `blocked`, so using any of it would change
  // the rows or the history.
  answerLate(success({ songs: [{ id: 9 }], blocked: true }))
  await vi.advanceTimersByTimeAsync(0)
  expect(results.items.value.map(({ id }) => id)).toEqual(['song', 'song:1'])
  // A search that was overtaken isn't remembered either.
  expect(history.value).toEqual(['quick'])
})

it('remembers the last ten searches, each once, and none that the server has blocked', async () => {
  const { searchAll, history } = open()
  // Eleven words and a repeated "word 5" make twelve searches. The repeat moves "word 5" to the
  // front, followed by 10 to 6 and 4 to 1, and "word 0" falls out as the eleventh.
  const words = Array.from({ length: 11 }, (_, index) => `word ${index}`)
  for (const word of [...words, 'word 5']) {
    searchAll(word)
    // Lets each answer arrive before the next search, as an overtaken search would be missing from
    // the history.
    await vi.advanceTimersByTimeAsync(0)
  }
  expect(history.value).toEqual(
    ['word 5', ...words.toReversed().filter((w) => w !== 'word 5')].slice(0, 10),
  )
  find.mockResolvedValue(success({ blocked: true }))
  // "word 5" is already in the history, so the blocked answer has to remove it and not merely
  // leave it out.
  searchAll('word 5')
  await vi.advanceTimersByTimeAsync(0)
  // Opens the state anew to read what was stored, not what the first instance holds.
  expect(open().history.value).not.toContain('word 5')
})

it('asks the server to count a new search, but not its other tabs and pages', async () => {
  const { searchAll, choose, results } = open()
  searchAll('rain')
  await vi.advanceTimersByTimeAsync(0)
  // Two pages in total, so that `loadMore` has one left to request.
  find.mockResolvedValue(success({ list: [{ id: 1 }], pagination: { total_pages: 2 } }))
  choose('song')
  await vi.advanceTimersByTimeAsync(0)
  await results.loadMore()
  expect(find.mock.calls.map(([{ type, page, track }]) => [type, page, track])).toEqual([
    ['all', 1, 1],
    ['song', 1, 0],
    ['song', 2, 0],
  ])
})

it('returns from the results to an empty field, and from there leaves the page', async () => {
  const { searchAll, leaveResults, text, tab, isShowingResults } = open()
  searchAll('rain')
  // The array is evaluated from left to right, so the other values are read after `leaveResults`
  // has run.
  expect([leaveResults(), text.value, tab.value, isShowingResults.value]).toEqual([
    true,
    '',
    'all',
    false,
  ])
  // With no results left to close, false tells the caller to leave the page.
  expect(leaveResults()).toBe(false)
})

it('offers the app’s own words when the popular ones fail to load', async () => {
  const known = open()
  await vi.advanceTimersByTimeAsync(0)
  // The surrounding spaces are trimmed and the record without a keyword is skipped.
  expect(known.popular.value).toEqual(['rain'])
  hot.mockRejectedValue(new Error('offline'))
  const { popular } = open()
  await vi.advanceTimersByTimeAsync(0)
  // The second instance falls back to the eight built-in words, not to the "rain" that the first
  // one loaded.
  expect(popular.value).toHaveLength(8)
})
