/*
 * Checks the text and the number of retry buttons for failures that carry their code in different
 * fields or, like a plain `Error`, have none. Without a known code a retry is offered unless the
 * failure rules it out.
 */
import { expect, it } from 'vitest'
import { failureMessage } from './turnFailure'

it.each([
  {
    failure: { errorCode: 'VIDEO_PROJECT_REQUIRED', retryable: true },
    says: 'expired',
    retries: 0,
  },
  { failure: { errorKey: 'MEDIA_UNREADABLE' }, says: 'Could not read', retries: 1 },
  {
    failure: { data: { error_code: 'BUSY' }, retryable: false },
    says: 'did not finish',
    retries: 0,
  },
  { failure: new Error('offline'), says: 'did not finish', retries: 1 },
])('shows $retries retry buttons after the failure $failure', ({ failure, says, retries }) => {
  const { text, actions } = failureMessage({ chatId: '1', text: 'Snow' }, failure)
  expect(text).toContain(says)
  expect(actions).toHaveLength(retries)
})
