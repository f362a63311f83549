import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/runtime/feedback/messages'
import { authService } from '@/services/authService'
import { loginRequired } from '@/services/agent/turnError'
import { buildApiError } from '@/services/base/apiError'
import { openPage } from '@/services/openPage'
import { renewSession } from './renewSession'

vi.mock('@/services/openPage', () => ({ openPage: vi.fn() }))

const refused = () => buildApiError({ statusCode: 401, data: { msg: 'Sign in first' } })

beforeEach(() => {
  toast.value = undefined
  vi.mocked(openPage).mockClear()
  authService.saveToken('token')
})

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
