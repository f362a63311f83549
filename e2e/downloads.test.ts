/*
 * Drives the download page of a song in a signed-in Android session and checks what ends up as a
 * file. Before the critical tap, each test prepares trouble through app.control: a wrong answer, a
 * cut connection or an ended session. The first two tests then go on until a real file arrives,
 * while the last one stops once extraction has started again. Page locators are looked up afresh
 * on each use, so the same button serves before and after its label changes.
 */
import { expect, it } from 'vitest'
import { useApp } from './app'
import { logIn, openPage, visible } from './screen'

const app = useApp()
const SHORT_SONG = 20482034
const SUNG_SONG = 20481111
/** The server has to render a song before it can send it as a file. */
const PATIENCE = { timeout: 90_000 }

it('saves a song as MP3 but never an error page, and finds a song that is already downloaded', async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android' } })
  await visible(page, 'nav button').first().waitFor()
  await openPage(page, `/pages/song-extra/download?songId=${SHORT_SONG}`)
  const mp3 = page.getByRole('button', { name: 'Standard MP3' })

  // Has to be set before the tap. With times: 1 it spoils a single download, so the second tap
  // below can get the real file.
  await app.control('rules', { match: 'GET */songs/*/download', html: true, times: 1 })
  await mp3.click()
  await page.getByText('Check your connection and try again.').waitFor(PATIENCE)
  expect(await mp3.textContent()).not.toContain('Downloaded')

  // The wait starts before the click, because a download that began earlier would go unnoticed.
  const file = page.waitForEvent('download', PATIENCE)
  await mp3.click()
  expect((await file).suggestedFilename()).toMatch(/^Knocking_on_wood_QOVA_\d+\.mp3$/)
  await page.getByText('Download completed').waitFor(PATIENCE)
  await page.goBack()
  await mp3.filter({ hasText: 'Downloaded' }).click()
  await page.getByText('File downloaded').waitFor()
})

it('extracts the vocals of a song, and charges once even if the answer to the order was lost', async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android' } })
  await visible(page, 'nav button').first().waitFor()
  await openPage(page, `/pages/song-extra/download?songId=${SUNG_SONG}`)
  await app.control('rules', { match: 'POST */stem', after: 0, cut: true, times: 1 })
  const vocals = page.getByRole('button', { name: /^Vocals/ })
  await vocals.click()
  await page.getByRole('button', { name: 'Confirm extraction' }).click()
  await vocals.filter({ hasText: 'Extracting' }).waitFor()
  // The text filter looks for a part of the label, so "Extract" rules out "Extracting" too. The
  // wait ends only when neither is shown.
  await vocals.filter({ hasNotText: 'Extract' }).waitFor(PATIENCE)

  await openPage(page, '/pages/profile/credit-history')
  await page.getByText('Vocals and backing track').first().waitFor()
  // count() doesn't wait, so the line before it lets the list load first. A repeated order would
  // show up here as 2.
  expect(await page.getByText('Vocals and backing track').count()).toBe(1)

  await openPage(page, '/pages/profile/music-workshop')
  await page.getByRole('tab', { name: 'Stems' }).click()
  await page.getByRole('button', { name: /Cold Hands.*Vocal/ }).click()
  const file = page.waitForEvent('download', PATIENCE)
  await visible(page, '.row')
    .filter({ hasText: /^Vocals/ })
    .click()
  expect((await file).suggestedFilename()).toMatch(/^Cold_Hands_Vocals_.*\.mp3$/)
})

// Here the 90 seconds limit the whole test, not a single wait.
it('lets the user order the vocals again if the session has expired', PATIENCE, async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android', without: 'univerify' } })
  await visible(page, 'nav button').first().waitFor()
  await openPage(page, `/pages/song-extra/download?songId=${SUNG_SONG}`)
  const vocals = page.getByRole('button', { name: /^Vocals/ })
  const confirm = page.getByRole('button', { name: 'Confirm extraction' })
  await vocals.click()
  await confirm.waitFor()
  // The reset comes after the confirmation has opened, so it is the confirming tap that meets the
  // ended session.
  await app.control('reset', {})
  await confirm.click()
  await logIn(page)
  // The order isn't resumed by the login: both taps are needed again.
  await vocals.click()
  await confirm.click()
  await vocals.filter({ hasText: 'Extracting' }).waitFor()
})
