/** Keeping and ending the sign-in on this phone. */
import { createHandlers } from '@/runtime/handlers'
import { readAuthToken, writeAuthToken } from '@/utils/authToken'
import { clearLogUserIds } from '@/utils/logUserIds'
import { clearTaskReturnContext } from '@/utils/taskReturnContext'

export const getToken = readAuthToken

export const isAuthenticated = (): boolean => getToken() !== ''

const signingIn = createHandlers<[userId: string | number | undefined]>()
/** Passes the user who is signing in, if the server has named them, before their token is used. */
export const onSigningIn = signingIn.add

export function saveToken(token: string, userId?: string | number): void {
  signingIn.run(userId)
  if (token !== getToken()) clearLogUserIds() // no log entry of the new user under the old one's id
  writeAuthToken(token)
}

export function clearToken(): void {
  writeAuthToken('')
  clearLogUserIds()
  clearTaskReturnContext()
}
