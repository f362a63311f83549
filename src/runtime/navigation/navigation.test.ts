// @vitest-environment jsdom
import { type Component, defineComponent, h, nextTick, onMounted } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { AppDefinition } from '../definition'
import { toast } from '../feedback/messages'
import { setOriginMap } from '../http'
import {
  onBackPress,
  onPageHide,
  onPageLoad,
  onPageReady,
  onPageShow,
  onPageUnload,
  takeBackKey,
  usePage,
  type PageHandle,
} from '../lifecycle'
import { mountPage, openStage, resetRuntime, setAppVisible } from '../testing'
import { pressBack } from './backKey'
import {
  addNavigationInterceptor,
  buildAhead,
  buildUrl,
  getOpenPages,
  navigateBack,
  navigateBackOrHome,
  navigateTo,
  openOutside,
  parseQuery,
  reLaunch,
  redirectTo,
  switchTab,
} from './index'

/**
 * The hooks of the test pages write here. The tests read it through `taken`, which also empties
 * it, so each expectation covers only what happened since the last look.
 */
let log: string[] = []
/**
 * What the test pages answer to the back key; true means that the page stays open. It is read at
 * each press, so a test can change it while the page is open.
 */
let keepsPage = false

/**
 * Part of the family page only. It shows that page hooks also run in a child component, after
 * those of its page.
 */
const Child = defineComponent(() => {
  onPageLoad(() => void log.push('child load'))
  onPageShow(() => void log.push('child show'))
  return () => h('i')
})

/**
 * One component serves all routes. It signs its log entries with the middle part of the route, so
 * "pages/song/index" writes "song load".
 */
const TestPage = defineComponent(() => {
  const page = usePage()
  const name = page.route.split('/')[1]
  const note = (what: string) => () => void log.push(`${name} ${what}`)
  note('set-up')()
  onPageLoad((query) => {
    note('load')()
    // Only a page opened by `navigateTo` has an opener. The event is sent during loading, before
    // the caller has received its channel.
    page.opener?.emit('loaded', query)
  })
  onMounted(note('mounted'))
  onPageShow(note('show'))
  onPageReady(note('ready'))
  onPageHide(note('hide'))
  onPageUnload(note('unload'))
  onBackPress(() => keepsPage)
  return () => (name === 'family' ? h(Child) : h('p'))
})

let codeArrives: () => void
const lateCode = new Promise<{ default: Component }>((resolve) => {
  // A promise runs this function at once, so `codeArrives` is set before any test can call it.
  codeArrives = () => resolve({ default: TestPage })
})
const names = ['discover', 'home', 'mine', 'song', 'list', 'family']
const route = (name: string) => `pages/${name}/index`
/**
 * Home is the middle one of three tabs, which makes it the page that `navigateBackOrHome` falls
 * back to. The last three routes stand for code that fails to load, never arrives, or arrives when
 * a test calls `codeArrives`.
 */
const definition: AppDefinition = {
  entry: route('home'),
  tabs: ['discover', 'home', 'mine'].map(route),
  pages: [
    ...names.map((name) => ({
      route: route(name),
      component: async () => ({ default: TestPage }),
    })),
    {
      route: route('gone'),
      // Rejects only when it is called, as a failed import would. A promise rejected in advance
      // would be reported as unhandled.
      component: () => Promise.reject(new Error('Failed to fetch')),
    },
    { route: route('slow'), component: () => new Promise(() => {}) },
    { route: route('late'), component: () => lateCode },
  ],
  defaultTitle: '',
  timeoutMs: 0,
  originMap: {},
  privacyTexts: {},
}

const open = () => getOpenPages().map((page) => page.route.split('/')[1])
const taken = () => log.splice(0)

// Every test starts with the home page alone on the stack and an empty log.
beforeEach(async () => {
  resetRuntime()
  openStage(definition)
  keepsPage = false
  await reLaunch(route('home'))
  taken()
})

