import type { Page } from 'playwright-core'
import { afterEach, describe, expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, shows, tab, visible } from './screen'

const app = useApp()
afterEach(() => app.control('reset', {}))

const heading = (page: Page, name: string) =>
  page.getByRole('heading', { name }).filter({ visible: true })
const works = (page: Page) => visible(page, '.long-list > li:not(.room)')
const scroller = (page: Page) => visible(page, '.profile .scroll-area')
const top = (page: Page) => scroller(page).evaluate((area) => Math.round(area.scrollTop))

async function openProfile(page: Page) {
  await shows(page, 'Create')
  await tab(page, 'Profile').click()
  await heading(page, 'Noor Haddad').waitFor()
}

describe('the user’s own profile', () => {
  it('searches and sorts songs below a fixed bar, and keeps the scroll position of each tab', async () => {
    const page = await app.open({ signedIn: true })
    await openProfile(page)
    await works(page).filter({ hasText: 'Tin Roof' }).first().waitFor()
    await button(page, /Renews on/).waitFor()

    await scroller(page).evaluate((area) => area.scrollTo(0, 1200))
    await page.getByRole('tab', { name: 'Creation History' }).click()
    await expect.poll(() => top(page)).toBeLessThan(1000)
    const stuck = await top(page)
    await page.getByRole('tab', { name: 'Works' }).click()
    await expect.poll(() => top(page)).toBe(1200)

    await button(page, 'Latest').click()
    await page.getByText('Hottest sorting').click()
    await expect.poll(() => top(page)).toBeLessThan(1000)
    await works(page).first().getByRole('button', { name: 'Tin Roof, July', exact: true }).waitFor()

    const search = page.getByPlaceholder('Search...')
    await search.fill('kettle')
    await search.press('Enter')
    expect(await search.evaluate((field) => field.matches(':focus'))).toBe(false)
    await expect.poll(() => works(page).count()).toBe(1)
    expect(await top(page)).toBeGreaterThanOrEqual(stuck)
  })

  it('opens the login page once after logging out, and shows nothing more of the old user', async () => {
    const page = await app.open({ signedIn: true, device: { without: 'univerify' } })
    await openProfile(page)
    await works(page).first().waitFor()
    await button(page, 'Settings').click()
    await button(page, 'Log out').click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Log out' }).click()
    await visible(page, '[data-route="pages/auth/login"]').waitFor()
    await page.goBack()
    await shows(page, 'Create')
    expect(await page.getByText('Noor Haddad').count()).toBe(0)
  })
})

describe('another user’s profile', () => {
  it('can be loaded again after a failure, and leaves the song idea on the home page untouched', async () => {
    const page = await app.open({ signedIn: true })
    await shows(page, 'Create')
    await page.getByRole('textbox').fill('Rain on a tin roof')
    await app.control('rules', { match: '*/user/1002', cut: true })
    await openPage(page, '/pages/profile/user?userId=1002')
    const failure = page.getByRole('alert').filter({ visible: true })
    await failure.waitFor()
    await app.control('rules/clear', {})
    await failure.getByRole('button').click()
    await heading(page, 'Inês Falcão').waitFor()
    await button(page, 'Follow each other').waitFor()
    await page.goBack()
    expect(await page.getByRole('textbox').inputValue()).toBe('Rain on a tin roof')
  })

  it('shows five more playlists with each tap, and asks guests to log in when they follow', async () => {
    const page = await app.open()
    await shows(page, 'Create')
    await openPage(page, '/pages/profile/user?id=1002')
    await page.getByRole('tab', { name: 'Playlist' }).click()
    const lists = visible(page, '.playlist')
    for (const count of [5, 10]) {
      await expect.poll(() => lists.count()).toBe(count)
      await button(page, 'View more').click()
    }
    await expect.poll(() => lists.count()).toBe(12)
    expect(await button(page, 'View more').count()).toBe(0)
    await button(page, 'Follow').click()
    await visible(page, '[data-route="pages/auth/login"]').waitFor()
  })
})
