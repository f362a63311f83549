/** Adding a phone number, or changing it: a code to the old number first, then one to the new. */
import { computed, onMounted, ref, watch } from 'vue'
import { currentLocale, type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onPageShow } from '@/runtime/lifecycle'
import { accountBindingService, type PhoneChangeState } from '@/services/accountBindingService'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { renewSession } from './renewSession'
import { usePhoneRegion } from './usePhoneRegion'
import { useResendWait } from './useResendWait'

const reasons: Record<string, PlainMessageKey> = {
  PHONE_NOT_BOUND: 'profile.phone.phone_not_bound',
  INVALID_PHONE_CODE: 'profile.phone.invalid_phone_code',
  INVALID_PHONE_TICKET: 'profile.phone.invalid_phone_ticket',
  PHONE_IN_USE: 'profile.phone.phone_in_use',
  PHONE_UNCHANGED: 'profile.phone.phone_unchanged',
  PHONE_RATE_LIMITED: 'profile.phone.phone_rate_limited',
  PHONE_CHANGE_CONFLICT: 'profile.phone.phone_change_conflict',
  PHONE_CHANGE_LIMITED: 'profile.phone.phone_change_limited',
  PHONE_ACCOUNT_TOO_NEW: 'profile.phone.phone_account_too_new',
  PHONE_COUNTRY_UNSUPPORTED: 'profile.phone.phone_country_unsupported',
  INVALID_PHONE: 'profile.phone.invalid_phone',
}
export const phoneReasonText = (errorKey = ''): string =>
  translate(reasons[errorKey] ?? 'profile.phone.failed')

export function usePhoneBinding(onChanged: (phoneMask: string) => void) {
  const { countryCode, maxLength, validPhone } = usePhoneRegion()
  const wait = useResendWait()

  const state = ref<PhoneChangeState>()
  const step = ref<'old' | 'new'>('old')
  const newPhone = ref('')
  const code = ref('')
  const error = ref('')
  const running = ref<'loading' | 'sending' | 'submitting'>()
  let ticket = ''

  /** A code only counts for the number that it was sent to. */
  const codeTarget = ref('')
  const digits = computed(() => newPhone.value.replace(/\s/g, ''))
  const target = computed(() =>
    step.value === 'old' ? 'old' : `${countryCode.value ?? ''}:${digits.value}`,
  )
  const busy = computed(() => running.value !== undefined)
  const canSend = computed(() => step.value === 'old' || validPhone(digits.value))
  const canSubmit = computed(
    () => canSend.value && /^\d{6}$/.test(code.value) && codeTarget.value === target.value,
  )

  function forgetCode() {
    code.value = ''
    codeTarget.value = ''
  }
  watch([digits, countryCode], () => {
    forgetCode()
    error.value = ''
  })

  function begin(next: 'old' | 'new') {
    step.value = next
    ticket = ''
    forgetCode()
  }

  async function load() {
    if (busy.value) return
    running.value = 'loading'
    error.value = ''
    try {
      state.value = await accountBindingService.getPhoneChangeState()
      begin(state.value.mode === 'bind' ? 'new' : 'old')
    } catch (failure) {
      error.value = phoneReasonText()
      renewSession(failure)
    }
    running.value = undefined
  }

  async function recover(failure: unknown) {
    if (renewSession(failure)) return
    const { errorKey, serverMessage } = readRefusal(failure)
    // The server writes Chinese.
    const isReadable = currentLocale() === 'zh-Hans' && serverMessage
    error.value = isReadable ? serverMessage : phoneReasonText(errorKey)
    if (errorKey === 'INVALID_PHONE_TICKET') {
      begin('old')
      wait.stop()
    }
    if (errorKey === 'PHONE_CHANGE_LIMITED' || errorKey === 'PHONE_ACCOUNT_TOO_NEW') {
      try {
        state.value = await accountBindingService.getPhoneChangeState()
      } catch {
        // The reason is on the screen already.
      }
    }
  }

  const phoneToBind = () => ({
    phone: digits.value,
    country_code: countryCode.value,
    ticket,
  })

  async function send() {
    if (busy.value || wait.isWaiting.value || !canSend.value) return
    running.value = 'sending'
    error.value = ''
    forgetCode()
    const sentTo = target.value
    try {
      const sent =
        step.value === 'old'
          ? await accountBindingService.sendOldPhoneCode()
          : await accountBindingService.sendNewPhoneCode(phoneToBind())
      codeTarget.value = sentTo
      wait.start(sent.retry_after)
      showToast(translate('profile.phone.sent'))
    } catch (failure) {
      await recover(failure)
    }
    running.value = undefined
  }

  async function submit() {
    if (busy.value || !canSubmit.value) return
    running.value = 'submitting'
    error.value = ''
    try {
      if (step.value === 'old') {
        const proof = await accountBindingService.verifyOldPhone(code.value)
        begin('new')
        ticket = proof.ticket
        wait.stop() // it held for the old number
      } else {
        const { phone_mask } = await accountBindingService.confirmPhoneChange(
          phoneToBind(),
          code.value,
        )
        ticket = ''
        const isFirst = state.value?.mode === 'bind'
        onChanged(phone_mask)
        showToast(translate(isFirst ? 'profile.phone.bind_success' : 'profile.phone.success'), {
          icon: 'success',
        })
      }
    } catch (failure) {
      await recover(failure)
    }
    running.value = undefined
  }

  onMounted(load)
  // The user may have been away to sign in.
  onPageShow(() => {
    if (!state.value && authService.isAuthenticated()) void load()
  })

  return {
    state,
    step,
    newPhone,
    countryCode,
    maxLength,
    code,
    error,
    running,
    busy,
    canSend,
    canSubmit,
    resendAt: wait.resendAt,
    load,
    send,
    submit,
  }
}
