/** A reply that is still being written: it grows inside its message, and becomes a card once it reads as one. */
import { onNextFrame } from '@/runtime/measure'
import { growingReplyText, parseAssistantReply } from '@/utils/chat/replyParser'
import type { ChatMessage } from '@/utils/chat/types'
import { agentText, readCard } from './replyMessage'
import type { TurnScope } from './turnScope'
import { useChat } from './useChat'

/** Finds texts that may contain a card or questions. Others needn't be parsed. */
const CARD_OR_QUESTIONS = /```json|"tpl"|\{[^]*"(?:plans|lyrics)"|\[\s*["“]/

/**
 * Returns a function that shows the reply so far. Call it with the whole text each time that more has
 * arrived.
 */
export function growReply(
  replyId: string,
  placeholderId: string,
  { sessionId, requestId, isCurrent }: TurnScope,
): (wholeText: string) => void {
  const { messages, addMessage, removeMessage } = useChat()
  let text = ''
  let isDue = false

  function shownMessage(): ChatMessage {
    const known = messages.value.find(({ id }) => id === replyId)
    if (known) return known
    removeMessage(placeholderId)
    addMessage(agentText('', { id: replyId, requestId, isStreaming: true }))
    return messages.value.at(-1)!
  }

  function apply(): void {
    isDue = false
    if (!isCurrent()) return
    const message = shownMessage()
    const parsed = CARD_OR_QUESTIONS.test(text) ? parseAssistantReply(text) : undefined
    if (parsed?.suggestedQuestions) message.suggestedQuestions = parsed.suggestedQuestions
    const card = parsed && readCard(parsed, sessionId, requestId)
    if (card) Object.assign(message, card)
    // A card stays a card, also while its text can't be parsed for a moment.
    else message.content = growingReplyText(text)
  }

  return (wholeText) => {
    text = wholeText
    // Draws once per frame, so that slow phones draw several pieces at a time.
    if (!isDue) onNextFrame(apply)
    isDue = true
  }
}
