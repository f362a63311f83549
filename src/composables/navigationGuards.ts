/** What may be opened: only listening while minor mode is on. */
import { addNavigationInterceptor } from '@/runtime/navigation'
import { useMinorMode } from './useMinorMode'

export const minorModeAllowedPages = [
  '/pages/index/index',
  '/pages/discover/index',
  '/pages/profile/minor-mode',
  '/pages/song/detail',
]

export function isAllowedForMinors(url: string): boolean {
  // Drops the query and ensures one leading slash: `pages/song/detail?id=3` becomes
  // `/pages/song/detail`. The slash added to `page` below keeps out longer names such as
  // `/pages/song/details`.
  const path = url.split('?', 1)[0]!.replace(/^\/?/, '/')
  return minorModeAllowedPages.some((page) => path === page || path.startsWith(`${page}/`))
}

/**
 * A second call would add the interceptor again, and `guard` would run twice for one refused page.
 */
let isInstalled = false

export function installNavigationGuards(): void {
  if (isInstalled) return
  isInstalled = true
  const { guard } = useMinorMode()
  addNavigationInterceptor(['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'], (call) => {
    if (!isAllowedForMinors(call.url) && guard()) call.cancel()
  })
}
