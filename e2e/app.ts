/** A running app for the journeys of one file: its own server, with fresh data for each, and a browser. */
import type { Browser, BrowserContextOptions, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, expect } from 'vitest'
import { launchBrowser } from '../tools/browser'
import { serveApp, type RunningApp } from '../tools/serve'

export interface OpenOptions {
  /** Facts of the phone, as in the address bar: `{ os: 'ios', consent: 'given' }`. */
  device?: Record<string, string>
  /** As the demo account, or as another of the people ("ravi"). */
  signedIn?: boolean | string
  context?: BrowserContextOptions
  /** The phone's clock goes ten times as slowly, for what would come too late on a busy machine. */
  hasSlowClock?: boolean
  /** Failures of the page that the journey provokes on purpose. */
  expectedErrors?: RegExp
}

export interface AppUnderTest {
  readonly address: string
  open(options?: OpenOptions): Promise<Page>
  /** Asks the local server's control endpoints, e.g. to slow down or refuse others. */
  control<T = unknown>(path: string, body?: unknown): Promise<T>
}

/** `JOURNEYS=source` takes the sources instead of the last build: slower pages, no build to wait for. */
const from = process.env.JOURNEYS === 'source' ? 'source' : 'build'

const launch = () =>
  launchBrowser('--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream')

/** With a `pace` above 1 the server's work takes as much longer, for journeys that must come in time. */
export function useApp({ pace }: { pace?: number } = {}): AppUnderTest {
  let running: RunningApp
  let browser: Browser
  const problems: string[] = []

  beforeAll(async () => {
    running = await serveApp({ from, folder: '.cache/journeys', port: 0, watch: false, pace })
    browser = await launch()
  })

  beforeEach(() => control('reset', {}))

  afterEach(async () => {
    await Promise.all(browser.contexts().map((context) => context.close()))
    expect(problems.splice(0), 'uncaught errors in the page').toEqual([])
  })

  afterAll(async () => {
    await browser?.close()
    await running?.close()
  })

  async function control<T>(path: string, body?: unknown): Promise<T> {
    const answer = await fetch(`${running.address}/control/${path}`, {
      method: body === undefined ? 'GET' : 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
    if (!answer.ok) throw new Error(`control/${path}: ${answer.status} ${await answer.text()}`)
    return (await answer.json()) as T
  }

  return {
    control,
    get address() {
      return running.address
    },
    async open({ device, signedIn, context, hasSlowClock, expectedErrors } = {}) {
      // One that broke down takes a single journey with it.
      if (!browser.isConnected()) browser = await launch()
      const session = await browser.newContext({
        viewport: { width: 390, height: 844 },
        locale: 'en-US',
        hasTouch: true,
        reducedMotion: 'reduce', // a page on its way out would still be found
        ...context,
      })
      if (signedIn) {
        const { token } = await control<{ token: string }>(
          'sign-in',
          typeof signedIn === 'string' ? { as: signedIn } : {},
        )
        await session.addInitScript((token) => {
          if (sessionStorage.wasSignedIn) return // a reload must not undo a sign-out
          sessionStorage.wasSignedIn = 'yes'
          localStorage['qova/auth_token'] = JSON.stringify(token)
          // has taken the day's credits: their prompt lies over the home page
          localStorage['qova/qova_daily_task_modal_suppress_until_v2'] = `"${Date.now() + 864e5}"`
        }, token)
      }
      if (hasSlowClock) {
        await session.addInitScript(() => {
          const { setTimeout } = window
          const { now } = Date
          const start = now()
          Date.now = () => start + Math.floor((now() - start) / 10)
          const slowTimeout = (work: TimerHandler, delay = 0) =>
            setTimeout(work, delay < 500 ? delay : delay * 10)
          Object.assign(window, { setTimeout: slowTimeout })
        })
      }
      const page = await session.newPage()
      page.setDefaultTimeout(15_000)
      const note = (problem: string) => {
        // With the sources of several people open at once, Vite's own socket finds its port taken.
        if (from === 'source' && problem.includes('/@vite/client')) return
        if (!expectedErrors?.test(problem)) problems.push(problem)
      }
      page.on('pageerror', (error) => note(error.stack ?? error.message))
      page.on('console', (message) => {
        // The runtime writes what a component threw as it is; what the app expects has words before it.
        if (message.type() === 'error' && /^\w*Error\b/.test(message.text())) note(message.text())
      })
      const query = new URLSearchParams({ consent: 'given', ...device })
      await page.goto(`${running.address}/?${query}`)
      return page
    },
  }
}
