/** A slowed-down page in Chromium, the size of a phone, and the measurements that the bench takes on it. */
import type { Browser, CDPSession, Locator, Page } from 'playwright-core'
import { shows } from '../../e2e/screen'
import { launchBrowser } from '../browser'
import type { TraceEvent } from './frames'

export const SLOW_DOWN = 4

const TRACED = [
  'toplevel',
  'cc',
  'devtools.timeline',
  'disabled-by-default-devtools.timeline.frame',
]

/** Identifies the measured page in a trace of the whole browser. */
const MARK = 'the measured page'

export interface Phone {
  page: Page
  cdp: CDPSession
  /** The heap in MB, after garbage collection. */
  heap(): Promise<number>
  /** The main thread's work during an action, in ms. Waiting doesn't count. */
  work(action: () => Promise<unknown>): Promise<number>
  /** Events of the page's own process during an action. */
  trace(action: () => Promise<unknown>): Promise<TraceEvent[]>
  close(): Promise<void>
}

export async function openPhone(
  browser: Browser,
  slowDown = SLOW_DOWN,
  locale = 'en-US',
): Promise<Phone> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    locale,
    hasTouch: true,
  })
  // tsx wraps named functions in this helper, even those that run in the page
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
      // the inspector keeps logged objects alive
      await cdp.send('Runtime.discardConsoleEntries')
      // objects freed by a finaliser only go in the next round
      for (let round = 0; round < 3; round++) await cdp.send('HeapProfiler.collectGarbage')
      return (await cdp.send('Runtime.getHeapUsage')).usedSize / 2 ** 20
    },
    async work(action) {
      const before = await worked()
      await action()
      return (await worked()) - before
    },
    async trace(action) {
      const events: TraceEvent[] = []
      const collect = ({ value }: { value: object[] }) => events.push(...(value as TraceEvent[]))
      cdp.on('Tracing.dataCollected', collect)
      // loads the driver's own code into the page, which would otherwise count as the page's work
      await page.waitForFunction(() => true)
      await cdp.send('Tracing.start', {
        transferMode: 'ReportEvents',
        traceConfig: { includedCategories: TRACED },
      })
      await action()
      await page.evaluate((mark) => console.timeStamp(mark), MARK)
      const isComplete = new Promise((resolve) => cdp.once('Tracing.tracingComplete', resolve))
      await cdp.send('Tracing.end')
      await isComplete
      cdp.off('Tracing.dataCollected', collect)
      const own = events.find(({ args }) => args?.data?.message === MARK)
      if (!own) throw new Error('The trace doesn’t know the page.')
      return events.filter(({ pid }) => pid === own.pid)
    },
    close: () => context.close(),
  }
}

export function median(values: number[]): number {
  const sorted = values.toSorted((one, other) => one - other)
  const middle = sorted.length >> 1
  return sorted.length % 2 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2
}

/** Opens a browser without compiled machine code, which would make the heap grow for a while. */
export async function withPlainHeap<T>(measure: (browser: Browser) => Promise<T>): Promise<T> {
  const browser = await launchBrowser('--js-flags=--jitless')
  try {
    return await measure(browser)
  } finally {
    await browser.close()
  }
}

/** Signs in as the demo account. This takes effect when the page loads next. */
export async function signIn({ page }: Phone, address: string): Promise<void> {
  const answer = await fetch(`${address}/control/sign-in`, { method: 'POST' })
  const { token } = (await answer.json()) as { token: string }
  await page.addInitScript((token) => {
    localStorage['qova/auth_token'] = JSON.stringify(token)
    // keeps the prompt for today's credits from covering the home page
    localStorage['qova/qova_daily_task_modal_suppress_until_v2'] = `"${Date.now() + 864e5}"`
  }, token)
}

/** Opens the home page, and waits until the splash has gone. */
export async function openHome(phone: Phone, address: string): Promise<void> {
  await phone.page.goto(`${address}/?consent=given`)
  await shows(phone.page, 'Create')
}

/** Find a point before the trace begins, as looking for an element costs the page time. */
export async function middleOf(element: Locator): Promise<{ x: number; y: number }> {
  const { x, y, width, height } = (await element.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}

/** Taps a point directly. Finding an element first would cost the page time. */
export async function tap({ cdp }: Phone, point: { x: number; y: number }): Promise<void> {
  await cdp.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] })
  await cdp.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

const TOUCHES_EVERY = 16
const REST = 100

/**
 * Moves a finger in a straight line. Like a real finger, it doesn't wait for the page. It rests before it lifts,
 * because the list would otherwise glide on by varying distances.
 */
export async function swipe(
  { page, cdp }: Phone,
  from: { x: number; y: number },
  to: { x: number; y: number },
  duration: number,
): Promise<void> {
  const sent: Promise<unknown>[] = []
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: (typeof from)[]) =>
    sent.push(cdp.send('Input.dispatchTouchEvent', { type, touchPoints }))

  const start = performance.now()
  touch('touchStart', from)
  for (let part = 0; part < 1;) {
    await page.waitForTimeout(TOUCHES_EVERY)
    part = Math.min(1, (performance.now() - start) / duration)
    touch('touchMove', {
      x: from.x + part * (to.x - from.x),
      y: from.y + part * (to.y - from.y),
    })
  }
  await page.waitForTimeout(REST)
  touch('touchMove', to)
  touch('touchEnd')
  await Promise.all(sent)
}
