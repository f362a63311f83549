import { showToast } from '@/runtime/feedback'
import { navigateTo } from '@/runtime/navigation'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'

/**
 * For forms whose request has failed. True when that was because the session has ended: the user signs in
 * again, and comes back to what they had typed.
 */
export function renewSession(failure: unknown): boolean {
  if (authService.isAuthenticated()) return false
  showToast(readRefusal(failure).message)
  void navigateTo('/pages/auth/login')
  return true
}
