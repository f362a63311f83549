/** To the login page and back, at a web page's wish. */
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import {
  addNavigationInterceptor,
  getOpenPages,
  navigateBack,
  navigateTo,
} from '@/runtime/navigation'
import { readAuthToken } from '@/utils/authToken'

const RESTS_FOR = 500

export function useLoginTrip() {
  let isUnderWay = false
  let hasLeft = false
  let returnedAt = -Infinity
  let tokenBefore = ''
  let release: (() => void) | undefined

  function end() {
    isUnderWay = false
    hasLeft = false
    release?.()
    release = undefined
  }

  /** Guests leave the login page for the discover tab; here they came from a web page. */
  function leadGuestsBack() {
    release = addNavigationInterceptor('switchTab', (call) => {
      const [below, top] = getOpenPages().slice(-2)
      const isExit = call.url.replace(/^\/?/, '/').startsWith('/pages/discover/index')
      if (!isExit || top?.route !== 'pages/auth/login' || below?.route !== 'pages/ads/web') return
      call.cancel()
      void navigateBack()
    })
  }

  return {
    isUnderWay: () => isUnderWay,

    async start(isAllowed: () => Promise<boolean>): Promise<void> {
      if (isUnderWay || Date.now() - returnedAt < RESTS_FOR) return
      isUnderWay = true
      if (!(await isAllowed()) || !isUnderWay) return end()
      tokenBefore = readAuthToken()
      leadGuestsBack()
      try {
        await navigateTo('/pages/auth/login')
      } catch (error) {
        end()
        if (wasCancelled(error)) return
        showToast(translate('song.player.operation_failed_try_again_later'))
      }
    },

    pageHidden() {
      if (isUnderWay) hasLeft = true
    },
    /** True when somebody has signed in on the way. */
    pageShown(): boolean {
      if (!hasLeft) return false
      end()
      returnedAt = Date.now()
      const token = readAuthToken()
      return token !== '' && token !== tokenBefore
    },
    end,
  }
}
