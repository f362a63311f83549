/** A phone number, and the code that is sent to it. */
import { computed, ref, type Ref, watch } from 'vue'
import { usePhoneRegion } from '@/components/account/usePhoneRegion'
import { useResendWait } from '@/components/account/useResendWait'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { isSuccess } from '@/services/base/unwrap'
import { SHORTEST_CODE, withoutBlanks } from '../utils/accountRules'
import { type FormError, formError } from '../utils/formError'

const RESEND_SECONDS = 60

type Report = (event: string, properties?: { error: string }) => void

export function useSmsCode(error: Ref<FormError | undefined>, report: Report = () => {}) {
  const { countryCode, maxLength, validPhone } = usePhoneRegion()
  const wait = useResendWait()
  const phone = ref('')
  const code = ref('')
  const isSending = ref(false)

  const cleanPhone = computed(() => withoutBlanks(phone.value))
  const isPhoneValid = computed(() => validPhone(cleanPhone.value))
  const isComplete = computed(() => isPhoneValid.value && code.value.length >= SHORTEST_CODE)
  const canSend = computed(() => isPhoneValid.value && !isSending.value && !wait.isWaiting.value)

  // A code belongs to the number that it was sent to.
  watch([cleanPhone, countryCode], () => (code.value = ''))

  /** True when a code is on its way. */
  async function send(): Promise<boolean> {
    if (!canSend.value) return false
    isSending.value = true
    report('login_send_code_click')
    try {
      const answer = await authService.sendCode({
        phone: cleanPhone.value,
        country_code: countryCode.value ?? '',
      })
      if (!isSuccess(answer)) {
        const { errorKey, message } = readRefusal(answer)
        const text = message || translate('auth.login.failed_send_verification_code')
        error.value = formError(errorKey, text, 'code')
        report('login_send_code_failed', { error: message || 'Unknown error' })
        return false
      }
      error.value = undefined
      wait.start(RESEND_SECONDS)
      showToast(translate('auth.login.verification_code_sent'))
      report('login_send_code_success')
      return true
    } catch (failure) {
      const { errorKey, message } = readRefusal(failure)
      const text = message || translate('auth.login.failed_send_try_again_later')
      error.value = formError(errorKey, text, 'code')
      report('login_send_code_error', { error: message || 'Unknown error' })
      return false
    } finally {
      isSending.value = false
    }
  }

  return {
    phone,
    code,
    countryCode,
    maxLength,
    cleanPhone,
    isComplete,
    canSend,
    isSending,
    isWaiting: wait.isWaiting,
    resendAt: wait.resendAt,
    send,
  }
}
