/*
 * Drives the app in a browser through search and the weekly chart, mostly by tapping what a user
 * would see. The tests share one app from useApp, and each takes its own page from it. They go
 * through the local open, which waits for the start page and then navigates inside the app. Server
 * faults are set up with app.control, and have to be lifted before the step that should succeed.
 */
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, shows, visible } from './screen'

const app = useApp()

/**
 * Drops the result of openPage, so a refused navigation only shows up as a timeout in the step
 * after it.
 */
async function open(page: Page, url: string) {
  await shows(page, 'Create')
  await openPage(page, url)
}
const places = (page: Page) => visible(page, '.chart-place')

describe('search', () => {
  it('completes a word, finds songs and people, and shows recent searches after going back', async () => {
    const page = await app.open({ signedIn: true })
    await open(page, '/pages/features/search')
    await page.keyboard.type('por')
    await button(page, 'Porch Light').first().click()
    await visible(page, '.song-row').filter({ hasText: 'Porch Light' }).first().waitFor()
    await page.goBack()
    await button(page, 'Porch Light').first().waitFor() // in the recent searches
    // The three typed letters must be gone, otherwise the page would still be completing them
    // instead of listing recent searches.
    expect(await page.getByRole('textbox').inputValue()).toBe('')

    await page.getByRole('textbox').fill('Chidi')
    await page.keyboard.press('Enter')
    const person = visible(page, '.person').filter({ hasText: 'Chidi Eze' })
    const follow = person.getByRole('button').last()
    // Read before the tap, because the tap may change the label. It decides which outcome is
    // right: following the person, or opening their page.
    const before = await follow.textContent()
    await follow.click()
    if (before === '+ follow') await person.getByText('Already following').waitFor()
    else await visible(page, '[data-route="pages/profile/user"]').waitFor()
  })

  it('can be repeated after a failure', async () => {
    const page = await app.open()
    // Set before the page opens, because the search in its address starts without a tap.
    await app.control('rules', { match: 'GET */search', cut: true })
    await open(page, '/pages/features/search?q=light')
    const failure = page.getByRole('alert').filter({ visible: true })
    await failure.waitFor()
    await app.control('rules/clear', {})
    await failure.getByRole('button').click()
    await visible(page, '.song-row').first().waitFor()
  })
})

describe('the weekly chart', () => {
  it('plays a song, and shows earlier weeks with songs that have been deleted', async () => {
    const page = await app.open()
    await open(page, '/pages/rank/rank')
    await button(page, 'Play').first().click()
    await places(page).first().getByRole('button', { name: 'Pause' }).waitFor()
    await visible(page, 'footer').getByRole('button', { name: 'Share' }).waitFor()

    await button(page, /Week \d+$/).click()
    await visible(page, '[role=radio]').nth(2).click()
    const gone = places(page).filter({ hasText: 'Deleted' }).first()
    await gone.click()
    await page.getByText('The work has been deleted').waitFor()
    // Counting doesn't wait, so the message above has to appear first.
    expect(await gone.getByRole('button', { name: 'Share' }).count()).toBe(0)
  })

  it('leads to the other tabs of Discover', async () => {
    const page = await app.open({ signedIn: true })
    await open(page, '/pages/rank/rank')
    for (const name of ['Liked', 'For You']) {
      await visible(page, '[data-route="pages/rank/rank"] [role=tab]')
        .filter({ hasText: name })
        .click()
      // Choosing a tab leaves the chart for Discover, so each round ends by opening the chart
      // again.
      const tabs = visible(page, '[data-route="pages/discover/index"] .discovery-nav')
      await tabs.getByRole('tab', { name, selected: true }).waitFor()
      await openPage(page, '/pages/rank/rank')
    }
  })
})
