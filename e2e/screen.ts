/** Finds and opens things on the phone's screen. */
import type { Locator, Page } from 'playwright-core'

export const visible = (page: Page, selector: string): Locator =>
  page.locator(selector).filter({ visible: true })

/** A visible button that can be tapped, by its whole name or by a pattern. */
export const button = (page: Page, name: string | RegExp): Locator =>
  page
    .getByRole('button', { name, exact: true })
    .filter({ visible: true })
    .and(page.locator(':not([inert] *)'))

/** A tab in the bottom bar. The name of the profile tab may also mention unread messages. */
export const tab = (page: Page, name: string): Locator =>
  visible(page, 'nav button')
    .filter({ hasText: name })
    .or(visible(page, `nav [aria-label="${name}"]`))

const tabRoutes = { Create: 'index', Discover: 'discover', Profile: 'mine' }

/** Waits until this tab's page is on the screen. The tab itself lights up a little earlier. */
export const shows = (page: Page, tabName: keyof typeof tabRoutes): Promise<void> =>
  visible(page, `[data-route="pages/${tabRoutes[tabName]}/index"] [aria-current=page]`).waitFor()

type Phone = { qovaDevice: { open(url: string): Promise<unknown> } }

/** Opens a page as the app's code does. Returns "opened" or the error's message. */
export const openPage = (page: Page, url: string): Promise<string> =>
  page.evaluate(
    (url) =>
      (window as unknown as Phone).qovaDevice.open(url).then(
        () => 'opened',
        (error: Error) => error.message,
      ),
    url,
  )

/** Plays a song from the list, and goes back while it plays on. */
export async function playSong(page: Page, place = 0): Promise<void> {
  await visible(page, '.song-card .song').nth(place).click()
  await page.locator('.mood-player').waitFor()
  await page.goBack()
  await visible(page, '.song-card [aria-current]').first().waitFor()
}

/** Logs in as the demo account on the login page. */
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
