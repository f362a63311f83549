/** Adds a phone number, confirmed with a code. To change it, the user first confirms the old number in the same way. */
import { computed, onMounted, ref, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useVerificationCode } from '@/composables/useVerificationCode'
import { currentLocale, type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onPageShow } from '@/runtime/lifecycle'
import { accountBindingService, type PhoneChangeState } from '@/services/accountBindingService'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { settle } from '@/services/base/surely'
import { renewSession } from '@/composables/renewSession'
import { isMaskOf } from './phoneMask'
import { usePhoneRegion } from './usePhoneRegion'

/**
 * Texts for the error keys of the server. The type accepts any string as a key, so a lookup can
 * come back undefined.
 */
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
/**
 * A key that is not in the table gets the general failure text.
 */
export const phoneReasonText = (errorKey = ''): string =>
  translate(reasons[errorKey] ?? 'profile.phone.failed')

/**
 * The loaded state picks the first step: 'new' for the mode 'bind', otherwise 'old'. Submitting
 * the old number's code yields a ticket and leads to 'new', where submitting binds the number and
 * passes its mask to `onChanged`. Both steps share one code field and one wait, so a change of
 * step has to go through `begin`.
 */
export function usePhoneBinding(onChanged: (phoneMask: string) => void) {
  const { countryCode, maxLength, validPhone } = usePhoneRegion()
  const state = ref<PhoneChangeState>()
  const step = ref<'old' | 'new'>('old')
  const newPhone = ref('')
  const error = ref('')
  let ticket = ''

  // Turns '139 0000 2222' into '13900002222'. The check, the requests and the target of the code
  // all use this form.
  const digits = computed(() => newPhone.value.replace(/\s/g, ''))
  const phoneToBind = () => ({
    phone: digits.value,
    country_code: countryCode.value,
    ticket,
  })
  // An error about the previous number or country goes away on an edit. Adding spaces doesn't
  // count as one, since `digits` stays the same.
  watch([digits, countryCode], () => (error.value = ''))

  const verification = useVerificationCode({
    // Names the recipient of a code, for example '86:13900002222'. Another number or country gives
    // another target, so a code requested for the first one no longer counts.
    target: () => (step.value === 'old' ? 'old' : `${countryCode.value ?? ''}:${digits.value}`),
    async request() {
      error.value = ''
      const { retry_after } =
        step.value === 'old'
          ? await accountBindingService.sendOldPhoneCode()
          : await accountBindingService.sendNewPhoneCode(phoneToBind())
      showToast(translate('profile.phone.sent'))
      return retry_after
    },
    fallbackKey: 'profile.phone.failed',
    tell,
  })
  const { code, isSending, resendAt } = verification

  // Drops the ticket, the code and the wait of the previous step. The typed number and the error
  // stay.
  function begin(next: 'old' | 'new') {
    step.value = next
    ticket = ''
    verification.reset()
  }

  const loading = useAction(
    async () => {
      error.value = ''
      state.value = await accountBindingService.getPhoneChangeState()
      begin(state.value.mode === 'bind' ? 'new' : 'old')
    },
    'profile.phone.failed',
    (_, failure) => {
      // Shows the general text even if `renewSession` deals with the failure, unlike `tell`, which
      // then stays silent.
      error.value = phoneReasonText()
      renewSession(failure)
    },
  )

  const submitting = useAction(
    async () => {
      error.value = ''
      if (step.value === 'old') {
        const proof = await accountBindingService.verifyOldPhone(code.value)
        begin('new')
        // Has to come after `begin`, which clears the ticket. In the other order the new number
        // would be sent without it.
        ticket = proof.ticket
        return
      }
      // Taken once, so that the request and the check after it concern the same number even if the
      // field is edited meanwhile.
      const phone = phoneToBind()
      const { phone_mask } = await settle(
        `phone ${phone.phone}`,
        () => accountBindingService.confirmPhoneChange(phone, code.value),
        async () => {
          // Finds out from the account itself whether the number was bound. If the mask fits, this
          // state serves as the answer, as it has a `phone_mask` too; undefined means that there
          // is no proof.
          const now = await accountBindingService.getPhoneChangeState()
          return isMaskOf(now.phone_mask, phone.phone) ? now : undefined
        },
      )
      ticket = ''
      // `state` still describes the account before this change, so 'bind' means that it had no
      // number.
      const isFirst = state.value?.mode === 'bind'
      onChanged(phone_mask)
      showToast(translate(isFirst ? 'profile.phone.bind_success' : 'profile.phone.success'), {
        icon: 'success',
      })
    },
    'profile.phone.failed',
    (text, failure) => {
      // A text from the verification takes precedence. `tell` is then skipped, and with it the
      // change of step.
      const usedUp = verification.explainRefusal(failure)
      if (usedUp) error.value = usedUp
      else tell(text, failure)
    },
  )

  function tell(_: string, failure: unknown) {
    if (renewSession(failure)) return
    const { errorKey, serverMessage } = readRefusal(failure)
    // The server's texts are Chinese.
    const isReadable = currentLocale() === 'zh-Hans' && serverMessage
    error.value = isReadable ? serverMessage : phoneReasonText(errorKey)
    // Only a new code to the old number can bring another ticket. The error set above remains
    // visible after the change of step.
    if (errorKey === 'INVALID_PHONE_TICKET') begin('old')
    // Reads the state again without calling `begin`, so the step and the user's input are kept.
    if (errorKey === 'PHONE_CHANGE_LIMITED' || errorKey === 'PHONE_ACCOUNT_TOO_NEW') {
      void accountBindingService.getPhoneChangeState().then(
        (fresh) => (state.value = fresh),
        () => {}, // the error is already on screen
      )
    }
  }

  const isLoading = loading.isBusy
  const isSubmitting = submitting.isBusy
  const busy = computed(() => isLoading.value || isSending.value || isSubmitting.value)
  // The old number is known to the server and isn't typed, so only the new one is checked.
  const canSend = computed(() => step.value === 'old' || validPhone(digits.value))
  const canSubmit = computed(() => canSend.value && verification.isComplete.value)

  onMounted(loading.run)
  // Tries again when the user returns from the login.
  onPageShow(() => {
    // A loaded state is left alone. Loading calls `begin`, which would clear the code and return
    // to the first step each time the user comes back to the page, for instance after reading the
    // message.
    if (!state.value && authService.isAuthenticated()) void loading.run()
  })

  return {
    state,
    step,
    newPhone,
    countryCode,
    maxLength,
    code,
    error,
    isLoading,
    isSending,
    isSubmitting,
    busy,
    canSend,
    canSubmit,
    resendAt,
    load: loading.run,
    // Does nothing while another action runs or the number is incomplete, so callers needn't check
    // this themselves. The same goes for `submit`.
    send: async () => void (!busy.value && canSend.value && (await verification.send())),
    submit: async () => void (!busy.value && canSubmit.value && (await submitting.run())),
  }
}
