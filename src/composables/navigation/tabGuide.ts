/** Shows a hint once a day, which points from the chat tab to discovery, or from there to the chat. */
import { onMounted, onScopeDispose, ref, watch } from 'vue'
import { usePage } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { useMinorMode } from '../useMinorMode'
import type { TabKey } from './useTabNavigation'

const SHOWN_ON_KEY = 'qova_guide_bubble_last_date'
/** Time in ms without a hint after the page is first seen. */
const FIRST_LOOK = 2_000
const SHOW_AFTER = 1_500
const SHOWN_FOR = 5_000

const today = () => new Date().toDateString()

const isDue = () => storage.get(SHOWN_ON_KEY) !== today()
const remember = () => storage.keep(SHOWN_ON_KEY, today())

/** Returns the tab that the hint points at, or undefined while there is no hint. */
export function useTabGuide(activeTab: () => TabKey) {
  const target = ref<'chat' | 'vibe'>()
  const { isVisible } = usePage()
  const { isEnabled: isMinorMode } = useMinorMode()
  let timer: ReturnType<typeof setTimeout> | undefined
  let hasArrived = false

  /** Starts the first wait once the page is seen, which may be long after it was built. */
  function arrive() {
    if (!isVisible.value || timer) return
    timer = setTimeout(() => {
      hasArrived = true
      plan()
    }, FIRST_LOOK)
  }

  function plan() {
    if (!hasArrived) return arrive()
    clearTimeout(timer)
    target.value = undefined
    const tab = activeTab()
    if (!isVisible.value || isMinorMode.value || tab === 'mine' || !isDue()) return
    timer = setTimeout(() => {
      target.value = tab === 'vibe' ? 'chat' : 'vibe'
      remember()
      timer = setTimeout(() => (target.value = undefined), SHOWN_FOR)
    }, SHOW_AFTER)
  }

  onMounted(arrive)
  watch([activeTab, isVisible], plan)
  onScopeDispose(() => clearTimeout(timer))
  return target
}