describe('opening and closing pages', () => {
  it.each([
    { call: () => navigateTo('/pages/nowhere/index'), errMsg: /^navigateTo:fail .*not found/ },
    { call: () => navigateTo(route('mine')), errMsg: /^navigateTo:fail .*tab page/ },
    { call: () => navigateTo(route('gone')), errMsg: /^navigateTo:fail .*not loaded/ },
    { call: () => redirectTo('/pages/nowhere/index'), errMsg: /^redirectTo:fail .*not found/ },
    { call: () => redirectTo(route('mine')), errMsg: /^redirectTo:fail .*tab page/ },
    { call: () => reLaunch('/pages/nowhere/index'), errMsg: /^reLaunch:fail .*not found/ },
    { call: () => switchTab(route('song')), errMsg: /^switchTab:fail .*no tab/ },
    { call: () => navigateBack(), errMsg: /^navigateBack:fail no page below$/ },
  ])('a call that fails with $errMsg changes nothing', async ({ call, errMsg }) => {
    // These calls fail before they reach `setOpenPages`, so neither the stack nor the log may show
    // a trace of them.
    await expect(call()).rejects.toMatchObject({ errMsg: expect.stringMatching(errMsg) })
    expect(open()).toEqual(['home'])
    expect(taken()).toEqual([])
  })

  it('runs the hooks of a page and of its child components in order', async () => {
    await navigateTo(route('family'))
    // The old page hides before the new one is set up, because the new page's code is loaded
    // before the stack changes. Both `load` hooks run before anything is mounted.
    expect(taken()).toEqual([
      'home hide',
      'family set-up',
      'family load',
      'child load',
      'family mounted',
      'family show',
      'child show',
      'family ready',
    ])
    await navigateBack()
    // Home was only covered, so it is shown again without being set up or loaded.
    expect(taken()).toEqual(['family hide', 'family unload', 'home show'])
  })

  it('runs calls one after the other, and refuses the one that exceeds the page limit', async () => {
    // Home takes one of the ten places, so the calls with n = 0 to 8 fill the stack and the one
    // with n = 9 is refused. The number also makes the addresses differ; calls with equal ones
    // could be taken for a double tap.
    const calls = Array.from({ length: 10 }, (_, index) =>
      navigateTo(`${route('song')}?n=${index}`),
    )
    const results = await Promise.allSettled(calls)
    expect(results.map(({ status }) => status).indexOf('rejected')).toBe(9)
    await expect(calls[9]).rejects.toThrow('navigateTo:fail page limit exceeded')
    expect(getOpenPages().map((page) => page.options.n)).toEqual([
      undefined,
      ...Array.from({ length: 9 }, (_, index) => String(index)),
    ])
  })

  it('opens only one page after a double tap', async () => {
    await Promise.all([navigateTo(route('song')), navigateTo(route('song'))])
    expect(open()).toEqual(['home', 'song'])
    // Opening the same page again after going back is no double tap.
    await Promise.all([navigateTo(route('list')), navigateBack(), navigateTo(route('list'))])
    // The list page is opened, closed and opened again. Had the last call shared the promise of
    // the first, the stack would end with the song. It doesn't, because `navigateBack` has become
    // the latest call in between.
    expect(open()).toEqual(['home', 'song', 'list'])
  })

  it('keeps tab pages alive until everything is closed', async () => {
    await switchTab(route('mine'))
    await navigateTo(route('song'))
    taken()
    await switchTab(route('home'))
    // No "home set-up": the tab page was kept and is only shown. The mine page was covered
    // already, so it has nothing to log.
    expect(taken()).toEqual(['song hide', 'song unload', 'home show'])
    await reLaunch(`${route('mine')}?from=push`)
    // Unlike `switchTab`, `reLaunch` builds a tab page anew even if one is kept. That is why mine
    // is unloaded and then set up again, with the options of the new address.
    expect(taken().slice(0, 5)).toEqual([
      'home hide',
      'mine unload',
      'home unload',
      'mine set-up',
      'mine load',
    ])
    expect(getOpenPages()[0]!.options).toEqual({ from: 'push' })
  })

  it('builds a tab page again after a redirect has replaced it', async () => {
    await redirectTo(route('song'))
    // The redirect takes home off the list of kept tab pages, so it is really closed, and
    // `switchTab` has to build it again.
    expect(taken().slice(0, 2)).toEqual(['home hide', 'home unload'])
    await switchTab(route('home'))
    expect(taken()).toContain('home load')
  })

  it('builds a page in advance, but runs its page hooks only when it is opened', async () => {
    await buildAhead(route('discover'))
    await nextTick()
    // Drawing the page out of sight sets it up and mounts it, but `load` has to wait for the
    // address that it is opened with.
    expect(taken()).toEqual(['discover set-up', 'discover mounted'])
    expect(open()).toEqual(['home'])
    await reLaunch(`${route('discover')}?from=link`)
    // There is no second "discover set-up", which proves that the prepared page was used.
    expect(taken()).toEqual([
      'home hide',
      'home unload',
      'discover load',
      'discover show',
      'discover ready',
    ])
    // The page was built without a query, so the options must come from the address given to
    // `reLaunch`.
    expect(getOpenPages()[0]!.options).toEqual({ from: 'link' })
  })

  it('drops a page that was built in advance when another one is opened', async () => {
    await buildAhead(route('discover'))
    await navigateTo(route('song'))
    await reLaunch(route('discover'))
    // The second "set-up" belongs to a new page. The prepared one is no longer drawn, so
    // `takeAhead` refuses it. It was never loaded, so it logs no "unload" either.
    expect(taken().filter((entry) => entry.startsWith('discover'))).toEqual([
      'discover set-up',
      'discover mounted',
      'discover set-up',
      'discover load',
      'discover mounted',
      'discover show',
      'discover ready',
    ])
  })

  it('doesn’t build a page in advance if the user has moved on before its code was loaded', async () => {
    // Not awaited, as the code only arrives further down. `buildAhead` doesn't wait in the queue
    // of calls, so the song page can open meanwhile.
    const built = buildAhead(route('late'))
    await navigateTo(route('song'))
    taken()
    codeArrives()
    await built
    await nextTick()
    expect(taken()).toEqual([])
  })

  it('removes covered pages at once, without an animation', async () => {
    // An animation that never ends keeps a page that is leaving in the document, where the test
    // can find it.
    const animate = () => ({ finished: new Promise(() => {}) })
    Object.assign(HTMLElement.prototype, { animate })
    await switchTab(route('discover'))
    await reLaunch(route('song'))
    // Taken away before the expectations, so that a failure here can't leave the fake animation to
    // later tests.
    Reflect.deleteProperty(HTMLElement.prototype, 'animate')
    const drawn = [...document.querySelectorAll<HTMLElement>('.stage-page')]
    // Discover was in sight and is still fading out. Home was covered by then, so it must be gone
    // without waiting for any animation.
    expect(drawn.map((page) => page.dataset.route)).toEqual([route('discover'), route('song')])
  })

  it('goes back to the home page if there is no page below', async () => {
    await reLaunch(route('song'))
    await navigateBackOrHome()
    expect(open()).toEqual(['home'])
  })
})

