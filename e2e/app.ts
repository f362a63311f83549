/** Runs the app for the journeys of one file: a browser, and a server with fresh data for each journey. */
import type { Browser, BrowserContextOptions, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, expect } from 'vitest'
import { launchBrowser } from '../tools/browser'
import { serveApp, type RunningApp } from '../tools/serve'
import { publishApp } from './published'

export interface OpenOptions {
  /** The phone's settings, as in the address bar: `{ os: 'ios', consent: 'given' }`. */
  device?: Record<string, string>
  /** Signs in as the demo account (true), or as another person of the test data, such as "ravi". */
  signedIn?: boolean | string
  context?: BrowserContextOptions
  /** Slows the phone's clock down ten times, for actions that a busy machine can't do in time. */
  hasSlowClock?: boolean
  /** Sets the phone's clock back. */
  minutesBehind?: number
  /** Errors of the page that the journey causes on purpose. */
  expectedErrors?: RegExp
}

export interface AppUnderTest {
  readonly address: string
  open(options?: OpenOptions): Promise<Page>
  /** Calls the local server's control endpoints, for example to slow down or refuse other requests. */
  control<T = unknown>(path: string, body?: unknown): Promise<T>
}

/** `JOURNEYS=source` runs the sources instead of the last build: pages are slower, but no build is needed. */
const from = process.env.JOURNEYS === 'source' ? 'source' : 'build'

/** In ms: long enough for a build on a busy machine. */
const LONGEST_START = 240_000

interface AppOptions {
  /** Above 1, this slows the server's work down, for journeys that must act before it ends. */
  pace?: number
  /** Publishes a build for a real server. It has no simulations, so it ignores the phone's settings. */
  published?: boolean
}

export function useApp({ pace, published = false }: AppOptions = {}): AppUnderTest {
  let running: RunningApp & { browserOptions?: string[] }
  let browser: Browser
  const problems: string[] = []

  const launch = () =>
    launchBrowser(
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      ...(running.browserOptions ?? []),
    )

  beforeAll(async () => {
    running = published
      ? await publishApp()
      : await serveApp({ from, folder: '.cache/journeys', port: 0, watch: false, pace })
    browser = await launch()
  }, LONGEST_START)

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
    const request = new Request(`http://localhost/control/${path}`, {
      method: body === undefined ? 'GET' : 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
    const answer = await running.local.fetch(request)
    if (!answer.ok) throw new Error(`control/${path}: ${answer.status} ${await answer.text()}`)
    return (await answer.json()) as T
  }

  return {
    control,
    get address() {
      return running.address
    },
    async open({ device, signedIn, context, hasSlowClock, minutesBehind, expectedErrors } = {}) {
      // Starts another browser after a crash, so that only one journey fails.
      if (!browser.isConnected()) browser = await launch()
      const session = await browser.newContext({
        viewport: { width: 390, height: 844 },
        locale: 'en-US',
        hasTouch: true,
        ignoreHTTPSErrors: published,
        reducedMotion: 'reduce', // else journeys would also find pages that are sliding out
        ...context,
      })
      if (signedIn) {
        const { token } = await control<{ token: string }>(
          'sign-in',
          typeof signedIn === 'string' ? { as: signedIn } : {},
        )
        await session.addInitScript((token) => {
          if (window !== top) return // another site in a frame
          if (sessionStorage.wasSignedIn) return // a reload must not undo a sign-out
          sessionStorage.wasSignedIn = 'yes'
          localStorage['qova/auth_token'] = JSON.stringify(token)
          // hides the offer of daily credits, which would cover the home page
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
      if (minutesBehind) {
        await session.addInitScript((minutes) => {
          const { now } = Date
          Date.now = () => now() - minutes * 60_000
        }, minutesBehind)
      }
      const page = await session.newPage()
      page.setDefaultTimeout(15_000)
      const note = (problem: string) => {
        // When several people run the sources at once, the port of Vite's own socket is taken.
        if (from === 'source' && problem.includes('/@vite/client')) return
        if (!expectedErrors?.test(problem)) problems.push(problem)
      }
      page.on('pageerror', (error) => note(error.stack ?? error.message))
      page.on('console', (message) => {
        // Unexpected errors begin with the error's name. Expected ones are logged with words in front.
        const isProblem = /^\w*Error\b|Content Security Policy/.test(message.text())
        if (message.type() === 'error' && isProblem) note(message.text())
      })
      const query = new URLSearchParams({ consent: 'given', ...device })
      await page.goto(`${running.address}/?${query}`)
      return page
    },
  }
}
