/*
 * Feeds one server answer per row to the composable and checks the title, text and ids that it
 * derives, then whether it goes on asking. The service is a bare mock, and fake timers stand in
 * for the waiting time.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { getMelodyGeneration } from '@/services/melodyService'
import { useMelodyPreparation } from './useMelodyPreparation'

vi.mock('@/services/melodyService', () => ({
  getMelodyGeneration: vi.fn<typeof getMelodyGeneration>(),
}))

const resolution = { candidates: [{ id: 'c1' }] }

// `asksOn` mirrors `isFinal`: "queued" and a failure with another code end the polling, while an
// unreadable score doesn't.
it.each([
  { told: { status: 'processing' }, title: 'Preparing the melody', asksOn: true },
  { told: { status: 'queued', task_id: 7 }, title: 'Preparing the melody', taskId: 7 },
  {
    told: { status: 'needs_input', reference_id: 'm1', resolution },
    title: 'The creative plan has been reserved',
    reference: 'm1',
    asksOn: true,
  },
  {
    told: { status: 'failed', error: { code: 'SCORE_REFERENCE_FAILED', message: 'Blurred' } },
    title: 'This production has not started yet',
    text: 'Blurred',
    asksOn: true,
  },
  {
    told: { status: 'failed', error: { code: 'OTHER' } },
    title: 'This production has not started yet',
  },
])('$told.status: $title', async ({ told, title, text, taskId, reference, asksOn = false }) => {
  vi.useFakeTimers()
  // Clears the calls of the previous row, as the check below counts them.
  vi.mocked(getMelodyGeneration).mockClear().mockResolvedValue(told)
  const owner = effectScope()
  const card = owner.run(() =>
    useMelodyPreparation(
      () => 'p1',
      () => true,
    ),
  )!
  await vi.advanceTimersByTimeAsync(0)
  expect(card.title.value).toBe(title)
  if (text) expect(card.text.value).toBe(text)
  // Rows without these ids expect undefined.
  expect([card.taskId.value, card.reference.value]).toEqual([taskId, reference])
  await vi.advanceTimersByTimeAsync(30_000)
  expect(vi.mocked(getMelodyGeneration).mock.calls.length > 1).toBe(asksOn)
  // Disposes the scope while the clock is still fake, as the `asksOn` rows are still polling here.
  owner.stop()
  vi.useRealTimers()
})
