/** What journeys see and reach on the phone's screen. */
import type { Locator, Page } from 'playwright-core'

export const visible = (page: Page, selector: string): Locator =>
  page.locator(selector).filter({ visible: true })

/** On the screen, by its whole name or by what a pattern finds in it. */
export const button = (page: Page, name: string | RegExp): Locator =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true })

/** In the bottom bar. The profile's may also tell of unread messages. */
export const tab = (page: Page, name: string): Locator =>
  visible(page, 'nav button')
    .filter({ hasText: name })
    .or(visible(page, `nav [aria-label="${name}"]`))

const tabRoutes = { Create: 'index', Discover: 'discover', Profile: 'mine' }

/** Resolves when the page of this tab is on the screen; its button lights up a little earlier. */
export const shows = (page: Page, tabName: keyof typeof tabRoutes): Promise<void> =>
  visible(page, `[data-route="pages/${tabRoutes[tabName]}/index"] [aria-current=page]`).waitFor()

type Phone = { qovaDevice: { open(url: string): Promise<unknown> } }

/** Opens a page as code of the app does, and answers how that ended. */
export const openPage = (page: Page, url: string): Promise<string> =>
  page.evaluate(
    (url) =>
      (window as unknown as Phone).qovaDevice.open(url).then(
        () => 'opened',
        (error: Error) => error.message,
      ),
    url,
  )

/** Taps a song of the feed, and leaves the page that opens: it plays on. */
export async function playSong(page: Page, place = 0): Promise<void> {
  await visible(page, '.song-card .song').nth(place).click()
  await page.locator('.mood-player').waitFor()
  await page.goBack()
  await visible(page, '.song-card [aria-current]').first().waitFor()
}

/** As the demo account, where a page has led to the login. */
export async function logIn(page: Page): Promise<void> {
  await page.getByText('Password', { exact: true }).click()
  await page.getByRole('textbox', { name: 'Phone number' }).fill('13800001111')
  await page.getByPlaceholder('Password').fill('first-light')
  await button(page, 'Log in').click()
  await button(page, 'Agree and continue').click()
}

export type Point = { x: number; y: number }

export async function finger(page: Page) {
  const session = await page.context().newCDPSession(page)
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
}

export async function swipe(page: Page, from: Point, to: Point): Promise<void> {
  const touch = await finger(page)
  const between = (start: number, end: number, part: number) => start + (end - start) * part
  await touch('touchStart', from)
  for (let part = 0.05; part < 1; part += 0.08) {
    await touch('touchMove', { x: between(from.x, to.x, part), y: between(from.y, to.y, part) })
  }
  await touch('touchEnd')
}
