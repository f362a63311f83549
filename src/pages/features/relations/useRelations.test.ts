/*
 * Checks which tab the page parameters open, when a list counts as private, which forms of server
 * answers can be read, and that a late answer can't replace a newer list. Each test runs the real
 * composable in an effect scope of its own, as there is no component, and stubs only the requests
 * of `socialService`. The helper `open` passes the parameters on and returns once loading has
 * ended.
 */
import { effectScope } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { ApiError } from '@/services/base/apiError'
import { socialService } from '@/services/socialService'
import { useRelations } from './useRelations'

const answer = (data: object) => ({ status: 20000, data })
/**
 * Numbers the people from 1 in each call and nests them under `user`, one of the record forms that
 * `mapRelationUser` reads.
 */
const people = (...names: string[]) =>
  names.map((nickname, index) => ({ user: { id: index + 1, nickname } }))

let scope = effectScope()
beforeEach(() => {
  scope = effectScope()
  vi.spyOn(console, 'warn').mockReturnValue()
  // Answers both the "mutual" and the "following" tab, which share this request. Tests that open
  // "fans" stub `getFollowers` themselves.
  vi.spyOn(socialService, 'getFollowing').mockResolvedValue(answer({ list: people('Ana') }))
})
afterEach(() => scope.stop())

async function open(query: Record<string, string>) {
  const relations = scope.run(useRelations)!
  relations.open(query)
  await vi.waitFor(() => expect(relations.list.isLoading.value).toBe(false))
  return relations
}

describe('lists of people', () => {
  // The id "0" isn't a positive number, so it means the user's own lists, which start with
  // "mutual". Other people's lists have no such tab, so asking for it there opens the first one,
  // "following".
  it.each([
    { query: {}, tab: 'mutual' },
    { query: { userId: '0', tab: 'following' }, tab: 'following' },
    { query: { userId: '7' }, tab: 'following' },
    { query: { uid: '7', tab: 'mutual' }, tab: 'following' },
  ])('open the tab "$tab" for the parameters $query', async ({ query, tab }) => {
    expect((await open(query as Record<string, string>)).tab.value).toBe(tab)
  })

  // A total of 12 without any rows means hidden people, while a total of 0 is simply an empty
  // list.
  it.each([
    {
      says: 'only their length',
      load: async () => answer({ list: [], total: 12 }),
      isPrivate: true,
    },
    {
      says: 'a refusal',
      load: async () => Promise.reject(new ApiError('no', { statusCode: 403 })),
      isPrivate: true,
    },
    { says: 'an empty list', load: async () => answer({ list: [], total: 0 }), isPrivate: false },
  ])('count as private when the server sends $says: $isPrivate', async ({ load, isPrivate }) => {
    vi.spyOn(socialService, 'getFollowers').mockImplementation(load)
    const relations = await open({ userId: '7', tab: 'fans' })
    expect(relations.isPrivate.value).toBe(isPrivate)
    // `loadPage` turns the refusal into an empty page, so the list itself reports no error.
    expect(relations.list.error.value).toBeNull()
  })

  // The bare array has no total, so the 2 rows of its first page are counted. The others give
  // theirs as the text "40" or as a `count` one level deeper.
  it.each([
    { data: people('Ana', 'Bo'), total: 2 },
    { data: { data: people('Ana', 'Bo'), total: '40' }, total: 40 },
    { data: { data: { records: people('Ana', 'Bo'), count: 40 } }, total: 40 },
  ])('are read from any of the server’s forms: $data', async ({ data, total }) => {
    vi.mocked(socialService.getFollowing).mockResolvedValue(answer(data))
    const relations = await open({})
    expect(relations.list.items.value.map(({ name }) => name)).toEqual(['Ana', 'Bo'])
    expect(relations.total.value).toBe(total)
  })

  it('show the tab that was tapped last, whichever answer comes last, and can be searched by name', async () => {
    const relations = await open({})
    // Replaced by the promise's `resolve` as soon as the promise below is created, so the test
    // decides when the fans arrive.
    let late = (_answer: ReturnType<typeof answer>) => {}
    vi.spyOn(socialService, 'getFollowers').mockReturnValue(
      new Promise((resolve) => (late = resolve)),
    )
    relations.show('fans')
    // Set after "fans" was requested, so this answer belongs to the second tap.
    vi.mocked(socialService.getFollowing).mockResolvedValue(answer({ list: people('Bo', 'Cleo') }))
    relations.show('following')
    // Answers the first tap only after the second. If that answer were used, the list would show
    // "Late".
    late(answer({ list: people('Late') }))
    const names = () => relations.list.items.value.map(({ name }) => name)
    await vi.waitFor(() => expect(names()).toEqual(['Bo', 'Cleo']))
    // The search trims the text and ignores case, so " CLE" finds "Cleo".
    relations.searchText.value = ' CLE'
    expect(names()).toEqual(['Cleo'])
  })
})
