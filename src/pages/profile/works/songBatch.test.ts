/*
 * Checks which songs a batch asks for and how it sorts them into successes and failures.
 */
import { expect, it, vi } from 'vitest'
import { ApiError } from '@/services/base/apiError'
import { runSongBatch } from './songBatch'

const KEY = 'song.actions.update_failed_try_again'

it.each([
  { what: 'goes on after a refusal', status: 409, asked: [1, 2, 3], done: [1, 3], failed: [2] },
  {
    what: 'stops after a request without an answer',
    status: undefined,
    asked: [1, 2],
    done: [1],
    failed: [2, 3],
  },
])('$what', async ({ status, asked, done, failed }) => {
  const action = vi.fn(async (id: number) => {
    // Without a status code the error looks like a request that got no answer, which ends the
    // batch.
    if (id === 2)
      throw new ApiError('No', status === undefined ? {} : { status, statusCode: status })
  })
  // The repeated 2, the 0 and NaN must be dropped before any request.
  const result = await runSongBatch([1, 2, 2, 0, Number.NaN, 3], action, KEY)
  expect(action.mock.calls.flat()).toEqual(asked)
  expect(result.successIds).toEqual(done)
  expect(result.failures).toEqual(failed.map((songId) => ({ songId, message: 'No' })))
})
