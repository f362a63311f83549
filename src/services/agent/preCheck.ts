/** Asks the server whether a conversation may go on, and whether to use a socket or streamed HTTP. */
import { translate } from '@/locales/translate'
import { isAuthenticated } from '../auth/session'
import { apiClient } from '../base/apiClient'
import { buildApiError } from '../base/apiError'
import { isSuccess } from '../base/unwrap'
import { recordOf } from '@/utils/serverFields'
import { isMembershipAction } from '@/utils/upgradeAction'
import { BusinessActionError, loginRequired, TurnError } from './turnError'

interface PreCheckResult {
  allowed?: boolean
  /** The reason for a refusal. */
  reason?: string
  /** "websocket"; anything else: streamed HTTP. */
  protocol?: string
  upgrade_action?: unknown
}

/** Throws the server's objection, or `refused` if it gives no reason. */
export async function preCheck(
  sessionId: string,
  refused = translate('common.failed'),
): Promise<{ usesSocket: boolean }> {
  if (!isAuthenticated()) throw loginRequired()
  const answer = await apiClient.post<PreCheckResult>(
    '/serv/api/v1/sessions/pre-check',
    { session_id: sessionId },
    { clearTokenOnUnauthorized: false }, // stays signed in, so that the typed text isn't lost
  )
  const isAnswered = isSuccess(answer) || String(answer.code) === '0'
  const result = recordOf(answer.data) as PreCheckResult | undefined
  if (!isAnswered || !result) throw buildApiError({ data: answer })

  const { allowed, reason, protocol, upgrade_action: action } = result
  if (allowed) return { usesSocket: protocol === 'websocket' }
  if (isMembershipAction(action)) throw new BusinessActionError(reason, action)
  throw new TurnError(reason || refused, { isDegradation: true, noRetry: true })
}
