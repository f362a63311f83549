/**
 * Turns that outlive their page: until the stored history is known to hold the answer, a conversation
 * that is opened again gets it from here.
 */
import type { ChatMessage } from '@/utils/chat/types'

const KEPT_MS = 30 * 60_000

export interface PendingTurn {
  owner: string
  sessionId: string
  requestId: string
  /** The one that began its conversation. */
  firstTurn: boolean
  messages: ChatMessage[]
  touched: number
  /** The server has saved the reply: a history that was asked for from here on holds it. */
  savedVersion?: number
  /** Stopped by the user. */
  resumeBlocked?: boolean
}

type Owner = string | number

export const pendingTurns = new Map<string, PendingTurn>()
let savedVersion = 0

export const pendingTurnSavedVersion = (): number => savedVersion

export const pendingTurnKey = (owner: Owner, sessionId: string, requestId: string): string =>
  `${owner}:${sessionId}:${requestId}`

const named = (message: ChatMessage, requestId: string): ChatMessage => ({ ...message, requestId })

export function cachePendingTurn(
  owner: Owner,
  sessionId: string,
  requestId: string,
  messages: ChatMessage[],
  firstTurn = false,
): void {
  const now = Date.now()
  for (const [key, turn] of pendingTurns) {
    const isKept = turn.firstTurn || turn.resumeBlocked || now - turn.touched <= KEPT_MS
    if (!isKept) pendingTurns.delete(key)
  }
  pendingTurns.set(pendingTurnKey(owner, sessionId, requestId), {
    owner: String(owner),
    sessionId,
    requestId,
    firstTurn,
    messages: messages.map((message) => named(message, requestId)),
    touched: now,
  })
}

export function updatePendingTurn(
  owner: Owner,
  sessionId: string,
  requestId: string,
  reply?: ChatMessage,
  { historySaved = false } = {},
): void {
  const turn = pendingTurns.get(pendingTurnKey(owner, sessionId, requestId))
  if (!turn || turn.resumeBlocked) return
  turn.messages = turn.messages.filter(({ role }) => role === 'user')
  if (reply) {
    turn.messages.push({ ...named(reply, requestId), isThinking: false, isStreaming: false })
  }
  turn.touched = Date.now()
  if (reply && historySaved && !turn.firstTurn) turn.savedVersion = ++savedVersion
}

export function blockPendingTurnResume(owner: Owner, sessionId: string, requestId: string): void {
  const turn = pendingTurns.get(pendingTurnKey(owner, sessionId, requestId))
  if (!turn) return
  updatePendingTurn(owner, sessionId, requestId)
  turn.resumeBlocked = true
}

/** Whether the list holds a whole reply of the turn, beside the message that is being written. */
export function hasAnsweredReply(
  messages: ChatMessage[],
  requestId: string,
  exceptMessageId?: string,
): boolean {
  return (
    requestId !== '' &&
    messages.some(
      (message) =>
        message.requestId === requestId &&
        message.role === 'qova' &&
        message.id !== exceptMessageId &&
        !message.isThinking &&
        !message.isStreaming,
    )
  )
}

/** It was never sent. */
export const dropPendingTurn = (owner: Owner, sessionId: string, requestId: string): void =>
  void pendingTurns.delete(pendingTurnKey(owner, sessionId, requestId))

export const dropPendingTurns = (): void => pendingTurns.clear()

export const isResumeBlocked = (owner: Owner, sessionId: string, requestId: string): boolean =>
  pendingTurns.get(pendingTurnKey(owner, sessionId, requestId))?.resumeBlocked === true
