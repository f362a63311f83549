/** Reports once per key that the user has seen an offer: at least half of it, with no other popup on top. */
import { computed, onScopeDispose, type Ref, ref, watch } from 'vue'
import { observeVisibility } from '@/runtime/measure'
import { isTopPopup, subscribePopups } from '../popupCoordinator'

const HALF = 0.5

interface Exposure {
  element: Readonly<Ref<HTMLElement | null>>
  active(): boolean
  /** Identifies what is reported. Nothing is reported for an empty key. */
  key(): string
  /**
   * Id of the popup that contains the offer. Without it, the offer counts only while no popup is open or
   * waiting.
   */
  popupId?: string
  /** Time in ms for which the offer has to be visible. */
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
