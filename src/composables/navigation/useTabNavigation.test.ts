// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { addNavigationInterceptor, getTopPage, reLaunch, switchTab } from '@/runtime/navigation'
import { openStage, resetRuntime } from '@/runtime/testing'
import { tabRoutes, useTabNavigation } from './useTabNavigation'

/**
 * This object and the state behind it are shared by all tests here, so `beforeEach` has to lead
 * back to the chat tab.
 */
const tabs = useTabNavigation()
const routes = Object.values(tabRoutes).map((path) => path.slice(1))

beforeEach(async () => {
  const component = async () => ({ default: { render: () => null } })
  openStage({
    entry: routes[0]!,
    tabs: routes,
    pages: routes.map((route) => ({ route, component })),
    defaultTitle: '',
    timeoutMs: 1,
    originMap: {},
    privacyTexts: {},
  })
  await reLaunch(tabRoutes.chat)
  // `reLaunch` changes the page but not `activeTab`. This call sets it, and doesn't navigate, as
  // the chat page is already on top.
  await tabs.switchTab('chat')
})
afterEach(resetRuntime)

describe('switching tabs', () => {
  // The last two rows stay on the open tab, where no navigation takes place, but the listener is
  // still called.
  it.each([
    ['discover', 'vibe'],
    ['profile', 'mine'],
    ['home', 'chat'],
    ['', 'chat'],
  ])('%o opens %s and tells the listeners', async (name, tab) => {
    const listener = vi.fn<() => void>()
    const stop = tabs.addTabChangeListener(listener)
    await tabs.switchTab(name, 'session')
    stop()
    expect(tabs.activeTab.value).toBe(tab)
    expect(getTopPage()?.route).toBe(tabRoutes[tab as 'chat'].slice(1))
    expect(listener).toHaveBeenCalledExactlyOnceWith(tab, 'session', undefined)
  })

  // A link leaves `activeTab` at chat. The way back to discovery is then known only from the route
  // of the first open page, which `switchTab` reads before it changes anything.
  it.each([
    { way: 'a tap', open: () => tabs.switchTab('vibe') },
    { way: 'a link', open: () => switchTab(tabRoutes.vibe) },
  ])('returns to the tab that $way opened if the next switch is cancelled', async ({ open }) => {
    await open()
    const refuse = vi.fn<(call: { cancel(): void }) => void>((call) => call.cancel())
    // `reLaunch` is included because it is the fallback for a switch that fails. A cancelled
    // switch must not try it, so `refuse` is called just once.
    const stop = addNavigationInterceptor(['switchTab', 'reLaunch'], refuse)
    const listener = vi.fn<(tab: string) => void>()
    const leave = tabs.addTabChangeListener(listener)
    await tabs.switchTab('mine')
    stop()
    leave()
    expect(tabs.activeTab.value).toBe('vibe')
    expect(listener.mock.calls.map(([tab]) => tab)).toEqual(['mine', 'vibe'])
    expect(refuse).toHaveBeenCalledOnce()
  })

  // Request numbers go on rising from test to test, so the second is compared with the first and
  // not with a fixed number.
  it('keeps a newer request to show the works when an older one is cleared', async () => {
    await tabs.focusMineWorks()
    const first = tabs.mineWorksFocusRequest.value
    await tabs.focusMineWorks()
    tabs.clearMineWorksFocus(first)
    expect(tabs.mineWorksFocusRequest.value).toBe(first + 1)
  })
})
