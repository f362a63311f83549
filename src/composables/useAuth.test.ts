/*
 * Follows the shared user through sign-in, refresh, ended session and logout, with the request for
 * the user record replaced by a mock. Saving or clearing a token drives the session, and
 * `loadUser` then fetches the record, whose arrival sets off the analytics and the clearing of
 * data. The state lives in the module and not in a test, so each test starts from a logout. The
 * case about an app restart loads fresh modules instead.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { logservClient } from '@/services/logserv'
import { onLogout, useAuth, type UserRecord } from './useAuth'

/**
 * Called outside a component, so no load on mount is registered and the tests decide when to
 * request.
 */
const { currentUser, loadUser, loading, logout } = useAuth()
const getCurrentUser = vi.fn<() => Promise<UserRecord | null>>()
const user = (id: number) => ({ id, nickname: '', avatar: '' })

beforeEach(() => {
  storage.clear()
  // Also forgets the owner of the data, which clearing the storage alone would leave in the
  // module. It runs before a test adds its `onLogout` handler, so it doesn't count there.
  logout()
  getCurrentUser.mockReset()
  vi.spyOn(authService, 'getCurrentUser').mockImplementation(getCurrentUser)
})

it('requests the user once, and again only if forced', async () => {
  authService.saveToken('a')
  getCurrentUser.mockImplementation(async () => user(1))
  // The three calls overlap and share one request, even though the last is forced.
  await Promise.all([loadUser(), loadUser(), loadUser(true)])
  // The user is known by now, so this returns without a request.
  await loadUser()
  expect(getCurrentUser).toHaveBeenCalledTimes(1)
  await loadUser(true)
  expect(getCurrentUser).toHaveBeenCalledTimes(2)
})

it('loads the user when the network returns', async () => {
  setDeviceProfile({ network: 'none' })
  authService.saveToken('a')
  // An answer of null makes the load fail, which leaves something to fetch once the network is
  // back.
  getCurrentUser.mockResolvedValueOnce(null)
  await loadUser()
  getCurrentUser.mockResolvedValueOnce(user(1))
  setDeviceProfile({ network: 'wifi' })
  await vi.waitFor(() => expect(currentUser.value).toEqual(user(1)))
})

it('keeps the user after a failed refresh, and reports no logout', async () => {
  authService.saveToken('a')
  getCurrentUser.mockResolvedValueOnce(user(1)).mockResolvedValueOnce(null)
  await loadUser()
  // Set after the first load, so that its login event isn't counted.
  const track = vi.spyOn(logservClient, 'track')
  // The call reports the failure with null, while the shared user keeps its last good value.
  expect(await loadUser(true)).toBeNull()
  expect(currentUser.value).toEqual(user(1))
  expect(track).not.toHaveBeenCalled()
})

it('forgets the user as soon as the session ends', async () => {
  authService.saveToken('a')
  getCurrentUser.mockResolvedValue(user(1))
  await loadUser()
  authService.clearToken()
  // No waiting here: the user has to be gone by the time `clearToken` returns.
  expect(currentUser.value).toBeNull()
})

it('keeps the latest user if the answer for an earlier one arrives late', async () => {
  let answerA: (user: UserRecord | null) => void = () => {}
  // Holds back the answer for the first token until the second user has loaded.
  getCurrentUser.mockReturnValueOnce(new Promise((resolve) => (answerA = resolve)))
  getCurrentUser.mockResolvedValueOnce(user(2))
  authService.saveToken('a')
  const first = loadUser()
  authService.saveToken('b')
  expect(await loadUser()).toEqual(user(2))
  answerA(null) // the service drops the answer about somebody who has left
  await first
  expect(currentUser.value).toEqual(user(2))
  // The late answer must not leave the loading state on either.
  expect(loading.value).toBe(false)
})

it('clears the data of an ended session only when another user signs in', async () => {
  const clear = vi.fn()
  onLogout(clear)
  // Saves a token without naming the user, so the owner is compared only when the record has
  // loaded.
  async function signIn(id: number) {
    getCurrentUser.mockResolvedValueOnce(user(id))
    authService.saveToken(`token ${id}`)
    await loadUser()
  }
  await signIn(1)
  authService.clearToken()
  // The owner is still 1 after the ended session, so the same id coming back clears nothing.
  await signIn(1)
  expect(clear).not.toHaveBeenCalled()
  authService.clearToken()
  await signIn(2)
  expect(clear).toHaveBeenCalledOnce()
})

it('clears the data of the previous user as soon as a sign-in names another one', async () => {
  const clear = vi.fn()
  onLogout(clear)
  authService.saveToken('a') // the user of this token isn't known yet
  // The owner is unknown at this point, which matches no id, so naming user 2 clears the data
  // before any record has loaded.
  authService.saveToken('b', 2)
  expect(clear).toHaveBeenCalledOnce()
  authService.clearToken()
  // The owner stays 2 through the ended session. Neither this token nor the record loaded next
  // names somebody else, so the count remains 1.
  authService.saveToken('c', 2)
  getCurrentUser.mockResolvedValueOnce(user(2))
  await loadUser()
  expect(clear).toHaveBeenCalledOnce()
})

it.each([
  { next: 1, clears: 0 },
  { next: 2, clears: 1 },
])(
  'clears data $clears times if user $next follows on user 1, whose session has ended since the last start',
  async (row) => {
    // The owner is worked out once, when the module loads. The stored values must therefore be in
    // place before the import, in the storage of the new module set.
    vi.resetModules()
    const { storage } = await import('@/runtime/storage')
    storage.set('auth_token', 'old')
    // Stored as text, while `row.next` is a number, so `'1'` and `1` have to count as the same
    // user.
    storage.set('log_user_id', '1')
    const { onLogout } = await import('./useAuth')
    const { authService } = await import('@/services/authService')
    const clear = vi.fn()
    onLogout(clear)
    authService.clearToken()
    authService.saveToken('new', row.next)
    expect(clear).toHaveBeenCalledTimes(row.clears)
  },
)

it('reports login and logout to analytics', async () => {
  let loggedAs: unknown
  const track = vi.spyOn(logservClient, 'track').mockImplementation((event) => {
    // Reads the storage during the event, to prove that the id is still there when the logout is
    // tracked.
    if (event === 'user_logout') loggedAs = storage.get('log_user_id')
  })
  const setUserId = vi.spyOn(logservClient, 'setUserId').mockReturnValue()
  authService.saveToken('a')
  getCurrentUser.mockResolvedValue({ ...user(1), username: 'mo' })
  await loadUser()
  storage.set('log_user_id', '1')
  logout()
  expect(loggedAs).toBe('1')
  // Clearing the user triggers the last event within `logout` itself, as the watcher runs
  // synchronously. That event takes its id from the previous record.
  expect(track.mock.calls.map(([event, facts]) => [event, facts!.user_id])).toEqual([
    ['user_login_success', 1],
    ['user_logout', 1],
    ['user_logout_complete', 1],
  ])
  expect(setUserId.mock.calls).toEqual([[1], ['']])
})