describe('interceptors', () => {
  it('see the address as changed by earlier interceptors', async () => {
    const seen: string[] = []
    addNavigationInterceptor('navigateTo', (call) => (call.url = route('song')))
    addNavigationInterceptor(['navigateTo', 'reLaunch'], (call) => void seen.push(call.url))
    // This address belongs to no page. The call succeeds because the route is looked up only after
    // the interceptors have run.
    await navigateTo('qova://song/1')
    expect(seen).toEqual([route('song')])
    expect(open()).toEqual(['home', 'song'])
  })

  it('can cancel a call, which then rejects as cancelled and skips later interceptors', async () => {
    const later = vi.fn<() => void>()
    const off = addNavigationInterceptor('navigateTo', (call) => call.cancel())
    addNavigationInterceptor('navigateTo', later)
    const call = navigateTo(route('song'))
    await expect(call).rejects.toMatchObject({
      errMsg: 'navigateTo:fail cancelled',
      cancelled: true,
    })
    expect(later).not.toHaveBeenCalled()
    // Without this, the interceptor would cancel the next call as well.
    off()
    await navigateTo(route('song'))
  })

  it('hear of a failure before the caller does', async () => {
    const order: string[] = []
    addNavigationInterceptor('navigateTo', (call) => call.onFail(() => order.push('interceptor')))
    await navigateTo('/pages/nowhere/index').catch(() => order.push('caller'))
    // `runCall` attaches its own handler to the promise before it returns it, so the interceptor's
    // listener comes first.
    expect(order).toEqual(['interceptor', 'caller'])
  })
})

it('lets a page and its opener exchange events, from its loading until after it was closed', async () => {
  const loaded = vi.fn<(query: unknown) => void>()
  // The value holds characters with a meaning of their own in an address, and has to survive the
  // way there and back. The undefined entry must not arrive as text.
  const url = buildUrl(route('song'), { title: '50% off & more', none: undefined })
  const { channel } = await navigateTo(url, { events: { loaded } })
  // The listeners are attached before the page is created, so the event sent during its loading
  // isn't lost.
  expect(loaded).toHaveBeenCalledWith({ title: '50% off & more' })

  const theirs = getOpenPages()[1] as unknown as { opener: typeof channel }
  const answer = vi.fn<(value: unknown) => void>()
  theirs.opener.once('ask', answer)
  channel.emit('ask', 1)
  channel.emit('ask', 2)
  // `once` drops its listener after the first event, so the 2 isn't delivered.
  expect(answer.mock.calls).toEqual([[1]])

  await navigateBack()
  // The page is closed by now, but its end of the channel still reaches the opener.
  theirs.opener.emit('loaded', 'late')
  expect(loaded).toHaveBeenLastCalledWith('late')
})

