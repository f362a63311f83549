/** Hooks of the app and of its pages. Page hooks work in any component inside the page. */
import {
  computed,
  type ComputedRef,
  getCurrentInstance,
  nextTick,
  onBeforeMount,
  onMounted,
  onScopeDispose,
  ref,
} from 'vue'
import { createQuestion } from '../handlers'
import { onWindowResize, type WindowSize } from '../measure'
import { topPage } from '../stack'
import {
  anyPageShown,
  currentPage,
  type PageHandle,
  type ShareHandler,
  type SharePayload,
} from '../stack/page'

export { onAppError, onUnhandledFailure } from '../failures'
export {
  clearLaunchArgument,
  getLaunchArgument,
  getLaunchOptions,
  getStartPage,
  getShowOptions,
  leaveForeground,
  onAppHide,
  onAppLaunch,
  onAppShow,
  onNewIntent,
  receiveIntent,
  type LaunchOptions,
} from './app'
export type { PageHandle, SharePayload } from '../stack/page'

/** Runs before the page's own show hooks. */
export const onAnyPageShow = anyPageShown.add

/** Returns the page around the component. Outside a page it is a substitute that is always visible. */
export function usePage(): PageHandle {
  const page = currentPage()
  if (page) return page.handle
  return { id: 0, route: '', options: {}, fullPath: '', isVisible: ref(true), foregroundCount: 0 }
}

/** Keeps its last value while the page is covered, so that nothing is drawn there. */
export function whileSeen<T>(read: () => T): ComputedRef<T> {
  const { isVisible } = usePage()
  let isRead = false
  return computed<T>((before) => {
    if (!isVisible.value && isRead) return before as T
    isRead = true
    return read()
  })
}

/** Returns how often the page on top was there when the app came back from the background. */
export function getPageForegroundCount(): number {
  return topPage()?.handle.foregroundCount ?? 0
}

/**
 * Runs once, after the setup and before the first render, which doesn't wait for it. If the page was built in
 * advance, it runs when the page is opened.
 */
export function onPageLoad(handler: (query: Record<string, string>) => void | Promise<void>): void {
  const page = currentPage()
  if (!page || page.isMounted || !getCurrentInstance()) return
  const load = () => handler({ ...page.handle.options })
  if (page.isAhead) page.loaded.add(load)
  else onBeforeMount(load)
}

/** Runs once, after the first show. */
export function onPageReady(handler: () => void): void {
  currentPage()?.ready.add(handler)
}

/** Runs when the page appears, and once for a component that is mounted while the page is visible. */
export function onPageShow(handler: () => void): void {
  const page = currentPage()
  if (!page) return
  page.shown.add(handler)
  if (page.isVisible.value && getCurrentInstance()) onMounted(handler)
}

export function onPageHide(handler: () => void): void {
  currentPage()?.hidden.add(handler)
}

export function onPageUnload(handler: () => void): void {
  currentPage()?.unloaded.add(handler)
}

export function onPageResize(handler: (size: WindowSize) => void): void {
  if (currentPage()) onWindowResize(handler)
}

export function onBarButtonTap(handler: (index: number) => void): void {
  currentPage()?.barButtonTapped.add(handler)
}

/**
 * Runs on the back key and the back buttons of the browser and the native bar, but not on `navigateBack`. The
 * latest handler is asked first. If it returns true, the others aren't asked, and the page stays.
 */
export function onBackPress(handler: () => boolean): void {
  currentPage()?.backPressed.add(handler)
}

/** Handlers of the back key that are asked before the pages. */
export const backKeyTakers = createQuestion()

/**
 * Gives the back key to a popup or drawer above the pages, until the returned function is called. The latest
 * handler is asked first. If it returns true, nothing else happens. Pass the popup's `page`, so that the handler
 * isn't asked while another page covers that one.
 */
export function takeBackKey(handler: () => boolean, page?: PageHandle): () => void {
  return backKeyTakers.add(handler, page && (() => page.isVisible.value))
}

/** True if a sheet, a dialog or something else covers the page. */
export const isPageOccupied = (): boolean => backKeyTakers.isHeard

export function onShareRequest(handler: ShareHandler): void {
  const handlers = currentPage()?.shareHandlers
  if (!handlers) return
  handlers.push(handler)
  onScopeDispose(() => void handlers.splice(handlers.indexOf(handler), 1))
}

/** Asks the top page for its data to share; undefined if it has none. */
export async function requestSharePayload(
  target: 'chat' | 'timeline' = 'chat',
): Promise<SharePayload | undefined> {
  return topPage()?.shareHandlers.at(-1)?.(target)
}

/** Resolves when the page is patched; reading a size then sees the new layout. */
export function nextRender(): Promise<void> {
  return nextTick()
}
