/** Repeats a request while its page is on screen, as long as the component that uses it exists. */
import { computed, type MaybeRefOrGetter, onScopeDispose, readonly, ref, toValue, watch } from 'vue'
import { usePage } from '@/runtime/lifecycle'
import { asksForLogin } from '@/services/base/refusal'
import { latestOnly } from '@/utils/latestOnly'
import { singleFlight } from '@/utils/singleFlight'
import { renewSession } from './renewSession'

/**
 * Runs `work` again `interval` ms after each answer, and at once when the page is shown again. If the
 * session has ended, it opens the login once, and pauses until the page is shown again.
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
    /** Runs `work` now, even while polling is stopped. The interval then starts over. */
    refresh(): Promise<void> {
      clearTimeout(timer)
      return poll()
    },
  }
}
