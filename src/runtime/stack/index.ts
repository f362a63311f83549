/** The open pages, and everything that is drawn: hidden tab pages stay alive beside the stack. */
import { nextTick, shallowReactive } from 'vue'
import { createHandlers } from '../handlers'
import type { Page } from './page'

/** The animation with which the page on top changes. */
export type Motion = 'push' | 'pop' | 'rise' | 'sink' | 'fade' | 'none'

/**
 * The pages in the order of their creation. This order never changes, as a moved element would lose its
 * scroll position.
 */
export const drawnPages = shallowReactive<Page[]>([])
/** Tab pages by route. They live until everything is closed or the tab page itself is replaced. */
export const tabPages = new Map<string, Page>()
export const stackChanged = createHandlers()

let stack: readonly Page[] = []
let motion: Motion = 'none'
let isForeground = true

export const openPages = (): readonly Page[] => stack
export const topPage = (): Page | undefined => stack.at(-1)
export const isInForeground = (): boolean => isForeground
export const currentMotion = (): Motion => motion

/** The app as a whole comes to the front or goes to the background. */
export function setForeground(foreground: boolean): void {
  isForeground = foreground
  if (foreground) topPage()?.show()
  else topPage()?.hide()
}

/** Draws a page in advance, out of sight. The next change of the stack removes it, unless it opens this page. */
export function drawAhead(page: Page): void {
  page.isAhead = true
  page.isCovered.value = true
  drawnPages.push(page)
}

/** Makes these pages the stack, oldest first; pages that are neither in it nor tabs are closed. */
export async function setOpenPages(next: readonly Page[], how: Motion): Promise<void> {
  const top = next.at(-1)
  const kept = new Set([...next, ...tabPages.values()])
  if (topPage() !== top) topPage()?.hide()
  for (const page of drawnPages.toReversed()) if (!kept.has(page)) page.unload()

  stack = next
  motion = how
  for (const page of next) page.load()
  for (const page of kept) page.isCovered.value = page !== top
  const drawn = drawnPages.filter((page) => kept.has(page))
  const added = [...kept].filter((page) => !drawn.includes(page))
  drawnPages.splice(0, drawnPages.length, ...drawn, ...added)

  await nextTick()
  showTopPage()
  stackChanged.run()
}

/** Also called by a new page after mounting, so that its first show follows at once. */
export function showTopPage(): void {
  if (isForeground) topPage()?.show()
}

export function resetStack(): void {
  stack = []
  tabPages.clear()
  drawnPages.splice(0)
  isForeground = true
}
