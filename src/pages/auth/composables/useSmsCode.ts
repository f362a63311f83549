/** A phone number and the code that is sent to it. */
import { computed, reactive, ref, watch } from 'vue'
import { usePhoneRegion } from '@/components/account/usePhoneRegion'
import { useAuth } from '@/composables/useAuth'
import { useVerificationCode } from '@/composables/useVerificationCode'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { SHORTEST_CODE, withoutBlanks } from '../utils/accountRules'
import type { FormErrors } from './useFormError'

/**
 * In seconds, unlike the other times here, as the request below returns it and verification.wait
 * takes it.
 */
const RESEND_SECONDS = 60

interface SentCode {
  phone: string
  countryCode?: string
  sentAt: number
}
/** The number is stored, as the phone may close the app while the user reads the message with the code. */
const SENT_KEY = 'login_code_sent'
/** Time in ms in which a code can still be entered. */
const TYPED_WITHIN = 10 * 60_000

type Report = (event: string, properties?: { error: string }) => void
export type SmsCode = ReturnType<typeof useSmsCode>

/**
 * Ties the phone field to useVerificationCode, which holds the code and the wait before another
 * can be sent. A number stored by an earlier run is put back first, so the user can go on with the
 * code already received.
 */
export function useSmsCode({ clearError, showRefusal }: FormErrors, report: Report = () => {}) {
  const { countryCode, maxLength, validPhone } = usePhoneRegion()
  const phone = ref('')
  const cleanPhone = computed(() => withoutBlanks(phone.value))
  const isPhoneValid = computed(() => validPhone(cleanPhone.value))

  // Tells a refusal from a broken request. It stays false if sendCode rejects, which is reported
  // as an error; it is set before unwrap, so an answer that unwrap rejects is reported as failed.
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
      // Keeps the number as typed, blanks included, since it goes back into the field and not to
      // the server.
      const sent = { phone: phone.value, countryCode: countryCode.value, sentAt: Date.now() }
      storage.keep(SENT_KEY, sent satisfies SentCode)
      clearError()
      showToast(translate('auth.login.verification_code_sent'))
      report('login_send_code_success')
      return RESEND_SECONDS
    },
    fallbackKey: 'auth.login.failed_send_verification_code',
    tell(text, error) {
      const refusal = readRefusal(error)
      const isSentAlready = refusal.errorKey === 'PHONE_RATE_LIMITED'
      showRefusal(refusal, 'code', isSentAlready ? translate('auth.login.use_sent_code') : text)
      const event = hasAnswer ? 'login_send_code_failed' : 'login_send_code_error'
      report(event, { error: refusal.message || 'Unknown error' })
    },
  })
  const { code, isSending, isWaiting, resendAt } = verification

  const before = storage.get<SentCode>(SENT_KEY)
  const age = Date.now() - (before?.sentAt ?? 0)
  // A negative age means that the clock was set back since; the entry is then ignored, like one of
  // ten minutes or more.
  if (before && age >= 0 && age < TYPED_WITHIN) {
    phone.value = before.phone
    countryCode.value = before.countryCode
    // A code sent 20 s ago leaves 60 − 20 = 40 s to wait. After 90 s the value is −30, though the
    // number is still restored.
    verification.wait(RESEND_SECONDS - age / 1000)
  }
  watch(useAuth().currentUser, (user) => user && storage.remove(SENT_KEY))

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
    // Checks canSend itself, so a call with an invalid number or during the wait does nothing. The
    // promise resolves without a value in either case.
    send: async () => void (canSend.value && (await verification.send())),
    explainRefusal: verification.explainRefusal,
  })
}
