// @vitest-environment jsdom
import { nextTick } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useConfig } from '@/composables/useConfig'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { accountBindingService as server } from '@/services/accountBindingService'
import { authService } from '@/services/authService'
import { buildApiError } from '@/services/base/apiError'
import { usePhoneBinding } from './usePhoneBinding'

/**
 * Builds a refusal in the shape the server uses, so that `errorKey` is read by the same path as a
 * real one.
 */
const refusal = (errorKey: string) => buildApiError({ statusCode: 400, data: { errorKey } })
const state = (mode: string) => ({ mode, can_change: true, phone_mask: '138****1111' })

beforeEach(() => {
  resetRuntime()
  vi.useFakeTimers()
  authService.saveToken('signed in')
  // The region sets no lengths or prefixes, so a number of 1 to 13 digits is valid: 15 less the
  // two digits of the calling code.
  useConfig().updateConfig({ sms_phone_regions: [{ country_code: '86', name_key: '' }] })
  vi.spyOn(server, 'sendOldPhoneCode').mockResolvedValue({ retry_after: 60 })
  vi.spyOn(server, 'sendNewPhoneCode').mockResolvedValue({})
  vi.spyOn(server, 'verifyOldPhone').mockResolvedValue({ ticket: 'proof' })
})
afterEach(() => {
  vi.useRealTimers()
  resetRuntime()
})

/**
 * Sets the answer before mounting, because the form requests its state as soon as it is mounted.
 * It then waits until the form is idle, since `send` and `submit` do nothing while `busy` is true.
 */
async function open(mode: string) {
  vi.spyOn(server, 'getPhoneChangeState').mockResolvedValue(state(mode))
  const changed = vi.fn<(phoneMask: string) => void>()
  let form!: ReturnType<typeof usePhoneBinding>
  await mountPage({
    setup() {
      form = usePhoneBinding(changed)
      return () => null
    },
  })
  await vi.waitFor(() => expect(form.busy.value).toBe(false))
  return { form, changed }
}

describe('changing the phone number', () => {
  it('asks for a code to the old number, then for one to the new, and starts again if the first has expired', async () => {
    const { form, changed } = await open('change')
    await form.send()
    form.code.value = '111111'
    await form.submit()
    expect(form.step.value).toBe('new')
    // The old number's code came with a wait of 60 seconds. Changing the step resets it, so the
    // new number can get its code at once.
    expect(form.resendAt.value).toBe(0)

    form.newPhone.value = '139 0000 2222'
    await nextTick()
    await form.send()
    form.code.value = '222222'
    const confirm = vi.spyOn(server, 'confirmPhoneChange')
    confirm.mockRejectedValueOnce(refusal('INVALID_PHONE_TICKET'))
    await form.submit()
    // The number is sent without its spaces, and with the ticket that `verifyOldPhone` returned in
    // the first step.
    const phone = { phone: '13900002222', country_code: '86', ticket: 'proof' }
    expect(confirm).toHaveBeenCalledWith(phone, '222222')
    expect(form.step.value).toBe('old')
    expect(form.error.value).toBe('Your verification has expired. Please start again.')
    expect(changed).not.toHaveBeenCalled()
  })

  it('requires another code after the new number was edited', async () => {
    const { form, changed } = await open('bind')
    form.newPhone.value = '13900002222'
    await nextTick()
    await form.send()
    form.code.value = '222222'
    expect(form.canSubmit.value).toBe(true)

    form.newPhone.value = '13900003333'
    await nextTick()
    // Fills in a code again, so that an empty field can't be the reason for the refusal. The last
    // code was requested for 13900002222, not for the number that is now in the form.
    form.code.value = '222222'
    expect(form.canSubmit.value).toBe(false)

    vi.spyOn(server, 'confirmPhoneChange').mockResolvedValue({ phone_mask: '139****3333' })
    await form.send()
    form.code.value = '333333'
    await form.submit()
    expect(changed).toHaveBeenCalledWith('139****3333')
  })
})
