import { navigateTo } from '@/runtime/navigation'
import { authService } from '@/services/authService'

/**
 * For forms whose request has failed: once the session has ended, the user signs in again and comes back
 * to what they had typed.
 */
export function renewSession(): void {
  if (!authService.isAuthenticated()) void navigateTo('/pages/auth/login')
}
