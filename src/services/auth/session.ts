/** Keeping and ending the sign-in on this phone. */
import { readAuthToken, writeAuthToken } from '@/utils/authToken'
import { clearLogUserIds } from '@/utils/logUserIds'
import { clearTaskReturnContext } from '@/utils/taskReturnContext'

const PUSH_DELAY = 1000

export const getToken = readAuthToken

export const isAuthenticated = (): boolean => getToken() !== ''

export function saveToken(token: string): void {
  if (token !== getToken()) clearLogUserIds() // no log entry of the new user under the old one's id
  writeAuthToken(token)
  setTimeout(() => void bindPush(), PUSH_DELAY)
}

/** Push messages follow the user, after the first work of the new sign-in. */
async function bindPush(): Promise<void> {
  try {
    const { bindPushDevice } = await import('../pushBinding')
    await bindPushDevice()
  } catch (error) {
    console.warn('[Auth] the phone was not bound for push messages', error)
  }
}

export function clearToken(): void {
  writeAuthToken('')
  clearLogUserIds()
  clearTaskReturnContext()
}
