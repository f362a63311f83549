/** The signed-in user, shared by every page. */
import { getCurrentInstance, onMounted, ref, shallowRef, watch } from 'vue'
import { createHandlers } from '@/runtime/handlers'
import { onNetworkChange } from '@/runtime/network'
import type { UserRecord } from '@/services/auth/userRecord'
import { authService } from '@/services/authService'
import { logservClient } from '@/services/logserv'
import { onUserChanged } from '@/utils/authToken'
import { singleFlight } from '@/utils/singleFlight'

export type { UserRecord }

const currentUser = shallowRef<UserRecord | null>(null)
const loading = ref(false)
let loadedUserToken = ''

function keep(user: UserRecord | null, token: string): UserRecord | null {
  loadedUserToken = user ? token : ''
  currentUser.value = user
  return user
}

const load = singleFlight(async () => {
  const token = authService.getToken()
  loading.value = true
  const user = await authService.getCurrentUser()
  const tokenNow = authService.getToken()
  if (tokenNow && tokenNow !== token) return null // their own load tells who that is
  loading.value = false
  return keep(user, token)
})

// Whoever signs in meanwhile must not wait for the answer about somebody else.
onUserChanged(() => {
  load.forget()
  loading.value = false
  if (!authService.isAuthenticated()) void loadUser() // no screen shows one whose session has run out
})

/** Null when nobody is signed in and on every failure; it never rejects. */
async function loadUser(force = false): Promise<UserRecord | null> {
  const token = authService.getToken()
  if (!token) return keep(null, '')
  const isLoaded = currentUser.value !== null && loadedUserToken === token
  return isLoaded && !force ? currentUser.value : load()
}

// Who starts without a network must not stay nobody until they open their profile once more.
onNetworkChange(({ isConnected }) => {
  if (isConnected && !currentUser.value) void loadUser()
})

const forEvents = ({ id, username = '' }: UserRecord) => ({ user_id: id, username })
const isoNow = () => new Date().toISOString()

const loggedOut = createHandlers()
/**
 * Runs when users leave of their own will. When a session merely runs out, it waits: they may come back,
 * and it runs only once somebody else has come in their place.
 */
export const onLogout = loggedOut.add

/** Whose state the app holds, signed in or not. */
let ownerId: UserRecord['id'] | undefined

watch(
  currentUser,
  (user, previous) => {
    if (user?.id) {
      if (ownerId && ownerId !== user.id) loggedOut.run()
      ownerId = user.id
      logservClient.setUserId(user.id)
      logservClient.track('user_login_success', {
        ...forEvents(user),
        login_time: isoNow(),
        login_type: 'auto',
        previous_user: previous?.id ?? null,
      })
    } else if (previous?.id) {
      logservClient.setUserId('')
      logservClient.track('user_logout_complete', {
        ...forEvents(previous),
        logout_time: isoNow(),
      })
    }
  },
  { flush: 'sync' },
)

function logout({ reportServer = false }: { reportServer?: boolean } = {}): void {
  if (reportServer && authService.isAuthenticated()) {
    authService.logout().catch((error: unknown) => {
      console.warn('[Auth] the server was not told of the sign-out', error)
    })
  }
  const user = currentUser.value
  if (user?.id) {
    // First of all: an event belongs to whoever is signed in when it is tracked.
    logservClient.track('user_logout', { ...forEvents(user), logout_time: isoNow() })
  }
  authService.clearToken()
  keep(null, '')
  ownerId = undefined
  loggedOut.run()
}

const auth = {
  currentUser,
  loading,
  loadUser,
  logout,
  isAuthenticated: authService.isAuthenticated,
}

/** A component that calls this while it is set up also loads the user once it is on screen. */
export function useAuth() {
  if (getCurrentInstance()) onMounted(() => void loadUser())
  return auth
}
