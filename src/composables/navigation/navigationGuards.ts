/** Guards navigation: no page opens while an update is due, and only listening pages in minor mode. */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { addNavigationInterceptor, type NavigationCall } from '@/runtime/navigation'
import { isForcedUpdatePending } from '@/services/forcedUpdate'
import { useMinorMode } from '../useMinorMode'

export const minorModeAllowedPages = [
  '/pages/index/index',
  '/pages/discover/index',
  '/pages/profile/minor-mode',
  '/pages/song/detail',
]

export function isAllowedForMinors(url: string): boolean {
  const path = url.split('?', 1)[0]!.replace(/^\/?/, '/')
  return minorModeAllowedPages.some((page) => path === page || path.startsWith(`${page}/`))
}

/** True when the call was refused. */
function holdForUpdate(call: NavigationCall): boolean {
  if (!isForcedUpdatePending()) return false
  showToast(translate('app.update_required'))
  call.cancel()
  return true
}

/** Call this once at launch, after `installAppLinkInterceptor`, which turns links into page addresses. */
export function installNavigationGuards(): void {
  const { guard } = useMinorMode()
  addNavigationInterceptor(['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'], (call) => {
    if (!holdForUpdate(call) && !isAllowedForMinors(call.url) && guard()) call.cancel()
  })
  addNavigationInterceptor('navigateBack', holdForUpdate)
}
