/** Finds the code that the home page loads before it can be used, and measures its size. */
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'

const KB = 1024

/** The largest size of all scripts and styles, in KB after gzip. */
export const MOST_HOME_CODE = 140

export interface UsableHome {
  /** Times since the page was requested, in ms. */
  firstPaint: number
  usable: number
  /** Addresses of the scripts and styles loaded by then. */
  code: string[]
}

/** Reports the first frame that shows the page's field. */
function watchForField(): void {
  requestAnimationFrame(function look() {
    if (!document.querySelector('textarea')?.checkVisibility()) {
      requestAnimationFrame(look)
      return
    }
    const files = performance.getEntriesByType('resource').map(({ name }) => name)
    // runs once this frame is painted
    const { port1, port2 } = new MessageChannel()
    port1.addEventListener('message', () => {
      const usable = performance.now()
      const firstPaint =
        performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? usable
      const code = files.filter((name) => /\.(js|css)$/.test(name))
      console.debug(`usable ${JSON.stringify({ firstPaint, usable, code })}`)
    })
    port1.start()
    port2.postMessage('')
  })
}

export async function whenHomeIsUsable(page: Page, open: () => Promise<unknown>) {
  await page.addInitScript(watchForField)
  // the page reports by itself, since asking it would slow it down
  const report = page.waitForEvent('console', (message) => message.text().startsWith('usable'))
  await open()
  return JSON.parse((await report).text().slice('usable '.length)) as UsableHome
}

/** Counts messages separately: they grow with the app's texts, not with its features. */
export function homeCodeSize(folder: string, code: string[]): { code: number; messages: number } {
  const size = { code: 0, messages: 0 }
  for (const path of new Set(code.map((address) => new URL(address).pathname))) {
    const kind = /\/(english|messages-\w+)-/.test(path) ? 'messages' : 'code'
    size[kind] += gzipSync(readFileSync(folder + path)).length / KB
  }
  return size
}
