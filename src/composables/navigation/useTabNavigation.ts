/** The three tabs: which one is active, and the way from one to another. */
import { readonly, ref } from 'vue'
import { wasCancelled } from '@/runtime/error'
import { getOpenPages, getTopPage, reLaunch, switchTab as openTab } from '@/runtime/navigation'

/** The composer, discovery and the user's own page. */
export type TabKey = 'chat' | 'vibe' | 'mine'

export const tabRoutes: Record<TabKey, string> = {
  chat: '/pages/index/index',
  vibe: '/pages/discover/index',
  mine: '/pages/mine/index',
}

export type TabChangeListener = (tab: TabKey, sessionId?: string, mineSubTab?: string) => void

export function normalizeTabKey(tab?: string | null): TabKey {
  if (tab === 'vibe' || tab === 'discover') return 'vibe'
  return tab === 'mine' || tab === 'profile' ? 'mine' : 'chat'
}

/** Route of the page on top, with a leading slash; empty while there is none. */
export function currentPageRoute(): string {
  const route = getTopPage()?.route ?? ''
  return !route || route.startsWith('/') ? route : `/${route}`
}

export function tabOfRoute(route: string): TabKey | undefined {
  return (Object.keys(tabRoutes) as TabKey[]).find((tab) => tabRoutes[tab] === route)
}

/** A link may have opened another tab than the last switch did. */
function openedTab(): TabKey {
  return tabOfRoute(`/${getOpenPages()[0]?.route}`) ?? activeTab.value
}

const activeTab = ref<TabKey>('chat')
let tabBefore: TabKey = 'chat'
const pendingSessionId = ref('')
const mineSubTab = ref('works')
const mineSubTabs = new Set(['works', 'moments', 'notices'])
const mineWorksFocusRequest = ref(0)
let focusRequests = 0
let listeners: TabChangeListener[] = []

const tell: TabChangeListener = (...change) => {
  for (const listener of listeners) listener(...change)
}

/** Never rejects. A refused switch (minor mode, forced update) restores the old tab. */
async function switchTab(tab: string, sessionId?: string, subTab?: string): Promise<void> {
  const wanted = normalizeTabKey(tab)
  const before = openedTab()
  if (before !== wanted) tabBefore = before
  activeTab.value = wanted
  if (sessionId && wanted === 'chat') pendingSessionId.value = sessionId
  if (subTab && wanted === 'mine') mineSubTab.value = subTab
  tell(wanted, sessionId, subTab)

  const route = tabRoutes[wanted]
  if (currentPageRoute() === route) return
  try {
    await openTab(route).catch((error: unknown) => {
      if (wasCancelled(error)) throw error
      return reLaunch(route)
    })
  } catch {
    if (activeTab.value !== wanted) return
    activeTab.value = before
    tell(before)
  }
}

const tabNavigation = {
  activeTab: readonly(activeTab),
  /** The chat session that the last switch to the composer asked for. */
  pendingSessionId: readonly(pendingSessionId),
  mineSubTab: readonly(mineSubTab),
  /** The number of the newest request to show the user's works; 0: none. */
  mineWorksFocusRequest: readonly(mineWorksFocusRequest),
  switchTab,
  /** Returns to the previous tab from one that has nothing for this user. */
  leaveTab: (): Promise<void> => switchTab(tabBefore),
  focusMineWorks(): Promise<void> {
    mineWorksFocusRequest.value = ++focusRequests
    return switchTab('mine', undefined, 'works')
  },
  /** Clears this request, unless there is a newer one. */
  clearMineWorksFocus(request: number): void {
    if (mineWorksFocusRequest.value === request) mineWorksFocusRequest.value = 0
  },
  setMineSubTab: (subTab: string): void => void (mineSubTab.value = subTab),
  clearPendingSession: (): void => void (pendingSessionId.value = ''),
  /** Calls the listener for every switch, including one to the open tab and the return from a refused one. */
  addTabChangeListener(listener: TabChangeListener): () => void {
    listeners = [...listeners, listener]
    return () => void (listeners = listeners.filter((known) => known !== listener))
  },
}

/** Opens the part of the user's own tab that a link names. */
export function followProfileTab({ profileTab = '' }: Record<string, string>): void {
  if (mineSubTabs.has(profileTab)) mineSubTab.value = profileTab
}

export const useTabNavigation = () => tabNavigation
