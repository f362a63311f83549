/** A code that proves a phone number or an e-mail address, and the time until the next can be sent. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { errorKeyOf, isUnanswered } from '@/services/base/refusal'
import { useAction } from './useAction'

interface VerificationCodeOptions {
  /** The number or address that the code is for. The code isn't valid for any other. */
  target?: () => string
  /** Asks the server to send a code. Resolves with the seconds until the next one can be sent. */
  request: () => Promise<number | undefined>
  fallbackKey: PlainMessageKey
  tell?: (text: string, error: unknown) => void
}

export function useVerificationCode({
  target = () => '',
  request,
  fallbackKey,
  tell,
}: VerificationCodeOptions) {
  const code = ref('')
  const sentTo = ref<string>()
  const isSent = computed(() => sentTo.value === target())
  watch(target, () => (code.value = ''))

  /** Time at which the next code can be sent; 0 if that is possible now. */
  const resendAt = ref(0)
  const isWaiting = computed(() => resendAt.value > 0)
  let timer: ReturnType<typeof setTimeout> | undefined

  function wait(seconds = 0) {
    clearTimeout(timer)
    resendAt.value = seconds > 0 ? Date.now() + seconds * 1000 : 0
    if (seconds > 0) timer = setTimeout(wait, seconds * 1000)
  }
  onScopeDispose(() => clearTimeout(timer))

  function drop() {
    code.value = ''
    sentTo.value = undefined
  }

  /** The code in a form whose answer was lost. It may be used up. */
  let lostCode = ''

  /**
   * Call this when a form with the code has failed, and the server can't be asked whether it has worked.
   * Returns the text for the user if the code was refused because it is used up.
   */
  function explainRefusal(failure: unknown): string | undefined {
    const isLost = failure instanceof Error && isUnanswered(failure)
    if (isLost) lostCode = code.value
    else if (lostCode && code.value === lostCode && errorKeyOf(failure).includes('CODE')) {
      return translate('auth.login.code_used_up')
    }
    return undefined
  }

  const sending = useAction(
    async () => {
      const receiver = target()
      const hadCode = isSent.value
      drop()
      try {
        wait(await request())
        sentTo.value = receiver
      } catch (error) {
        // The code may arrive although the answer didn't. If the server refuses another one, the last still works.
        if (hadCode || isUnanswered(error)) sentTo.value = receiver
        throw error
      }
    },
    fallbackKey,
    tell,
  )

  return {
    code,
    isSent,
    /** True if there are six digits, and the code was sent to the current target. */
    isComplete: computed(() => isSent.value && /^\d{6}$/.test(code.value)),
    isSending: sending.isBusy,
    isWaiting,
    resendAt,
    explainRefusal,
    /** Starts the wait for a code that was sent before this form opened. */
    wait,
    send: async () => void (isWaiting.value || (await sending.run())),
    /** Starts a new round, with neither a code nor a wait. */
    reset() {
      drop()
      wait()
    },
  }
}
