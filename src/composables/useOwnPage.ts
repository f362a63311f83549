/**
 * For pages with what belongs to the user: each show begins with knowing who that is.
 *
 *     const { hasFailed, load } = useOwnPage(() => void list.refresh({ keepTail: true }))
 *     <PageFailure v-if="hasFailed" @retry="load" />
 */
import { ref } from 'vue'
import { onPageShow, usePage } from '@/runtime/lifecycle'
import { navigateBackOrHome } from '@/runtime/navigation'
import { onNetworkChange } from '@/runtime/network'
import { onUserChanged } from '@/utils/authToken'
import { openLogin } from './renewSession'
import { useAuth } from './useAuth'

/** A guest is led to the login once, and leaves when they come back as one. */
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
    openLogin().catch(() => void navigateBackOrHome()) // given up before it has opened
  }

  onPageShow(() => {
    if (isAuthenticated()) {
      wasAsked = false
      void load()
    } else if (wasAsked) void navigateBackOrHome()
    else askLogin()
  })
  // A session that ends while its page is open.
  onUserChanged(() => {
    if (isVisible.value && !isAuthenticated()) askLogin()
  })
  onNetworkChange(({ isConnected }) => {
    if (isConnected && hasFailed.value) void load()
  })

  return { hasFailed, load }
}
