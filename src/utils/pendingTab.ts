/**
 * A tab that the user chose before a sign-in, or on another page. Several pages look for it, but each only
 * takes a tab of its own.
 */
import { storage } from '@/runtime/storage'

const KEY = 'pending_tab'

function read(): string {
  const tab = storage.get(KEY)
  return typeof tab === 'string' ? tab : ''
}

export const pendingTab = {
  keep: (tab: string): void => storage.keep(KEY, tab),
  /** Returns the tab without removing it; empty if there is none. */
  read,
  take(accepts: (tab: string) => boolean): string | undefined {
    const tab = read()
    if (!tab || !accepts(tab)) return undefined
    storage.remove(KEY)
    return tab
  },
}
