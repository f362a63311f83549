/** Linking an e-mail address, or changing it, with a code to the new address as proof. */
import { computed, ref, watch } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { accountBindingService, normalizeEmail } from '@/services/accountBindingService'
import { readRefusal } from '@/services/base/refusal'
import { isEmailAddress } from './emailRules'
import { renewSession } from './renewSession'
import { useResendWait } from './useResendWait'

const RESEND_SECONDS = 60

export function useEmailBinding(currentEmail: () => string, onBound: (email: string) => void) {
  const wait = useResendWait()
  const email = ref('')
  const code = ref('')
  const error = ref('')
  const running = ref<'sending' | 'binding'>()
  /** A code only counts for the address that it was sent to. */
  const codeAddress = ref('')

  const address = computed(() => normalizeEmail(email.value))
  const isValid = computed(() => isEmailAddress(address.value))
  const canSend = computed(
    () => isValid.value && address.value !== normalizeEmail(currentEmail()) && !running.value,
  )
  const canBind = computed(
    () => canSend.value && codeAddress.value === address.value && /^\d{6}$/.test(code.value),
  )
  watch(email, () => {
    code.value = ''
    error.value = ''
  })

  function recover(failure: unknown) {
    if (renewSession(failure)) return
    const { errorKey, message } = readRefusal(failure)
    error.value =
      errorKey === 'EMAIL_CHANGE_LIMITED'
        ? translate('profile.email.daily_limit')
        : message || translate('profile.email.failed')
  }

  async function send() {
    if (!canSend.value || wait.isWaiting.value) return
    running.value = 'sending'
    error.value = ''
    code.value = ''
    codeAddress.value = ''
    const sentTo = address.value
    try {
      const { retry_after } = await accountBindingService.sendEmailBindCode(sentTo)
      codeAddress.value = sentTo
      wait.start(retry_after || RESEND_SECONDS)
      showToast(translate('profile.email.sent'))
    } catch (failure) {
      recover(failure)
    }
    running.value = undefined
  }

  async function bind() {
    if (!canBind.value) return
    running.value = 'binding'
    error.value = ''
    try {
      const bound = await accountBindingService.bindEmail(address.value, code.value)
      onBound(bound.email || address.value)
      showToast(translate('profile.email.success'), { icon: 'success' })
    } catch (failure) {
      recover(failure)
    }
    running.value = undefined
  }

  return {
    email,
    code,
    error,
    running,
    isValid,
    canSend,
    canBind,
    resendAt: wait.resendAt,
    send,
    bind,
  }
}
