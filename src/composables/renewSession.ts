import { showToast } from '@/runtime/feedback'
import { getTopPage } from '@/runtime/navigation'
import { authService } from '@/services/authService'
import { asksForLogin, readRefusal } from '@/services/base/refusal'
import { openPage } from '@/services/openPage'

const LOGIN = 'pages/auth/login'

/** Opens the login page, unless it is open already: several requests may fail when a session ends. */
export function openLogin(): Promise<void> {
  return getTopPage()?.route === LOGIN ? Promise.resolve() : openPage(`/${LOGIN}`)
}

/** Returns true for signed-in users, and opens the login for guests. */
export function mayAct(): boolean {
  if (authService.isAuthenticated()) return true
  void openLogin()
  return false
}

/**
 * Call this for every failed request. Returns true if it failed because the session has ended. The user then
 * signs in again and comes back to the same place, with everything it held.
 */
export function renewSession(failure: unknown): boolean {
  if (!asksForLogin(failure)) return false
  authService.clearToken()
  showToast(readRefusal(failure).message)
  void openLogin()
  return true
}
