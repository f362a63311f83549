/** Setting a password, with a code to the phone or e-mail address of the account as proof. */
import { computed, onMounted, ref } from 'vue'
import { renewSession } from '@/components/account/renewSession'
import { useResendWait } from '@/components/account/useResendWait'
import { useTimedLeave } from '@/composables/useTimedLeave'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onPageShow } from '@/runtime/lifecycle'
import { authService } from '@/services/authService'
import { readRefusal } from '@/services/base/refusal'
import { isSuccess } from '@/services/base/unwrap'
import { asRecord } from '@/utils/serverFields'
import { isGoodPassword } from '../utils/passwordRule'

/**
 * Where a code goes: the channel, and the masked address that may be shown.
 */
interface Recipient {
  channel: string
  recipient_mask: string
}
/**
 * Passed to the wait after a code was sent; canSend stays false while that wait runs.
 */
const RESEND_SECONDS = 60

/** Null where codes can go nowhere yet. */
function recipientOf(data: unknown): Recipient | null {
  // One field without the other is treated as no recipient, so canSend and canSubmit stay false.
  const { channel, recipient_mask } = asRecord(data) as Partial<Recipient>
  return channel && recipient_mask ? { channel, recipient_mask } : null
}

export function usePasswordForm() {
  const leave = useTimedLeave()
  const wait = useResendWait()

  const recipient = ref<Recipient | null>(null)
  const isLoading = ref(true)
  const loadError = ref('')
  const password = ref('')
  const confirmation = ref('')
  const code = ref('')
  const error = ref('')
  const isCodeSent = ref(false)
  const isSending = ref(false)
  const isSubmitting = ref(false)

  // The trimmed text is checked, compared and sent, so " abc123 " sets the password "abc123".
  const wanted = computed(() => password.value.trim())
  const isGood = computed(() => isGoodPassword(wanted.value))
  const isConfirmed = computed(() => confirmation.value.trim() === wanted.value)
  // Drops spaces and dashes from a pasted code: "123 456" becomes "123456" and counts as whole.
  const digits = computed(() => code.value.replace(/\D/g, ''))
  const isCodeWhole = computed(() => digits.value.length === 6)
  // Sending and submitting exclude each other here, because a successful send empties the code
  // field that a submission reads.
  const canSend = computed(
    () => !!recipient.value && !isSubmitting.value && !isSending.value && !wait.isWaiting.value,
  )
  const canSubmit = computed(
    () =>
      !!recipient.value &&
      !isSending.value &&
      !isSubmitting.value &&
      isGood.value &&
      isConfirmed.value &&
      isCodeWhole.value,
  )

  // Keeps the text on the page as well as in the toast, which disappears.
  function fail(text: string) {
    error.value = text
    showToast(text)
  }
  // If renewSession takes care of the failure, no error is shown. Otherwise the server's message
  // goes before the general text.
  function refuse(from: unknown, otherwise: PlainMessageKey) {
    if (!renewSession(from)) fail(readRefusal(from).message || translate(otherwise))
  }

  async function load() {
    isLoading.value = true
    loadError.value = ''
    error.value = ''
    try {
      const answer = await authService.getPasswordRecipient()
      // An answer without a channel field is thrown as a failure. A null channel passes: the page
      // then loads without an error, but recipient is null and no code can be sent.
      if (!isSuccess(answer) || asRecord(answer.data).channel === undefined) throw answer
      recipient.value = recipientOf(answer.data)
    } catch (failure) {
      // Set even when renewSession handles the failure, because the page-show hook below uses this
      // text as its sign to load again.
      loadError.value = readRefusal(failure).message || translate('profile.email.failed')
      if (!renewSession(failure)) showToast(loadError.value)
    }
    isLoading.value = false
  }

  async function send() {
    // Also stops a second tap that comes while the first request runs or the wait isn't over.
    if (!canSend.value) return
    isSending.value = true
    error.value = ''
    try {
      const answer = await authService.sendPasswordCode()
      if (!isSuccess(answer)) throw answer
      // If the answer names no complete recipient, the one from load stays on the page.
      recipient.value = recipientOf(answer.data) ?? recipient.value
      isCodeSent.value = true
      // Digits typed for an earlier code shouldn't be submitted with the new one.
      code.value = ''
      wait.start(RESEND_SECONDS)
      showToast(translate('auth.login.verification_code_sent'))
    } catch (failure) {
      refuse(failure, 'settings.password.failed_send_verification_code')
    }
    isSending.value = false
  }

  async function submit() {
    // Checks run in this order and the first failure gives the message, so the user hears about
    // the password before the code.
    if (!isGood.value) {
      return fail(translate('settings.password.enter_new_password_6_32_digits'))
    }
    if (!isConfirmed.value) {
      return fail(translate('settings.password.passwords_entered_twice_inconsistent'))
    }
    // Set before the request and cleared after it, this flag keeps a double tap from sending the
    // password twice.
    if (isSubmitting.value) return
    if (!isCodeWhole.value) {
      return fail(translate('settings.password.enter_6_digit_verification_code'))
    }
    isSubmitting.value = true
    error.value = ''
    try {
      const answer = await authService.setPassword({ code: digits.value, password: wanted.value })
      if (!isSuccess(answer)) throw answer
      showToast(translate('settings.password.password_set_successfully'), { icon: 'success' })
      // Emptying the code makes canSubmit false again, so the form can't be submitted once more
      // before the page leaves.
      password.value = ''
      confirmation.value = ''
      code.value = ''
      leave(700)
    } catch (failure) {
      refuse(failure, 'settings.password.setting_failed_try_again')
    }
    isSubmitting.value = false
  }

  onMounted(load)
  // Loads again when the user returns signed in after a failed load, for example from the login
  // page. Without a load error, the page keeps its data and typed text.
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
    resendAt: wait.resendAt,
    load,
    send,
    submit,
  }
}
