/** Opens the login page when a web page asks for it, and then tells whether the user has signed in. */
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import { navigateTo } from '@/runtime/navigation'
import { readAuthToken } from '@/utils/authToken'

const RESTS_FOR = 500

export function useLoginTrip() {
  let isUnderWay = false
  let hasLeft = false
  let returnedAt = -Infinity
  let tokenBefore = ''

  function end() {
    isUnderWay = false
    hasLeft = false
  }

  return {
    isUnderWay: () => isUnderWay,

    async start(isAllowed: () => Promise<boolean>): Promise<void> {
      if (isUnderWay || Date.now() - returnedAt < RESTS_FOR) return
      isUnderWay = true
      if (!(await isAllowed()) || !isUnderWay) return end()
      tokenBefore = readAuthToken()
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
    /** Returns true if somebody has signed in on the login page. */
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
