/** The time between two codes. */
import { onScopeDispose, ref } from 'vue'

export function useResendWait() {
  /** In ms; 0 for at once. */
  const resendAt = ref(0)
  const isWaiting = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function stop() {
    clearTimeout(timer)
    resendAt.value = 0
    isWaiting.value = false
  }
  function start(seconds: unknown) {
    stop()
    const wait = Number(seconds) * 1000
    // 60 seconds give 60,000 ms. For a missing or unreadable value `wait` is NaN, which fails this
    // comparison as zero and negative values do, so no wait begins.
    if (!(wait > 0)) return
    resendAt.value = Date.now() + wait
    isWaiting.value = true
    timer = setTimeout(stop, wait)
  }
  onScopeDispose(() => clearTimeout(timer))
  return { resendAt, isWaiting, start, stop }
}
