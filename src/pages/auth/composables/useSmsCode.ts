/** A phone number, and the code that is sent to it. */
import { computed, reactive, ref } from 'vue'
import { usePhoneRegion } from '@/components/account/usePhoneRegion'
import { useVerificationCode } from '@/composables/useVerificationCode'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { SHORTEST_CODE, withoutBlanks } from '../utils/accountRules'
import type { FormErrors } from './useFormError'

const RESEND_SECONDS = 60

type Report = (event: string, properties?: { error: string }) => void
export type SmsCode = ReturnType<typeof useSmsCode>

export function useSmsCode({ clearError, showRefusal }: FormErrors, report: Report = () => {}) {
  const { countryCode, maxLength, validPhone } = usePhoneRegion()
  const phone = ref('')
  const cleanPhone = computed(() => withoutBlanks(phone.value))
  const isPhoneValid = computed(() => validPhone(cleanPhone.value))

  let hasAnswer = false
  const verification = useVerificationCode({
    target: () => `${countryCode.value ?? ''}:${cleanPhone.value}`,
    async request() {
      hasAnswer = false
      report('login_send_code_click')
      const answer = await authService.sendCode({
        phone: cleanPhone.value,
        country_code: countryCode.value ?? '',
      })
      hasAnswer = true
      unwrap(answer)
      clearError()
      showToast(translate('auth.login.verification_code_sent'))
      report('login_send_code_success')
      return RESEND_SECONDS
    },
    fallbackKey: 'auth.login.failed_send_verification_code',
    tell(text, error) {
      const refusal = readRefusal(error)
      showRefusal(refusal, 'code', text)
      const event = hasAnswer ? 'login_send_code_failed' : 'login_send_code_error'
      report(event, { error: refusal.message || 'Unknown error' })
    },
  })
  const { code, isSending, isWaiting, resendAt } = verification
  const isComplete = computed(() => isPhoneValid.value && code.value.length >= SHORTEST_CODE)
  const canSend = computed(() => isPhoneValid.value && !isSending.value && !isWaiting.value)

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
    isWaiting,
    resendAt,
    send: async () => void (canSend.value && (await verification.send())),
  })
}
