/**
 * Tells whether an answer is still wanted: users may sign out, open other conversations or stop a turn
 * before it arrives.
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
  /** True until somebody else signs in, even if the owner's session has ended. */
  isSameOwner(): boolean
  /** True while its conversation is on screen. */
  isShown(): boolean
  /** True while it is shown and the turn is running. */
  isCurrent(): boolean
}

export function turnScope(sessionId: string, requestId: string, owner: Owner): TurnScope {
  const isSameOwner = () => currentOwner() === owner || useAuth().isAway(owner)
  const isShown = () => isSameOwner() && isActiveSession(sessionId)
  const isCurrent = () => isShown() && isSessionRequestCurrent(sessionId, requestId)
  return { sessionId, requestId, owner, isSameOwner, isShown, isCurrent }
}
