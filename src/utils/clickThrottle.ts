/** Stops accidental double taps on the same action, wherever in the app it is. */
import { translate } from '@/locales/translate'
import { RuntimeError } from '@/runtime/error'

export const SHORTEST_PAUSE = 300

const acceptedAt = new Map<string, number>()

/** Rejects with code 429, as cancelled, when the same action was accepted less than 300 ms ago. */
export async function clickThrottle(action: string): Promise<void> {
  const now = Date.now()
  // A clock that was set back must not block the action until it has caught up.
  if (Math.abs(now - (acceptedAt.get(action) ?? -Infinity)) < SHORTEST_PAUSE) {
    const text = translate('ui.voice_error_policy.operation_too_frequent_try_again_later')
    throw new RuntimeError(text, { code: 429, cancelled: true })
  }
  acceptedAt.set(action, now)
}
