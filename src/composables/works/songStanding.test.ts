/*
 * Checks how loadSongStanding cleans up the server's chart data and when it asks the server again.
 * A spy takes the place of the ranking request, while the module's own cache stays in use between
 * the tests.
 */
import { beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { songService } from '@/services/songService'
import { loadSongStanding } from './songStanding'

let getBatchRanking: MockInstance<typeof songService.getBatchRanking>
beforeEach(() => void (getBatchRanking = vi.spyOn(songService, 'getBatchRanking')))

/**
 * A new id for each row, since a standing cached for an earlier row would otherwise answer for the
 * next.
 */
let nextId = 100

it.each([
  { told: { rank: 3, wave_value: 70, distance_to_rank: 0 }, read: [3, 70, 0] },
  { told: { rank: 101, wave_value: 'x', distance_to_rank: -5 }, read: [null, 0, 0] },
  { told: { rank: 3.5 }, read: [null, 0, null] },
])('reads the chart data $told', async ({ told, read }) => {
  const id = nextId++
  getBatchRanking.mockResolvedValue({ status: 20000, data: { [id]: told } })
  const { share } = (await loadSongStanding(id))!
  expect([share.rank, share.waveValue, share.distanceToTop100]).toEqual(read)
})

it('requests the standing of a song once for simultaneous calls, and again after a failure', async () => {
  getBatchRanking.mockRejectedValueOnce(new Error('offline'))
  await expect(loadSongStanding(7)).rejects.toThrow('offline')
  getBatchRanking.mockResolvedValue({ status: 20000, data: { 7: { rank: 1 } } })
  const [one, other] = await Promise.all([loadSongStanding(7), loadSongStanding(7)])
  expect(one).toBe(other)
  // One failed request plus one shared by the simultaneous pair. The failure removed its cache
  // entry, or the pair would have received the old rejection.
  expect(getBatchRanking).toHaveBeenCalledTimes(2)
})
