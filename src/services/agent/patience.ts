import { nextConnection } from '@/runtime/network'
import { asRecord } from '@/utils/serverFields'
import { isUnanswered } from '../base/refusal'

const RETRY_DELAY = 5000

/**
 * Repeats a request until it is answered: as soon as the phone has a new connection, or after waits that get
 * longer. All attempts must carry the same id, so that the server does the work only once.
 */
export async function askPatiently<T>(
  ask: () => Promise<T>,
  mostAttempts: number,
  signal?: AbortSignal,
): Promise<T> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await ask()
    } catch (error) {
      signal?.throwIfAborted()
      const isPassing = !asRecord(error).noRetry && isUnanswered(error)
      if (attempt === mostAttempts || !isPassing) throw error
      console.warn(`[Agent] attempt ${attempt} got no answer`, error)
      await nextConnection(RETRY_DELAY * attempt)
      signal?.throwIfAborted()
    }
  }
}
