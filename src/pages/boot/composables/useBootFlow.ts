/** Leads from the splash to the home page, past consent, a launch ad and a waiting link. */
import { onMounted, watch } from 'vue'
import { ensureAiConsent } from '@/composables/aiConsent'
import { useConfig } from '@/composables/useConfig'
import { useMinorMode } from '@/composables/useMinorMode'
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showModal } from '@/runtime/feedback'
import { getStartPage, onPageHide, onPageLoad, onPageShow, onPageUnload } from '@/runtime/lifecycle'
import { buildAhead, getTopPage, preparePage, reLaunch } from '@/runtime/navigation'
import {
  type PreparedLaunchAd,
  preparedLaunchAdHandoff,
  prepareLaunchAd,
} from '@/services/ads/launchAd'
import { flushPendingAppLink } from '@/services/launch/appLinkOpener'
import { isForcedUpdatePending } from '@/services/forcedUpdate'
import { scheduleAppUpdateCheck } from '@/services/launch/updateCheck'
import { keepBootLaunchOptions } from '@/utils/bootLaunchOptions'
import { isPrivacyAgreed } from '@/utils/privacy'
import { isIosApp } from '@/utils/systemInfo'
import { createLaunchAdGate } from './launchAdGate'

const BOOT = 'pages/boot/index'
const HOME = '/pages/index/index'
const CONFIG_IS_SLOW_AFTER = 3_000

/** Loads the ad's code too, as the home page stays inactive until the ad reports its end. */
async function prepareAd(): Promise<PreparedLaunchAd | undefined> {
  const ad = await prepareLaunchAd()
  if (ad) await import('@/components/ads/AdLaunchScreen.vue')
  return ad
}

export function useBootFlow(): void {
  const minorMode = useMinorMode()
  let isVisible = true
  let isUnloaded = false
  let isLeaving = false
  let isAdPhase = false
  let isReady = false
  let isConsentDeferred = false
  let preparedAd: PreparedLaunchAd | undefined
  /** The page that a link has asked for instead of the home page. */
  let linked = getStartPage()

  const gate = createLaunchAdGate({
    isAllowed: () =>
      isVisible && !isUnloaded && !isLeaving && isPrivacyAgreed() && !minorMode.isEnabled.value,
    prepare: prepareAd,
    ready(ad) {
      preparedAd = ad
      void leaveWhenReady()
    },
  })

  /** Loads the configuration in the background: the home page doesn't wait for it. */
  function loadConfig() {
    const slow = setTimeout(() => {
      console.warn('[Boot] the configuration is still loading, the home page opens anyway')
    }, CONFIG_IS_SLOW_AFTER)
    void useConfig()
      .initConfig()
      .catch((error: unknown) => console.error('[Boot] the configuration did not load', error))
      .finally(() => {
        clearTimeout(slow)
        if (isIosApp()) scheduleAppUpdateCheck()
      })
  }

  async function start() {
    try {
      const agreed = await ensureAiConsent()
      if (isUnloaded || isLeaving) return
      if (!isVisible) {
        isConsentDeferred = true
        return
      }
      if (agreed && linked) loadConfig()
      else if (agreed) {
        isAdPhase = true
        gate.start() // first, as the splash's time starts here
        loadConfig()
        buildAhead(HOME).catch(() => {}) // opening the page tries again, and reports failures
        return
      }
    } catch (error) {
      console.error('[Boot] the start failed', error)
    }
    await leaveWhenReady()
  }

  function leaveWhenReady(): Promise<void> {
    isReady = true
    return leave()
  }

  async function leave() {
    if (isUnloaded || !isVisible || isLeaving) return
    if (getTopPage()?.route.replace(/^\//, '') !== BOOT) return
    isLeaving = true
    // During a forced update, a waiting link isn't followed.
    if (!isForcedUpdatePending() && (await flushPendingAppLink())) return
    if (isUnloaded || !isVisible) {
      isLeaving = false
      return
    }
    preparedLaunchAdHandoff.set(preparedAd)
    try {
      await reLaunch(linked || (preparedAd ? `${HOME}?launch_ad=1` : HOME))
      await flushPendingAppLink() // a link that came while the home page opened
    } catch (error) {
      preparedLaunchAdHandoff.set()
      isLeaving = false
      console.error('[Boot] the first page did not open', error)
      if (isForcedUpdatePending()) return
      if (!linked || !wasCancelled(error)) return askToRetry()
      linked = '' // this user may not open the linked page
      await leave()
    }
  }

  async function askToRetry() {
    if (isUnloaded || !isVisible) return
    await showModal({
      title: translate('launch.home.open_failed'),
      content: translate('launch.home.retry_open'),
      confirmText: translate('common.retry'),
      showCancel: false,
    })
    await leave()
  }

  watch(isForcedUpdatePending, (isPending) => {
    if (!isPending && isReady) void leave()
  })
  onPageLoad(keepBootLaunchOptions)
  onMounted(() => {
    void start()
    preparePage(linked || HOME) // the splash leaves time for this
  })
  onPageShow(() => {
    isVisible = true
    if (isConsentDeferred) {
      isConsentDeferred = false
      void start()
    } else if (isReady) {
      void leave()
    }
  })
  onPageHide(() => {
    isVisible = false
    if (!isAdPhase) return
    gate.cancel()
    if (!isReady) preparedAd = undefined
    isReady = true
  })
  onPageUnload(() => {
    isUnloaded = true
    isVisible = false
    gate.cancel()
  })
}
