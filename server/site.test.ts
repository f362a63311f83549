/*
 * Runs the website's navigation script in a simulated browser and checks where a button leads.
 * Each case in the table combines a target, which may have a link for the app and one for the web,
 * with the surroundings of the page. open() loads the script into a fresh context, presses the
 * button and returns the result followed by the addresses that were opened, so a case also proves
 * that nothing else was opened.
 */
import { readFileSync } from 'node:fs'
import { runInNewContext } from 'node:vm'
import { expect, it } from 'vitest'

const script = readFileSync(new URL('../site/qova-navigation.js', import.meta.url), 'utf8')

const song = 'qova://song/player?id=7'
const web = 'https://www.qova.example/songs/7'
/**
 * Reports the environment at once, while the script is still calling getEnvironment.
 */
const host = (kind: object) => ({
  getEnvironment: (report: (environment: object) => void) => report(kind),
})
const inApp = { QovaApp: { linkRoutes: ['song/player'] }, host: host({ app: true }) }
/**
 * This app doesn't list the song page among its routes, so the script must not send it the link.
 */
const inOldApp = { QovaApp: { linkRoutes: ['discover'] }, host: host({ app: true }) }
/**
 * The mini program states its routes in the page's own query, separated by an encoded comma.
 */
const inMiniProgram = {
  search: '?qova_routes=discover%2Csong%2Fplayer',
  host: host({ miniProgram: true }),
}

interface Around {
  QovaApp?: object
  host?: object
  search?: string
  /** Time between loading the page and pressing the button, in ms. */
  after?: number
}

/** Presses a web page's button in a simulated browser. Returns the result, and the addresses that were opened. */
function open(
  target: object | null | undefined,
  { QovaApp, host, search = '', after = 2_000 }: Around,
) {
  const went: string[] = []
  // A simulated clock: the script loads at 0 and the button is pressed at "after", so no test
  // really waits.
  let now = 0
  const page: Record<string, unknown> = {
    QovaApp,
    QovaHost: host && { ...host, navigateTo: (url: string) => went.push(url) },
    location: { search, assign: (url: string) => went.push(url) },
    navigator: { userAgent: 'Browser' },
    addEventListener() {},
    alert() {},
    Date: { now: () => now },
  }
  // The page is its own window, so the script finds the same things as globals and as properties
  // of window.
  page.window = page
  runInNewContext(script, page)
  now = after
  const { openTarget } = page.QovaNavigation as { openTarget(target?: object | null): string }
  // openTarget() runs before "went" is spread, so the addresses it opens are included.
  return [openTarget(target), ...went]
}

// A web address counts only with https and without a port of its own. A malformed app link makes
// the whole target unavailable, even if a good web address stands beside it. An app that hasn't
// reported its routes 200 ms after loading yields "waiting".
it.each<[string, object | null | undefined, Around, string[]]>([
  ['the app', { app: song, web }, inApp, ['sent', song]],
  [
    'the mini program',
    { app: song },
    inMiniProgram,
    ['sent', `/pages/link/index?link=${encodeURIComponent(song)}`],
  ],
  ['an app without the page', { app: song, web }, inOldApp, ['web', web]],
  ['an app without the page', { app: song }, inOldApp, ['unavailable']],
  ['an app that is still starting', { app: song, web }, { QovaApp: {}, after: 200 }, ['waiting']],
  ['a browser', { app: song, web }, {}, ['web', web]],
  ['a browser', { web: 'http://www.qova.example/' }, {}, ['unavailable']],
  ['a browser', { web: 'https://www.qova.example:8443/' }, {}, ['unavailable']],
  ['a browser', { web: 'javascript:alert(1)' }, {}, ['unavailable']],
  ['the app', { app: 'qova://Song/player', web }, inApp, ['unavailable']],
  ['the app', { app: 'qova://song/player/7', web }, inApp, ['unavailable']],
  ['the app', { app: `${song}#top`, web }, inApp, ['unavailable']],
  ['the app', undefined, inApp, ['unavailable']],
  ['the app', null, inApp, ['unavailable']],
  ['the app', { app: 7, notice: 'none' }, inApp, ['unavailable']],
])('finds out what a button of the website opens in %s: %j', (_where, target, around, result) => {
  expect(open(target, around)).toEqual(result)
})
