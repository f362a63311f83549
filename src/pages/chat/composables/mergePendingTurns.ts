import { hasAnsweredReply, pendingTurns } from '@/composables/chat/pendingTurns'
import type { ChatMessage } from '@/utils/chat/types'

const isReplyOf = (requestId: string) => (message: ChatMessage) =>
  message.role === 'qova' && message.requestId === requestId

/**
 * A loaded history with the turns that it doesn't hold yet. `checkpoint`: what was saved up to then must
 * be in the history.
 */
export function mergePendingTurns(
  owner: string | number | undefined,
  sessionId: string,
  loaded: ChatMessage[],
  checkpoint = 0,
): ChatMessage[] {
  const merged = [...loaded]
  for (const [key, turn] of pendingTurns) {
    if (turn.owner !== String(owner) || turn.sessionId !== sessionId) continue
    const { requestId, savedVersion } = turn
    const isSaved = savedVersion !== undefined && savedVersion <= checkpoint
    if (isSaved || loaded.some(isReplyOf(requestId))) {
      pendingTurns.delete(key)
      continue
    }
    // The history has gone on without the turn that began it.
    const isPast = loaded.some((message) => message.role === 'qova' && message.requestId)
    if (turn.firstTurn && isPast) continue
    for (const message of turn.messages) {
      const isHeld = merged.some(
        ({ id, role, requestId: of }) =>
          id === message.id || (of === requestId && role === message.role),
      )
      if (!isHeld) merged.push({ ...message })
    }
  }
  return merged
}

/** The last question, while nobody has answered it. */
export function unansweredQuestion(messages: ChatMessage[]): ChatMessage | undefined {
  const last = messages.at(-1)
  const isOpen = last?.role === 'user' && last.requestId
  return isOpen && !hasAnsweredReply(messages, last.requestId!) ? last : undefined
}
