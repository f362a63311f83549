/*
 * Covers the Discover page: its offers, its tabs, its lists of songs, and the pages that a song or
 * a tag opens. The tests enter through `discover`, which returns once a first song is visible, and
 * read the current state with `openTab` and `titles`. `swipe` sends real touch events, because the
 * page tells a change of tab from a refresh by the finger's path. Rules on the server slow down a
 * list or switch on teen mode.
 */
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { useApp } from './app'
import { tab, visible } from './screen'

const app = useApp()

const openTab = (page: Page) => visible(page, '.discovery-nav [aria-selected=true]').textContent()
const titles = (page: Page) => visible(page, '.song-card .title').allTextContents()
const choose = (page: Page, name: string) =>
  visible(page, '.discovery-nav [role=tab]').filter({ hasText: name }).click()

async function discover(page: Page): Promise<void> {
  await tab(page, 'Discover').click()
  await visible(page, '.song-card').first().waitFor()
}

async function swipe(page: Page, across: number, down = 0): Promise<void> {
  // Playwright's own touchscreen can only tap, so this uses Chromium's debugging protocol, which
  // other browsers don't offer.
  const session = await page.context().newCDPSession(page)
  // The protocol expects an empty list of points at `touchEnd`, hence the optional rest parameter.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: object[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints as never })
  await touch('touchStart', { x: 200, y: 300 })
  // Five moves, at 0.2 to 1.0 of the way: a swipe of -90 passes x = 182, 164, 146, 128 and 110.
  // The limit of 1.1 leaves room for rounding, so the last move isn't lost.
  for (let part = 0.2; part < 1.1; part += 0.2) {
    await touch('touchMove', { x: 200 + across * part, y: 300 + down * part })
  }
  await touch('touchEnd')
}

describe('Discover', () => {
  it('shows its offers one after the other, and opens the player when a song is tapped', async () => {
    // Takes precedence over the reduced motion that `open` sets for other journeys.
    const page = await app.open({ context: { reducedMotion: 'no-preference' } })
    await discover(page)
    const offer = visible(page, '.ad-card').first()
    const offered = new Set<string>()
    await expect
      .poll(async () => offered.add((await offer.locator('.title').textContent())!).size, {
        timeout: 20_000,
      })
      .toBe(6)
    expect([...offered]).toContainEqual(expect.stringMatching(/^Invite friends/))

    const song = visible(page, '.song-card').first()
    const title = (await song.locator('.title').textContent())!
    await song.locator('.song').click()
    await page.locator('.mood-player .page:not([inert]) article').waitFor()
    await page.goBack()
    // Back in the list, the song that was opened must be marked as the current one.
    await visible(page, '.song-card').filter({ hasText: title }).locator('[aria-current]').waitFor()
  })

  it('asks a guest who taps "Following" to log in, and then opens that tab', async () => {
    const page = await app.open({ device: { without: 'univerify' } })
    await discover(page)
    await choose(page, 'Following')
    await page.getByRole('tab', { name: 'Password' }).click()
    await page.getByRole('textbox', { name: 'Phone number' }).fill('13800001111')
    await page.getByRole('textbox', { name: 'Password' }).fill('first-light')
    await page.getByRole('checkbox').click()
    await page.getByRole('button', { name: 'Log in', exact: true }).click()
    await expect.poll(() => openTab(page)).toBe('Following')
    // The remembered tab must be gone once it has been opened.
    expect(await page.evaluate(() => localStorage['qova/pending_tab'])).toBeUndefined()
  })

  it('changes tabs with a swipe that is long enough, up to the chart and back', async () => {
    const page = await app.open({ signedIn: true })
    await discover(page)
    // One pixel too short to change the tab, while 55 is enough even with 40 downwards. If both
    // counted, the page would already be at "Following" instead of "Liked".
    await swipe(page, -54)
    await swipe(page, -55, 40)
    await expect.poll(() => openTab(page)).toBe('Liked')
    await swipe(page, -90)
    await expect.poll(() => openTab(page)).toBe('Following')
    // "Following" is the last tab, so the next swipe opens the chart as a page of its own, and
    // going back returns to that tab.
    await swipe(page, -90)
    await visible(page, '[data-route="pages/rank/rank"]').waitFor()
    await page.goBack()
    await expect.poll(() => openTab(page)).toBe('Following')
  })

  it('shows no song twice if the list is refreshed while its next page loads', async () => {
    const page = await app.open({ signedIn: true })
    // The delay keeps requests for the list open long enough for the pull below to overlap with
    // them.
    await app.control('rules', { match: 'GET */songs/liked', delayMs: 800 })
    await discover(page)
    await choose(page, 'Liked')
    await expect.poll(() => openTab(page)).toBe('Liked')
    await visible(page, '.song-card').first().waitFor()
    // Pulls the list straight down, which refreshes it.
    await swipe(page, 0, 400)
    // Longer than several delayed answers in a row, so that late ones would already be in the
    // list.
    await page.waitForTimeout(2_500)
    const shown = await titles(page)
    expect(new Set(shown).size).toBe(shown.length)
  })

  it('shows a single list in teen mode, without offers, names and likes', async () => {
    // Set before the app opens, so that the mode applies from the first page on.
    await app.control('rules', { match: '*/minor-mode/status', data: { enabled: true } })
    const page = await app.open()
    await discover(page)
    await page.getByText('Teen mode').filter({ visible: true }).waitFor()
    for (const part of ['.discovery-nav', '.ad-card', '.likes', '.by']) {
      expect(await visible(page, part).count()).toBe(0)
    }
  })
})

it('opens the songs of a tag, where tapping the same tag again does nothing', async () => {
  const page = await app.open()
  await discover(page)
  const name = (await visible(page, '.song-card .tag').first().textContent())!
  await visible(page, '.song-card .tag').getByText(name, { exact: true }).first().click()
  await visible(page, 'h1').filter({ hasText: name }).waitFor()
  await visible(page, '.song-card').first().waitFor()
  // Starts listening before the tap, since a quick answer could otherwise be missed. It is awaited
  // only after the tap.
  const answered = page.waitForResponse((response) => response.url().includes('sort=hot'))
  await page.getByRole('tab', { name: 'Hottest' }).click()
  const { data } = await (await answered).json()
  const hottest = data.list.map((song: { title: string }) => song.title)
  // Compares the first two titles with the server's answer, and polls because the old order may
  // still be on the screen.
  await expect.poll(async () => (await titles(page)).slice(0, 2)).toEqual(hottest.slice(0, 2))
  // If this tap opened another page, going back once would end on the tag's page and not on
  // Discover.
  await visible(page, '.song-card .tag').getByText(name, { exact: true }).first().click()
  await page.goBack()
  await visible(page, '.discovery-nav').waitFor()
})
