/** Users' own singing voices: recorded or cut from a song, and then chosen for the next song. */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, shows, logIn, swipe } from './screen'

const app = useApp({ pace: 10 })

/**
 * Without a query the list of voices opens. The second test passes one that leads straight to the
 * clip of a song.
 */
async function openStudio(query = ''): Promise<Page> {
  const page = await app.open({ signedIn: true, device: { os: 'android', without: 'univerify' } })
  await shows(page, 'Create')
  await openPage(page, `pages/profile/voice-manager${query}`)
  return page
}

it('clones a voice from a recording, which is kept while the user signs in again', async () => {
  const page = await openStudio()
  await button(page, /Clone new sounds/).click()
  // The button has another name once a recording exists, so both are accepted. Recording stops
  // when the given time is shown, which makes the length at least that long: 0:11 passes the
  // minimum of 10 seconds, and 0:02 doesn't.
  const record = async (seconds: string) => {
    await button(page, /^(Start recording|Rerecord)$/)
      .first()
      .click()
    await page.getByText(seconds, { exact: true }).waitFor({ timeout: 30_000 })
    await button(page, 'Stop recording').click()
  }
  await record('0:11')
  await page.getByText('Recording is ready').waitFor()
  await record('0:02')
  await page.getByText('Audio cannot be shorter than 10 sec').waitFor()
  await page.getByText('Recording is ready').waitFor() // the earlier recording stays

  await page.goBack()
  await page.goBack()
  await button(page, 'Give up this recording').waitFor()
  await button(page, 'Cancel').click()
  await button(page, /Clone new sounds/).click()
  await page.getByLabel('Give the sound a name').fill('Window seat')
  // Ends the sign-in on the server, so the first tap on "Start cloning" leads to the login.
  // Neither name nor recording is entered again afterwards, so both must have been kept.
  await app.control('reset', {})
  await button(page, 'Start cloning · 50 credits').click()
  await logIn(page)
  await app.control('rules', { match: 'POST */poll', data: { status: 'succeeded' } })
  await button(page, 'Start cloning · 50 credits').click()
  await page.getByText('The sound is ready').waitFor()
  await page.getByText('Window seat').waitFor()
})

it('clones a voice from a clip of the user’s own song, even if the answer is lost', async () => {
  const page = await openStudio('?view=create&source=song&returnMode=select')
  await page.getByText('Tin Roof, July').click()
  // Starts at the edge of the screen, where such a swipe usually means "back".
  const start = (await page.getByRole('slider', { name: 'Clip start time' }).boundingBox())!
  // The middle of the handle: a box at x 0 with a width of 24 is held at 12. Only x changes in the
  // swipe, so it stays level.
  const hold = { x: start.x + start.width / 2, y: start.y + start.height / 2 }
  await swipe(page, hold, { ...hold, x: 250 })
  const end = page.getByRole('slider', { name: 'Clip end time' })
  for (let time = 0; time < 5; time++) await end.press('ArrowRight')
  await page.getByText('Selected 0:15').waitFor()

  // Cuts the connection of one request. The voice must still turn up as "Shaping", although the
  // app never got the answer.
  await app.control('rules', { match: 'POST */user-voices', after: 0, cut: true, times: 1 })
  await button(page, 'Start cloning · 50 credits').click()
  await page.getByText('Shaping', { exact: true }).first().waitFor()
  const voices = button(page, 'Manage timbre')
  // Includes the new voice, so deleting one must leave one less: 3 become 2. The wait above
  // matters, because count() takes the list as it is.
  const before = await voices.count()
  await voices.first().click()
  await button(page, 'Stop cloning and delete').click()
  await button(page, 'Delete').click()
  await expect.poll(() => voices.count()).toBe(before - 1)

  await button(page, 'Select').first().click()
  await shows(page, 'Create')
})
