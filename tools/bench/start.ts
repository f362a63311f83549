/** How much the home page needs before it can be used, and how long that takes. */
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Browser } from 'playwright-core'
import { folder, pagesPath } from './build'
import { median, openPhone } from './phone'
import type { Row } from './table'

const RUNS = 9
/** The splash stays this long, however fast the phone is. */
const SPLASH = 1500
const KB = 1024

interface Start {
  firstPaint: number
  usable: number
  /** Paths of scripts and styles, in the order of their arrival. */
  code: string[]
}

/** Reports the first frame that shows the page's field. */
function watchForField(): void {
  requestAnimationFrame(function look() {
    if (!document.querySelector('textarea')?.checkVisibility()) {
      requestAnimationFrame(look)
      return
    }
    // the next task: this frame is painted by then
    const { port1, port2 } = new MessageChannel()
    port1.addEventListener('message', () => {
      const [paint] = performance.getEntriesByName('first-contentful-paint')
      console.debug('usable', performance.now(), paint?.startTime ?? performance.now())
    })
    port1.start()
    port2.postMessage('')
  })
}

async function start(browser: Browser, url: string): Promise<Start> {
  const { page, close } = await openPhone(browser)
  const code: string[] = []
  page.on('response', (response) => {
    const { pathname } = new URL(response.url())
    if (/\.(js|css)$/.test(pathname)) code.push(pathname)
  })
  await page.addInitScript(watchForField)
  // the page's own word: asking it from here would hold it up
  const report = page.waitForEvent('console', (message) => message.text().startsWith('usable'))
  await page.goto(url, { waitUntil: 'commit' })
  const [, usable, firstPaint] = (await report).text().split(' ').map(Number)
  const arrived = [...new Set(code)]
  await close()
  return { firstPaint: firstPaint!, usable: usable!, code: arrived }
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
  const isMessages = (path: string) => /\/(english|messages-\w+)-/.test(path)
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
