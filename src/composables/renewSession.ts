import { showToast } from '@/runtime/feedback'
import { getTopPage } from '@/runtime/navigation'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { openPage } from '@/services/openPage'

const LOGIN = 'pages/auth/login'

/** One page, however many requests the end of a session has refused. */
export function openLogin(): void {
  if (getTopPage()?.route !== LOGIN) void openPage(`/${LOGIN}`)
}

/**
 * For forms whose request has failed. True when that was because the session has ended: the user signs in
 * again, and comes back to what they had typed.
 */
export function renewSession(failure: unknown): boolean {
  if (authService.isAuthenticated()) return false
  showToast(readRefusal(failure).message)
  openLogin()
  return true
}
