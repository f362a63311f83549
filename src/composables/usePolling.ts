/** Asks again and again while its page is on screen; ends with the component that uses it. */
import { computed, type MaybeRefOrGetter, onScopeDispose, readonly, ref, toValue, watch } from 'vue'
import { usePage } from '@/runtime/lifecycle'
import { asksForLogin } from '@/services/base/refusal'
import { latestOnly } from '@/utils/latestOnly'
import { singleFlight } from '@/utils/singleFlight'
import { renewSession } from './renewSession'

/**
 * Waits for `interval` ms after each answer. A page that comes back asks at once. Where the session has
 * ended, the user is led to the login once, and the polls rest until the page shows again.
 */
export function usePolling(work: () => unknown, interval: MaybeRefOrGetter<number>) {
  const { isVisible } = usePage()
  const isRunning = ref(false)
  const isActive = computed(() => isRunning.value && isVisible.value)
  const begin = latestOnly()
  const ask = singleFlight(async () => work())
  let timer: ReturnType<typeof setTimeout> | undefined
  let wasLoginAsked = false

  async function poll(): Promise<void> {
    const isLatest = begin()
    try {
      await ask()
      wasLoginAsked = false
    } catch (error) {
      console.warn('[Polling] asked in vain', error)
      if (asksForLogin(error)) {
        if (!wasLoginAsked && isActive.value) wasLoginAsked = renewSession(error)
        return
      }
    }
    if (isLatest() && isActive.value) timer = setTimeout(poll, toValue(interval))
  }

  function pause(): void {
    begin()
    clearTimeout(timer)
  }

  watch(isActive, (active) => (active ? void poll() : pause()), { flush: 'sync' })
  onScopeDispose(pause)

  return {
    isRunning: readonly(isRunning),
    start: () => void (isRunning.value = true),
    stop: () => void (isRunning.value = false),
    /** Asks now, also while it is stopped; the next round is counted from here. */
    refresh(): Promise<void> {
      clearTimeout(timer)
      return poll()
    },
  }
}
