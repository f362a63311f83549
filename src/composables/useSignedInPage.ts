/** For pages that need an account: the login opens once, and who comes back without one leaves. */
import { onPageShow } from '@/runtime/lifecycle'
import { navigateBackOrHome } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'
import { useAuth } from './useAuth'

/** `ready` runs at each show with a user. */
export function useSignedInPage(ready: () => void): void {
  const { isAuthenticated, loadUser } = useAuth()
  let hasAsked = false

  onPageShow(async () => {
    if (isAuthenticated()) {
      hasAsked = false
      if (await loadUser()) ready()
    } else if (hasAsked) {
      void navigateBackOrHome()
    } else {
      hasAsked = true
      void openPage('/pages/auth/login')
    }
  })
}
