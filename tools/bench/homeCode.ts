/** What the home page needs before it can be used. */
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'

const KB = 1024

/** In KB, gzip, of scripts and styles. */
export const MOST_HOME_CODE = 140

export interface UsableHome {
  /** In ms since the page was asked for. */
  firstPaint: number
  usable: number
  /** Addresses of the scripts and styles that had come by then. */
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
    // the next task: this frame is painted by then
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
  // the page's own word: asking it from here would hold it up
  const report = page.waitForEvent('console', (message) => message.text().startsWith('usable'))
  await open()
  return JSON.parse((await report).text().slice('usable '.length)) as UsableHome
}

/** Messages apart: they grow with what the app says, not with what it does. */
export function homeCodeSize(folder: string, code: string[]): { code: number; messages: number } {
  const size = { code: 0, messages: 0 }
  for (const path of new Set(code.map((address) => new URL(address).pathname))) {
    const kind = /\/(english|messages-\w+)-/.test(path) ? 'messages' : 'code'
    size[kind] += gzipSync(readFileSync(folder + path)).length / KB
  }
  return size
}
