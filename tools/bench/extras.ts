/** Measures work on a finished song: making a video card while the page stays in use, and editing lyrics. */
import type { Browser } from 'playwright-core'
import { openPage, visible } from '../../e2e/screen'
import { frameRow, workOfFrames } from './frames'
import { measureLyrics } from './lyrics'
import { middleOf, openHome, openPhone, type Phone, swipe, tap } from './phone'
import type { Row } from './table'

const CARDS = [
  { what: 'Making a video card of 30 s', song: 20481106 },
  { what: 'The same with a title that runs', song: 20482008 },
]
/** Time limit in ms, which is enough for all pictures and for part of FFmpeg's work. */
const WATCHED = 60_000

/**
 * Runs inside the page, where nothing from this module exists, so it may use only the page's own
 * objects.
 */
const isCardReady = () =>
  [...document.querySelectorAll('[role=status]')].some((step) =>
    step.textContent.includes('Your video is ready'),
  )

async function openCard(phone: Phone, address: string, song: number): Promise<void> {
  await openHome(phone, address)
  await openPage(phone.page, `/pages/song-extra/video-gen?song_id=${song}`)
  await visible(phone.page, '[role=slider]').first().waitFor()
  await phone.page.waitForTimeout(1000)
}

/**
 * Takes hold 4 px inside the right edge of the start handle, at half its height, and pulls it 60
 * px to the right in 1.5 s. For a handle at x 20 that is 24 px wide, the finger goes from 40 to
 * 100.
 */
async function dragRange(phone: Phone): Promise<number[]> {
  const box = await visible(phone.page, '[role=slider].start').boundingBox()
  const from = { x: box!.x + box!.width - 4, y: box!.y + box!.height / 2 }
  const there = () => swipe(phone, from, { x: from.x + 60, y: from.y }, 1500)
  return workOfFrames(await phone.trace(there))
}

export async function measureExtras(browser: Browser, address: string): Promise<Row[]> {
  const answer = await fetch(`${address}/control/sign-in`, { method: 'POST', body: '{}' })
  const { token } = (await answer.json()) as { token: string }
  const phone = await openPhone(browser)
  // Runs before the page's own scripts whenever a document loads, so the app finds the token at
  // its first start and in the reloads that follow. The second value is a time one day ahead,
  // 864e5 ms, stored as a JSON string.
  await phone.page.addInitScript((known) => {
    localStorage['qova/auth_token'] = JSON.stringify(known)
    localStorage['qova/qova_daily_task_modal_suppress_until_v2'] = `"${Date.now() + 864e5}"`
  }, token)
  const rows: Row[] = []
  for (const { what, song } of CARDS) {
    await openCard(phone, address, song)
    // `rows` is empty for the first card only, so the drag is measured once, before that card is
    // made.
    if (!rows.length) rows.push(frameRow('Dragging the clip of a card', await dragRange(phone)))
    // The button's place is found before the trace starts, so that the search doesn't count as the
    // page's work.
    const generate = await middleOf(phone.page.getByRole('button', { name: /^Generate/ }))
    const events = await phone.trace(async () => {
      await tap(phone, generate)
      // Asks once a second, because asking is work for the page too. Running out of time is no
      // failure here: the error is dropped, and the frames traced until then still make a row.
      await phone.page
        .waitForFunction(isCardReady, null, { polling: 1_000, timeout: WATCHED })
        .catch(() => {})
    })
    rows.push(frameRow(what, workOfFrames(events)))
  }
  // Goes on with the same phone, because the editor needs the song's owner to be signed in.
  rows.push(...(await measureLyrics(phone, address)))
  await phone.close()
  return rows
}
