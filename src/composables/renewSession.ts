import { showToast } from '@/runtime/feedback'
import { onAnyPageShow } from '@/runtime/lifecycle'
import { getTopPage } from '@/runtime/navigation'
import { authService } from '@/services/authService'
import { asksForLogin, readRefusal } from '@/services/base/refusal'
import { openPage } from '@/services/openPage'
import { useAuth } from './useAuth'

const LOGIN = 'pages/auth/login'

/** Opens the login page, unless it is open already: several requests may fail when a session ends. */
export function openLogin(): Promise<void> {
  return getTopPage()?.route === LOGIN ? Promise.resolve() : openPage(`/${LOGIN}`)
}

/** A guest's last tap that needed a login, and its page. */
let wanted: { pageId?: number; work(): unknown } | undefined

onAnyPageShow(async ({ id }) => {
  if (!wanted || wanted.pageId !== id) return
  const { work } = wanted
  wanted = undefined
  if (!authService.isAuthenticated()) return // they came back without signing in
  await useAuth().loadUser()
  await work()
})

/**
 * Returns true for signed-in users, and opens the login for guests. After that, `work` does what the guest has
 * tapped. It must not undo what the account has done before, such as a like.
 */
export function mayAct(work?: () => unknown): boolean {
  if (authService.isAuthenticated()) return true
  wanted = work && { pageId: getTopPage()?.id, work }
  void openLogin()
  return false
}

/**
 * Call this for every failed request. Returns true if it failed because the session has ended. The user then
 * signs in again and comes back to the same place, with everything it held.
 */
export function renewSession(failure: unknown): boolean {
  if (!asksForLogin(failure)) return false
  authService.clearToken()
  showToast(readRefusal(failure).message)
  void openLogin()
  return true
}
