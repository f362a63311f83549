/*
 * Changes the title and the cover of one of the user's works, and checks that neither is lost on
 * the way. Each test opens the same work's dialog through `editFirstWork` and goes on from there.
 * The interruptions are a lost answer, going back with unsaved changes, and a sign-in that ends
 * halfway. They are caused by rules or a reset of the server, timed between the taps.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'
import { button, logIn, shows, tab, visible } from './screen'

const app = useApp()

/**
 * Returns the work's row in the list, not the dialog, so that a test can look at the row after
 * saving.
 */
async function editFirstWork(page: Page) {
  await shows(page, 'Create')
  await tab(page, 'Profile').click()
  const song = visible(page, '.long-list > li:not(.room)').filter({ hasText: 'Tin Roof, July' })
  await song.getByRole('button', { name: 'More' }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: 'Song title cover', exact: true })
    .click()
  return song
}

const SLOW = { timeout: 120_000 }

it('draws covers despite a lost answer, and gives the song the chosen one', SLOW, async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android', consent: 'given' } })
  const song = await editFirstWork(page)
  await button(page, 'Change cover').click()
  await button(page, 'Intelligent generation').click()

  // Cuts off the answer to the order once. The test doesn't tap the button again, so the covers
  // must arrive without a new order from the user.
  await app.control('rules', { match: 'POST */ai-cover/jobs', after: 0, cut: true, times: 1 })
  await button(page, 'Generate 4 photos · 10 credits').click()
  // Takes the second cover, and allows a minute for the drawing.
  await button(page, 'Use this').nth(1).click({ timeout: 60_000 })
  await button(page, 'Save changes').click()
  const worn = song.locator('img').first()
  // The row in the list must now show a drawn cover instead of its former picture.
  await expect.poll(() => worn.getAttribute('src')).toContain('/drawn-covers/')
})

it('downloads a cover once, and then shows the downloaded file', async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android', consent: 'given' } })
  await editFirstWork(page)
  await button(page, 'Download original image').click()
  await page.getByRole('dialog', { name: 'Download completed' }).waitFor()
  // Closes the first dialog. The same button must then lead to a different one.
  await page.keyboard.press('Escape')
  await button(page, 'Download original image').click()
  await page.getByRole('dialog', { name: 'File downloaded' }).getByText('PNG ·').waitFor()
})

it('asks before discarding a changed title', async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android', consent: 'given' } })
  await editFirstWork(page)
  const title = page.getByRole('textbox', { name: 'Song title' })
  await title.fill('Tin Roof, August')
  await page.goBack()
  await button(page, 'Keep editing').click()
  // Waits until the question is gone, so that the next step back can't meet the old one.
  await button(page, 'Keep editing').waitFor({ state: 'detached' })
  expect(await title.inputValue()).toBe('Tin Roof, August')
  await page.goBack()
  await button(page, 'Discard').click()
  await title.waitFor({ state: 'detached' })
})

it('keeps a changed title while the user signs in again', async () => {
  const device = { os: 'android', consent: 'given', without: 'univerify' }
  const page = await app.open({ signedIn: true, device })
  await editFirstWork(page)
  const title = page.getByRole('textbox', { name: 'Song title' })
  await title.fill('Tin Roof, August')
  // The reset makes the server forget the sign-in while the page still holds its token, so saving
  // leads to the login.
  await app.control('reset', {})
  await button(page, 'Save changes').click()

  await logIn(page)
  // The first attempt led only to the login, so the user saves again, without typing the title a
  // second time.
  await button(page, 'Save changes').click()
  await visible(page, '.work').filter({ hasText: 'Tin Roof, August' }).waitFor()
})

it('shows the covers that were being drawn when the user had to sign in again', SLOW, async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android', without: 'univerify' } })
  await editFirstWork(page)
  await button(page, 'Change cover').click()
  await button(page, 'Intelligent generation').click()
  await button(page, 'Generate 4 photos · 10 credits').click()
  // Refuses one look at the job's progress, not the order itself. After the login nothing is
  // ordered again, so the covers must come from the job that is already running.
  await app.control('rules', { match: 'GET */ai-cover/jobs/*', http: 401, times: 1 })
  await logIn(page)
  await button(page, 'Use this').first().waitFor({ timeout: 60_000 })
})
