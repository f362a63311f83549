import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { appEvents } from '@/runtime/events'
import { songService } from '@/services/songService'
import { useGenerationTask } from './useGenerationTask'

vi.mock('@/services/adAttribution', () => ({ trackFirstSongConversion: () => {} }))

let task: Record<string, unknown>
const asked = vi.fn<() => Promise<unknown>>(async () => ({ status: 20000, data: { ...task } }))
let owner = effectScope()

beforeEach(() => {
  vi.useFakeTimers()
  owner = effectScope()
  asked.mockClear()
  vi.spyOn(songService, 'getQueueStatus').mockImplementation(asked as never)
})
afterEach(() => {
  owner.stop()
  vi.useRealTimers()
})

const songs = [
  { id: 1, created_at: '2026-01-01 10:00:00', generation_version: 1 },
  { id: 2, created_at: '2026-01-01 10:00:01', generation_version: 2 },
]

function follow(status: string) {
  const card = reactive({ taskId: '7', status, isActive: true, isHeldBack: false })
  const state = owner.run(() =>
    useGenerationTask({
      taskId: () => card.taskId,
      status: () => card.status,
      isActive: () => card.isActive,
      isHeldBack: () => card.isHeldBack,
      errorMessage: () => 'From the message',
      originSessionId: () => 's1',
    }),
  )!
  return { card, ...state }
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

it('a task is followed to its songs, held back while the list moves', async () => {
  const ends: string[] = []
  const stop = appEvents.on('music:continuation-refresh', (end) => ends.push(end.sessionId))
  task = { status: 'processing' }
  const { card, status, step, songs: made, refresh } = follow('pending')
  await pass(0)
  expect([status.value, step.value]).toEqual(['processing', 3])

  card.isHeldBack = true
  task = { status: 'streaming', songs }
  await pass(3000)
  expect(made.value).toEqual([])
  card.isHeldBack = false
  expect(made.value.map(({ id, generationVersion }) => [id, generationVersion])).toEqual([
    ['2', 2],
    ['1', 1],
  ])

  task = { status: 'completed', songs }
  await pass(60_000)
  expect([status.value, asked.mock.calls.length]).toEqual(['completed', 3])
  await refresh()
  expect([ends, asked.mock.calls.length]).toEqual([['s1'], 4])
  stop()
})

it('a card from the history asks for its songs once, also in vain', async () => {
  asked.mockRejectedValueOnce(new Error('offline'))
  vi.spyOn(console, 'warn').mockReturnValue()
  const { status } = follow('completed')
  await pass(60_000)
  expect([status.value, asked.mock.calls.length]).toEqual(['completed', 1])
})

it('a page that is covered asks nothing, and an unreadable answer changes nothing', async () => {
  asked.mockResolvedValueOnce({ status: 50000, data: { status: 'failed' } })
  task = { status: 'queue' }
  const { card, status } = follow('')
  await pass(0)
  expect(status.value).toBe('pending')
  card.isActive = false
  await pass(60_000)
  expect(asked).toHaveBeenCalledTimes(1)
  card.isActive = true
  await pass(0)
  expect(status.value).toBe('queue')
})

it.each([
  { error_message: 'Too short', shown: 'Too short' },
  { error_message: '', shown: 'From the message' },
])('a failure says "$shown"', async ({ error_message, shown }) => {
  task = { status: 'failed', error_message }
  const state = follow('queue')
  await pass(0)
  expect([state.error.value, state.step.value]).toEqual([shown, 0])
})
