// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/runtime/feedback/messages'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { authService } from '@/services/authService'
import { loginRequired } from '@/services/agent/turnError'
import { buildApiError } from '@/services/base/apiError'
import { openPage } from '@/services/openPage'
import { mayAct, renewSession } from './renewSession'

// Stands in for the navigation, so that the tests can count how often the login page is opened.
vi.mock('@/services/openPage', () => ({ openPage: vi.fn() }))

const refused = () => buildApiError({ statusCode: 401, data: { msg: 'Sign in first' } })

beforeEach(() => {
  toast.value = undefined
  vi.mocked(openPage).mockClear()
  // Each case starts signed in, so a later false from isAuthenticated shows that the token was
  // cleared.
  authService.saveToken('token')
})

// A failure that ends the session must clear the token, open the login once and show a toast. For
// the other failures none of the three may happen.
it.each([
  { title: 'a 401 from the server', error: refused(), ends: true },
  { title: 'a login error from the agent', error: loginRequired(), ends: true },
  {
    title: 'a 401 for a request of the previous session',
    error: Object.assign(refused(), { isOutdated: true }),
    ends: false,
  },
  { title: 'a lost connection', error: buildApiError({ errMsg: 'request:fail' }), ends: false },
  { title: 'a 403', error: buildApiError({ statusCode: 403 }), ends: false },
])('asks for a new sign-in after $title: $ends', ({ error, ends }) => {
  expect(renewSession(error)).toBe(ends)
  expect(authService.isAuthenticated()).toBe(!ends)
  expect(openPage).toHaveBeenCalledTimes(ends ? 1 : 0)
  expect(toast.value !== undefined).toBe(ends)
})

it.each([
  { way: 'signed in', token: 'new', isDone: true },
  { way: 'without signing in', token: '', isDone: false },
])('does what a guest has tapped if they come back $way: $isDone', async ({ token, isDone }) => {
  resetRuntime()
  authService.saveToken('')
  vi.spyOn(authService, 'getCurrentUser').mockResolvedValue(null)
  const page = await mountPage(() => null)
  const like = vi.fn<() => void>()
  // A guest gets false, but the work is kept together with the id of the page on top, and a later
  // show of that page picks it up.
  expect(mayAct(like)).toBe(false)
  page.hide()
  if (token) authService.saveToken(token)
  expect(like).not.toHaveBeenCalled()
  // The first show takes the kept work away, with or without a token, so the second show must not
  // run it again.
  for (let time = 0; time < 2; time++) {
    page.show()
    // The show handler waits for the user to load before it runs the work, so a timer turn has to
    // pass before the calls are counted.
    await new Promise((resolve) => setTimeout(resolve))
    page.hide()
  }
  expect(like).toHaveBeenCalledTimes(isDone ? 1 : 0)
})
