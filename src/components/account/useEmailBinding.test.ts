// @vitest-environment jsdom
import { effectScope, nextTick } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { resetRuntime } from '@/runtime/testing'
import { accountBindingService as server } from '@/services/accountBindingService'
import { authService } from '@/services/authService'
import { buildApiError } from '@/services/base/apiError'
import { useEmailBinding } from './useEmailBinding'

/**
 * Owns the form's watchers and computed values, as there is no component to do so. A stopped scope
 * can't run again, so a further test would need its own.
 */
const scope = effectScope()
const onBound = vi.fn<(email: string) => void>()

beforeEach(() => {
  resetRuntime()
  vi.useFakeTimers()
  authService.saveToken('signed in')
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('links only the address to which the code was sent', async () => {
  const form = scope.run(() => useEmailBinding(() => 'noor@qova.example', onBound))!
  const type = async (email: string, code = '') => {
    form.email.value = email
    // Lets the watchers of the address run before the code is entered, as they would between two
    // inputs of a user.
    await nextTick()
    form.code.value = code
  }
  await type(' Noor@qova.example ')
  // Valid, but equal to the current address once spaces and capitals are normalized, so there is
  // nothing to send.
  expect([form.isValid.value, form.canSend.value]).toEqual([true, false])

  vi.spyOn(server, 'sendEmailBindCode').mockResolvedValue({ retry_after: 0 })
  await type('New@qova.example')
  await form.send()
  // A `retry_after` of 0 falls back to 60 seconds. The exact comparison works because the fake
  // clock stands still.
  expect(form.resendAt.value).toBe(Date.now() + 60_000)

  await type('other@qova.example', '123456')
  // The code is complete, but it was sent to another address.
  expect(form.canBind.value).toBe(false)
  await type('new@qova.example', '123456')
  expect(form.canBind.value).toBe(true)

  const bind = vi.spyOn(server, 'bindEmail')
  const data = { errorKey: 'EMAIL_CHANGE_LIMITED', msg: 'in the server’s words' }
  bind.mockRejectedValueOnce(buildApiError({ statusCode: 400, data }))
  await form.bind()
  // The form shows its own text for the daily limit, not the server's message.
  expect(form.error.value).toContain('once per day')
  // The answer contains no address, so `onBound` must get the one that was requested, in its
  // normalized form.
  bind.mockResolvedValueOnce({})
  await form.bind()
  expect(onBound).toHaveBeenCalledExactlyOnceWith('new@qova.example')
})
