/** For pages with what belongs to the user: each show begins with knowing who that is. */
import { ref } from 'vue'
import { useAuth } from './useAuth'
import { onPageShow } from '@/runtime/lifecycle'
import { navigateBackOrHome } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'

/** A guest is led to the login once, and leaves when they come back as one. */
export function useOwnPage(show: () => void) {
  const { isAuthenticated, loadUser } = useAuth()
  /** The user could not be loaded. */
  const hasFailed = ref(false)
  let wasAsked = false

  async function load() {
    hasFailed.value = false
    if (await loadUser()) show()
    else hasFailed.value = isAuthenticated()
  }

  onPageShow(() => {
    if (isAuthenticated()) {
      wasAsked = false
      return void load()
    }
    if (wasAsked) return void navigateBackOrHome()
    wasAsked = true
    void openPage('/pages/auth/login')
  })

  return { hasFailed, load }
}
