/** The reasons for a missing answer, and whether a retry can help. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { asRecord, firstFilled } from '@/utils/serverFields'
import type { VideoDirectorMessage } from '../records'
import { createMessage } from './directorReply'
import type { DirectorTurn } from './directorState'

/**
 * A code listed here gets its own text and also loses the retry button, because `failureMessage`
 * looks it up for both.
 */
const TEXTS: Record<string, PlainMessageKey> = {
  CHARACTER_STANDARDIZATION_REQUIRED: 'video_agent.director.character_reference_incomplete',
  VIDEO_SESSION_NOT_FOUND: 'video_agent.director.session_expired',
  VIDEO_PROJECT_REQUIRED: 'video_agent.director.session_expired',
}

function textKeyOf(code: string): PlainMessageKey {
  if (TEXTS[code]) return TEXTS[code]
  // Matches anywhere in the code, so MEDIA_UNREADABLE is covered. The empty code of an unknown
  // failure ends at the general text.
  return /MEDIA|EVIDENCE/.test(code)
    ? 'video_agent.director.reference_video_failed'
    : 'video_agent.director.request_incomplete'
}

/**
 * Links the two exports: chat '1' gives the action id 'retry-turn-1', from which `retriedChatId`
 * gets '1' back. Other ids give undefined.
 */
const RETRY = 'retry-turn-'

export function failureMessage(
  { chatId, text, action }: Pick<DirectorTurn, 'chatId' | 'text' | 'action'>,
  failure: unknown,
): VideoDirectorMessage {
  const { errorCode, errorKey, data, retryable: isPassing, recoveryAction } = asRecord(failure)
  const code = String(firstFilled(errorCode, errorKey, asRecord(data).error_code) ?? '')
  // Only an explicit false forbids the retry; a failure that says nothing about it, such as a lost
  // connection, may be repeated.
  const retryable = isPassing !== false && !TEXTS[code]
  // Carries the words and the command of the failed turn, so the same request can be made again.
  const retry = {
    action_id: RETRY + chatId,
    label: translate('video_agent.director.retry_turn'),
    intent: 'provide_input',
    payload: { user_message: text },
    video_action: action?.video_action,
  }
  return createMessage({
    id: `failed-${chatId}`,
    role: 'assistant',
    message_type: 'error',
    text: translate(textKeyOf(code)),
    actions: retryable ? [retry] : [],
    error_code: errorCode,
    retryable,
    recovery_action: recoveryAction,
  })
}

/** Returns the id of the turn that a retry button sends again. */
export const retriedChatId = (actionId: string): string | undefined =>
  actionId.startsWith(RETRY) ? actionId.slice(RETRY.length) : undefined
