/*
 * Checks how the server's mocked answers block creation, how often the status is requested, and
 * what a blocked user is told. The status and the time of the last request are module state that
 * outlives a test, so each test forces its first request. The fake timers also drive Date.now(),
 * by which the age of that request is measured.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as feedback from '@/runtime/feedback'
import { apiClient } from '@/services/base/apiClient'
import {
  fetchDegradationStatus,
  isCreationBlocked,
  refuseWhileCreationBlocked,
} from './serviceDegradation'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const answers = (level: number, words = { title: '', content: 'Back at 14:00' }) => ({
  status: 20000,
  msg: '',
  data: { degraded: true, level, ...words },
})

it('blocks creation until the server ends the pause, or cannot be reached', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const get = vi.spyOn(apiClient, 'get')
  for (const [level, isBlocked] of [
    [1, true],
    [2, false],
    [1, true],
  ] as const) {
    get.mockResolvedValueOnce(answers(level))
    await fetchDegradationStatus(true)
    expect(isCreationBlocked.value).toBe(isBlocked)
  }
  // The last answer had blocked creation, so only the handling of the failed request can lift the
  // block here.
  get.mockRejectedValueOnce(new Error('offline'))
  await fetchDegradationStatus(true)
  expect(isCreationBlocked.value).toBe(false)
})

it('requests the status at most every two minutes, unless forced', async () => {
  const get = vi.spyOn(apiClient, 'get').mockResolvedValue(answers(2))
  await fetchDegradationStatus(true)
  // The limit is 120,000 ms. After 119,000 the call returns early, and 1,000 later the age is no
  // longer below the limit.
  vi.advanceTimersByTime(119_000)
  await fetchDegradationStatus()
  expect(get).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(1_000)
  await fetchDegradationStatus()
  expect(get).toHaveBeenCalledTimes(2)
  // Forcing skips the check of the age but not the one for a running request, so the second of
  // these calls returns without asking the server.
  await Promise.all([fetchDegradationStatus(true), fetchDegradationStatus(true)])
  expect(get).toHaveBeenCalledTimes(3)
})

// The content goes before the title, and a translated text is used if both are empty.
it.each([
  { title: 'Paused', content: 'Back at 14:00', tells: 'Back at 14:00' },
  { title: 'Paused', content: '', tells: 'Paused' },
  { title: '', content: '', tells: expect.stringContaining('maintenance') },
])('tells the user why creation is paused: $tells', async ({ tells, ...words }) => {
  const toast = vi.spyOn(feedback, 'showToast')
  vi.spyOn(apiClient, 'get').mockResolvedValue(answers(1, words))
  await fetchDegradationStatus(true)
  expect(refuseWhileCreationBlocked()).toBe(true)
  expect(toast).toHaveBeenCalledWith(tells, expect.anything())
})
