/** Keeping and ending the sign-in on this phone. */
import { createHandlers } from '@/runtime/handlers'
import { retryFailed } from '@/runtime/network'
import { readAuthToken, writeAuthToken } from '@/utils/authToken'
import { clearLogUserIds } from '@/utils/logUserIds'
import { clearTaskReturnContext } from '@/utils/taskReturnContext'

export const getToken = readAuthToken

export const isAuthenticated = (): boolean => getToken() !== ''

const signingIn = createHandlers<[userId: string | number | undefined]>()
/** Runs the handler just before a new token is stored. Passes the user's id if the server has sent it. */
export const onSigningIn = signingIn.add

export function saveToken(token: string, userId?: string | number): void {
  signingIn.run(userId)
  if (token !== getToken()) clearLogUserIds() // keeps the old user's id out of the new user's log entries
  writeAuthToken(token)
  retryFailed()
}

export function clearToken(): void {
  writeAuthToken('')
  clearLogUserIds()
  clearTaskReturnContext()
}
