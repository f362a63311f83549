/** Opens pages so that a tap always works, even when no more pages fit on top of each other. */
import { ignorable, wasCancelled } from '@/runtime/error'
import {
  type ChannelListener,
  getTopPage,
  isPageStackFull,
  navigateTo,
  redirectTo,
} from '@/runtime/navigation'

const replacing = new Map<string, Promise<void>>()

/** A double tap replaces one page, not two. */
function replaceTop(url: string): Promise<void> {
  const running = replacing.get(url)
  if (running) return running
  const done = redirectTo(url).finally(() => replacing.delete(url))
  replacing.set(url, done)
  return done
}

/**
 * Opens a page on top, or replaces the top one if no more fit. The caller may ignore the promise. `events`
 * handle what the new page sends to its opener; a page that replaces another one has no opener.
 */
export function openPage(url: string, events?: Record<string, ChannelListener>): Promise<void> {
  const opened = (events ? navigateTo(url, { events }) : navigateTo(url)).then(
    () => {},
    (error: unknown) => {
      if (wasCancelled(error) || !isPageStackFull()) throw error
      return replaceTop(url)
    },
  )
  return ignorable(opened)
}

/** True when a page with this route is on top already, as the player often is. */
export const isOnTop = (url: string): boolean =>
  getTopPage()?.route === url.replace(/^\//, '').split(/[?#]/, 1)[0]

/**
 * Opens the page of a link or push message. If the same kind of page is on top, replaces it, so that many
 * links don't pile up pages.
 */
export const arriveAt = (url: string): Promise<void> =>
  isOnTop(url) ? ignorable(replaceTop(url)) : openPage(url)
