/** Opens the user's own tab, after the login if needed. */
import { onPageShow } from '@/runtime/lifecycle'
import { openPage } from '@/services/openPage'
import { useAuth } from '../useAuth'
import { useTabNavigation } from './useTabNavigation'

/**
 * True while a guest who wants to open this tab is at the login. Shared by all tab pages, as the guest may
 * return to another one.
 */
let isWanted = false

/** Called while the bar of a tab page is set up. */
export function useProfileTab(): () => void {
  const { isAuthenticated } = useAuth()
  const { switchTab } = useTabNavigation()

  onPageShow(() => {
    if (isWanted && isAuthenticated()) void switchTab('mine')
    isWanted = false
  })

  return function openProfile() {
    if (isAuthenticated()) {
      void switchTab('mine')
      return
    }
    isWanted = true
    openPage('/pages/auth/login').catch(() => (isWanted = false))
  }
}
