/**
 * Keeps turns that outlive their page. A reopened conversation may have been loaded before the server had
 * saved them, so its history lacks them.
 */
import type { ChatMessage } from '@/utils/chat/types'

const KEPT_MS = 30 * 60_000

interface PendingTurn {
  owner: string
  sessionId: string
  requestId: string
  /** True for the turn that began its conversation. */
  firstTurn: boolean
  messages: ChatMessage[]
  touched: number
  /** Set once the server has saved the reply. Histories requested at this version or later contain it. */
  savedVersion?: number
  /** True if the turn was stopped or refused, so that its text is back in the composer. */
  isTakenBack?: boolean
}

type Owner = string | number

const pendingTurns = new Map<string, PendingTurn>()
/** Request ids, in the order in which their turns began. */
let begun: string[] = []
let savedVersion = 0

/**
 * Read this before requesting a history, and pass it to `completeHistory`: the history then contains every
 * reply saved so far.
 */
export const historyCheckpoint = (): number => savedVersion

const keyOf = (owner: Owner, sessionId: string, requestId: string): string =>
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
    const isKept = turn.firstTurn || turn.isTakenBack || now - turn.touched <= KEPT_MS
    if (!isKept) pendingTurns.delete(key)
  }
  if (!begun.includes(requestId)) begun.push(requestId)
  pendingTurns.set(keyOf(owner, sessionId, requestId), {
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
  reply: ChatMessage,
  { historySaved = false } = {},
): void {
  const turn = pendingTurns.get(keyOf(owner, sessionId, requestId))
  if (!turn || turn.isTakenBack) return
  turn.messages = turn.messages.filter(({ role }) => role === 'user')
  turn.messages.push({ ...named(reply, requestId), isThinking: false, isStreaming: false })
  turn.touched = Date.now()
  if (historySaved && !turn.firstTurn) turn.savedVersion = ++savedVersion
}

/** Hides the turn's question from the history and never resumes it, unless the server has answered it all the same. */
export function takeBackPendingTurn(owner: Owner, sessionId: string, requestId: string): void {
  const isFirst = isFirstTurnPending(owner, sessionId, requestId)
  cachePendingTurn(owner, sessionId, requestId, [], isFirst)
  pendingTurns.get(keyOf(owner, sessionId, requestId))!.isTakenBack = true
}

/** True if this turn began its conversation and was sent, but may still be missing in the history. */
export const isFirstTurnPending = (owner: Owner, sessionId: string, requestId: string): boolean =>
  pendingTurns.get(keyOf(owner, sessionId, requestId))?.firstTurn === true

export function dropPendingTurns(): void {
  pendingTurns.clear()
  begun = []
}

/** True if the list contains a complete reply to the turn, other than the message `exceptMessageId`. */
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

/** Adds the turns that a loaded history lacks, each in its place. Removes questions that were taken back. */
export function completeHistory(
  owner: Owner | undefined,
  sessionId: string,
  loaded: ChatMessage[],
  checkpoint = 0,
): ChatMessage[] {
  let complete = [...loaded]
  for (const [key, turn] of pendingTurns) {
    if (turn.owner !== String(owner) || turn.sessionId !== sessionId) continue
    const { requestId, savedVersion: saved, messages } = turn
    const isSaved = saved !== undefined && saved <= checkpoint
    if (isSaved || hasAnsweredReply(loaded, requestId)) {
      pendingTurns.delete(key)
    } else if (turn.isTakenBack) {
      complete = complete.filter((message) => message.requestId !== requestId)
    } else if (!turn.firstTurn || !loaded.some(isReply)) {
      // A first turn gets here only if the history has no replies yet. If it has some, the conversation
      // went on without that turn.
      const isHeld = ({ id, role }: ChatMessage) =>
        complete.some(
          (known) => known.id === id || (known.requestId === requestId && known.role === role),
        )
      complete.splice(
        placeOf(requestId, complete),
        0,
        ...messages.filter((message) => !isHeld(message)),
      )
    }
  }
  return complete
}

const isReply = ({ role, requestId }: ChatMessage) => role === 'qova' && Boolean(requestId)

/** Returns the index after the turn's own messages or, without any, before the first turn that began later. */
function placeOf(requestId: string, messages: ChatMessage[]): number {
  const own = messages.findLastIndex((message) => message.requestId === requestId)
  if (own >= 0) return own + 1
  const later = new Set(begun.slice(begun.indexOf(requestId) + 1))
  const next = messages.findIndex((message) => later.has(message.requestId ?? ''))
  return next < 0 ? messages.length : next
}

/** Returns the last question if it has no answer yet. */
export function unansweredQuestion(messages: ChatMessage[]): ChatMessage | undefined {
  const last = messages.at(-1)
  return last?.role === 'user' && last.requestId ? last : undefined
}
