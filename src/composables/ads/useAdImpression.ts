/** Counts an ad as seen: half of it for a second, on a page that is shown and under no other popup. */
import { computed, nextTick, onMounted, onScopeDispose, type Ref, ref, watch } from 'vue'
import { isPageOverlaid } from '@/runtime/controls/useFreeMoment'
import { usePage } from '@/runtime/lifecycle'
import { observeVisibility } from '@/runtime/measure'
import { trackAdEvent } from '@/services/ads/adEvents'
import type { AdItem } from '@/services/ads/adTypes'
import { subscribePopups } from '../popupCoordinator'

const SEEN_FOR = 1_000
const HALF = 0.5

export function useAdImpression(
  currentAd: () => AdItem | undefined,
  isActive: () => boolean,
  element: Readonly<Ref<HTMLElement | null>>,
  /** The popup that shows the ad. */
  popupId?: string,
) {
  const { isVisible: isPageVisible } = usePage()
  const isOnTop = ref(false)
  const isInView = ref(false)
  const counted = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopObserving: (() => void) | undefined

  const isCountable = computed(() => isPageVisible.value && isOnTop.value && isActive())

  function count(ad = currentAd()) {
    if (!ad || !isCountable.value || counted.has(ad.decision_id)) return
    if (ad.decision_id !== currentAd()?.decision_id) return
    counted.add(ad.decision_id)
    trackAdEvent('impression', ad)
  }

  /** Waits while a sheet covers the page, unless the ad is in a popup itself. */
  function countWhenSeen() {
    if (!popupId && isPageOverlaid()) timer = setTimeout(countWhenSeen, SEEN_FOR)
    else count()
  }

  function stop() {
    stopObserving?.()
    stopObserving = undefined
    clearTimeout(timer)
    isInView.value = false
  }

  async function observe() {
    stop()
    await nextTick()
    const target = element.value
    if (!target || !isCountable.value || stopObserving) return
    stopObserving = observeVisibility(target, { thresholds: [0, HALF, 1] }, (ratio) => {
      clearTimeout(timer)
      isInView.value = ratio >= HALF
      if (isInView.value) timer = setTimeout(countWhenSeen, SEEN_FOR)
    })
  }

  watch([isCountable, () => currentAd()?.decision_id], observe, { flush: 'post' })
  onMounted(observe)
  const unsubscribe = subscribePopups(([first]) => {
    isOnTop.value = !first || first.id === popupId
  })
  onScopeDispose(() => {
    stop()
    unsubscribe()
  })

  return {
    visible: isInView,
    /** Call this before reporting a click, as the ad must have been reported as seen by then. */
    confirmClick: (ad?: AdItem) => count(ad),
  }
}
