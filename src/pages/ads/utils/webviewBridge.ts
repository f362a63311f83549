/**
 * Connects web pages of trusted sites with the app: signs them in with a one-time token and answers their
 * requests. Origin and arguments are checked at every call, as the page may change meanwhile.
 */
import { fetchWebviewAuthConfig, httpsOriginOf } from '@/services/webviewAuth'
import { deepLinkRouteKeys } from '@/utils/appLink'
import { latestOnly } from '@/utils/latestOnly'
import { withinTime } from '@/utils/withinTime'
import { type MembershipBridgeRequest, parseMembershipRequest } from './membershipRequest'
import { addOpenToken, stripOpenToken } from './openToken'
import { membershipReply, pageScript } from './pageScript'

/**
 * In ms. After this the page opens without a token instead of keeping the user waiting.
 */
const OPENS_WITHIN = 5_000
const POLICY_LIFETIME = 300_000
const SIGNED_OUT_IN_PAGE = '登录态同步失败，将以网页登录状态打开'

export interface WebView {
  getUrl(): string
  runScript(code: string): Promise<void>
  /** Returns the origin that a page from `origin` sees as its own. With the local server, it is another one. */
  loadedOrigin(origin: string): string
}

export interface BridgeOptions {
  view: WebView
  getToken(): string
  getOpenToken(): Promise<string | null>
  load(url: string): void
  notice(text: string): void
  fetchOrigins?: () => Promise<string[]>
  now?: () => number
  createLoginKey?: () => string
}

export function createWebviewBridge({
  view,
  getToken,
  getOpenToken,
  load,
  notice,
  fetchOrigins = fetchWebviewAuthConfig,
  now = Date.now,
  createLoginKey = () => crypto.randomUUID(),
}: BridgeOptions) {
  // Lowercased because the check below accepts only lowercase hex digits and hyphens, 36 in all.
  // Such a key can stand in an address without encoding. With any other key the page gets no
  // script and its requests are refused.
  const key = createLoginKey().toLowerCase()
  const hasKey = /^[0-9a-f-]{36}$/.test(key)
  const seenRequests = new Set<string>()
  const beginOpening = latestOnly()
  let origins: string[] = []
  // With this start value no site is trusted before the first refresh.
  let validUntil = -Infinity
  let isDisposed = false

  // Compares whole origins, never beginnings of addresses. An expired list counts as no trust;
  // this function doesn't fetch a new one, so callers refresh first.
  function isTrusted(url: string): boolean {
    const origin = httpsOriginOf(url)
    return !isDisposed && now() < validUntil && !!origin && origins.includes(origin)
  }

  // A failed fetch counts as an empty list and replaces the old one, so trust is withdrawn when
  // the server can't confirm it. A result that arrives after disposal, or for an opening that has
  // been overtaken, is dropped.
  async function refresh(isCurrent = () => true): Promise<void> {
    const fetched = await fetchOrigins().catch(() => [])
    if (isDisposed || !isCurrent()) return
    origins = fetched
    validUntil = now() + POLICY_LIFETIME
  }

  interface Opening {
    isCurrent(): boolean
    wantsToken: boolean
  }

  /** Adds a token to the address if its site is trusted and the user is signed in. Returns undefined if that fails. */
  async function signIn(url: string, opening: Opening): Promise<string | undefined> {
    const { isCurrent } = opening
    await refresh(isCurrent)
    const token = getToken()
    // Returning the plain address means that no token was wanted, so `open` shows no notice.
    // Undefined means that one was wanted but not obtained.
    if (!token || !isTrusted(url)) return url
    // Set before the wait, because `open` reads it even if the time runs out while the token is
    // still being fetched.
    opening.wantsToken = true
    const openToken = await getOpenToken().catch(() => null)
    // During the wait the user may have signed out or switched, or another opening may have begun.
    // The token is used only if all is as before.
    const isSame = isCurrent() && getToken() === token && isTrusted(url)
    return openToken && isSame ? addOpenToken(url, openToken) : undefined
  }

  return {
    refresh,

    async open(address: string): Promise<void> {
      if (isDisposed) return
      const isLatest = beginOpening()
      const opening: Opening = { isCurrent: isLatest, wantsToken: false }
      // The old token is removed first, so it is gone on every path, including a failed sign-in.
      const url = stripOpenToken(address)
      const signedIn = await withinTime(signIn(url, opening), OPENS_WITHIN).catch(() => undefined)
      if (isDisposed || !isLatest()) return
      load(signedIn ?? url)
      if (opening.wantsToken && !signedIn) notice(SIGNED_OUT_IN_PAGE)
    },

    /** Call this after every page that the view has loaded. */
    async pageLoaded(): Promise<void> {
      if (now() >= validUntil) await refresh()
      if (!hasKey || !isTrusted(view.getUrl())) return
      // The script compares these with its own `location.origin`, so it needs the origins as the
      // page sees them. `loadedOrigin` is passed without its object, so an implementation can't
      // rely on `this`.
      const seen = origins.map(view.loadedOrigin)
      const code = pageScript({ origins: seen, key, linkRoutes: deepLinkRouteKeys })
      await view.runScript(code).catch((error: unknown) => {
        console.warn('[WebView] the page has nothing of the app', error)
      })
    },

    // The address must match exactly, with nothing added. The origin is noted before the refresh
    // and compared after it: moving within the site is fine, leaving it is not.
    async canRequestLogin(url: string): Promise<boolean> {
      const origin = httpsOriginOf(view.getUrl())
      if (!hasKey || url !== `qova-app://login?key=${key}` || !origin) return false
      await refresh()
      const pageUrl = view.getUrl()
      return httpsOriginOf(pageUrl) === origin && isTrusted(pageUrl)
    },

    async requestMembership(url: string): Promise<MembershipBridgeRequest | undefined> {
      const pageUrl = view.getUrl()
      const request = hasKey ? parseMembershipRequest(url, key, now()) : undefined
      if (isDisposed || !request || seenRequests.has(request.id)) return undefined
      if (!httpsOriginOf(pageUrl)) return undefined
      // Noted before the wait, so the same request arriving again during the refresh is refused.
      // An id stays used even if the checks below fail.
      seenRequests.add(request.id)
      await refresh()
      // Stricter than for a login: the full address must be the same, as the reply is meant for
      // this very page.
      const isSame = view.getUrl() === pageUrl && isTrusted(pageUrl)
      // Checks the age again, since the refresh takes time: a request 4,900 ms old that waits 200
      // ms is now 5,100 ms old and refused.
      const isInTime = parseMembershipRequest(url, key, now()) !== undefined
      return isSame && isInTime ? { ...request, pageUrl } : undefined
    },

    replyMembership({ id, pageUrl }: MembershipBridgeRequest, accepted: boolean): void {
      // If the page has changed, nothing is sent. The script in the page ends an unanswered
      // request with false after 6 seconds.
      if (view.getUrl() !== pageUrl || !isTrusted(pageUrl)) return
      view.runScript(membershipReply(id, accepted)).catch(() => {}) // the page has gone
    },

    dispose(): void {
      // From here on `isTrusted` is false for every address, and work still waiting finds this
      // flag and stops.
      isDisposed = true
      beginOpening()
    },
  }
}

export type WebviewBridge = ReturnType<typeof createWebviewBridge>
