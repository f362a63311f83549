/** The running turn of each conversation: one at a time, and only its own answers count. */
import { shallowReactive } from 'vue'

interface RunningTask {
  abort(): void
}

interface SessionRequest {
  requestId: string
  isCancelled: boolean
  /** False for an order of songs: it costs credits, so it runs to its end. */
  isStoppable: boolean
  task?: RunningTask
  onStop?(): void
}

const requests = shallowReactive(new Map<string, SessionRequest>())

const entryOf = (sessionId: string) => requests.get(sessionId.trim())

export const isSessionRequesting = (sessionId: string): boolean =>
  entryOf(sessionId)?.isCancelled === false

export const isSessionStoppable = (sessionId: string): boolean =>
  isSessionRequesting(sessionId) && entryOf(sessionId)!.isStoppable

export function isSessionRequestCurrent(sessionId: string, requestId: string): boolean {
  return isSessionRequesting(sessionId) && entryOf(sessionId)!.requestId === requestId
}

/** Starts a request and ends the one before it in this conversation. */
export function startSessionRequest(
  sessionId: string,
  requestId: string,
  onStop?: () => void,
): boolean {
  entryOf(sessionId)?.task?.abort()
  const isNamed = sessionId.trim() !== '' && requestId.trim() !== ''
  if (isNamed) {
    requests.set(sessionId.trim(), { requestId, isCancelled: false, isStoppable: true, onStop })
  }
  return isNamed
}

/** Stores the network task of a turn, or aborts it if the turn is already over. */
export function setSessionRequestTask(
  sessionId: string,
  requestId: string,
  task: RunningTask,
): void {
  if (isSessionRequestCurrent(sessionId, requestId)) entryOf(sessionId)!.task = task
  else task.abort()
}

export function keepSessionRequest(sessionId: string, requestId: string): void {
  if (!isSessionRequestCurrent(sessionId, requestId)) return
  requests.set(sessionId.trim(), { ...entryOf(sessionId)!, isStoppable: false })
}

export function finishSessionRequest(sessionId: string, requestId: string): void {
  if (entryOf(sessionId)?.requestId === requestId) requests.delete(sessionId.trim())
}

/** Returns true if a running request was stopped. */
export function cancelSessionRequest(sessionId: string): boolean {
  if (!isSessionStoppable(sessionId)) return false
  const entry = entryOf(sessionId)!
  requests.set(sessionId.trim(), { ...entry, isCancelled: true })
  entry.onStop?.()
  entry.task?.abort()
  return true
}

/** Ends all requests, e.g. on logout. */
export function dropSessionRequests(): void {
  const running = [...requests.values()]
  requests.clear()
  for (const { task } of running) task?.abort()
}
