/** Shows an ad's web page inside the app, and answers the requests of trusted sites. */
import { computed, onMounted, type Ref, ref, watch } from 'vue'
import { translate } from '@/locales/translate'
import type WebFrame from '@/runtime/controls/WebFrame.vue'
import { wasCancelled } from '@/runtime/error'
import { showToast, showWaitingDialog, type WaitingDialog } from '@/runtime/feedback'
import { loadedOrigin } from '@/runtime/http'
import {
  onBarButtonTap,
  onPageHide,
  onPageLoad,
  onPageShow,
  onPageUnload,
  usePage,
} from '@/runtime/lifecycle'
import { buildUrl, navigateBackOrHome, navigateTo } from '@/runtime/navigation'
import { shareWithSystem } from '@/runtime/share'
import { normalizeExternalAdUrl } from '@/services/ads/adAction'
import { openAppLink } from '@/services/launch/appLinkOpener'
import { authService } from '@/services/authService'
import { readAuthToken } from '@/utils/authToken'
import { stripOpenToken } from '../utils/openToken'
import { createWebviewBridge, type WebviewBridge } from '../utils/webviewBridge'
import { errorCodeOf, useAttempts, type ViewError } from './useAttempts'
import { useLoginTrip } from './useLoginTrip'

const LONGEST_TITLE = 120

const tellFailure = () => showToast(translate('song.player.operation_failed_try_again_later'))

/**
 * The address is checked when the page loads, and the bridge is opened once the frame is mounted.
 * The bridge then calls `load` with the address to show, which sets `src`, and the frame's events
 * come back through `loading`, `loaded` and `failed`.
 */
export function useAdWebPage(frame: Readonly<Ref<InstanceType<typeof WebFrame> | null>>) {
  const { isVisible } = usePage()
  const sourceUrl = ref('')
  /** The frame's address. */
  const src = ref('')
  const hasFailed = ref(false)
  const trip = useLoginTrip()
  let bridge: WebviewBridge | undefined
  let isMembershipAsked = false
  // Raised by each membership request and each time the page is hidden, so that an answer that
  // comes too late can be told by its old number.
  let visit = 0
  let isSharing = false

  function close() {
    bridge?.dispose()
    bridge = undefined
  }
  const attempts = useAttempts(
    () => sourceUrl.value,
    () => {
      // Emptying `src` also matters for a retry: `load` ignores an address equal to `src`, so the
      // same address could otherwise not be loaded again.
      close()
      src.value = ''
      hasFailed.value = true
    },
  )
  /** Returns the address that the frame shows, or the ad's own while the frame is still empty. */
  function currentUrl(): string {
    const url = frame.value?.getUrl()
    return url && url !== 'about:blank' ? url : sourceUrl.value
  }

  function open() {
    const own = createWebviewBridge({
      view: {
        getUrl: currentUrl,
        runScript: async (code) => frame.value?.runScript(code),
        loadedOrigin,
      },
      getToken: readAuthToken,
      getOpenToken: authService.getOpenInBrowserToken,
      load(url) {
        // An unchanged `src` makes the frame load nothing, so no event would end the time limit
        // that `attempts.load` starts.
        if (url === src.value) return
        attempts.load()
        src.value = url
      },
      notice: showToast,
    })
    bridge = own
    void own.open(sourceUrl.value)
  }

  onPageLoad(({ launch, url }) => {
    if (launch === '1') return void navigateBackOrHome()
    try {
      // If this throws, `sourceUrl` stays empty. Nothing is opened on mounting then, and
      // `canRetry` is false.
      sourceUrl.value = stripOpenToken(normalizeExternalAdUrl(url))
      attempts.begin()
    } catch (error) {
      console.warn('[Ads] the address of the page is refused', error)
      hasFailed.value = true
    }
  })
  onMounted(() => {
    if (sourceUrl.value) open()
  })

  async function openMembership(own: WebviewBridge, url: string) {
    const asked = ++visit
    isMembershipAsked = true
    try {
      const request = await own.requestMembership(url)
      // With `asked` at 1, hiding the page raises `visit` to 2, so the request is dropped even if
      // the page is visible again by now. It is also dropped if a retry or a failure has replaced
      // or closed the bridge.
      if (!request || !isVisible.value || asked !== visit || bridge !== own) return
      // A failed navigation becomes false instead of an exception, so the web page gets its reply
      // either way.
      const isOpen = await navigateTo(buildUrl('/pages/features/membership', request.query)).then(
        () => true,
        () => false,
      )
      own.replyMembership(request, isOpen)
    } finally {
      isMembershipAsked = false
    }
  }

  /** Handles a link from the web page to the app. The frame never loads such addresses. */
  function follow({ url }: { url: string }) {
    if (!isVisible.value || isMembershipAsked || trip.isUnderWay()) return
    // The colon keeps `qova-app:` addresses out of this branch. Those need the bridge, which
    // decides whether the site may ask.
    if (/^qova:/i.test(url)) return void openAppLink(url)
    const own = bridge
    if (!own) return
    if (url.startsWith('qova-app://membership?')) void openMembership(own, url)
    else void trip.start(async () => (await own.canRequestLogin(url)) && isVisible.value)
  }

  onPageHide(() => {
    visit++
    trip.pageHidden()
  })
  onPageShow(() => {
    // Without a new sign-in the bridge is only refreshed. After one, the address shown last is
    // opened again, this time with the new token available.
    if (!trip.pageShown()) return void bridge?.refresh()
    try {
      void bridge?.open(normalizeExternalAdUrl(currentUrl()))
    } catch {
      // The address can't be opened in the app, so the web page stays as it is.
    }
  })
  onPageUnload(() => {
    // Ending the trip first keeps a login check that is still waiting from opening the login page
    // afterwards.
    trip.end()
    attempts.cancel()
    close()
  })

  async function share() {
    if (isSharing || !sourceUrl.value) return
    isSharing = true
    try {
      // Shares the page that the user has reached, which may differ from the ad's first one, and
      // without its open token.
      const url = stripOpenToken(normalizeExternalAdUrl(currentUrl()))
      const title = (frame.value?.getTitle() ?? '').replace(/\s+/g, ' ').trim()
      const name = ['', 'null', 'undefined'].includes(title) ? 'QOVA' : title
      const summary = `${name.slice(0, LONGEST_TITLE)}\n${url}`
      await shareWithSystem({ type: 'text', summary, href: url })
    } catch (error) {
      if (!wasCancelled(error)) tellFailure()
    } finally {
      isSharing = false
    }
  }
  onBarButtonTap((index) => {
    if (index === 0) void share()
  })

  let waiting: WaitingDialog | undefined
  watch(
    () => attempts.isRunning.value && isVisible.value,
    (isWaiting) => {
      waiting?.close()
      waiting = isWaiting
        ? showWaitingDialog(translate('common.loading'), { modal: false, backKey: 'pass' })
        : undefined
    },
    { immediate: true, flush: 'sync' }, // closes the dialog before the page is gone
  )

  return {
    src,
    hasFailed,
    canRetry: computed(() => sourceUrl.value !== ''),
    follow,
    /** A redirect is part of the current load and doesn't restart its time limit. */
    loading() {
      // Only a page that had finished loading starts a new attempt here, as when the user follows
      // a link.
      if (attempts.state.value === 'ready') attempts.load()
    },
    loaded() {
      attempts.loaded()
      void bridge?.pageLoaded()
    },
    failed: (error: ViewError) => attempts.fail('native_error', errorCodeOf(error)),
    retry() {
      hasFailed.value = false
      attempts.begin()
      open()
    },
  }
}
