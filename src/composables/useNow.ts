import { onScopeDispose, type Ref, ref } from 'vue'
import { usePage } from '@/runtime/lifecycle'

/** The current time in ms, updated every second while the page is on screen. */
export function useNow(): Readonly<Ref<number>> {
  const { isVisible } = usePage()
  const now = ref(Date.now())
  const timer = setInterval(() => {
    if (isVisible.value) now.value = Date.now()
  }, 1000)
  onScopeDispose(() => clearInterval(timer))
  return now
}
