/*
 * Uses the player like a finger on a phone would: opening it from the list, swiping between songs
 * and lists, closing it to the mini player, and changing songs and comments. Most tests begin with
 * playFromList and then read the one page of the player that isn't inert, because its neighbours
 * are in the document too. Many checks compare the player with the list beneath it, since both
 * have to show the same state. Positions on the screen are fixed numbers, so they depend on the
 * size of the window.
 */
import type { Locator, Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { useApp } from './app'
import { finger, openPage, swipe, visible } from './screen'

const app = useApp()

const screen = (page: Page): Locator => page.locator('.mood-player')
/** The visible page of the player. */
const shown = (page: Page): Locator => screen(page).locator('.page:not([inert]) article')
/**
 * Searches only the visible page, because neighbouring songs have buttons with the same names. For
 * a pattern, Playwright ignores exact.
 */
const button = (page: Page, name: string | RegExp): Locator =>
  shown(page).getByRole('button', { name, exact: true })
/**
 * Sheets are looked up in the whole document, not in the player's page.
 */
const sheet = (page: Page, name: string): Locator => page.getByRole('dialog', { name })

/** Taps a song in the list, which opens the player. Returns the song's title. */
async function playFromList(page: Page, place: number): Promise<string> {
  await page.locator('nav').getByText('Discover').filter({ visible: true }).click()
  const card = page.locator('.song-card').filter({ visible: true }).nth(place)
  // The title is read before the tap, while the card is still the one in front.
  const title = (await card.locator('.title').textContent())!
  await card.locator('.song').click()
  await shown(page).waitFor()
  return title
}

const miniPlayer = (page: Page): Locator => page.locator('.dock').filter({ visible: true })

/** Swipes over more than half of the screen, because a busy machine is too slow for a flick. */
const swipeUp = (page: Page) => swipe(page, { x: 195, y: 580 }, { x: 195, y: 40 })

/**
 * A "Pause" button stands for a song that plays or is about to. Its presence alone doesn't prove
 * that the position moves, so some tests look at the slider as well.
 */
const isPlaying = (page: Page) => button(page, 'Pause').last().waitFor()

describe('the player', () => {
  it('opens over the list, goes to the next song with a swipe, and closes with the back key', async () => {
    const page = await app.open({ signedIn: true })
    const title = await playFromList(page, 0)
    // The title is taken from the second card of the list, so the swipe has to follow the list's
    // order.
    const nextTitle = (await page.locator('.song-card .title').nth(1).textContent())!
    await isPlaying(page)
    expect(await shown(page).getAttribute('aria-label')).toBe(title)

    await swipeUp(page)
    await expect.poll(() => shown(page).getAttribute('aria-label')).toBe(nextTitle)
    // The slider of the new page has reached 1, so the next song really plays and isn't only
    // shown.
    await shown(page).locator('[role=slider][aria-valuenow="1"]').waitFor()

    await page.goBack()
    await expect.poll(() => screen(page).count()).toBe(0)
    const card = page.locator('.song-card').filter({ visible: true, hasText: nextTitle })
    // The list has to mark the song reached by the swipe, not the one that was tapped.
    await card.locator('[aria-current]').waitFor()
  })

  it('changes its list with a swipe to the side', async () => {
    const page = await app.open({ signedIn: true })
    await playFromList(page, 0)
    await isPlaying(page)
    // The finger moves 280 pixels to the right and stays at the same height, so the gesture can't
    // be taken for a change of song.
    await swipe(page, { x: 60, y: 400 }, { x: 340, y: 400 })
    await shown(page).getByRole('tab', { name: 'Likes', selected: true }).waitFor()
  })

  it('opens in teen mode, without lists to choose from', async () => {
    // Set before the app opens, because the mode already decides which page comes first.
    await app.control('rules', { match: '*/minor-mode/status', data: { enabled: true } })
    const page = await app.open()
    await visible(page, '.song-card').first().waitFor() // the app itself leads to the tab "Discover"
    await playFromList(page, 0)
    await shown(page).getByText('Teen mode').waitFor()
    expect(await shown(page).getByRole('tab').count()).toBe(0)
    await app.control('rules/clear', {})
  })

  it('opens the editor when the user holds the cover of their own song, and keeps it open', async () => {
    const page = await app.open({ signedIn: true })
    await playFromList(page, 0)
    await shown(page).getByRole('tab', { name: 'Profile' }).click()
    await shown(page).getByText('Noor Haddad').waitFor()
    // Touching and letting go are separate steps here. The finger stays down until the editor's
    // field appears, so the test needs no fixed time for holding.
    const touch = await finger(page)
    await touch('touchStart', { x: 195, y: 250 })
    const title = page.getByRole('dialog').getByRole('textbox', { name: 'Song title' })
    await title.waitFor()
    // Letting go must not close the editor or count as a tap on the cover. Filling in the title
    // afterwards shows that the editor is still there.
    await touch('touchEnd')
    await title.fill('Tin Roof, August')
    await page.getByRole('dialog').getByRole('button', { name: 'Save changes' }).click()
    await shown(page).getByRole('heading', { name: 'Tin Roof, August' }).waitFor()
    await isPlaying(page)
  })

  it('renames and deletes the user’s own song, also in the list below', async () => {
    const page = await app.open({ signedIn: true })
    await page.locator('nav').getByText('Discover').filter({ visible: true }).click()
    await page.getByRole('tab', { name: 'New' }).click() // this list keeps its order
    const cards = page.locator('.song-card').filter({ visible: true })
    const own = cards.filter({ hasText: 'Noor Haddad' }).first()
    // Kept to check later that the old title has gone from the list.
    const title = (await own.locator('.title').textContent())!
    await own.locator('.song').click()
    // Opens the menu anew for each action, because the player is closed and opened again between
    // the two.
    const choose = async (action: string) => {
      await button(page, 'More').click()
      await sheet(page, 'More').getByRole('button', { name: action }).click()
    }
    await choose('Song title cover')
    await page.getByRole('textbox', { name: 'Song title' }).fill('Renamed in the player')
    await page.getByRole('button', { name: 'Save changes' }).click()
    await shown(page).getByRole('heading', { name: 'Renamed in the player' }).waitFor()
    await page.goBack()
    // Waiting for the new title first gives the list time to change. The count of the old one is
    // taken at once and would otherwise come too early.
    await cards.filter({ hasText: 'Renamed in the player' }).waitFor()
    expect(await cards.getByText(title, { exact: true }).count()).toBe(0)

    // A click needs exactly one match, so the mini player has to have a single button at this
    // point. After that, a tap on its song opens the player again.
    await miniPlayer(page).getByRole('button').click()
    await miniPlayer(page).locator('.song').click()
    await choose('Delete work')
    await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm deletion' }).click()
    // Deleting the song shown has to close the player as well. The mini player stays, but neither
    // it nor the list may still contain the title.
    await expect.poll(() => screen(page).count()).toBe(0)
    await miniPlayer(page).waitFor()
    expect(await page.getByText('Renamed in the player').count()).toBe(0)
  })

  it('keeps a refused comment in the field, so that the user can send it again and later delete it', async () => {
    const page = await app.open({ signedIn: true })
    await playFromList(page, 0)
    await button(page, /^Comments/).click()
    const drawer = sheet(page, 'Comments')
    const field = drawer.getByRole('textbox')
    const send = drawer.getByRole('button', { name: 'Send' })

    // One refusal only, so that the same text can be sent successfully afterwards.
    await app.control('rules', { match: 'POST */comments', times: 1, refuse: { msg: 'Not now' } })
    await field.fill('Twice on the way home')
    await send.click()
    await page.getByText('Not now').waitFor()
    expect(await field.inputValue()).toBe('Twice on the way home')

    // Removes this entry before sending again, so that nothing stored under it by the first
    // attempt affects the second.
    await page.evaluate(() => localStorage.removeItem('qova/comment_publish_last_at:1001'))
    await send.click()
    // Found by its text, so the same locator can show at the end that the comment is gone.
    const entry = drawer.getByRole('article').filter({ hasText: 'Twice on the way home' })
    await entry.getByRole('button', { name: 'More' }).click()
    await page.getByRole('button', { name: 'Delete' }).click()
    // There are two buttons with this name, one in the menu and one in the question that follows.
    // Only the second confirms.
    await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
    await page.getByText('Deletion successful').waitFor()
    expect(await entry.count()).toBe(0)
  })

  it('goes on with the next song once the network is back', async () => {
    const page = await app.open()
    await playFromList(page, 0)
    await isPlaying(page)
    // The connection is lost before the swipe, so the next song can't count on being fetched when
    // its page appears.
    await page.context().setOffline(true)
    await swipeUp(page)
    await page.getByText('Check your connection').first().waitFor()
    await isPlaying(page) // or about to play
    await page.context().setOffline(false)
    // No tap follows the return of the network. The song has to start by itself, and the slider
    // shows that it moves.
    await shown(page).locator('[role=slider][aria-valuenow="1"]').waitFor()
  })

  it('has a mini player, which can’t be dragged off the screen or over the tabs', async () => {
    const page = await app.open()
    await playFromList(page, 0)
    await page.goBack()
    // Measured afresh on each call, because the mini player moves with every drag and every change
    // of the window.
    const dock = async () => (await miniPlayer(page).boundingBox())!
    const drag = async (y: number) => {
      // The finger starts 20 pixels inside the corner, so that it surely lands on the mini player.
      // Only the height changes on the way.
      const { x, y: top } = await dock()
      await swipe(page, { x: x + 20, y: top + 20 }, { x: x + 20, y })
    }
    await drag(100)
    // Turns the screen on its side. A position that was fine at a height of 844 may not fit into
    // 390, so it has to be adjusted without another drag.
    await page.setViewportSize({ width: 844, height: 390 })
    await expect.poll(async () => (await dock()).y).toBeGreaterThanOrEqual(0)

    await page.setViewportSize({ width: 390, height: 844 })
    await drag(840)
    const tabs = (await page.locator('nav').filter({ visible: true }).boundingBox())!
    // The lower edge has to end above the tabs. With tabs at 780 and a mini player 60 pixels high,
    // its top must be above 720, although the finger went down to 840.
    await expect.poll(async () => (await dock()).y + (await dock()).height).toBeLessThan(tabs.y)
  })

  it('keeps a like after a restart, and counts down the sleep timer', async () => {
    const page = await app.open({ signedIn: true })
    const heart = button(page, /^Like/)
    await playFromList(page, 3)
    // Listens before the tap, since the request may leave at once.
    const sent = page.waitForRequest(/\/songs\/\d+\/like$/)
    await heart.click()
    // Takes the song's number from the address: "/songs/123/like" gives "123". The song can then
    // be opened directly after the restart.
    const id = /(\d+)\/like$/.exec((await sent).url())![1]
    // The song may have been liked before, in which case the tap takes the like away. So the test
    // remembers the state it finds and doesn't assume "true".
    const liked = (await heart.getAttribute('aria-pressed'))!

    await button(page, 'More').click()
    await sheet(page, 'More').getByRole('button', { name: 'Sleep timer' }).click()
    const timer = sheet(page, 'Sleep timer')
    await timer.getByRole('button', { name: '10 min' }).click()
    // Matches 09:50 to 09:59, which leaves ten seconds for a slow machine.
    await timer.getByRole('timer').getByText('09:5').waitFor()
    await page.keyboard.press('Escape')
    // Escape closes only the upper sheet. The menu below has to show the same time running down.
    await sheet(page, 'More').getByText('09:5').waitFor()

    await page.reload()
    await visible(page, 'nav [aria-current]').waitFor()
    // Opens the song by its number, because the list may have another order after the restart.
    await openPage(page, `/pages/song/detail?id=${id}`)
    await shown(page).waitFor()
    await page.goBack()
    // The button opens up the mini player, whose heart has to agree with the one that was tapped
    // in the large player.
    await miniPlayer(page).getByRole('button').click()
    const smallHeart = miniPlayer(page).getByRole('button', { name: 'Like' })
    // Asks repeatedly, because the state of the like may arrive after the heart is drawn.
    await expect.poll(() => smallHeart.getAttribute('aria-pressed')).toBe(liked)
  })
})
