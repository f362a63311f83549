/*
 * Picks the translated text for a failed reply: first by its status, then by an error code found
 * under one of three field names, and otherwise the general failure text.
 */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { asRecord, firstFilled } from '../serverFields'

const MESSAGES = new Map<unknown, PlainMessageKey>([
  ['RESUME_NOT_FOUND', 'chat.recovery.resume_not_found'],
  ['RESUME_TIMEOUT', 'chat.recovery.resume_timeout'],
  ['CHAT_HISTORY_UNAVAILABLE', 'chat.recovery.history_unavailable'],
  ['REDIS_UNAVAILABLE', 'chat.recovery.resume_unavailable'],
  ['LLM_FAILED', 'chat.recovery.service_unavailable'],
  ['REQUEST_FAILED', 'chat.recovery.reply_incomplete'],
])

/** What to tell the user about a reply that failed or can't be found again. */
export function recoveryErrorMessage(error: unknown): string {
  const { errorCode, error_key, errorKey, status } = asRecord(error)
  // Comes before the code lookup, so a 401 asks for a login whatever code accompanies it.
  if (status === 401) return translate('errors.login_required')
  const message = MESSAGES.get(firstFilled(errorCode, error_key, errorKey))
  return translate(message ?? 'chat.creation.request_failed')
}
