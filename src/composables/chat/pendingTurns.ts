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
  /** The one that began its conversation. */
  firstTurn: boolean
  messages: ChatMessage[]
  touched: number
  /** The server has saved the reply: a history that was asked for from here on holds it. */
  savedVersion?: number
  /** Stopped or refused: its words are back in the composer. */
  isTakenBack?: boolean
}

type Owner = string | number

const pendingTurns = new Map<string, PendingTurn>()
/** Request ids, in the order in which their turns began. */
let begun: string[] = []
let savedVersion = 0

/** Read before a history is asked for, which then holds every reply saved up to here. */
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

/** The first turn of a conversation went out at an earlier visit. */
export const isFirstTurnPending = (owner: Owner, sessionId: string, requestId: string): boolean =>
  pendingTurns.get(keyOf(owner, sessionId, requestId))?.firstTurn === true

export function dropPendingTurns(): void {
  pendingTurns.clear()
  begun = []
}

/** True when the list holds a whole reply of the turn, beside the message that is being written. */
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

/** Adds to a loaded history the turns that it doesn't hold yet, each in its place. */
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
      // A history that has gone on without the turn that began it won't get it any more.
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

/** The place behind the turn's own question, and before every turn that began later. */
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
