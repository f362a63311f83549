/**
 * `npm run screens de`: walks through the app in a language, on a normal and on a small phone. Saves a picture of each
 * page in `.cache/screens/de/`, and lists texts in other languages, labels without room, and what lies on each other or
 * can't be reached.
 *
 * `npm run screens de ar` looks at each page in both languages, `npm run screens all` in every one, which is much
 * faster than separate walks. A number sets the text size: 1.5, or 2 on a large phone. Other words limit the walk to
 * places with such names.
 */
import { mkdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { Browser, Page, Request } from 'playwright-core'
import { openPage, visible } from '../../e2e/screen'
import { isLocale, localeOptions } from '../../src/locales/languages'
import { launchBrowser } from '../browser'
import { serveApp } from '../serve'
import { findCollisions } from './collisions'
import { Judge } from './judge'
import { look } from './look'
import { guestPlaces, overlays, pages, type Place, tabs } from './places'
import { ServerWords } from './serverWords'
import { installSight } from './sight'

const phones = {
  normal: { width: 390, height: 844 },
  small: { width: 320, height: 568 },
  large: { width: 430, height: 932 },
}

/** Phones that walk at the same time, each through its own places. */
const PHONES = 4

const words = process.argv.slice(2)
const locales = words.includes('all')
  ? localeOptions.map(({ value }) => value).filter((locale) => locale !== 'en')
  : words.filter(isLocale)
if (locales.length === 0) {
  console.error('Usage: npm run screens LOCALE … [TEXT SCALE] [PLACE …]')
  process.exit(2)
}
const textScale = words.find((word) => Number(word) > 0) ?? '1'
const sizes = Number(textScale) > 1.5 ? [phones.large] : [phones.normal, phones.small]
const placeWords = words.filter((word) => word !== 'all' && !isLocale(word) && !(Number(word) > 0))

const served = new ServerWords()
const judges = locales.map((locale) => new Judge(locale, served))
const folderOf = ({ locale }: Judge) =>
  join('.cache/screens', textScale === '1' ? locale : `${locale}-${textScale}`)

/** Requests of each page that haven't been answered yet. */
const coming = new WeakMap<Page, Set<Request>>()

async function openPhone(browser: Browser): Promise<Page> {
  const context = await browser.newContext({
    hasTouch: true,
    reducedMotion: 'reduce',
    locale: locales[0],
  })
  await context.addInitScript('globalThis.__name = (value) => value') // tsx wraps functions in this helper
  await context.addInitScript(installSight)
  const page = await context.newPage()
  const requests = new Set<Request>()
  coming.set(page, requests)
  page.on('request', (request) => {
    if (!/media|eventsource|websocket/.test(request.resourceType())) requests.add(request)
  })
  page.on('requestfinished', (request) => requests.delete(request))
  page.on('requestfailed', (request) => requests.delete(request))
  return page
}

/** Waits until everything has loaded, but no longer than a user would. */
async function settle(page: Page): Promise<void> {
  const end = Date.now() + 5000
  for (let quiet = 0; quiet < 2 && Date.now() < end;) {
    await page.waitForTimeout(80)
    const isBusy = await page.evaluate(() =>
      [...document.querySelectorAll('[aria-busy=true]')].some((one) => one.checkVisibility()),
    )
    quiet = isBusy || coming.get(page)!.size > 0 ? 0 : quiet + 1
  }
}

/** Changes the language of the phone. */
async function speak(page: Page, language: string): Promise<void> {
  const isSpoken = await page.evaluate((language) => {
    if (document.documentElement.lang === language) return true
    const { qovaDevice } = window as unknown as {
      qovaDevice: { set(facts: { language: string }): void }
    }
    qovaDevice.set({ language })
    return false
  }, language)
  if (isSpoken) return
  await page.locator(`html[lang="${language}"]`).waitFor({ state: 'attached' })
  await settle(page)
}

async function press(page: Page, target: string, judge: Judge): Promise<void> {
  const found = /^[.[]/.test(target)
    ? page.locator(target)
    : page.getByRole('button', { name: judge.wordsOf(target) })
  const reachable = page.locator(':not([inert] *, [data-covered] *)')
  await found.and(reachable).filter({ visible: true }).first().click({ timeout: 20_000 })
  await settle(page)
}

/** Takes pictures of a place in each judge's language, beginning with the first judge. */
async function visit(page: Page, place: Place, judges: Judge[]): Promise<void> {
  await page.setViewportSize(sizes[0]!)
  const end = place.url ? await openPage(page, place.url) : 'opened'
  if (end !== 'opened') throw new Error(end)
  await settle(page)
  for (const target of place.press ?? []) await press(page, target, judges[0]!)
  if (place.until) await page.locator(`${place.until}:not([data-covered])`).waitFor()
  const file = place.name.replace(/\W+/g, '-')
  for (const [index, judge] of judges.entries()) {
    await speak(page, judge.locale)
    for (const size of index % 2 ? sizes.toReversed() : sizes) {
      await page.setViewportSize(size)
      const path = join(folderOf(judge), `${file}-${size.width}.jpg`)
      await page.screenshot({ path, type: 'jpeg', quality: 90 })
      judge.judge(await look(page), await findCollisions(page), place.name, judges[index - 1])
    }
  }
}

/** Visits places from the shared list until it is empty. */
async function walk(browser: Browser, address: string, places: Place[], token?: string) {
  const page = await openPhone(browser)
  if (token) {
    await page.addInitScript((token) => {
      localStorage['qova/auth_token'] = JSON.stringify(token)
      localStorage['qova/qova_daily_task_modal_suppress_until_v2'] = `"${Date.now() + 864e5}"`
    }, token)
  }
  // the home page is in the document while the splash still covers it
  const splash = '[data-route="pages/boot/index"]'
  const home = visible(
    page,
    `body:not(:has(${splash})) [data-route="pages/index/index"]:not([data-covered])`,
  )
  let isHome = false
  let order = judges
  for (let place = places.shift(); place; place = places.shift()) {
    for (const group of place.isOfThePhone ? order.map((judge) => [judge]) : [order]) {
      const lang = group[0]!.locale
      const query = new URLSearchParams({ consent: 'given', lang, textScale })
      try {
        if (!isHome) await page.goto(`${address}/?${query}`)
        await home.waitFor()
        await visit(page, place, group)
      } catch (error) {
        const reason = (error as Error).message.split('\n')[0]!
        for (const judge of group) judge.note('can’t be looked at', reason, place.name)
        isHome = false
        continue
      }
      // the back key closes a page, if nothing lies over it
      isHome = !!place.url && !place.press && !place.isOfThePhone && !(await home.isVisible())
      if (isHome) await page.goBack()
      isHome &&= await home.waitFor({ timeout: 1500 }).then(
        () => true,
        () => false,
      )
    }
    order = order.toReversed()
  }
  await page.context().close()
}

for (const folder of judges.map(folderOf)) {
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
}
const app = await serveApp({
  from: 'build',
  folder: '.cache/journeys',
  port: 0,
  onAnswer: (answer) => served.hear(answer),
})
const browser = await launchBrowser()
try {
  const isWanted = ({ name }: Place) =>
    placeWords.length === 0 || placeWords.some((word) => name.includes(word))
  const places = [...tabs, ...overlays, ...pages].filter(isWanted)
  const answer = await fetch(`${app.address}/control/sign-in`, { method: 'POST', body: '{}' })
  const { token } = (await answer.json()) as { token: string }
  await Promise.all([
    walk(browser, app.address, guestPlaces.filter(isWanted)),
    ...Array.from({ length: PHONES }, () => walk(browser, app.address, places, token)),
  ])
} finally {
  await browser.close()
  await app.close()
}
// All answers of the server are known by now.
for (const judge of judges) {
  const findings = judge.findings()
  for (const { fault, text, places } of findings) {
    console.log(`${fault}: ${text}\n    ${[...places].join(', ')}`)
  }
  console.log(
    `${judge.language}: ${findings.length} findings; the pictures are in ${folderOf(judge)}\n`,
  )
}
