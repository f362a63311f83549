/** A code that proves a phone number or an e-mail address, and the time until the next can be sent. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import type { PlainMessageKey } from '@/locales/translate'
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

  const sending = useAction(
    async () => {
      const receiver = target()
      drop()
      const seconds = await request()
      sentTo.value = receiver
      wait(seconds)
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
