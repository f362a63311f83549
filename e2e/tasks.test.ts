/*
 * Walks through the tasks page in a browser: a guest checks in and collects credits, a song is
 * liked for a task, and badges are claimed and worn. The server's answers are arranged through
 * app.control, and the reset after each test keeps one journey's rules from reaching the next. A
 * rule must be set before the tap that should meet it.
 */
import type { Page } from 'playwright-core'
import { afterEach, expect, it } from 'vitest'
import { useApp } from './app'
import { button, logIn, openPage, shows, tab, visible } from './screen'

const app = useApp()
afterEach(() => app.control('reset', {}))

const task = (page: Page, name: string) => visible(page, '.tasks .row').filter({ hasText: name })
/**
 * Takes the first match because waitFor rejects a locator that matches several elements.
 */
const said = (page: Page, words: string) => page.getByText(words).first().waitFor()

/** A device without one-tap login, so that the tests sign in with the password. */
const device = { without: 'univerify' }

async function openTasks({ signedIn = true } = {}): Promise<Page> {
  const page = await app.open({ signedIn, device })
  await shows(page, 'Create')
  await openPage(page, '/pages/profile/tasks-center')
  return page
}

/** The like button of the song on the screen. The player also has one for the song before it and the song after it. */
const HEART = '.mood-player [aria-label^="Like,"]:not([inert] *)'

/** Likes the song in the player. If it is liked already, the first tap takes the like back, and the second renews it. */
async function likeSong(page: Page): Promise<void> {
  // Tracks the like through the network: 'still' allows a tap, 'asking' means that a request is
  // under way, and 'liked' ends the poll. For a song already liked it runs still, asking, still,
  // asking, liked, with two taps.
  let heart: 'still' | 'asking' | 'liked' = 'still'
  const isLike = (call: { url(): string }) => call.url().endsWith('/like')
  page.on('request', (request) => void (isLike(request) && (heart = 'asking')))
  // While the body is being read, heart stays 'asking', so the poll can't tap again too early.
  page.on('response', async (answer) => {
    if (isLike(answer)) heart = (await answer.json()).data?.liked ? 'liked' : 'still'
  })
  const tap = async () => {
    if (heart === 'still') await visible(page, HEART).first().click()
    return heart
  }
  // The interval gives a tapped button a second to send its request. If heart were still 'still'
  // at the next poll, another tap would take the new like back.
  await expect.poll(tap, { interval: 1_000 }).toBe('liked')
}

it('asks a guest to log in, checks in for the day, and pays out the earned credits', async () => {
  const page = await openTasks({ signedIn: false })
  await logIn(page)
  // Refuses one check-in only, so the second tap on the same button gets through.
  await app.control('rules', {
    match: 'POST */check-in',
    refuse: { errorKey: 'LATER', msg: 'Not just now' },
    times: 1,
  })
  await button(page, 'Sign in today').click()
  await said(page, 'Not just now')
  await expect.poll(() => visible(page, '.streak b').innerText()).toBe('4')
  await button(page, 'Sign in today').click()
  await button(page, 'Signed in today').waitFor()

  const balance = visible(page, '.balance strong')
  // Read after the check-in and before "Receive", so the difference is the reward alone: 120 must
  // become 125. The text must be plain digits, as Number gives NaN for "1,200".
  const before = Number(await balance.innerText())
  await button(page, 'Receive').first().click()
  await expect.poll(async () => Number(await balance.innerText())).toBe(before + 5)
  await openPage(page, '/pages/profile/credit-history')
  await said(page, 'Task: Come by')
})

it('opens the page where a task can be done, and leads back to collect the reward', async () => {
  const page = await openTasks()
  await task(page, 'Like a song').getByRole('button').click()
  await shows(page, 'Discover')
  // A locator is looked up anew at each use, so it still finds the button after the visit to the
  // song.
  const back = button(page, /Return to view/)
  await back.waitFor()
  await visible(page, '.song-card .song').first().click()
  await page.locator('.mood-player').waitFor()
  await likeSong(page)
  await page.goBack()
  await back.click()
  await task(page, 'Like a song').getByRole('button', { name: 'Receive' }).waitFor()
  // Counts in the serialized log, whatever the shape of its entries: text with one occurrence
  // splits into two parts, and 2 - 1 is 1.
  const complete = async () =>
    JSON.stringify(await app.control('log-events')).split('"task_complete"').length - 1
  await expect.poll(complete).toBe(1)
})

it('celebrates a festival badge only once, and lets the user wear it', async () => {
  const page = await openTasks()
  await task(page, 'Songs for the full moon').getByRole('button').click()
  await said(page, 'Get badge: Full moon 2026')
  await page.goBack()
  await button(page, 'View badge').click()
  await page.getByRole('heading', { name: 'Full moon' }).waitFor()
  await button(page, 'Wear it immediately').click()
  await button(page, 'Cancel wearing').waitFor()
  // Starts listening before going back. If it were awaited first or started later, the test would
  // hang or could miss the response.
  const asked = page.waitForResponse(/celebrations\/pending/)
  await page.goBack()
  expect((await (await asked).json()).data.items).toEqual([])
})

it('lets the user claim a badge after a new login, and wear it after a refused first try', async () => {
  const page = await app.open({ signedIn: true, device })
  await shows(page, 'Create')
  await tab(page, 'Profile').click()
  const worn = () =>
    visible(page, '.head .strip .equipped img').evaluate((image) => (image as HTMLImageElement).src)
  await expect.poll(worn).toContain('plays/1')
  await visible(page, '.head .strip').click()
  await button(page, /Receive all/).waitFor()
  // The reset ends the sign-in on the server while the page stays open. The next tap therefore
  // leads to the login, and has to be repeated afterwards.
  await app.control('reset', {})
  await button(page, /Receive all/).click()
  await logIn(page)
  await button(page, /Receive all/).click()
  await app.control('rules', {
    match: 'PUT */badges/equipped',
    refuse: { errorKey: 'LATER', msg: 'Not just now' },
    times: 1,
  })
  await button(page, 'Wear next to nickname').click()
  await said(page, 'Not just now')
  await button(page, 'Wear next to nickname').click()
  await said(page, 'Wearing successfully')
  await page.goBack()
  await expect.poll(worn).toContain('plays/2')
})
