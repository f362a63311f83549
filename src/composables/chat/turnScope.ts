/** To whom an answer belongs. Users sign out, open other conversations and stop what they began. */
import { useAuth } from '../useAuth'
import { isSessionRequestCurrent } from './sessionRequests'
import { isActiveSession } from './useChatSession'

export type Owner = string | number | undefined

export const currentOwner = (): Owner => useAuth().currentUser.value?.id

export interface TurnScope {
  sessionId: string
  requestId: string
  owner: Owner
  /** Also while their sign-in has run out, as long as nobody else has come. */
  isSameOwner(): boolean
  /** Its conversation is the one on screen. */
  isShown(): boolean
  /** And the turn is still running. */
  isCurrent(): boolean
}

export function turnScope(sessionId: string, requestId: string, owner: Owner): TurnScope {
  const isSameOwner = () => currentOwner() === owner || useAuth().isAway(owner)
  const isShown = () => isSameOwner() && isActiveSession(sessionId)
  const isCurrent = () => isShown() && isSessionRequestCurrent(sessionId, requestId)
  return { sessionId, requestId, owner, isSameOwner, isShown, isCurrent }
}
