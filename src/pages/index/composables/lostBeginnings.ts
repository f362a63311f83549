/**
 * Finds the texts of conversations that never began. No list shows these, as the server doesn't know them.
 */
import { joinUnsent, type UnsentWords } from '@/composables/chat/unsentWords'
import { isSuccess } from '@/services/base/unwrap'
import { sessionsApi } from '@/services/sessionsService'

async function hasBegun({ sessionId }: UnsentWords): Promise<boolean> {
  if (!sessionId) return false // the user left before the conversation opened
  const answer = await sessionsApi.checkAvailability(sessionId)
  return !isSuccess(answer) || answer.data.available === true
}

export async function findLostBeginnings(lost: UnsentWords[]): Promise<UnsentWords | undefined> {
  const begun = await Promise.all(lost.map((words) => hasBegun(words).catch(() => true)))
  return joinUnsent(lost.filter((_words, index) => !begun[index]))
}
