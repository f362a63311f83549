/** A phone-sized page in Chromium, slowed down, with what the bench reads from it. */
import { type Browser, type CDPSession, chromium, type Page } from 'playwright-core'
import { shows } from '../../e2e/screen'
import { findChromium } from '../install.mjs'

export const SLOW_DOWN = 4

export interface Phone {
  page: Page
  cdp: CDPSession
  /** In MB, after everything that nobody uses has been cleared away. */
  heap(): Promise<number>
  /** Milliseconds that the page's main thread works while something happens; waiting doesn't count. */
  work(action: () => Promise<unknown>): Promise<number>
  /** The lengths of all frames while something happens. */
  frames(action: () => Promise<unknown>): Promise<number[]>
  close(): Promise<void>
}

export const launchBrowser = (...options: string[]): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--disable-quic',
      '--disable-background-networking',
      '--no-first-run',
      '--autoplay-policy=no-user-gesture-required',
      ...options,
    ],
  })

export async function openPhone(browser: Browser, slowDown = SLOW_DOWN): Promise<Phone> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    locale: 'en-US',
    hasTouch: true,
  })
  // tsx wraps named functions in this helper, also those that run in the page
  await context.addInitScript('globalThis.__name = (value) => value')
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  await cdp.send('Performance.enable', { timeDomain: 'threadTicks' })
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: slowDown })

  async function worked() {
    const { metrics } = await cdp.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  }

  return {
    page,
    cdp,
    async heap() {
      // the inspector keeps what was logged
      await cdp.send('Runtime.discardConsoleEntries')
      // what a finaliser lets go is free only the next time
      for (let round = 0; round < 3; round++) await cdp.send('HeapProfiler.collectGarbage')
      return (await cdp.send('Runtime.getHeapUsage')).usedSize / 2 ** 20
    },
    async work(action) {
      const before = await worked()
      await action()
      return (await worked()) - before
    },
    async frames(action) {
      const recording = await page.evaluateHandle(() => {
        const record = { lengths: [] as number[], isOn: true }
        let last = performance.now()
        requestAnimationFrame(function frame(now) {
          record.lengths.push(now - last)
          last = now
          if (record.isOn) requestAnimationFrame(frame)
        })
        return record
      })
      await action()
      return recording.evaluate((record) => {
        record.isOn = false
        return record.lengths.slice(1)
      })
    },
    close: () => context.close(),
  }
}

export function median(values: number[]): number {
  const sorted = values.toSorted((one, other) => one - other)
  const middle = sorted.length >> 1
  return sorted.length % 2 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2
}

/** Machine code grows the heap for a while, as what runs often is compiled: here there is none. */
export async function withPlainHeap<T>(measure: (browser: Browser) => Promise<T>): Promise<T> {
  const browser = await launchBrowser('--js-flags=--jitless')
  try {
    return await measure(browser)
  } finally {
    await browser.close()
  }
}

/** The home page, with the splash behind it. */
export async function openHome(phone: Phone, address: string): Promise<void> {
  await phone.page.goto(`${address}/?consent=given`)
  await shows(phone.page, 'Create')
}

/** A finger that moves by so many px, without a throw at its end. */
export const drag = (
  phone: Phone,
  by: { x?: number; y?: number },
  speed = 1200,
): Promise<unknown> =>
  phone.cdp.send('Input.synthesizeScrollGesture', {
    x: 195,
    y: 420,
    xDistance: by.x ?? 0,
    yDistance: by.y ?? 0,
    speed,
    gestureSourceType: 'touch',
  })
