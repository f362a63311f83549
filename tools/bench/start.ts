/** How much the home page needs before it can be used, and how long that takes. */
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Browser } from 'playwright-core'
import { folder, pagesPath } from './build'
import { median, openPhone } from './phone'
import type { Row } from './table'

const RUNS = 5
/** The splash stays this long, however fast the phone is. */
const SPLASH = 1500
const KB = 1024

interface Start {
  firstPaint: number
  usable: number
  /** Paths of scripts and styles, in the order of their arrival. */
  code: string[]
}

async function start(browser: Browser, url: string): Promise<Start> {
  const phone = await openPhone(browser)
  const code: string[] = []
  phone.page.on('response', (response) => {
    const { pathname } = new URL(response.url())
    if (/\.(js|css)$/.test(pathname)) code.push(pathname)
  })
  await phone.page.addInitScript(() => {
    requestAnimationFrame(function look(now) {
      if (!document.querySelector('textarea')?.checkVisibility()) requestAnimationFrame(look)
      else Object.assign(window, { usableAt: now })
    })
  })
  await phone.page.goto(url)
  const usable = await phone.page.waitForFunction(() => (window as { usableAt?: number }).usableAt)
  const arrived = [...code]
  const firstPaint = await phone.page.evaluate(
    () => performance.getEntriesByName('first-contentful-paint')[0]!.startTime,
  )
  const result = { firstPaint, usable: (await usable.jsonValue())!, code: arrived }
  await phone.close()
  return result
}

function compressedSize(paths: string[]): number {
  const sizes = paths.map((path) => gzipSync(readFileSync(folder + path)).length)
  return sizes.reduce((sum, size) => sum + size, 0) / KB
}

export async function measureStart(browser: Browser, address: string): Promise<Row[]> {
  const app: Start[] = []
  const bare: Start[] = []
  for (let run = 0; run < RUNS; run++) {
    bare.push(await start(browser, `${address}${pagesPath}bare.html`))
    app.push(await start(browser, `${address}/?consent=given`))
  }
  const isMessages = (path: string) => /\/english-/.test(path)
  const { code } = app[0]!
  const size = compressedSize(code.filter((path) => !isMessages(path)))
  const messages = compressedSize(code.filter(isMessages))

  const compare = (what: string, ofApp: number, ofBare: number): Row => ({
    what,
    goal: '≤ 2.5 × a bare page',
    result: `${(ofApp / ofBare).toFixed(1)} × (${ofApp.toFixed(0)} to ${ofBare.toFixed(0)} ms)`,
    isMet: ofApp <= 2.5 * ofBare,
  })
  return [
    {
      what: 'Script and style before the home page, gzip',
      goal: '≤ 180 KB',
      result: `${size.toFixed(0)} KB, and ${messages.toFixed(0)} KB of messages`,
      isMet: size <= 180,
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
