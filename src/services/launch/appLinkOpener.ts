/** Opens links to the app's pages, one at a time. They come from the phone, ads, web pages and the app. */
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import {
  addNavigationInterceptor,
  getOpenPages,
  redirectTo,
  reLaunch,
  switchTab,
  type NavigationCall,
} from '@/runtime/navigation'
import { type AppLinkTarget, hasAppScheme, parseAppLink } from '@/utils/appLink'
import { arriveAt } from '../openPage'

export type { AppLinkTarget } from '@/utils/appLink'

/**
 * "pending" means that no page was opened by this call. Only a link that came during the start is
 * kept for `flush`; a repeat, or one that came while another was being opened, is dropped.
 */
export type OpenedLink = 'opened' | 'pending' | 'failed'
type OpeningMethod = 'navigateTo' | 'redirectTo' | 'reLaunch' | 'switchTab'

export interface LinkOptions {
  /** Closes all other pages. */
  cold?: boolean
  /** Replaces the top page. */
  replace?: boolean
}

export interface LinkSurroundings {
  /** Oldest first. */
  getPages(): { route: string }[]
  now(): number
  showFailure(): void
  navigate(method: OpeningMethod, url: string): Promise<unknown>
}

const BOOT_PAGE = 'pages/boot/index'
/** With this many pages open, a link replaces the top page, as the phone allows only one more. */
const MANY_PAGES = 9
/**
 * In milliseconds, as is the limit below, since `now` is `Date.now` in the app.
 */
const REPEAT_WITHIN = 800
const WORTH_OPENING_FOR = 60_000

export function createLinkOpener({ getPages, now, showFailure, navigate }: LinkSurroundings) {
  // There is room for one link: a later one that comes during the start replaces it.
  let pending: { target: AppLinkTarget; since: number } | undefined
  let isBusy = false
  // With -Infinity the first link can't count as a repeat.
  let last = { url: '', at: -Infinity }

  function methodFor(target: AppLinkTarget, { cold, replace }: LinkOptions): OpeningMethod {
    // Comes before the options, so even a cold link to a tab uses `switchTab`.
    if (target.tab) return 'switchTab'
    if (cold) return 'reLaunch'
    return replace || getPages().length >= MANY_PAGES ? 'redirectTo' : 'navigateTo'
  }

  async function go(target: AppLinkTarget, options: LinkOptions): Promise<OpenedLink> {
    if (isBusy) return 'pending'
    isBusy = true
    try {
      await navigate(methodFor(target, options), target.url)
      return 'opened'
    } catch (error) {
      // Forgets the link, or another try within 800 ms would be taken for a repeat.
      last.url = ''
      if (!wasCancelled(error)) showFailure()
      return 'failed'
    } finally {
      isBusy = false
    }
  }

  return {
    async open(link: string, options: LinkOptions = {}): Promise<OpenedLink> {
      const target = parseAppLink(link)
      if (!target) {
        showFailure()
        return 'failed'
      }
      const top = getPages().at(-1)?.route.replace(/^\//, '')
      // Before the first real page is open, an ordinary link has to wait. A cold one needn't, as
      // it closes the other pages anyway.
      if (!options.cold && (!top || top === BOOT_PAGE)) {
        pending = { target, since: now() }
        return 'pending'
      }
      if (target.url === last.url && now() - last.at < REPEAT_WITHIN) return 'pending'
      // Set before the navigation, so the 800 ms count from the link's arrival and not from the
      // end of a slow opening.
      last = { url: target.url, at: now() }
      return go(target, options)
    },

    /** Opens the link that came while the app was starting. Returns true if its page is open now. */
    async flush(): Promise<boolean> {
      const waiting = pending
      // Emptied before the age is checked, so an expired link is gone too and can't open later.
      pending = undefined
      if (!waiting || now() - waiting.since > WORTH_OPENING_FOR) return false
      return (await go(waiting.target, { cold: true })) === 'opened'
    },
  }
}

export function linkOpenFailedToast(): void {
  showToast(translate('song.actions.temporarily_unable_open_try_again'))
}

const opening = { navigateTo: arriveAt, redirectTo, reLaunch, switchTab }

const appLinkOpener = createLinkOpener({
  getPages: getOpenPages,
  now: Date.now,
  showFailure: linkOpenFailedToast,
  navigate: (method, url) => opening[method](url),
})

/**
 * The opener's functions keep their state in a closure and don't use `this`, so they work when
 * exported on their own.
 */
export const openAppLink = appLinkOpener.open
export const flushPendingAppLink = appLinkOpener.flush

/**
 * Tells whether the caller's own method can open the page: `switchTab` and tabs go only with each
 * other, and `navigateTo` needs fewer than nine open pages.
 */
function fits(target: AppLinkTarget, method: NavigationCall['method']): boolean {
  if (target.tab || method === 'switchTab') return target.tab && method === 'switchTab'
  return method !== 'navigateTo' || getOpenPages().length < MANY_PAGES
}

/**
 * `decodeURI` throws on broken escapes such as a lone "%". Undefined lets the interceptor treat
 * such a link as a failure.
 */
function decoded(url: string): string | undefined {
  try {
    return decodeURI(url)
  } catch {
    return undefined
  }
}

/** Call this once at launch. From then on, `navigateTo` and the like also accept the app's links. */
export function installAppLinkInterceptor(): void {
  addNavigationInterceptor(['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'], (call) => {
    if (!hasAppScheme(call.url)) return
    const link = decoded(call.url)
    const target = parseAppLink(link)
    if (link !== undefined && target && fits(target, call.method)) {
      // Changing the address in place lets the caller's own navigation go on, now to the real
      // page.
      call.url = target.url
      call.onFail((error) => {
        if (!wasCancelled(error)) linkOpenFailedToast()
      })
      return
    }
    // The link can't be opened this way, so the call is cancelled. A readable link is then opened
    // by a method that suits it: `navigateTo` with nine pages open becomes `redirectTo`, and for a
    // tab it becomes `switchTab`.
    call.cancel()
    if (link === undefined || !target) linkOpenFailedToast()
    else {
      const { method } = call
      void openAppLink(link, { replace: method === 'redirectTo', cold: method === 'reLaunch' })
    }
  })
}
