/*
 * Runs the chart on stubbed services and checks its pages, missing songs, quick changes of week
 * and the reasons for unavailable songs. A ranking gives only ids and places, and a second call
 * fetches the songs for them, so serve() stubs both.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { unavailabilityOf, useChart } from './useChart'

const success = (data: any) => ({ status: 20000, data })
const open = () => effectScope().run(useChart)!
/**
 * Ranks start at 1 whatever the first id is: places(101, 2) gives songs 101 and 102 with ranks 1
 * and 2.
 */
const places = (from: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({
    song_id: from + index,
    rank: index + 1,
    wave_value: 9.9,
  }))

/** Songs 1 to 99 are this week's, 101 to 199 those of the week before. */
function serve(count: number, knows: (id: number) => boolean = () => true) {
  // An offset of 1 starts at 1 * 100 + 1 = 101, and a missing one counts as 0.
  vi.spyOn(songService, 'getWeekRanking').mockImplementation(async ({ week_offset = 0 } = {}) =>
    success({ ranking: places(week_offset * 100 + 1, count) }),
  )
  return vi
    .spyOn(songService, 'getBasicInfoBatch')
    .mockImplementation(async (ids) =>
      success(ids.filter((id) => knows(Number(id))).map((id) => ({ id, title: `Song ${id}` }))),
    )
}

it('loads the songs of 45 places in three pages', async () => {
  serve(45)
  const { list } = open()
  const counts: unknown[] = []
  await list.refresh()
  for (let page = 1; page <= 3; page++) {
    // Noted before each loadMore(), so the first entry is what refresh() loaded. The 45 places
    // split into 20, 20 and 5.
    counts.push([list.items.value.length, list.isEnd.value])
    await list.loadMore()
  }
  expect(counts).toEqual([
    [20, false],
    [40, false],
    [45, true],
  ])
})

it('skips songs that the server doesn’t know any more, and keeps the ranks of the others', async () => {
  // Songs 1 to 21 are unknown, so the first 20 places give nothing and the next 20 lack one. A
  // single refresh() must therefore go on to the second page and end with 19 songs.
  serve(45, (id) => id > 21)
  const { list } = open()
  await list.refresh()
  expect(list.items.value).toHaveLength(19)
  expect(list.items.value[0]).toMatchObject({ id: '22', rank: 22, points: 9 })
  expect(list.isEnd.value).toBe(false)
})

it('shows the week that was chosen last, whichever answer comes last', async () => {
  serve(3)
  let answerLate = (_answer: ReturnType<typeof success>) => {}
  // Holds back only the first ranking call, the one for week 2. Week 1 is answered by the stub
  // from serve().
  vi.mocked(songService.getWeekRanking).mockReturnValueOnce(
    new Promise((resolve) => (answerLate = resolve)),
  )
  const { list, choose } = open()
  choose(2)
  choose(1)
  await vi.waitFor(() => expect(list.items.value).toHaveLength(3))
  answerLate(success({ ranking: places(201, 60) }))
  // The second call for songs shows that the late ranking has been taken up. Without this wait,
  // the comparison could pass before it had a chance to do harm.
  await vi.waitFor(() => expect(songService.getBasicInfoBatch).toHaveBeenCalledTimes(2))
  expect(list.items.value.map(({ id }) => id)).toEqual(['101', '102', '103'])
})

// A song can be marked as deleted by a flag or by status 0. Being unavailable without a stated
// reason gives 'other'.
it.each([
  { record: {}, why: undefined },
  { record: { is_deleted: true }, why: 'deleted' },
  { record: { status: 0 }, why: 'deleted' },
  { record: { is_public: 0 }, why: 'private' },
  { record: { is_unavailable: true, unavailable_reason: 'private' }, why: 'private' },
  { record: { is_unavailable: true }, why: 'other' },
])('the reason why a song with $record is unavailable: $why', ({ record, why }) => {
  expect(unavailabilityOf(mapSong({ id: crypto.randomUUID(), ...record }))).toBe(why)
})
