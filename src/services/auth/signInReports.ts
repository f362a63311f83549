/** Reports a successful sign-in to analytics and advertising. Never delays or fails the sign-in. */
import { createHandlers } from '@/runtime/handlers'
import { getInstallId } from '@/utils/installId'
import { syncLogUserId } from '@/utils/logUserIds'
import { getActiveShareSource } from '@/utils/shareSource'
import { formatDateYmd } from '@/utils/time'
import { asRecord, firstPresent, positiveWhole } from '@/utils/serverFields'
import type { ApiResponse, Success } from '../base/unwrap'
import { logservClient } from '../logserv'

export interface SignInAnswer {
  token?: string
  user?: { id?: number; [field: string]: unknown }
  user_id?: number | string
  uid?: number | string
  id?: number | string
  is_new_user?: boolean
  song_id?: number | string
}

/** A sign-in for advertising: logins count once a day, registrations once. The id reveals repetitions. */
export interface SignInConversion {
  /**
   * Handlers can tell by the `eventId` that they have seen an event before; nothing here filters
   * repetitions.
   */
  name: 'login' | 'register'
  eventId: string
  userId?: number
  properties: Record<string, unknown>
}

const converted = createHandlers<[SignInConversion]>()

export const onSignInConversion = converted.add

export function resolveResponseUserId(response: ApiResponse<SignInAnswer>): number | undefined {
  const data = asRecord(response.data)
  const user = asRecord(data.user)
  // The ids inside `user` are listed before those of the answer itself, with the general `id`
  // last.
  return positiveWhole(
    firstPresent(user.id, user.user_id, user.uid, data.user_id, data.uid, data.id),
  )
}

/** Credits the shared song that brought a new user. */
function trackShareRegistrationSuccess(userId: number | undefined, source: string): void {
  const shareSource = getActiveShareSource()
  // Without an active share source there is no song to credit, so nothing is tracked.
  if (!shareSource) return
  logservClient.track('share_registration_success', {
    action: 'share_registration_success',
    page: 'login_page',
    user_id: userId,
    login_source: source,
    is_new_user: true,
    ...shareSource,
  })
}

/**
 * Reports each sign-in as a login and a new user's also as a registration, in that order.
 */
export function trackAuthConversions(
  response: Success<SignInAnswer>,
  source: string,
  isNewUser = false,
): void {
  const userId = resolveResponseUserId(response)
  if (userId) syncLogUserId(userId)
  // Without a user id, the install stands in as owner, so repeated events from it still share an
  // id.
  const owner = userId ? `user:${userId}` : `install:${getInstallId()}`
  const today = formatDateYmd(Date.now())
  // For user 42 the id is "login:user:42:" plus the day: a second login that day repeats it, and
  // one on the next day doesn't.
  converted.run({
    name: 'login',
    eventId: `login:${owner}:${today}`,
    userId,
    properties: { source, login_date: today },
  })
  // Either the caller or the server can mark the user as new. The server's value has to be exactly
  // true.
  if (!isNewUser && response.data?.is_new_user !== true) return
  // The id holds no day, so another registration of the same owner repeats it however much later
  // it comes.
  converted.run({
    name: 'register',
    eventId: `register:${owner}`,
    userId,
    properties: { source, is_new_user: true },
  })
  trackShareRegistrationSuccess(userId, source)
}
