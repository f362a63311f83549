/** Keeping and ending the sign-in on this phone. */
import { readAuthToken, writeAuthToken } from '@/utils/authToken'
import { clearLogUserIds } from '@/utils/logUserIds'
import { clearTaskReturnContext } from '@/utils/taskReturnContext'

export const getToken = readAuthToken

export const isAuthenticated = (): boolean => getToken() !== ''

export function saveToken(token: string): void {
  if (token !== getToken()) clearLogUserIds() // no log entry of the new user under the old one's id
  writeAuthToken(token)
}

export function clearToken(): void {
  writeAuthToken('')
  clearLogUserIds()
  clearTaskReturnContext()
}
