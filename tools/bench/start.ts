/** Measures the home page's start: its code, its work, and the time until it can be used. */
import type { Browser } from 'playwright-core'
import { folder, pagesPath } from './build'
import {
  homeSize,
  largestTexts,
  MOST_HOME_CODE,
  MOST_TEXTS,
  type UsableHome,
  whenHomeIsUsable,
} from './homeCode'
import { median, openPhone, SLOW_DOWN } from './phone'
import type { Row } from './table'

const RUNS = 9
/** The splash always stays this long, in ms. */
const SPLASH = 1500
/** The most work that another language may cause, compared with English. */
const MOST_WORK = 1.15

/** A language in Latin letters, and the one whose script takes the most drawing. */
const LANGUAGES = { German: 'de-DE', Burmese: 'my-MM' }

/** Opens the page, and measures the main thread's work until it can be used. */
async function start(browser: Browser, url: string, locale?: string) {
  const { page, work, close } = await openPhone(browser, SLOW_DOWN, locale)
  let home: UsableHome
  const worked = await work(async () => {
    home = await whenHomeIsUsable(page, () => page.goto(url, { waitUntil: 'commit' }))
  })
  await close()
  return { ...home!, worked }
}

export async function measureStart(browser: Browser, address: string): Promise<Row[]> {
  const app: Awaited<ReturnType<typeof start>>[] = []
  const bare: UsableHome[] = []
  const works = new Map<string, number[]>(Object.keys(LANGUAGES).map((name) => [name, []]))
  for (let run = 0; run < RUNS; run++) {
    bare.push(await start(browser, `${address}${pagesPath}bare.html`))
    app.push(await start(browser, `${address}/?consent=given`))
    for (const [name, locale] of Object.entries(LANGUAGES)) {
      works.get(name)!.push((await start(browser, `${address}/?consent=given`, locale)).worked)
    }
  }
  const { code, texts } = homeSize(folder, app[0]!.files)
  const largest = largestTexts(folder)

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
      result: `${code.toFixed(0)} KB`,
      isMet: code <= MOST_HOME_CODE,
    },
    {
      what: 'Texts before it in English, and in the largest language',
      goal: `≤ ${MOST_TEXTS.english} KB, ≤ ${MOST_TEXTS.other} KB`,
      result: `${texts.toFixed(0)} KB, ${largest.toFixed(0)} KB`,
      isMet: texts <= MOST_TEXTS.english && largest <= MOST_TEXTS.other,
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
    ...[...works].map(([name, worked]): Row => {
      const ratio = median(worked) / median(app.map((home) => home.worked))
      return {
        what: `Work until then in ${name}`,
        goal: `≤ ${MOST_WORK} × English`,
        result: `${ratio.toFixed(2)} ×`,
        isMet: ratio <= MOST_WORK,
      }
    }),
  ]
}
