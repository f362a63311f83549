/** The phone's back key: here the browser's back button, Escape, and a swipe from the edge. */
import { isTabRoute } from '../definition'
import { getDeviceProfile } from '../device'
import { hideKeyboard, isForComposition, simulatedHeight } from '../keyboard'
import { backKeyTakers } from '../lifecycle'
import { openPages, stackChanged, topPage } from '../stack'
import { abandonOpening, navigateBackOrHome } from './index'
import { quitApp } from './outside'

export async function pressBack(): Promise<void> {
  if (simulatedHeight.value > 0) return hideKeyboard() // a phone closes a real keyboard by itself
  const page = topPage()
  if (backKeyTakers.ask() || abandonOpening() || page?.backPressed.ask()) return
  if (!page) return
  const isLast = openPages().length === 1 && page.settings.backQuits
  if (!isLast) await navigateBackOrHome().catch(() => {})
  else if (getDeviceProfile().os !== 'ios') quitApp() // an iPhone has no key for that
}

/**
 * Gives each page an entry in the browser's history, so that the browser's back button closes one page. After
 * every step, the position in the history is set to the number of open pages again.
 */
export function followHistory(): () => void {
  let position = (history.state as { depth?: number } | null)?.depth ?? 0
  /**
   * True while the app itself goes back, which the browser reports like a press of the button a moment
   * later.
   */
  let isTravelling = false

  function sync() {
    if (isTravelling) return
    const depth = openPages().length
    while (position < depth) history.pushState({ depth: ++position }, '')
    if (position > depth) {
      isTravelling = true
      history.go(depth - position)
    } else if (isTabRoute(openPages()[0]?.handle.route ?? '')) forgetStartPage()
  }

  /** Removes the page from the address once the user has gone home. Until then, a reload opens it again. */
  function forgetStartPage() {
    if (!/\/pages\//.test(location.pathname)) return
    history.replaceState(history.state, '', import.meta.env.BASE_URL)
  }

  function arrived({ state }: PopStateEvent) {
    const before = position
    position = (state as { depth?: number } | null)?.depth ?? 0
    if (isTravelling || position > before) {
      isTravelling = false
      return sync()
    }
    void pressBack().finally(sync)
  }

  // Marks the first entry. After a reload, the first `sync` goes back past the entries of pages that are gone.
  if (!history.state) history.replaceState({ depth: 0 }, '')
  window.addEventListener('popstate', arrived)
  const stop = stackChanged.add(sync)
  return () => {
    window.removeEventListener('popstate', arrived)
    stop()
  }
}

export function followEscape(): () => void {
  const pressed = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented || isForComposition(event)) return
    void pressBack()
  }
  window.addEventListener('keydown', pressed)
  return () => window.removeEventListener('keydown', pressed)
}
