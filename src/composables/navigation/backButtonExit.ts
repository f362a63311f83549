/** Leaves the app when Android's back key is pressed twice on the first page. */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onBackPress } from '@/runtime/lifecycle'
import { getOpenPages, quitApp } from '@/runtime/navigation'
import { detectAppPlatform } from '@/utils/systemInfo'

const SECOND_PRESS_WITHIN = 2_000

/** Time of the last press, shared by all pages: changing the tab between two presses doesn't start over. */
let pressedAt = -Infinity

/** Called while the boot page or a tab page is set up. */
export function installBackButtonExit(): void {
  if (detectAppPlatform() !== 'android') return
  onBackPress(() => {
    if (getOpenPages().length !== 1) return false
    const now = Date.now()
    if (now - pressedAt < SECOND_PRESS_WITHIN) {
      pressedAt = -Infinity
      quitApp()
    } else {
      pressedAt = now
      showToast(translate('app.press_back_again_to_exit'))
    }
    return true
  })
}
