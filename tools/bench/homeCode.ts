/** Finds the code and texts that the home page loads before it can be used, and measures their size. */
import { readdirSync, readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'

const KB = 1024

/** The largest size of all scripts and styles, in KB after gzip. */
export const MOST_HOME_CODE = 141
/** The same for the texts in English, and in any other language. */
export const MOST_TEXTS = { english: 70, other: 80 }

export interface UsableHome {
  /** Times since the page was requested, in ms. */
  firstPaint: number
  usable: number
  /** Addresses of the scripts, styles and texts loaded by then. */
  files: string[]
}

/** Reports the first frame that shows the page's field. */
function watchForField(): void {
  requestAnimationFrame(function look() {
    if (!document.querySelector('textarea')?.checkVisibility()) {
      requestAnimationFrame(look)
      return
    }
    const loaded = performance.getEntriesByType('resource').map(({ name }) => name)
    // runs once this frame is painted
    const { port1, port2 } = new MessageChannel()
    port1.addEventListener('message', () => {
      const usable = performance.now()
      const firstPaint =
        performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? usable
      const files = loaded.filter((name) => /\.(js|css|json)$/.test(name))
      console.debug(`usable ${JSON.stringify({ firstPaint, usable, files })}`)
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

const sizeOf = (path: string) => gzipSync(readFileSync(path)).length / KB

/** Counts texts separately: they don't grow with the app's features alone. */
export function homeSize(folder: string, files: string[]): { code: number; texts: number } {
  const size = { code: 0, texts: 0 }
  for (const path of new Set(files.map((address) => new URL(address).pathname))) {
    size[path.endsWith('.json') ? 'texts' : 'code'] += sizeOf(folder + path)
  }
  return size
}

/** The size of the texts in the language whose file is the largest. */
export function largestTexts(folder: string): number {
  const files = readdirSync(`${folder}/assets`).filter((name) => name.startsWith('messages-'))
  return Math.max(...files.map((name) => sizeOf(`${folder}/assets/${name}`)))
}
