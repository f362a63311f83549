/** The launch ad on screen. It counts down, and closes for anything more important. */
import { onMounted, onScopeDispose, type Ref, ref, watch } from 'vue'
import { onPageHide } from '@/runtime/lifecycle'
import { trackAdEvent } from '@/services/ads/adEvents'
import { isStillValid } from '@/services/ads/adSlots'
import type { PreparedLaunchAd } from '@/services/ads/launchAd'
import { openAd } from '@/services/ads/openAd'
import { isForcedUpdatePending } from '@/services/forcedUpdate'
import { isPrivacyAgreed } from '@/utils/privacy'
import {
  type PopupEntry,
  popupPriorities,
  registerPopup,
  releasePopup,
  subscribePopups,
} from '../popupCoordinator'
import { useAdImpression } from './useAdImpression'
import { useMinorMode } from '../useMinorMode'

const POPUP = 'unified-ad-launch'
const LOADS_WITHIN = 800
const USUAL_SECONDS = 5
const MOST_SECONDS = 10
const TICK = 200

export function useLaunchAd(
  prepared: () => PreparedLaunchAd | undefined,
  element: Readonly<Ref<HTMLElement | null>>,
  onFinish: () => void,
) {
  const { isEnabled: isMinorMode } = useMinorMode()
  // Read once at setup, so a later change of the prepared ad doesn't reach this instance.
  const slot = prepared()?.slot
  const ad = slot?.items[0]
  const state = ref<'pending' | 'ready' | 'finished'>('pending')
  const isClicking = ref(false)
  const secondsLeft = ref(0)
  let loading: ReturnType<typeof setTimeout> | undefined
  let counting: ReturnType<typeof setInterval> | undefined
  let unsubscribe: (() => void) | undefined

  const { confirmClick } = useAdImpression(
    () => ad,
    () => state.value === 'ready',
    element,
    POPUP,
  )

  const msLeft = () => (slot?.valid_until ?? 0) * 1_000 - Date.now()

  // Only the first call has an effect. The state changes before the popup is released and onFinish
  // runs, so a further call caused by either of them, or by the scope's disposal, returns at once.
  function finish() {
    if (state.value === 'finished') return
    state.value = 'finished'
    clearTimeout(loading)
    clearInterval(counting)
    unsubscribe?.()
    releasePopup(POPUP)
    onFinish()
  }
  function imageFailed() {
    if (state.value === 'finished') return
    if (ad) trackAdEvent('load_failed', ad)
    finish()
  }

  function countDown() {
    // The end is a fixed moment, so late ticks don't stretch the countdown. With 5 seconds to go
    // but a slot valid for only 3.1 s, it ends after 3.1 s and the first tick shows 3.
    const end = Date.now() + Math.min(secondsLeft.value * 1_000, msLeft())
    clearInterval(counting)
    counting = setInterval(() => {
      secondsLeft.value = Math.max(0, Math.ceil((end - Date.now()) / 1_000))
      if (secondsLeft.value === 0) finish()
    }, TICK)
  }

  function mayShow(popups: PopupEntry[]): boolean {
    return (
      !!ad &&
      isStillValid(slot?.valid_until) &&
      !isMinorMode.value &&
      !isForcedUpdatePending() &&
      isPrivacyAgreed() &&
      popups.every(({ priority }) => priority < popupPriorities.aiConsent)
    )
  }

  onMounted(() => {
    let popups: PopupEntry[] = []
    // Subscribes and unsubscribes in one go, just to read the popups that are already there. This
    // relies on the listener being called during the subscription.
    subscribePopups((now) => (popups = now))()
    if (!mayShow(popups)) return finish()
    const wanted = Number(slot?.display?.duration_seconds) || USUAL_SECONDS
    // A wanted 30 becomes 10, a missing or zero duration becomes 5, and a slot valid for another
    // 3.2 s gives at most 4.
    secondsLeft.value = Math.max(1, Math.min(MOST_SECONDS, wanted, Math.ceil(msLeft() / 1_000)))
    loading = setTimeout(imageFailed, Math.min(LOADS_WITHIN, msLeft()))
    registerPopup(POPUP, popupPriorities.launchAd)
    unsubscribe = subscribePopups(([first]) => {
      if (first && first.id !== POPUP) finish()
    })
    // If the listener closed the ad during the subscription itself, finish had no unsubscribe
    // function to call yet.
    if (state.value === 'finished') unsubscribe()
  })
  watch([isMinorMode, isForcedUpdatePending], ([isMinor, mustUpdate]) => {
    if (isMinor || mustUpdate) finish()
  })
  // Opening the ad's page can hide this one. The ad then stays until openDestination knows the
  // result.
  onPageHide(() => {
    if (!isClicking.value) finish()
  })
  onScopeDispose(finish)

  return {
    ad,
    state,
    isClicking,
    secondsLeft,
    imageFailed,
    imageLoaded({ width, height }: { width: number; height: number }) {
      if (state.value !== 'pending') return
      // An image without a size counts as failed, like one that doesn't load in time.
      if (!width || !height) return imageFailed()
      if (!isStillValid(slot?.valid_until)) return finish()
      clearTimeout(loading)
      state.value = 'ready'
      countDown()
    },
    skip() {
      if (ad) trackAdEvent('skip', ad)
      finish()
    },
    /** Opens the ad's page. If that fails, the countdown continues. */
    async openDestination() {
      if (!ad || state.value !== 'ready' || isClicking.value) return
      isClicking.value = true
      clearInterval(counting)
      confirmClick()
      const isOpen = await openAd(ad)
      isClicking.value = false
      // The ad may have been closed while the page was opening, so the countdown restarts only
      // from 'ready', with the seconds last displayed.
      if (isOpen) finish()
      else if (state.value === 'ready') countDown()
    },
  }
}