describe('the back key', () => {
  it('is offered to popups first, and then to the page, which can stay open', async () => {
    await navigateTo(route('song'))
    const popup = vi.fn<() => boolean>(() => true)
    // Returning true means that the popup has dealt with the press, so the page isn't asked.
    const release = takeBackKey(popup)
    await pressBack()
    expect(popup).toHaveBeenCalledOnce()
    release()

    const [home] = getOpenPages() as PageHandle[]
    const popupBelow = vi.fn<() => boolean>(() => true)
    // This popup belongs to the home page, which the song page covers, so it must not take the
    // key.
    const releaseBelow = takeBackKey(popupBelow, home)
    keepsPage = true
    await pressBack()
    expect(open()).toEqual(['home', 'song'])
    expect(popupBelow).not.toHaveBeenCalled()
    releaseBelow()
    // Handlers of the back key aren't asked when the app itself goes back.
    await navigateBack()
    expect(open()).toEqual(['home'])
  })

  it('leads home from a page that is the only one open', async () => {
    await reLaunch(route('song'))
    keepsPage = false
    // A page that is alone but doesn't have `backQuits` set leads home instead of closing the app.
    await pressBack()
    expect(open()).toEqual(['home'])
  })
})

it.each([
  { by: 'its back button', leave: navigateBackOrHome },
  { by: 'a tab', leave: () => switchTab(route('home')) },
])('leaves a page by $by, even while another one is loading', async ({ leave }) => {
  await navigateTo(route('song'))
  const call = navigateTo(route('slow'))
  // Gives the queued call a chance to start. `abandonOpening` can only cancel a call that has
  // already begun to load its page.
  await Promise.resolve()
  await leave()
  // The code of this page never arrives, so the call can only end by being cancelled. Until then,
  // it would hold up all calls behind it.
  await expect(call).rejects.toMatchObject({ cancelled: true })
  expect(open()).toEqual(['home'])
})

it('cancels the opening of a page that is still loading when the back key is pressed', async () => {
  const call = navigateTo(route('slow'))
  // Waits in the queue behind the slow page, and must not be cancelled along with it.
  const next = navigateTo(route('song'))
  await Promise.resolve()
  await pressBack()
  await expect(call).rejects.toMatchObject({ cancelled: true })
  await next
  // The press is used up by the cancelling. It closes no page, and the waiting call goes ahead.
  expect(open()).toEqual(['home', 'song'])
})

it('counts a page’s returns from the background, but not those from other pages', async () => {
  const home = getOpenPages()[0] as unknown as { foregroundCount: number }
  await navigateTo(route('song'))
  await navigateBack()
  taken()
  setAppVisible(false)
  setAppVisible(true)
  expect(taken()).toEqual(['home hide', 'home show'])
  // Home was shown again twice, once after the song page and once after the background. Only the
  // second counts.
  expect(home.foregroundCount).toBe(1)
})

it('applies the settings that a page gives for itself', async () => {
  const page = { scroll: false, bar: 'native' } as const
  const { element } = await mountPage(defineComponent({ page, render: () => h('p') }))
  expect([...element.classList]).toContain('fixed')
  expect([...element.parentElement!.classList]).toContain('under-bar')
})

it('shows a toast if the code of a page doesn’t load', async () => {
  await navigateTo(route('gone')).catch(() => {})
  // The import failed with an ordinary error, not the one made by `codeGone`, so `tellMissingCode`
  // shows a toast and no curtain.
  expect(toast.value?.text).toBe('This page couldn’t open')
})

it('opens web addresses through the origin map, and rejects links to other apps', async () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  setOriginMap({ 'https://www.qova.test': '/site' })
  await openOutside('https://www.qova.test/terms')
  await expect(openOutside('market://details?id=1')).rejects.toMatchObject({
    errMsg: 'openOutside:fail no app for this address',
  })
  // One address only: the link to another app was rejected without reaching `window.open`.
  expect(opened.mock.calls.map(([address]) => address)).toEqual(['/site/terms'])
  setOriginMap({})
})

// A bare "+" stays a plus and doesn't become a space. A "%" that starts no valid code is kept, and
// a name without "=" gets an empty text. "%2525" becomes "%25"; decoding it twice would leave only
// "%".
it.each([
  { text: 'a=1%2B1&b=x+y', query: { a: '1+1', b: 'x+y' } },
  { text: '?a=100%&b=%E5%A5%BD&c', query: { a: '100%', b: '好', c: '' } },
  { text: 'link=qova%3A%2F%2Fsong%3Fid%3D1', query: { link: 'qova://song?id=1' } },
  { text: 'twice=%2525', query: { twice: '%25' } },
])('decodes the query $text only once', ({ text, query }) => {
  expect(parseQuery(text)).toEqual(query)
})
