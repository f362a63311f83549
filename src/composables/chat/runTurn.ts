/**
 * Runs a turn, from the tap to the finished reply. After each wait it checks whether the answer still
 * belongs to the same user, conversation and turn.
 */
import type { PlainMessageKey } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import {
  type ChatStreamResult,
  type TurnCallbacks,
  wasTurnCancelled,
} from '@/services/agent/agentTurn'
import { apiService } from '@/services/agent/apiService'
import { recoveryErrorMessage } from '@/services/agent/recoveryError'
import { failureText } from '@/services/base/refusal'
import { readAuthToken } from '@/utils/authToken'
import type { LyricsEditModeCheck } from '@/utils/chat/lyricsEditMode'
import type { ChatExtension, ChatMessage } from '@/utils/chat/types'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { asRecord } from '@/utils/serverFields'
import { useMusicContinuation } from '../creationSource/useMusicContinuation'
import { hasCredit } from '../membership/hasCredit'
import { renewSession } from '../renewSession'
import { useAuth } from '../useAuth'
import {
  cachePendingTurn,
  hasAnsweredReply,
  takeBackPendingTurn,
  updatePendingTurn,
} from './pendingTurns'
import { type QuoteOfTurn, referencedSong, setReferencedSong } from './quotedSong'
import { agentText, replyMessage } from './replyMessage'
import { growReply } from './streamingReply'
import { outcomeOfFailure, type TurnOutcome } from './turnOutcome'
import { isRejectedMode, tellMembershipAction } from './turnRefusals'
import { currentOwner, type Owner, type TurnScope, turnScope } from './turnScope'
import {
  cancelSessionRequest,
  finishSessionRequest,
  isSessionRequestCurrent,
  isSessionRequesting,
  setSessionRequestTask,
  startSessionRequest,
} from './sessionRequests'
import { useChat } from './useChat'
import { useChatSession } from './useChatSession'

export interface CreationTurn {
  sessionId: string
  /** The user who began the turn. */
  owner: Owner
  requestId?: string
  /** The text for the agent. */
  text: string
  /** A shorter text for the user. */
  shownText?: string
  thinkingKey: PlainMessageKey
  extension?: ChatExtension
  attachments?: ChatAttachment[]
  quote?: QuoteOfTurn
  songId?: number
  coverType?: string
  lyricsMode?: LyricsEditModeCheck
  /**
   * True for the first turn of a conversation. It is never sent twice, and survives the closing of its
   * page.
   */
  isFirst?: boolean
  /** Runs before the agent is asked. If it resolves false, the turn disappears from the chat. */
  prepare?(): Promise<boolean>
  /** The text for a failure without a reason from the server. */
  failureKey?: PlainMessageKey
  onAnswer?(answer: ChatMessage): void
}

export async function runTurn(turn: CreationTurn): Promise<TurnOutcome> {
  const { sessionId, owner, quote, isFirst = false } = turn
  const chat = useChat()
  if (currentOwner() !== owner || isSessionRequesting(sessionId)) return 'refused'
  if (turn.lyricsMode && isRejectedMode(turn.lyricsMode)) return 'refused'

  const scope = turnScope(sessionId, turn.requestId || crypto.randomUUID(), owner)
  const { requestId, isShown } = scope
  const question = questionOf(turn, requestId)
  const { thinkingKey } = turn
  const placeholder = agentText('', { requestId, isThinking: true, thinkingKey })
  const isKept = isFirst || useMusicContinuation().enabled.value

  // Marks the conversation as busy at once, so that a second tap is refused.
  begin(scope)
  if (isShown()) {
    dropFailures()
    chat.addMessage(question)
    chat.addMessage(placeholder)
  }
  function takeBack(): TurnOutcome {
    if (isShown()) chat.removeInProgressMessages()
    chat.removeMessage(question.id)
    if (owner !== undefined) takeBackPendingTurn(owner, sessionId, requestId)
    return 'refused'
  }
  try {
    const isAffordable = await hasCredit({ trigger: 'insufficient_credit' })
    if (!scope.isSameOwner()) return 'refused'
    if (!isSessionRequestCurrent(sessionId, requestId)) return 'dropped' // stopped meanwhile
    if (!isAffordable) return takeBack()
    if (isKept) cachePendingTurn(owner!, sessionId, requestId, [question, placeholder], isFirst)
    if (turn.prepare && !(await turn.prepare())) return takeBack()
    const answer = await hear(scope, placeholder, (callbacks) =>
      apiService.streamMessage({
        ...callbacks,
        sessionId,
        message: turn.text,
        chatId: requestId,
        extension: turn.extension,
        attachments: turn.attachments,
        referencedSong: quote?.sent,
        songId: turn.songId ?? quote?.songId,
        coverType: turn.coverType,
        userId: owner,
        userToken: readAuthToken() || undefined,
        requestFlowVersion: () => useMusicContinuation().requestFlowVersion(owner!),
      }),
    )
    if (!answer) return 'dropped'
    if (quote?.shown) forgetQuote(quote)
    turn.onAnswer?.(answer)
    return 'answered'
  } catch (error) {
    if (isShown() && hasAnsweredReply(chat.messages.value, requestId)) {
      chat.removeMessage(placeholder.id)
      return 'answered'
    }
    if (!scope.isSameOwner()) return 'refused'
    const outcome = outcomeOfFailure(error)
    if (outcome === 'refused') {
      takeBack()
      tellFailure(scope, error, turn.failureKey)
    }
    return outcome
  } finally {
    end(scope)
    void useAuth().loadUser()
  }
}

