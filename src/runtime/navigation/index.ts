/** Opening and closing pages. */
import { getPageDefinition, isTabRoute, getAppDefinition, type PageDefinition } from '../definition'
import { ignorable, RuntimeError } from '../error'
import { tellMissingCode } from '../missingCode'
import {
  drawAhead,
  drawnPages,
  openPages,
  setOpenPages,
  tabPages,
  topPage,
  type Motion,
} from '../stack'
import { createChannel, type ChannelListener, type PageChannel } from '../stack/channel'
import { Page, type OpenPage, type PageAddress } from '../stack/page'
import { isLatestCall, runCall, runFirst, type NavigationMethod } from './calls'
import { parseAddress } from './url'

export { addNavigationInterceptor, type NavigationCall, type NavigationMethod } from './calls'
export { preparePage } from '../definition'
export { buildUrl, decoded, parseQuery } from './url'
export { openOutside, quitApp } from './outside'
export type { ChannelListener, PageChannel } from '../stack/channel'
export type { OpenPage } from '../stack/page'

const MOST_PAGES = 10

/** True if `navigateTo` can't open another page. `redirectTo` still can, as it replaces the top one. */
export const isPageStackFull = (): boolean => openPages().length >= MOST_PAGES

function fail(method: NavigationMethod, reason: string): never {
  throw new RuntimeError(`${method}:fail ${reason}`)
}

function findPage(method: NavigationMethod, route: string): PageDefinition {
  return getPageDefinition(route) ?? fail(method, `page "${route}" not found`)
}

/** The page that `buildAhead` has built and nobody has opened yet. */
let ahead: Page | undefined

/** Builds a page out of sight, so that `reLaunch` can show it at once. */
export async function buildAhead(url: string): Promise<void> {
  const address = parseAddress(url)
  const definition = findPage('reLaunch', address.route)
  const seen = topPage()
  const { default: component } = await definition.component()
  if (topPage() !== seen) return // the user has opened another page meanwhile
  ahead = new Page(definition, component, address)
  drawAhead(ahead)
}

function takeAhead(address: PageAddress): Page | undefined {
  const page = ahead
  if (page?.handle.route !== address.route || !drawnPages.includes(page)) return undefined
  ahead = undefined
  Object.assign(page.handle, address)
  return page
}

/** Loads the page's code, and then builds the page. The current page stays usable until then. */
async function createPage(
  method: NavigationMethod,
  url: string,
  opener?: PageChannel,
): Promise<Page> {
  const address = parseAddress(url)
  const definition = findPage(method, address.route)
  const module = await definition.component().catch((cause: unknown) => {
    tellMissingCode(cause)
    throw new RuntimeError(`${method}:fail page "${address.route}" not loaded`, { cause })
  })
  const page =
    (!opener && takeAhead(address)) || new Page(definition, module.default, address, opener)
  if (isTabRoute(address.route)) tabPages.set(address.route, page)
  return page
}

let giveUp: ((reason: RuntimeError) => void) | undefined

/** Cancels the opening of a page whose code is still loading. Returns false if there is none. */
export function abandonOpening(): boolean {
  if (!giveUp) return false
  giveUp(new RuntimeError('navigateTo:fail cancelled', { cancelled: true }))
  return true
}

/** Pages that are being opened, by address. After a double tap, both calls get the same page. */
const opening = new Map<string, Promise<{ channel: PageChannel }>>()

/** The listeners in `events` receive what the new page emits, from its creation on and even after it has closed. */
export function navigateTo(
  url: string,
  options: { events?: Record<string, ChannelListener> } = {},
): Promise<{ channel: PageChannel }> {
  const running = opening.get(url)
  if (running && isLatestCall(running)) return running

  const result = runCall('navigateTo', { url }, async (call) => {
    const { route } = parseAddress(call.url)
    findPage('navigateTo', route)
    if (isTabRoute(route)) fail('navigateTo', 'can not open a tab page')
    if (isPageStackFull()) fail('navigateTo', 'page limit exceeded')
    const [ours, theirs] = createChannel()
    for (const [name, listener] of Object.entries(options.events ?? {})) ours.on(name, listener)
    const given = new Promise<never>((_, reject) => (giveUp = reject))
    const page = await Promise.race([createPage('navigateTo', call.url, theirs), given]).finally(
      () => (giveUp = undefined),
    )
    await setOpenPages([...openPages(), page], page.settings.rises ? 'rise' : 'push')
    return { channel: ours }
  })
  opening.set(url, result)
  const forget = () => {
    if (opening.get(url) === result) opening.delete(url)
  }
  result.then(forget, forget)
  return result
}

