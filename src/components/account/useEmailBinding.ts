/** Links an e-mail address to the account or changes it, with a code that is sent to the new address. */
import { computed, ref, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useVerificationCode } from '@/composables/useVerificationCode'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { accountBindingService, normalizeEmail } from '@/services/accountBindingService'
import { readRefusal } from '@/services/base/refusal'
import { settle } from '@/services/base/surely'
import { isEmailAddress } from './emailRules'
import { renewSession } from '@/composables/renewSession'

/**
 * Used if the server names no waiting time or 0.
 */
const RESEND_SECONDS = 60

export function useEmailBinding(currentEmail: () => string, onBound: (email: string) => void) {
  const email = ref('')
  const error = ref('')
  // Comparisons and requests use this normalized form and never the raw input, so "New@…" and
  // "new@…" count as the same address.
  const address = computed(() => normalizeEmail(email.value))
  const isValid = computed(() => isEmailAddress(address.value))
  // Watches the raw text, so any edit removes the old message.
  watch(email, () => (error.value = ''))

  function tell(text: string, failure: unknown) {
    // Comes first: if `renewSession` takes over the failure, the form shows no message.
    if (renewSession(failure)) return
    // The daily limit gets its own text, because the general one would invite the user to try
    // again.
    const isLimited = readRefusal(failure).errorKey === 'EMAIL_CHANGE_LIMITED'
    error.value = isLimited ? translate('profile.email.daily_limit') : text
  }

  const verification = useVerificationCode({
    // A function, so that the address is read when it is needed. The code belongs to the address
    // it was sent to, and `isComplete` turns false for another one.
    target: () => address.value,
    async request() {
      error.value = ''
      const { retry_after } = await accountBindingService.sendEmailBindCode(address.value)
      showToast(translate('profile.email.sent'))
      return retry_after || RESEND_SECONDS
    },
    fallbackKey: 'profile.email.failed',
    tell,
  })
  const { code, isSending, resendAt } = verification

  const binding = useAction(
    async () => {
      error.value = ''
      // Keeps the address of this attempt. The field can change while the request runs, but the
      // check and the final report must still concern the address that was sent.
      const wanted = address.value
      const bound = await settle(
        `e-mail ${wanted}`,
        () => accountBindingService.bindEmail(wanted, code.value),
        async () => {
          const now = await accountBindingService.getEmailBinding()
          // Returns the binding only if the account now has the wanted address. Undefined means
          // that this attempt is not confirmed, for example because the old address is still
          // linked.
          return normalizeEmail(now.email) === wanted ? now : undefined
        },
      )
      // Prefers the server's form of the address and falls back to the requested one if the answer
      // has none.
      onBound(bound.email || wanted)
      showToast(translate('profile.email.success'), { icon: 'success' })
    },
    'profile.email.failed',
    tell,
  )

  const isBusy = computed(() => isSending.value || binding.isBusy.value)
  // Refuses the address that is already linked, and also blocks while a code is being sent or an
  // address is being linked, so the two requests can't overlap.
  const canSend = computed(
    () => isValid.value && address.value !== normalizeEmail(currentEmail()) && !isBusy.value,
  )
  // Builds on `canSend`, so an invalid or unchanged address can't be linked even with a complete
  // code.
  const canBind = computed(() => canSend.value && verification.isComplete.value)

  return {
    email,
    code,
    error,
    isBusy,
    isSending,
    isBinding: binding.isBusy,
    isValid,
    canSend,
    canBind,
    resendAt,
    // Both actions check their condition again, so a call that doesn't come from an enabled
    // button, such as a submit by keyboard, does nothing.
    send: async () => void (canSend.value && (await verification.send())),
    bind: async () => void (canBind.value && (await binding.run())),
  }
}
