/*
 * Runs the polling of a song task on fake time against scripted answers of `getQueueStatus`, then
 * checks how often it asked and what the card holds. Each test passes a card of plain getters and
 * runs the composable in an effect scope, as there is no component to own its watchers. Advancing
 * the clock both fires the polls and lets their promises settle.
 */
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { buildApiError } from '@/services/base/apiError'
import { songService } from '@/services/songService'
import { renewSession } from '../renewSession'
import { useGenerationTask } from './useGenerationTask'

vi.mock('../renewSession', () => ({ renewSession: vi.fn<typeof renewSession>(() => true) }))

const done = { status: 20000, data: { status: 'completed', songs: [{ id: 1, title: 'Rain' }] } }

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => vi.useRealTimers())

it.each([
  {
    what: 'a lost connection',
    error: buildApiError({ errMsg: 'request:fail' }),
    asks: 2,
    songs: 1,
  },
  { what: 'a server error', error: buildApiError({ statusCode: 502 }), asks: 2, songs: 1 },
  { what: 'a 404', error: buildApiError({ statusCode: 404 }), asks: 1, songs: 0 },
])('requests the finished songs $asks time(s) after $what', async ({ error, asks, songs }) => {
  const getQueueStatus = vi.spyOn(songService, 'getQueueStatus')
  // A 502 is thrown on to the polling, which asks again and gets the song: 2 requests. A 404
  // counts as a refusal, so the finished task stops after 1 request, without songs.
  getQueueStatus.mockRejectedValueOnce(error).mockResolvedValue(done as never)
  const card = {
    taskId: () => '7',
    status: () => 'completed',
    isActive: () => true,
    isHeldBack: () => false,
  }
  const task = effectScope().run(() => useGenerationTask(card))!
  await vi.advanceTimersByTimeAsync(20_000)
  expect(getQueueStatus).toHaveBeenCalledTimes(asks)
  expect(task.songs.value).toHaveLength(songs)
})

it('never goes back a step, even if the server reports an earlier one', async () => {
  // The card starts at "pending", step 2, so the first "queue" (1) is ignored, as is the later one
  // after "processing" (3).
  const told = ['queue', 'pending', 'processing', 'queue', 'completed']
  vi.spyOn(songService, 'getQueueStatus').mockImplementation(
    async () => ({ status: 20000, data: { status: told.shift() } }) as never,
  )
  const card = {
    taskId: () => '7',
    status: () => 'pending',
    isActive: () => true,
    isHeldBack: () => false,
  }
  const task = effectScope().run(() => useGenerationTask(card))!
  const steps = []
  for (let round = 0; round < 5; round++) {
    // Round 0 only settles the immediate request; 3 seconds match the polling interval, giving one
    // answer per round.
    await vi.advanceTimersByTimeAsync(round ? 3_000 : 0)
    steps.push(task.step.value)
  }
  expect(steps).toEqual([2, 2, 3, 3, 5])
})

it('opens the login once if the session ends while songs are being made', async () => {
  vi.spyOn(songService, 'getQueueStatus').mockRejectedValue(buildApiError({ statusCode: 401 }))
  const card = {
    taskId: () => '7',
    status: () => 'processing',
    isActive: () => true,
    isHeldBack: () => false,
  }
  effectScope().run(() => useGenerationTask(card))
  // Spans several intervals, so a login opened for each 401 would be counted repeatedly.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(renewSession).toHaveBeenCalledOnce()
})
