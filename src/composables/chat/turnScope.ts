/**
 * Tells whether a turn's answer is still wanted. Before it arrives, the user may have signed out, opened
 * another conversation or stopped the turn.
 */
import { computed } from 'vue'
import { useAuth } from '../useAuth'
import { isSessionRequestCurrent, isSessionRequesting, isSessionStoppable } from './sessionRequests'
import { isActiveSession, useChatSession } from './useChatSession'

export type Owner = string | number | undefined

export const currentOwner = (): Owner => useAuth().currentUser.value?.id

const { sessionId: shownSession } = useChatSession()

/** A turn of the conversation on screen is running. */
export const isRequesting = computed(() => isSessionRequesting(shownSession.value ?? ''))
/** False while nothing runs, and while songs are being paid for. */
export const isStoppable = computed(() => isSessionStoppable(shownSession.value ?? ''))

export interface TurnScope {
  sessionId: string
  requestId: string
  owner: Owner
  /** True until the owner signs out or somebody else signs in. An expired session changes nothing. */
  isSameOwner(): boolean
  /** True while the turn's conversation is on screen. */
  isShown(): boolean
  /** True while the turn is running and its conversation is on screen. */
  isCurrent(): boolean
}

export function turnScope(sessionId: string, requestId: string, owner: Owner): TurnScope {
  const isSameOwner = () => currentOwner() === owner || useAuth().isAway(owner)
  const isShown = () => isSameOwner() && isActiveSession(sessionId)
  const isCurrent = () => isShown() && isSessionRequestCurrent(sessionId, requestId)
  return { sessionId, requestId, owner, isSameOwner, isShown, isCurrent }
}
