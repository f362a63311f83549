/**
 * `npm run screens de`: walks through the app in a language, on a usual and on a small phone. It saves a picture of each
 * page in `.cache/screens/de/`, and lists what isn't in that language, and labels without room.
 * `npm run screens de 1.6` with text as large as that; a further word keeps to places whose names hold it.
 */
import { mkdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { Browser, BrowserContext, Page } from 'playwright-core'
import { openPage, visible } from '../../e2e/screen'
import { isLocale } from '../../src/locales/languages'
import { launchBrowser } from '../browser'
import { serveApp } from '../serve'
import { Judge } from './judge'
import { look } from './look'
import { guestPlaces, type Place, signedInPlaces } from './places'

/** The small one last: the page stays open and is looked at again. */
const sizes = [
  { width: 390, height: 844 },
  { width: 320, height: 568 },
]

const [locale, ...rest] = process.argv.slice(2)
if (!isLocale(locale)) {
  console.error('Usage: npm run screens LOCALE [TEXT SCALE] [PLACE]')
  process.exit(2)
}
const textScale = rest.find((word) => Number(word) > 0) ?? '1'
const wanted = rest.find((word) => !(Number(word) > 0)) ?? ''
const folder = join('.cache/screens', textScale === '1' ? locale : `${locale}-${textScale}`)

const judge = new Judge(locale)
/** By fault and text, the places where it was seen. */
const findings = new Map<string, { text: string; places: Set<string> }>()
function note(fault: string, text: string, place: string): void {
  const finding = `${fault}: ${text}`
  const known = findings.get(finding) ?? { text, places: new Set() }
  known.places.add(place)
  findings.set(finding, known)
}

async function openPhone(browser: Browser): Promise<BrowserContext> {
  const context = await browser.newContext({
    hasTouch: true,
    reducedMotion: 'reduce',
    locale,
  })
  await context.addInitScript('globalThis.__name = (value) => value') // tsx wraps functions in it
  context.on('response', async (response) => {
    if (!/json/.test(response.headers()['content-type'] ?? '')) return
    judge.hear(await response.json().catch(() => undefined))
  })
  return context
}

/** Until nothing is loading, or for as long as a person would wait. */
const settle = (page: Page) =>
  page
    .waitForFunction(
      () =>
        ![...document.querySelectorAll('[aria-busy=true]')].some((one) => one.checkVisibility()),
      undefined,
      { timeout: 4000 },
    )
    .catch(() => {})
    .then(() => page.waitForTimeout(250))

async function press(page: Page, target: string): Promise<void> {
  const found = /^[.[]/.test(target)
    ? visible(page, target)
    : page.getByRole('button', { name: judge.wordsOf(target) }).filter({ visible: true })
  await found.first().click({ timeout: 20_000 })
  await settle(page)
}

async function visit(page: Page, place: Place, number: number): Promise<void> {
  await page.setViewportSize(sizes[0]!)
  const end = place.url ? await openPage(page, place.url) : 'opened'
  if (end !== 'opened') throw new Error(end)
  await settle(page)
  for (const target of place.press ?? []) await press(page, target)
  for (const size of sizes) {
    await page.setViewportSize(size)
    await settle(page)
    const file = `${number}-${place.name.replace(/\W+/g, '-')}-${size.width}.png`
    await page.screenshot({ path: join(folder, file) })
    const { texts, cramped } = await look(page)
    for (const text of texts) {
      const fault = judge.faultOf(text)
      if (fault) note(fault, text, place.name)
    }
    for (const { text, fault } of cramped) note(fault, text, place.name)
  }
}

async function walk(browser: Browser, address: string, places: Place[], isGuest: boolean) {
  const context = await openPhone(browser)
  if (!isGuest) {
    const answer = await fetch(`${address}/control/sign-in`, { method: 'POST', body: '{}' })
    const { token } = (await answer.json()) as { token: string }
    await context.addInitScript((token) => {
      localStorage['qova/auth_token'] = JSON.stringify(token)
      localStorage['qova/qova_daily_task_modal_suppress_until_v2'] = `"${Date.now() + 864e5}"`
    }, token)
  }
  const page = await context.newPage()
  const query = new URLSearchParams({ consent: 'given', lang: locale!, textScale })
  const home = visible(page, '[data-route="pages/index/index"]')
  let isHome = false
  for (const place of places) {
    if (!place.name.includes(wanted)) continue
    if (!isHome) await page.goto(`${address}/?${query}`)
    try {
      await home.waitFor()
      await visit(page, place, places.indexOf(place))
    } catch (error) {
      note('can’t be looked at', (error as Error).message.split('\n')[0]!, place.name)
    }
    // a page without anything over it closes with the back key
    isHome = !!place.url && !place.press
    if (isHome) await page.goBack()
    isHome &&= await home.waitFor({ timeout: 1500 }).then(
      () => true,
      () => false,
    )
  }
  await context.close()
}

rmSync(folder, { recursive: true, force: true })
mkdirSync(folder, { recursive: true })
const app = await serveApp({ from: 'build', folder: '.cache/journeys', port: 0 })
const browser = await launchBrowser()
try {
  await Promise.all([
    walk(browser, app.address, signedInPlaces, false),
    walk(browser, app.address, guestPlaces, true),
  ])
} finally {
  await browser.close()
  await app.close()
}
// Only now has every answer been read.
const left = [...findings].filter(([, { text }]) => !judge.isSaid(text)).toSorted()
for (const [finding, { places }] of left) console.log(`${finding}\n    ${[...places].join(', ')}`)
console.log(`${judge.language}: ${left.length} findings; the pictures are in ${folder}`)
