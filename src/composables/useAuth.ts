/** The signed-in user, shared by every page. */
import { getCurrentInstance, onMounted, watch } from 'vue'
import { createHandlers } from '@/runtime/handlers'
import type { UserRecord } from '@/services/auth/userRecord'
import { onSigningIn } from '@/services/auth/session'
import { authService } from '@/services/authService'
import { logservClient } from '@/services/logserv'
import { getLogUserId } from '@/utils/logUserIds'
import { isSameId } from '@/utils/serverFields'
import { sharedResource } from '@/utils/sharedResource'

export type { UserRecord }

const {
  value: currentUser,
  isLoading: loading,
  error,
  refresh,
} = sharedResource<UserRecord | null>({
  initial: null,
  async load() {
    const user = await authService.getCurrentUser()
    // If the session has ended, the token and the user are cleared already. Other failures are temporary.
    if (!user) throw new Error('the user did not load')
    return user
  },
  dropOn: ['user'],
})

/** Never rejects. Resolves with null for guests and after every failure. */
async function loadUser(force = false): Promise<UserRecord | null> {
  if (!authService.isAuthenticated()) return (currentUser.value = null)
  if (currentUser.value && !force) return currentUser.value
  await refresh(true)
  return error.value ? null : currentUser.value
}

/** Updates the signed-in user's fields. Changes for other users are ignored. */
function patchUser(userId: UserRecord['id'], fields: Partial<UserRecord>): void {
  const user = currentUser.value
  if (user?.id === userId) currentUser.value = { ...user, ...fields }
}

const forEvents = ({ id, username = '' }: UserRecord) => ({ user_id: id, username })
const isoNow = () => new Date().toISOString()

const loggedOut = createHandlers()
/**
 * Runs when a user signs out. After an ended session it waits, as the user may come back, and runs only when
 * somebody else signs in.
 */
export const onLogout = loggedOut.add

const UNKNOWN = Symbol('a user whose record has not loaded yet')
/** The user whose data the app holds, even after their session has ended; undefined for a guest. */
let ownerId: string | number | typeof UNKNOWN | undefined = authService.isAuthenticated()
  ? getLogUserId() || UNKNOWN
  : undefined
let lastUserId: UserRecord['id'] | undefined

/** Clears the data of the last user, unless the same one comes back. */
function changeOwner(userId: string | number): void {
  const former = ownerId
  ownerId = userId
  if (former !== undefined && !isSameId(former, userId)) loggedOut.run()
}

// The answer to a sign-in may name the user long before their record has loaded.
onSigningIn((userId) => {
  if (userId) changeOwner(userId)
  else ownerId ??= UNKNOWN
})

watch(
  currentUser,
  (user, previous) => {
    if (user?.id) {
      const previousId = previous?.id ?? lastUserId ?? null
      lastUserId = user.id
      if (ownerId === UNKNOWN) ownerId = user.id
      else changeOwner(user.id)
      logservClient.setUserId(user.id)
      logservClient.track('user_login_success', {
        ...forEvents(user),
        login_time: isoNow(),
        login_type: 'auto',
        previous_user: previousId,
      })
    } else if (previous?.id) {
      logservClient.setUserId('')
      if (authService.isAuthenticated()) return // another user is signing in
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
    // Must come first, as an event belongs to the user who is signed in at that moment.
    logservClient.track('user_logout', { ...forEvents(user), logout_time: isoNow() })
  }
  authService.clearToken()
  currentUser.value = null
  ownerId = lastUserId = undefined
  loggedOut.run()
}

/** True if this user's session has ended and nobody else has signed in. Their data is still on the screen. */
const isAway = (userId: string | number | undefined): boolean =>
  userId !== undefined && isSameId(userId, ownerId) && !currentUser.value

const auth = {
  currentUser,
  isAway,
  loading,
  loadUser,
  patchUser,
  logout,
  isAuthenticated: authService.isAuthenticated,
}

/** A component that calls this while it is set up also loads the user once it is on screen. */
export function useAuth() {
  if (getCurrentInstance()) onMounted(() => void loadUser())
  return auth
}
