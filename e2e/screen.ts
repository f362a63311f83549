/** What journeys see and reach on the phone's screen. */
import type { Locator, Page } from 'playwright-core'

export const visible = (page: Page, selector: string): Locator =>
  page.locator(selector).filter({ visible: true })

export const tab = (page: Page, name: string): Locator =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true })

/** Resolves when the page of this tab is on the screen. */
export const shows = (page: Page, tabName: string): Promise<void> =>
  tab(page, tabName).and(page.locator('[aria-current=page]')).waitFor()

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
