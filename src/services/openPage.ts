/** How everything that leads to a page opens it: a tap always leads somewhere, also from the last page that fits. */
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
 * On top of the others, or in the top page's place when no more fit. Whoever calls may ignore the promise.
 * `events` answer what the new page asks its opener; in the top page's place it has none.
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

/** For links and pushes: one page of a kind is enough, however many of them are tapped. */
export const arriveAt = (url: string): Promise<void> =>
  isOnTop(url) ? ignorable(replaceTop(url)) : openPage(url)