/** Stops the running turn and removes its question, whose text returns to the composer. */
export function cancelCurrentRequest(): void {
  const { messages, removeInProgressMessages } = useChat()
  if (!cancelSessionRequest(useChatSession().sessionId.value ?? '')) return
  removeInProgressMessages()
  if (messages.value.at(-1)?.role === 'user') messages.value.pop()
}

/** Joins a turn whose answer had not arrived when its page was left. */
export async function resumePendingTurn(sessionId: string, question: ChatMessage): Promise<void> {
  const { requestId, role } = question
  const chat = useChat()
  const owner = currentOwner()
  if (!requestId || role !== 'user' || owner === undefined) return
  const scope = turnScope(sessionId, requestId, owner)
  if (!scope.isShown() || isSessionRequesting(sessionId)) return

  const placeholder = agentText('', {
    id: `recovering-${requestId}`,
    requestId,
    isThinking: true,
    thinkingKey: 'chat.thinking.recovering',
  })
  cachePendingTurn(owner, sessionId, requestId, [question, placeholder])
  begin(scope)
  chat.addMessage(placeholder)
  try {
    await hear(scope, placeholder, (callbacks) =>
      apiService.resumeMessage({ ...callbacks, sessionId, chatId: requestId }),
    )
  } catch (error) {
    if (scope.isShown()) chat.removeInProgressMessages()
    if (wasTurnCancelled(error) || hasAnsweredReply(chat.messages.value, requestId)) return
    const failure = tellFailure(scope, error)
    if (failure) updatePendingTurn(owner, sessionId, requestId, failure)
  } finally {
    end(scope)
  }
}

function questionOf(turn: CreationTurn, requestId: string): ChatMessage {
  const { attachments = [], quote } = turn
  return {
    id: crypto.randomUUID(),
    requestId,
    role: 'user',
    type: 'text',
    content: turn.shownText ?? turn.text,
    extensions: turn.extension,
    ...(attachments.length > 0 && {
      attachments: attachments.map(({ url }) => url),
      attachment_items: attachments.map((item) => Object.assign({}, item)),
    }),
    ...(quote?.shown && { referenced_song: quote.shown }),
  }
}

function begin({ sessionId, requestId, owner }: TurnScope): void {
  startSessionRequest(sessionId, requestId, () => {
    if (owner !== undefined) takeBackPendingTurn(owner, sessionId, requestId)
  })
}

function end({ sessionId, requestId }: TurnScope): void {
  finishSessionRequest(sessionId, requestId)
  appEvents.emit('music:continuation-refresh', { sessionId })
}

/**
 * Shows the reply while it is written, and keeps it when it is complete. Returns undefined when it is no
 * longer needed.
 */
async function hear(
  scope: TurnScope,
  placeholder: ChatMessage,
  ask: (callbacks: Pick<TurnCallbacks, 'onText' | 'onTaskCreated'>) => Promise<ChatStreamResult>,
): Promise<ChatMessage | undefined> {
  const { sessionId, requestId, owner, isCurrent } = scope
  const { messages, removeMessage, addMessage } = useChat()
  const replyId = crypto.randomUUID()
  const grow = growReply(replyId, placeholder.id, scope)
  let heard = ''
  const result = await ask({
    onText(text) {
      heard = text
      if (isCurrent()) grow(text)
    },
    onTaskCreated: (task) => setSessionRequestTask(sessionId, requestId, task),
  })
  const answer = replyMessage(apiService.getResponseContent(result) ?? heard, replyId, scope)
  if (owner !== undefined) {
    updatePendingTurn(owner, sessionId, requestId, answer, { historySaved: true })
  }

  if (!isCurrent()) {
    removeMessage(placeholder.id)
    return undefined
  }
  const shown = messages.value.find(({ id }) => id === replyId)
  if (hasAnsweredReply(messages.value, requestId, replyId)) removeMessage(replyId)
  else if (shown) Object.assign(shown, answer)
  else {
    removeMessage(placeholder.id)
    addMessage(answer)
  }
  removeMessage(placeholder.id)
  return messages.value.find(({ id }) => id === replyId) ?? answer
}

const isCreationError = (error: unknown) => {
  const { errorKey, error_key } = asRecord(error)
  return /^(?:CREATION|CONTINUATION)_/.test(String(errorKey ?? error_key ?? ''))
}

const FAILURE = 'error-'

/** Removes earlier failure messages when something else is asked. */
function dropFailures(): void {
  const { messages, removeMessage } = useChat()
  const failures = messages.value.filter(({ id }) => id.startsWith(FAILURE))
  for (const { id } of failures) removeMessage(id)
}

/** Shows the failure once in place of the reply. If the session has ended, the user is asked to sign in. */
function tellFailure(
  { requestId, isShown }: TurnScope,
  error: unknown,
  failureKey?: PlainMessageKey,
): ChatMessage | undefined {
  console.warn('[Chat] a turn failed', error)
  if (renewSession(error) || !isShown()) return undefined
  const facts = { id: FAILURE + requestId, requestId }
  if (tellMembershipAction(error, facts)) return undefined
  const standard = isCreationError(error) ? 'chat.creation.revision_failed' : failureKey
  const text = standard ? failureText(error, standard) : recoveryErrorMessage(error)
  const failure = agentText(text, facts)
  useChat().addMessage(failure)
  return failure
}

/** Removes the quote after it was sent, unless another song has been quoted meanwhile. */
function forgetQuote({ shown }: QuoteOfTurn): void {
  const { backendId, id } = referencedSong.value ?? {}
  if (shown && String(backendId ?? id) === String(shown.songId)) setReferencedSong(null)
}
