/*
 * Checks how songs, people and search words are found, through HTTP-style calls to a server built
 * in memory. Each test gets a new server and a guest who hasn't signed in, so searches counted in
 * one test don't reach the next. The expected titles, names and chart entries come from the
 * server's own starting data, so changing that data can break these tests.
 */
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer } from './app'
import { Caller } from './testing'

let guest: Caller
beforeEach(() => {
  guest = new Caller(createLocalServer({ log: () => {}, checkSignatures: false }))
})

const titles = (songs: { title: string }[]) => songs.map(({ title }) => title)

it('ignores case and accents in a search, and finds nothing for a blocked word', async () => {
  const found = (await guest.get('/v1/search?q=VIZINHO')).data
  expect(found.blocked).toBe(false)
  const people = (await guest.get('/v1/search?q=ines&type=user')).data
  expect(people.list).toHaveLength(people.pagination.total)
  expect(people.list[0].nickname).toMatch(/^Inês/)
  expect((await guest.get('/v1/search?q=Forbidden&type=song')).data).toMatchObject({
    blocked: true,
    list: [],
  })
})

it.each([
  ['给明天的信', '給明天的信'],
  ['風', '晚风借过'],
])('a search for %s also finds the other Chinese script: %s', async (q, title) => {
  const { data } = await guest.get(`/v1/search?type=song&q=${encodeURIComponent(q)}`)
  expect(titles(data.list)).toContain(title)
})

it('suggests texts that begin with the typed letters before those that only contain them', async () => {
  const { list } = (await guest.get(`/v1/search/suggest?q=${encodeURIComponent('小满')}`)).data
  expect(list.map(({ text }: { text: string }) => text)).toContain('林小满')
  // Sorting puts false before true, so the reversed copy has all texts beginning with "ra" first.
  // The set must hold both values, or the order would prove nothing.
  const { data } = await guest.get('/v1/search/suggest?q=ra&limit=100')
  const begins = data.list.map(({ text }: { text: string }) => /^ra/i.test(text))
  expect(begins).toEqual(begins.toSorted().toReversed())
  expect(new Set(begins).size).toBe(2)
})

it('counts a search towards the popular ones only if the request says so', async () => {
  const hot = async () => (await guest.get('/v1/search/hot?limit=3')).data.list
  // The untracked round must come first: nine searches leave "kite" off the list, then nine
  // tracked ones put it there. The other way round, the word would already be popular.
  for (const track of [0, 1]) {
    for (let time = 0; time < 9; time++) await guest.get(`/v1/search?q=kite&track=${track}`)
    expect((await hot()).some(({ keyword }: { keyword: string }) => keyword === 'kite')).toBe(
      track === 1,
    )
  }
})

it('sorts a tag’s songs in three different orders', async () => {
  // Each list is joined into one string because a set compares arrays by identity, and would count
  // three equal lists as three.
  const orders = ['default', 'new', 'hot'].map(async (sort) =>
    titles((await guest.get(`/v1/search/tag?tag=folk&sort=${sort}`)).data.list).join(),
  )
  expect(new Set(await Promise.all(orders)).size).toBe(3)
})

it('keeps deleted and private songs on the charts of past weeks, but without their recordings', async () => {
  // Loads a week's chart, then asks for the details of its songs with placeholders for those no
  // longer available, and returns only the placeholders.
  const gone = async (week: number) => {
    const { ranking } = (await guest.get(`/v1/songs/ranking/week?week_offset=${week}`)).data
    const { data } = await guest.post('/v1/songs/batch-info', {
      song_ids: ranking.map(({ song_id }: { song_id: number }) => song_id),
      include_unavailable_placeholders: true,
      ranking_week_offset: week,
    })
    return data.filter((song: { is_unavailable: boolean }) => song.is_unavailable)
  }
  expect(await gone(0)).toEqual([])
  const reasons = await gone(1)
  expect(reasons.map((song: any) => song.unavailable_reason).toSorted()).toEqual([
    'deleted',
    'private',
  ])
  expect(reasons[0].audio_url).toBeUndefined()
})
