/*
 * Drives a bridge through a fake view, with a fixed clock, key and list of trusted sites, and then
 * tests `readTrustedOrigins` by itself. `setUp` returns the bridge with the mocks it calls, and
 * `ask` writes a membership address in the format that the page script uses. As the clock stands
 * still, the age of a request depends only on the time in its id. Tests imitate a navigation by
 * changing `view.url` between or during calls.
 */
import { describe, expect, it, vi } from 'vitest'
import { readTrustedOrigins } from '@/services/webviewAuth'
import { createWebviewBridge } from './webviewBridge'

const KEY = '01234567-89ab-4cde-8f01-23456789abcd'
const NOW = 1_700_000_000_000
const page = 'https://www.qova.example/week?x=1#top'

/**
 * An empty `token` stands for a guest, and a null `openToken` for a server that gives no one-time
 * token.
 */
function setUp({ token = 'session', openToken = 'once' as string | null, url = page } = {}) {
  const view = {
    url,
    // Reads the field at each call, so assigning `view.url` moves the view even while the bridge
    // is waiting.
    getUrl: () => view.url,
    runScript: vi.fn<(code: string) => Promise<void>>(async () => {}),
    loadedOrigin: (origin: string) => origin,
  }
  const load = vi.fn<(url: string) => void>()
  const notice = vi.fn<(text: string) => void>()
  const bridge = createWebviewBridge({
    view,
    load,
    notice,
    getToken: () => token,
    getOpenToken: async () => openToken,
    fetchOrigins: async () => ['https://www.qova.example'],
    now: () => NOW,
    createLoginKey: () => KEY,
  })
  return { bridge, view, load, notice }
}

/**
 * The default id is 10 ms old, within the accepted range of 0 to 4,999 ms.
 */
const ask = (data: object, { id = `${NOW - 10}-1`, key = KEY } = {}) =>
  `qova-app://membership?key=${key}&id=${id}&data=${encodeURIComponent(JSON.stringify(data))}`

describe('a page that the app opens', () => {
  // Without `opens`, the address has to be loaded unchanged. The second site merely begins with
  // the trusted one, which isn't enough because whole origins are compared. In the fourth row the
  // token stands behind "#top" with an encoded name, `open%5Ftoken`, and still has to go.
  it.each([
    { why: 'trusted', url: page, opens: 'https://www.qova.example/week?x=1&open_token=once#top' },
    { why: 'another site', url: 'https://www.qova.example.evil.example/', token: 'session' },
    { why: 'a guest', url: page, token: '' },
    { why: 'an old token', url: `${page}?open%5Ftoken=old`, token: '', opens: page },
    {
      why: 'old tokens before other parameters',
      url: 'https://other.example/?open_token=old&x=1#/a?open_token=old&y=2',
      opens: 'https://other.example/?x=1#/a?y=2',
    },
  ])(
    'gets a token only on a trusted site for a signed-in user, and loses any old one: $why',
    async ({ url, token, opens = url }) => {
      const { bridge, load } = setUp({ token })
      await bridge.open(url)
      expect(load).toHaveBeenCalledExactlyOnceWith(opens)
    },
  )

  it('opens signed out, and says so, when the server gives no token', async () => {
    const { bridge, load, notice } = setUp({ openToken: null })
    await bridge.open(page)
    expect(load).toHaveBeenCalledWith(page)
    expect(notice).toHaveBeenCalledOnce()
  })
})

describe('a web page’s request', () => {
  // The two times lie just outside the limits: an age of exactly 5,000 ms is too old, and an id 1
  // ms ahead of the clock gives an age of -1. The plan `'2'` fails for being a string, and the
  // entry `1st` for starting with a digit.
  it.each([
    { why: 'all valid', request: ask({ tierId: 2, entry: 'campaign' }), isHeard: true },
    { why: 'untrusted site', request: ask({ tierId: 2 }), url: 'https://evil.example/' },
    { why: 'wrong key', request: ask({ tierId: 2 }, { key: KEY.replace('0', 'f') }) },
    { why: 'too old', request: ask({ tierId: 2 }, { id: `${NOW - 5_000}-1` }) },
    { why: 'from the future', request: ask({ tierId: 2 }, { id: `${NOW + 1}-1` }) },
    { why: 'no plan', request: ask({ tierId: '2' }) },
    { why: 'unknown option', request: ask({ tierId: 2, url: 'x' }) },
    { why: 'bad entry', request: ask({ tierId: 2, entry: '1st' }) },
    { why: 'repeated part', request: `${ask({ tierId: 2 })}&key=${KEY}` },
  ])(
    'for the membership page is accepted only if every part is valid: $why',
    async ({ request, url, isHeard = false }) => {
      const { bridge } = setUp({ url })
      expect((await bridge.requestMembership(request)) !== undefined).toBe(isHeard)
      expect(await bridge.requestMembership(request)).toBeUndefined() // each request works only once
    },
  )

  it('for a login is refused if the view has moved to another site meanwhile', async () => {
    const { bridge, view } = setUp()
    expect(await bridge.canRequestLogin(`qova-app://login?key=${KEY}`)).toBe(true)
    // Without `await`, the call stops at its refresh after it has noted the first origin. The next
    // line then moves the view before the second check.
    const asked = bridge.canRequestLogin(`qova-app://login?key=${KEY}`)
    view.url = 'https://evil.example/'
    expect(await asked).toBe(false)
  })
})

const site = (origin: string, more = {}) => ({ origin, adapter: 'qova-h5-v1', ...more })

// One bad entry empties the whole list, even beside a good one: a capital letter in the host, a
// port, an additional field or plain http. A repeated entry is no error and is kept once.
it.each([
  [[site('https://a.example'), site('https://a.example')], ['https://a.example']],
  [[site('https://a.example'), site('https://B.example')], []],
  [[site('https://a.example:8443')], []],
  [[site('https://a.example', { extra: 1 })], []],
  [[site('http://a.example')], []],
])(
  'reads the list of trusted sites, and trusts none if an entry is invalid: %j',
  (sites, trusted) => {
    expect(readTrustedOrigins({ enabled: true, sites })).toEqual(trusted)
  },
)