/** Puts a page in the place of the one on top. */
export function redirectTo(url: string): Promise<void> {
  return runCall('redirectTo', { url }, async (call) => {
    const { route } = parseAddress(call.url)
    if (isTabRoute(route)) fail('redirectTo', 'can not open a tab page')
    const page = await createPage('redirectTo', call.url)
    closeTab(topPage())
    await setOpenPages([...openPages().slice(0, -1), page], 'fade')
  })
}

/** Lets the next `setOpenPages` close a tab page, which is then built again at its next visit. */
function closeTab(page: Page | undefined): void {
  if (page && tabPages.get(page.handle.route) === page) tabPages.delete(page.handle.route)
}

/** Closes everything, tab pages too, and opens one page. */
export function reLaunch(url: string): Promise<void> {
  return runCall('reLaunch', { url }, async (call) => {
    findPage('reLaunch', parseAddress(call.url).route)
    const page = await createPage('reLaunch', call.url)
    for (const tab of [...tabPages.values()]) if (tab !== page) closeTab(tab)
    await setOpenPages([page], 'fade')
  })
}

/** Closes all pages but the top one. Tab pages are built again at their next visit. */
export function closeCoveredPages(): Promise<void> {
  const top = topPage()
  for (const tab of [...tabPages.values()]) if (tab !== top) closeTab(tab)
  return setOpenPages(top ? [top] : [], 'none')
}

/** Closes every page, because the app is being closed. */
export function closeAllPages(): Promise<void> {
  tabPages.clear()
  return setOpenPages([], 'none')
}

/** Opens the first page. `launch` may open others after it. */
export function openEntryPage(route: string, launch: () => void): Promise<void> {
  const opened = createPage('reLaunch', route).then((page) => setOpenPages([page], 'none'))
  runFirst(opened)
  launch()
  return opened
}

/** Closes the pages above the tabs. A tab page that was visited before is shown, not loaded again. */
export function switchTab(url: string): Promise<void> {
  abandonOpening() // the page that is still loading would be closed at once
  return runCall('switchTab', { url }, async (call) => {
    const { route } = parseAddress(call.url)
    if (!isTabRoute(route)) fail('switchTab', `"${route}" is no tab page`)
    const page = tabPages.get(route) ?? (await createPage('switchTab', route))
    const motion: Motion = openPages().length > 1 ? 'pop' : 'none'
    await setOpenPages([page], motion)
  })
}

/** Closes `delta` pages, at most down to the first. */
export function navigateBack(delta = 1): Promise<void> {
  return runCall('navigateBack', { delta }, async (call) => {
    const pages = openPages()
    if (pages.length < 2) fail('navigateBack', 'no page below')
    const left = Math.max(1, pages.length - Math.max(1, call.delta))
    await setOpenPages(pages.slice(0, left), pages.at(-1)!.settings.rises ? 'sink' : 'pop')
  })
}

/** Goes back, or to the home page if there is no page below or going back fails. */
export function navigateBackOrHome(): Promise<void> {
  abandonOpening() // else a page that is still loading would be closed, not the one that the user wants to leave
  if (openPages().length < 2) return reLaunch(homeRoute())
  const back = navigateBack().catch((error: RuntimeError) => {
    if (error.cancelled) throw error
    return reLaunch(homeRoute())
  })
  return ignorable(back)
}

/** The tab in the middle is the app's home. */
function homeRoute(): string {
  const tabs = getAppDefinition()?.tabs ?? []
  return tabs[Math.floor(tabs.length / 2)] ?? ''
}

/** Oldest first. */
export function getOpenPages(): OpenPage[] {
  return openPages().map((page) => page.handle)
}

export function getTopPage(): OpenPage | undefined {
  return topPage()?.handle
}

/** Sets the title of the page on top, in its native bar and in the browser's tab. */
export function setPageTitle(text: string): void {
  const page = topPage()
  if (page) page.title.value = text
  if (typeof document !== 'undefined') document.title = text
}
