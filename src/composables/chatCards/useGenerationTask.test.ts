import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { buildApiError } from '@/services/base/apiError'
import { songService } from '@/services/songService'
import { useGenerationTask } from './useGenerationTask'

const done = { status: 20000, data: { status: 'completed', songs: [{ id: 1, title: 'Rain' }] } }

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => vi.useRealTimers())

it.each([
  { what: 'a lost answer', error: buildApiError({ errMsg: 'request:fail' }), asks: 2, songs: 1 },
  { what: 'a broken server', error: buildApiError({ statusCode: 502 }), asks: 2, songs: 1 },
  { what: 'a refusal', error: buildApiError({ statusCode: 404 }), asks: 1, songs: 0 },
])('after $what asks for finished songs $asks times', async ({ error, asks, songs }) => {
  const getQueueStatus = vi.spyOn(songService, 'getQueueStatus')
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
