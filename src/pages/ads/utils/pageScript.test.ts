/*
 * Runs the text from `pageScript` in a separate `node:vm` context whose global is a hand-made page
 * object, so the script meets only what a test puts there. `createPage` builds the page, installs
 * the script and hands back `run`, through which later code acts in that same page, be it the
 * page's own code or the app's reply. Navigations are recorded instead of followed, so the tests
 * read requests from `went`. The page shares the test's fake clock, so advancing it also fires the
 * script's timers.
 */
import { runInNewContext } from 'node:vm'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { membershipReply, pageScript } from './pageScript'

interface AppInPage {
  linkRoutes?: string[]
  requestLogin(): boolean
  openMembership(options: unknown): Promise<boolean>
}

const site = 'https://www.qova.example'
const settings = { origins: [site], key: 'secret', linkRoutes: ['discover'] }

// The fake clock must be in place before `createPage` copies `Date` and `setTimeout` into the
// page, or the script would keep the real ones.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** A web page in the app's frame. `went` lists the addresses that it has opened. */
function createPage({ origin = site, isInner = false } = {}) {
  const went: string[] = []
  const location = {
    origin,
    // The script sends its requests by assigning `location.href`, so this setter catches each of
    // them.
    set href(url: string) {
      went.push(url)
    },
  }
  const page: Record<string, unknown> = { location, Event, Date, setTimeout, dispatchEvent() {} }
  // `window` is the global itself, so what the script defines on `window` can be read as a plain
  // `QovaApp` by code in `run`.
  page.window = page
  page.top = {}
  // The script compares `parent` with `top`: the same object means the outermost page, a different
  // one a frame inside it.
  page.parent = isInner ? {} : page.top
  const run = (code: string): unknown => runInNewContext(code, page)
  run(pageScript(settings))
  return { page, location, went, run, app: page.QovaApp as AppInPage }
}

it.each([
  { where: 'a trusted page', page: {}, has: true },
  { where: 'another site', page: { origin: 'https://evil.example' }, has: false },
  { where: 'a frame inside the page', page: { isInner: true }, has: false },
])('gives $where access to the app: $has', ({ page, has }) => {
  expect(createPage(page).app !== undefined).toBe(has)
})

it('ignores the page’s assignments to `QovaApp` and its fields', () => {
  const { run, app } = createPage()
  // This code runs in sloppy mode, where writing to a read-only property or a frozen object does
  // nothing. In strict mode it would throw.
  run('QovaApp = {}; QovaApp.requestLogin = null; QovaApp.linkRoutes.length = 0')
  expect(run('QovaApp')).toBe(app)
  expect(app.linkRoutes).toEqual(['discover'])
  expect(app.requestLogin()).toBe(true)
})

it('requests a login at most once a second', () => {
  const { app, went } = createPage()
  expect([app.requestLogin(), app.requestLogin()]).toEqual([true, true])
  expect(went).toEqual(['qova-app://login?key=secret'])
  // The script skips a request only while less than 1,000 ms have passed, so exactly 1,000 ms is
  // enough for a second one.
  vi.advanceTimersByTime(1_000)
  app.requestLogin()
  expect(went).toHaveLength(2)
})

describe('a request for the membership page', () => {
  const idOf = (url = '') => new URL(url).searchParams.get('id')!

  it.each([
    { answer: 'yes', reply: (id: string) => membershipReply(id, true), ends: true },
    { answer: 'no', reply: (id: string) => membershipReply(id, false), ends: false },
    { answer: 'yes to another request', reply: () => membershipReply('1-1', true), ends: false },
    { answer: 'nothing', reply: () => '', ends: false },
  ])('resolves with $ends when the app answers: $answer', async ({ reply, ends }) => {
    const { app, went, run } = createPage()
    // The address is assigned before `openMembership` returns, so `went[0]` already holds the
    // request and its id.
    const end = app.openMembership({ tierId: 1 })
    run(reply(idOf(went[0])))
    // After 6,000 ms the script answers false to whatever is still waiting. A request already
    // answered has left its map, so the late timer changes nothing.
    vi.advanceTimersByTime(6_000)
    expect(await end).toBe(ends)
  })

  it('is not sent if its options can’t be written as JSON, or after a change to another site', async () => {
    const { app, location, went } = createPage()
    const circle: Record<string, unknown> = {}
    circle.self = circle
    // The failed `JSON.stringify` ends the promise at once, so no timer has to be advanced here.
    expect(await app.openMembership(circle)).toBe(false)
    location.origin = 'https://evil.example'
    expect(await app.openMembership({ tierId: 1 })).toBe(false)
    expect(went).toEqual([])
  })
})
