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
import { singleFlight } from '@/utils/singleFlight'
import { openLogin } from '../renewSession'
import { useAuth } from '../useAuth'

/**
 * Opens the login when the session ends while the page is on the screen. `needsUser` tells whether guests have to
 * sign in, too. They are asked once. If they come back without signing in, the page closes.
 */
export function useLoginPrompt(needsUser: () => boolean = () => false): void {
  const { isAuthenticated } = useAuth()
  const { isVisible } = usePage()
  let wasAsked = false

  function ask() {
    wasAsked = true
    openLogin().catch(() => void navigateBackOrHome()) // the login page didn't open
  }
  onPageShow(() => {
    if (isAuthenticated()) wasAsked = false
    else if (!needsUser()) return
    else if (wasAsked) void navigateBackOrHome()
    else ask()
  })
  onUserChanged(() => {
    if (isVisible.value && !isAuthenticated()) ask()
  })
}

export function useOwnPage(show: () => void) {
  const { isAuthenticated, loadUser } = useAuth()
  /** The user could not be loaded. */
  const hasFailed = ref(false)

  const load = singleFlight(async () => {
    hasFailed.value = false
    if (await loadUser()) show()
    else hasFailed.value = isAuthenticated()
  })

  useLoginPrompt(() => true)
  onPageShow(() => {
    if (isAuthenticated()) void load()
  })
  onReachable(() => {
    if (hasFailed.value) void load()
  })

  return { hasFailed, load: () => load() }
}
