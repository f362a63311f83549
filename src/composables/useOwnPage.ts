/**
 * For pages that show the user's own data. Each time such a page is shown, it first makes sure that the user is
 * known.
 *
 *     const { hasFailed, load } = useOwnPage(() => void list.refresh({ keepTail: true }))
 *     <PageFailure v-if="hasFailed" @retry="load" />
 */
import { ref } from 'vue'
import { onPageShow, usePage } from '@/runtime/lifecycle'
import { navigateBackOrHome } from '@/runtime/navigation'
import { onReachable } from '@/runtime/network'
import { onUserChanged } from '@/utils/authToken'
import { openLogin } from './renewSession'
import { useAuth } from './useAuth'

/** Guests are sent to the login once. If they come back without signing in, the page closes. */
export function useOwnPage(show: () => void) {
  const { isAuthenticated, loadUser } = useAuth()
  const { isVisible } = usePage()
  /** The user could not be loaded. */
  const hasFailed = ref(false)
  let wasAsked = false

  async function load() {
    hasFailed.value = false
    if (await loadUser()) show()
    else hasFailed.value = isAuthenticated()
  }

  function askLogin() {
    wasAsked = true
    openLogin().catch(() => void navigateBackOrHome()) // the login page didn't open
  }

  onPageShow(() => {
    if (isAuthenticated()) {
      wasAsked = false
      void load()
    } else if (wasAsked) void navigateBackOrHome()
    else askLogin()
  })
  // The session may end while the page is open.
  onUserChanged(() => {
    if (isVisible.value && !isAuthenticated()) askLogin()
  })
  onReachable(() => {
    if (hasFailed.value) void load()
  })

  return { hasFailed, load }
}
