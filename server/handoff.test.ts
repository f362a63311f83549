/** Tests the hand-off page, which exchanges a one-time token in its address for a session. */
import { readFileSync } from 'node:fs'
import { runInNewContext } from 'node:vm'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { handoffSettings } from '../tools/packaging/plugin'
import { readSettings } from '../tools/packaging/settings'

/**
 * The script runs as plain text in a context whose globals are a made-up page, so no browser is
 * needed.
 */
const script = readFileSync(new URL('../site/auth-handoff.js', import.meta.url), 'utf8')

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const site = 'https://www.qova.example'
/**
 * The settings are a script as well, which fills `window`. Its properties are later spread into
 * the page, where the hand-off script finds them as globals.
 */
const settings = { window: {} }
runInNewContext(
  handoffSettings(
    readSettings({
      VITE_H5_ORIGIN: `${site}/`,
      HANDOFF_TEST_ORIGIN: 'https://test.qova.example',
      HANDOFF_TEST_SITE: 'test-www.qova.example',
    }),
  ),
  settings,
)
/**
 * 64 characters; the tests below treat a token of two as incomplete.
 */
const token = 'a1'.repeat(32)
/**
 * The path is encoded because its own `?`, `&` and `#` would otherwise mix with the parameters
 * around it: `/a?b=1` becomes `%2Fa%3Fb%3D1`.
 */
const to = (path: string) => `open_token=${token}&return_to=${encodeURIComponent(path)}`
/** The app's storage key for the user's token. */
const KEY = 'qova/auth_token'
const session = { status: 20000, data: { token: 'new' } }

interface Visit {
  hash?: string
  referrer?: string
  origin?: string
  isFramed?: boolean
  answer?: object
  /** Somebody signs in in another tab during the request. */
  isOvertaken?: boolean
  isSlow?: boolean
}

/**
 * Runs the hand-off page for a visitor. Returns whether the page asked the server, who is signed in, and where it
 * leads.
 */
async function visit(visitor: Visit) {
  // The defaults make a visit that succeeds, so a test names only what is different about its
  // visitor.
  const { hash = to('/songs/7?a=1#top'), referrer = `${site}/week`, origin = site } = visitor
  // Storage holds JSON, hence the inner quotes. Somebody is already signed in, which shows whether
  // a failed visit leaves that session alone.
  const stored = new Map([[KEY, '"old"']])
  const status = { textContent: '' }
  const end = { asked: false, token: '', address: '', went: '', failed: false }
  const page: Record<string, unknown> = {
    ...settings.window,
    location: {
      origin,
      pathname: '/auth-handoff.html',
      hash: `#${hash}`,
      replace: (url: string) => (end.went = url),
    },
    history: { replaceState: (_state: null, _title: string, url: string) => (end.address = url) },
    document: { referrer, getElementById: () => status },
    localStorage: {
      getItem: (key: string) => stored.get(key) ?? null,
      setItem: (key: string, value: string) => stored.set(key, value),
    },
    async fetch(_url: string, { signal }: { signal: AbortSignal }) {
      end.asked = true
      // Happens after the script has started its request, so a check made only beforehand would
      // miss it.
      if (visitor.isOvertaken) stored.set(KEY, '"other"')
      // Never answers by itself: the request ends only when the page aborts it.
      if (visitor.isSlow) await new Promise((_, reject) => signal.addEventListener('abort', reject))
      return { ok: true, json: async () => visitor.answer ?? session }
    },
    ...{ URL, URLSearchParams, AbortController, setTimeout, clearTimeout },
  }
  page.window = page
  // In a browser, `top` is the window itself unless the page is framed. This is set afterwards
  // because the object can't refer to itself while it is being built.
  page.top = visitor.isFramed ? {} : page
  runInNewContext(script, page)
  // Moves the fake clock ahead and lets promises settle on the way, so quick visits are finished
  // too, and a slow one reaches its time limit.
  await vi.advanceTimersByTimeAsync(10_000)
  end.token = JSON.parse(stored.get(KEY)!)
  end.failed = status.textContent.startsWith('登录同步未完成')
  return end
}

it('signs in a visitor from the website, removes the token from the address, and opens the wanted page', async () => {
  expect(await visit({})).toEqual({
    asked: true,
    token: 'new',
    address: '/auth-handoff.html',
    went: `${site}/songs/7?a=1#top`,
    failed: false,
  })
})

// Each visitor differs from the good visit in one respect. Browsers read `//host` and `/\host` as
// another host, and `/x/../auth-handoff.html` as this very page, so the path must be judged after
// it is resolved.
it.each<[string, Visit]>([
  ['has no referrer', { referrer: '' }],
  ['comes from another site', { referrer: 'https://evil.example/' }],
  ['sees the page in a frame', { isFramed: true }],
  ['opens a copy of the page on another site', { origin: 'https://evil.example' }],
  ['brings two tokens', { hash: `${to('/')}&open_token=${token}` }],
  ['brings an incomplete token', { hash: 'open_token=a1&return_to=/' }],
  ['would be sent to another site', { hash: to('//evil.example/') }],
  ['would be sent to another site', { hash: to('/\\evil.example/') }],
  ['would be sent back to this page', { hash: to('/x/../auth-handoff.html') }],
  ['would take a token to the next page', { hash: to('/?open_token=1') }],
  ['would take a token to the next page', { hash: to('/#/page?open_token=1') }],
])('refuses, without asking the server, a visitor who %s: %j', async (_who, visitor) => {
  const end = await visit(visitor)
  expect(end).toMatchObject({ asked: false, token: 'old', went: '', failed: true })
})

// The last item is the token that must be left in storage. The refusal with status 40100 carries a
// token on purpose: the status has to be checked, not just the token.
it.each<[string, Visit, string]>([
  ['the server returns an empty token', { answer: { status: 20000, data: { token: ' ' } } }, 'old'],
  ['the server refuses', { answer: { status: 40100, data: { token: 'new' } } }, 'old'],
  ['the server doesn’t answer for ten seconds', { isSlow: true }, 'old'],
  ['another user has signed in meanwhile', { isOvertaken: true }, 'other'],
])('signs nobody in if %s', async (_what, visitor, left) => {
  // Unlike the visitors above, these do get as far as the request.
  expect(await visit(visitor)).toMatchObject({ asked: true, token: left, went: '', failed: true })
})
