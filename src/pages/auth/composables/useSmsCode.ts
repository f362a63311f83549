/** A phone number, and the code that is sent to it. */
import { computed, reactive, ref, watch } from 'vue'
import { usePhoneRegion } from '@/components/account/usePhoneRegion'
import { useResendWait } from '@/components/account/useResendWait'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { isSuccess } from '@/services/base/unwrap'
import { SHORTEST_CODE, withoutBlanks } from '../utils/accountRules'
import type { FormErrors } from './useFormError'

const RESEND_SECONDS = 60

type Report = (event: string, properties?: { error: string }) => void
export type SmsCode = ReturnType<typeof useSmsCode>

export function useSmsCode({ clearError, showRefusal }: FormErrors, report: Report = () => {}) {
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

  function refuse(event: string, from: unknown, otherwise: PlainMessageKey) {
    const refusal = readRefusal(from)
    showRefusal(refusal, 'code', refusal.message || translate(otherwise))
    report(event, { error: refusal.message || 'Unknown error' })
  }

  async function send(): Promise<void> {
    if (!canSend.value) return
    isSending.value = true
    report('login_send_code_click')
    try {
      const answer = await authService.sendCode({
        phone: cleanPhone.value,
        country_code: countryCode.value ?? '',
      })
      if (isSuccess(answer)) {
        clearError()
        wait.start(RESEND_SECONDS)
        showToast(translate('auth.login.verification_code_sent'))
        report('login_send_code_success')
      } else {
        refuse('login_send_code_failed', answer, 'auth.login.failed_send_verification_code')
      }
    } catch (failure) {
      refuse('login_send_code_error', failure, 'auth.login.failed_send_try_again_later')
    }
    isSending.value = false
  }

  return reactive({
    phone,
    code,
    countryCode,
    maxLength,
    cleanPhone,
    isPhoneValid,
    isComplete,
    canSend,
    isSending,
    isWaiting: wait.isWaiting,
    resendAt: wait.resendAt,
    send,
  })
}
