/*
 * Edits the lyrics of a song in two ways, by marking the time of a line and by changing its words.
 * The first test needs the song to play, because a mark takes its time from the current position.
 * The second leaves the editor with unsaved words, restarts the app, saves the draft it finds and
 * looks for the words in the player.
 */
import { expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, shows, visible } from './screen'

const app = useApp()

/** A song whose lyrics have no timestamps yet. */
const UNTIMED = 20481151
const TIMED = 20481106

const editor = (song: number) => `/pages/song-extra/lyrics-edit?song_id=${song}`

async function start() {
  const page = await app.open({ signedIn: true, device: { os: 'android', consent: 'given' } })
  await shows(page, 'Create')
  return page
}

it('marks a line at the song’s current position, and removes the mark again', async () => {
  const page = await start()
  await openPage(page, editor(UNTIMED))
  // The \b keeps "sentence 1" from matching sentences 10 to 19 of this song's 20 lines.
  await button(page, /^Mark sentence 1\b/).click()
  await page.getByText('Play this song first').waitFor()
  await button(page, 'Play').first().click()
  const clock = button(page, /^Mark sentence 1\b/).locator('time')
  // Waits until the song has moved on from the beginning, so that the mark gets a real time and
  // not zero.
  await expect.poll(() => clock.textContent()).not.toBe('00:00.0')
  await button(page, /^Mark sentence 1\b/).click()
  await button(page, /^Mark sentence 2\b/).waitFor()
  await page.getByText('1/20').waitFor()
  await button(page, 'Cancellation').click()
  await page.getByText('0/20').waitFor()
})

it('brings back a draft after a restart, and shows its words in the player once they are saved', async () => {
  const page = await start()
  await openPage(page, editor(TIMED))
  await visible(page, '[aria-label="Write this line"]').fill('The roof has lost its time')
  await page.goBack()
  // Leaves without saving, so the words can come back only from the draft.
  await button(page, 'Leave').click()
  await shows(page, 'Create')

  await page.reload()
  await shows(page, 'Create')
  await openPage(page, editor(TIMED))
  await page.getByText('Your last draft is back').waitFor()
  await button(page, 'Done').click()
  await shows(page, 'Create')

  await openPage(page, `/pages/song/detail?id=${TIMED}`)
  await visible(page, '.mood-player').getByText('The roof has lost its time').first().waitFor()
})
