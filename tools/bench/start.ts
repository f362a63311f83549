/** How much the home page needs before it can be used, and how long that takes. */
import type { Browser } from 'playwright-core'
import { folder, pagesPath } from './build'
import { homeCodeSize, MOST_HOME_CODE, type UsableHome, whenHomeIsUsable } from './homeCode'
import { median, openPhone } from './phone'
import type { Row } from './table'

const RUNS = 9
/** The splash stays this long, however fast the phone is. */
const SPLASH = 1500

async function start(browser: Browser, url: string): Promise<UsableHome> {
  const { page, close } = await openPhone(browser)
  const home = await whenHomeIsUsable(page, () => page.goto(url, { waitUntil: 'commit' }))
  await close()
  return home
}

export async function measureStart(browser: Browser, address: string): Promise<Row[]> {
  const app: UsableHome[] = []
  const bare: UsableHome[] = []
  for (let run = 0; run < RUNS; run++) {
    bare.push(await start(browser, `${address}${pagesPath}bare.html`))
    app.push(await start(browser, `${address}/?consent=given`))
  }
  const { code, messages } = homeCodeSize(folder, app[0]!.code)

  const compare = (what: string, ofApp: number, ofBare: number): Row => ({
    what,
    goal: '≤ 2.5 × a bare page',
    result: `${(ofApp / ofBare).toFixed(1)} × (${ofApp.toFixed(0)} to ${ofBare.toFixed(0)} ms)`,
    isMet: ofApp <= 2.5 * ofBare,
  })
  return [
    {
      what: 'Script and style before the home page, gzip',
      goal: `≤ ${MOST_HOME_CODE} KB`,
      result: `${code.toFixed(0)} KB, and ${messages.toFixed(0)} KB of messages`,
      isMet: code <= MOST_HOME_CODE,
    },
    compare(
      'First paint',
      median(app.map(({ firstPaint }) => firstPaint)),
      median(bare.map(({ firstPaint }) => firstPaint)),
    ),
    compare(
      `Usable home page, without the splash of ${SPLASH} ms`,
      median(app.map(({ usable }) => usable)) - SPLASH,
      median(bare.map(({ usable }) => usable)),
    ),
  ]
}
