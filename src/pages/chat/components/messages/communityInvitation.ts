/** Invites new users to the community below their songs. */
import { storage } from '@/runtime/storage'
import { parseDateTime } from '@/utils/time'

const SESSIONS_KEY = 'qova_group_guide_shown_sessions_v2'
const TIME_KEY = 'qova_group_guide_last_time_v2'
const DAY = 86_400_000
const MOST_SESSIONS = 50

/** The order below whose songs each conversation shows the invitation. */
const ordersBySession = new Map<string, string>()

/**
 * True for new users at most once a week. A conversation that has shown the invitation keeps showing it, but
 * below the songs of one order only.
 */
export function isInvitedToCommunity(
  registeredAt: string | undefined,
  sessionId: string,
  taskId: string,
): boolean {
  if ((ordersBySession.get(sessionId) ?? taskId) !== taskId) return false
  const isInvited = isSessionInvited(registeredAt, sessionId)
  if (isInvited) ordersBySession.set(sessionId, taskId)
  return isInvited
}

function isSessionInvited(registeredAt: string | undefined, sessionId: string): boolean {
  const now = Date.now()
  if (!sessionId || now - parseDateTime(registeredAt) > 30 * DAY) return false
  const stored = storage.get(SESSIONS_KEY)
  const sessions: unknown[] = Array.isArray(stored) ? stored : []
  if (sessions.includes(sessionId)) return true
  const last = Number(storage.get(TIME_KEY))
  if (last && now - last <= 7 * DAY) return false
  storage.keep(TIME_KEY, now)
  storage.keep(SESSIONS_KEY, [...sessions, sessionId].slice(-MOST_SESSIONS))
  return true
}
