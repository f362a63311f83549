import { type PlainMessageKey, translate } from '@/locales/translate'
import { asRecord, firstFilled } from '@/utils/serverFields'
import { failureText } from '../base/refusal'

const MESSAGES = new Map<unknown, PlainMessageKey>([
  ['RESUME_NOT_FOUND', 'chat.recovery.resume_not_found'],
  ['RESUME_TIMEOUT', 'chat.recovery.resume_timeout'],
  ['CHAT_HISTORY_UNAVAILABLE', 'chat.recovery.history_unavailable'],
  ['REDIS_UNAVAILABLE', 'chat.recovery.resume_unavailable'],
  ['LLM_FAILED', 'chat.recovery.service_unavailable'],
  ['REQUEST_FAILED', 'chat.recovery.reply_incomplete'],
])

/** Explains a failed turn to the user: a text of the app for known codes, else the server's reason. */
export function recoveryErrorMessage(error: unknown): string {
  const { errorCode, errorKey, status } = asRecord(error)
  if (status === 401) return translate('errors.login_required')
  const known = MESSAGES.get(firstFilled(errorCode, errorKey))
  return known ? translate(known) : failureText(error, 'chat.creation.request_failed')
}
