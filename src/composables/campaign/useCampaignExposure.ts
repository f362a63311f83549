/** Tells once for each key that an offer was really seen: half of it, under no other popup. */
import { computed, onScopeDispose, type Ref, ref, watch } from 'vue'
import { observeVisibility } from '@/runtime/measure'
import { isTopPopup, subscribePopups } from '../popupCoordinator'

const HALF = 0.5

interface Exposure {
  element: Readonly<Ref<HTMLElement | null>>
  active(): boolean
  /** An empty one never counts. */
  key(): string
  /** The popup that shows the offer. Without it the offer counts only while no popup waits. */
  popupId?: string
  /** ms that it has to be seen. */
  delay?: number
  shown(): void
}

export function useCampaignExposure(offer: Exposure) {
  const { element, popupId = '', delay = 1_000 } = offer
  const isOnTop = ref(false)
  const isInView = ref(false)
  const isSeen = computed(() => offer.active() && isOnTop.value && isInView.value)
  let told = ''
  let timer: ReturnType<typeof setTimeout> | undefined

  function tell() {
    const key = offer.key()
    if (!key || key === told || !offer.active() || !isOnTop.value) return
    told = key
    offer.shown()
  }

  onScopeDispose(subscribePopups(() => (isOnTop.value = isTopPopup(popupId))))
  watch(element, (target, _, onCleanup) => {
    if (!target) return
    onCleanup(
      observeVisibility(target, { thresholds: [0, HALF, 1] }, (ratio) => {
        isInView.value = ratio >= HALF
      }),
    )
  })
  watch(
    [isSeen, offer.key],
    ([isOn]) => {
      clearTimeout(timer)
      if (!isOn) return
      if (delay) timer = setTimeout(tell, delay)
      else tell()
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))

  /** A tap counts as seen. */
  return { confirmClick: tell }
}
