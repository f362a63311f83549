/** Asks again and again while its page is on screen; ends with the component that uses it. */
import { computed, type MaybeRefOrGetter, onScopeDispose, readonly, ref, toValue, watch } from 'vue'
import { usePage } from '@/runtime/lifecycle'
import { latestOnly } from '@/utils/latestOnly'
import { singleFlight } from '@/utils/singleFlight'

/** Waits for `interval` ms after each answer. A page that comes back asks at once. */
export function usePolling(work: () => unknown, interval: MaybeRefOrGetter<number>) {
  const { isVisible } = usePage()
  const isRunning = ref(false)
  const isActive = computed(() => isRunning.value && isVisible.value)
  const begin = latestOnly()
  const ask = singleFlight(async () => work())
  let timer: ReturnType<typeof setTimeout> | undefined

  async function poll(): Promise<void> {
    const isLatest = begin()
    try {
      await ask()
    } catch (error) {
      console.warn('[Polling] asked in vain', error)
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
