/** Sets a password. The user confirms it with a code that is sent to their phone or e-mail address. */
import { computed, ref } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { useAction } from '@/composables/useAction'
import { useTimedLeave } from '@/composables/navigation/useTimedLeave'
import { useVerificationCode } from '@/composables/useVerificationCode'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onReachable } from '@/runtime/network'
import { onPageShow } from '@/runtime/lifecycle'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { asRecord } from '@/utils/serverFields'
import { isGoodPassword } from './passwordRule'

/**
 * Both fields must be non-empty before the form uses a recipient. recipientOf turns anything less
 * into null.
 */
interface Recipient {
  channel: string
  recipient_mask: string
}
const RESEND_SECONDS = 60

/** Returns null if the account has neither a phone number nor an e-mail address for the code. */
function recipientOf(data: unknown): Recipient | null {
  // The data is unchecked, so each field may be absent. An empty channel or mask counts as none,
  // for example channel '' gives null.
  const { channel, recipient_mask } = asRecord(data) as Partial<Recipient>
  return channel && recipient_mask ? { channel, recipient_mask } : null
}

/**
 * Loads the recipient at once, then offers send and submit. Sending and saving both go through
 * tell, so a failure either renews the session or ends up in error and a toast. The recipient, the
 * busy flags and the three input checks together decide canSend and canSubmit.
 */
export function usePasswordForm() {
  const leave = useTimedLeave()
  const recipient = ref<Recipient | null>(null)
  const loadError = ref('')
  const password = ref('')
  const confirmation = ref('')
  const error = ref('')

  // The trimmed password is the one that is checked, compared and sent, so spaces at its ends
  // never count towards the length.
  const wanted = computed(() => password.value.trim())
  const isGood = computed(() => isGoodPassword(wanted.value))
  // Two empty fields also match. isGood rules that case out, as 0 bytes is below the minimum.
  const isConfirmed = computed(() => confirmation.value.trim() === wanted.value)

  function fail(text: string) {
    error.value = text
    showToast(text)
  }
  // A truthy result of renewSession ends the matter. Otherwise the text is shown.
  const tell = (text: string, failure: unknown) => void (renewSession(failure) || fail(text))

  const { run: load, isBusy: isLoading } = useAction(
    async () => {
      loadError.value = ''
      error.value = ''
      const data = unwrap(await authService.getPasswordRecipient())
      // A missing channel is treated as a failed load, unlike an empty one, which means that the
      // account has no recipient.
      if (asRecord(data).channel === undefined) throw new Error('no word of a recipient')
      recipient.value = recipientOf(data)
    },
    'profile.email.failed',
    (text, failure) => {
      loadError.value = text
      // Unlike tell, this sets loadError even if the session is renewed, which lets onPageShow
      // load again once the user is back and authenticated.
      renewSession(failure)
    },
  )
  // Loads again only after a failed load, so a recipient already shown is not requested twice.
  onReachable(() => void (loadError.value && load()))

  const verification = useVerificationCode({
    async request() {
      error.value = ''
      const data = unwrap(await authService.sendPasswordCode())
      // An answer that names no recipient keeps the one already shown.
      recipient.value = recipientOf(data) ?? recipient.value
      showToast(translate('auth.login.verification_code_sent'))
      return RESEND_SECONDS
    },
    fallbackKey: 'settings.password.failed_send_verification_code',
    tell,
  })
  const { code, isSent: isCodeSent, isSending, isWaiting, resendAt } = verification
  // Pasted codes may hold spaces or dashes: '123 456' becomes '123456'. Only the digits 0 to 9
  // survive.
  const digits = computed(() => code.value.replace(/\D/g, ''))
  const isCodeWhole = computed(() => digits.value.length === 6)

  const { run: save, isBusy: isSubmitting } = useAction(
    async () => {
      error.value = ''
      unwrap(await authService.setPassword({ code: digits.value, password: wanted.value }))
      showToast(translate('settings.password.password_set_successfully'), { icon: 'success' })
      // The fields are cleared only after success, so a refused code leaves the passwords in place
      // for another try.
      password.value = ''
      confirmation.value = ''
      code.value = ''
      leave(700)
    },
    'settings.password.setting_failed_try_again',
    (text, failure) => tell(verification.explainRefusal(failure) ?? text, failure),
  )

  const isReady = computed(() => !!recipient.value && !isSubmitting.value && !isSending.value)
  const canSend = computed(() => isReady.value && !isWaiting.value)
  const canSubmit = computed(
    () => isReady.value && isGood.value && isConfirmed.value && isCodeWhole.value,
  )

  // The checks run in the order of the fields and stop at the first problem, so the user reads one
  // message at a time.
  async function submit() {
    if (!isGood.value) {
      return fail(translate('settings.password.enter_new_password_6_32_digits'))
    }
    if (!isConfirmed.value) {
      return fail(translate('settings.password.passwords_entered_twice_inconsistent'))
    }
    if (!isCodeWhole.value) {
      return fail(translate('settings.password.enter_6_digit_verification_code'))
    }
    await save()
  }

  void load()
  onPageShow(() => {
    if (loadError.value && authService.isAuthenticated()) void load()
  })

  return {
    recipient,
    isLoading,
    loadError,
    password,
    confirmation,
    code,
    error,
    isGood,
    isConfirmed,
    isCodeSent,
    isSending,
    isSubmitting,
    canSend,
    canSubmit,
    resendAt,
    load,
    // Does nothing while a code is being sent, the wait is running, a save is under way or no
    // recipient is known.
    send: async () => void (canSend.value && (await verification.send())),
    submit,
  }
}
