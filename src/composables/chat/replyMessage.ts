/** Turns the agent's text into the message that shows it. */
import { translate } from '@/locales/translate'
import {
  isCardReply,
  type ParsedReply,
  parseAssistantReply,
  templateToMessage,
} from '@/utils/chat/replyParser'
import type { ChatMessage, ChatMessageType } from '@/utils/chat/types'
import { recordOf } from '@/utils/serverFields'
import type { TurnScope } from './turnScope'

/** Something that the agent says, or that the app says in its place. */
export const agentText = (content: string, facts: Partial<ChatMessage> = {}): ChatMessage =>
  ({ id: crypto.randomUUID(), role: 'qova', type: 'text', content, ...facts }) as ChatMessage

/** Notes in a draft the conversation in which it was written, as it can only be confirmed there. */
export function stampDraftOriginSession<T>(type: ChatMessageType, data: T, sessionId: string): T {
  const isDraft = type === 'draft_editor' && sessionId.trim() !== '' && recordOf(data)
  return isDraft ? { ...data, origin_session_id: sessionId.trim() } : data
}

/** Returns the fields of a card's message, or undefined as long as the reply is only text. */
export function readCard(
  parsed: ParsedReply,
  sessionId: string,
  requestId?: string,
): Pick<ChatMessage, 'type' | 'content' | 'data'> | undefined {
  if (!isCardReply(parsed) || !parsed.data) return undefined
  const { type, content, data } = templateToMessage(parsed)
  const stamped = stampDraftOriginSession(type, data, sessionId) as ChatMessage['data']
  if (type !== 'draft_editor' || !requestId) return { type, content, data: stamped }
  const draft_reference = { request_id: requestId, revision: 0 }
  return { type, content, data: { draft_reference, ...stamped } }
}

/** The message of a reply that is complete. */
export function replyMessage(text: string, id: string, { sessionId, requestId }: TurnScope) {
  if (!text.trim()) {
    return agentText(translate('chat.creation.request_failed'), { id, requestId })
  }
  const parsed = parseAssistantReply(text)
  return {
    ...templateToMessage(parsed),
    ...readCard(parsed, sessionId, requestId),
    id,
    requestId,
    isStreaming: false,
    isThinking: false,
  } as ChatMessage
}
