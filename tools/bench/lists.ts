/** Measures scrolling a playlist of 2,000 songs, dragging a song through 500, and opening a playlist. */
import type { Browser } from 'playwright-core'
import { openPage, tab, visible } from '../../e2e/screen'
import { arrivalRow, timeTo, timeToBare } from './arrival'
import { frameRow, middleRun, workOfFrames } from './frames'
import { middleOf, openHome, openPhone, type Phone, signIn, swipe } from './phone'
import { photographSongs } from './photographs'
import type { Row } from './table'

const LIST = 521
const SONGS = 2000
const ORDERED = 500
const RUNS = 5
const PUSHES = 12
const SETTLED = 1_500

/**
 * Sends a command to the local server. A rule changes the answers to requests that match it, and
 * stays until `rules/clear`, so whoever sets one must clear it before the next measurement.
 */
const control = (address: string, path: string, body: object) =>
  fetch(`${address}/control/${path}`, { method: 'POST', body: JSON.stringify(body) })

/**
 * Expects the rule with 2,000 songs to be set and the home page to be open. The runs follow each
 * other down the list without a return to the top: 5 runs of 12 pushes make 60 swipes of 500 px.
 */
async function measureScroll(phone: Phone): Promise<Row> {
  const { page } = phone
  await openPage(page, `/pages/playlist/detail?id=${LIST}`)
  await visible(page, '.long-list .title').first().waitFor()
  await page.waitForTimeout(SETTLED)
  const runs: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    const thumb = async () => {
      for (let push = 0; push < PUSHES; push++) {
        await swipe(phone, { x: 195, y: 700 }, { x: 195, y: 200 }, 200)
      }
    }
    runs.push(workOfFrames(await phone.trace(thumb)))
  }
  await page.goBack()
  return frameRow(`Scrolling a playlist of ${SONGS} songs`, middleRun(runs))
}

/** Drags a song to the lower edge, where the list scrolls by itself. */
async function measureDrag(phone: Phone): Promise<Row> {
  const { page } = phone
  await openPage(page, `/pages/playlist/manage?id=${LIST}`)
  await visible(page, '.handle').first().waitFor()
  await page.waitForTimeout(SETTLED)
  const runs: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    // Takes the second handle in the list, whichever song has it by now, since the drag before has
    // changed the order. The finger needs 4 s to reach the lower edge.
    const from = await middleOf(visible(page, '.handle').nth(1))
    const drag = () => swipe(phone, from, { x: from.x, y: 740 }, 4_000)
    runs.push(workOfFrames(await phone.trace(drag)))
    // Goes back to the top outside the trace. Otherwise the next run would start far down the
    // list, where the second handle may be out of sight.
    await visible(page, '.window .scroll-area').evaluate((area) => area.scrollTo(0, 0))
    await page.waitForTimeout(SETTLED)
  }
  await page.goBack()
  return frameRow(`Dragging a song through ${ORDERED}`, middleRun(runs))
}

/** Opens a playlist from the profile while the server answers slowly. */
async function measureOpening(phone: Phone, address: string): Promise<Row> {
  const { page } = phone
  const times: Record<'list' | 'bare', number[]> = { list: [], bare: [] }
  // With a delay of 5 s, a head that waited for the playlist's answer would take at least that
  // long. A short time thus shows that the page draws it from what it already knows.
  await control(address, 'rules', { match: 'GET */playlists/*', delayMs: 5_000 })
  for (let run = 0; run < RUNS; run++) {
    await openHome(phone, address)
    await tab(page, 'Profile').click()
    await page.getByRole('tab', { name: 'Collection' }).filter({ visible: true }).click()
    await visible(page, '.playlist').first().waitFor()
    await page.waitForTimeout(SETTLED)
    // Both times are taken in the same run, so that a slow moment of the machine is likely to
    // touch both. Going back afterwards brings up the profile again, where the next tap needs the
    // playlist.
    times.bare.push(await timeToBare(page))
    await page.goBack()
    await page.waitForTimeout(SETTLED)
    const head = '[data-route="pages/playlist/detail"] h1'
    times.list.push(await timeTo(page, '.playlist .main', head))
  }
  return arrivalRow('From a tap on a playlist to its head', times.list, times.bare)
}

export async function measureLists(browser: Browser, address: string): Promise<Row[]> {
  const songs = await photographSongs(browser, address)
  // Repeats the photographed songs until there are 2,000, and gives each place its own id, from
  // 1000000 to 1001999. With 20 songs, place 43 would look like song 3 but have the id 1000043.
  const list = Array.from({ length: SONGS }, (_, place) => ({
    ...songs[place % songs.length],
    id: 1_000_000 + place,
  }))
  const phone = await openPhone(browser)
  await signIn(phone, address)
  const rows: Row[] = []
  // Pairs each measurement with the number of songs it needs, so that the server's answer can be
  // set before the page opens.
  for (const [count, measure] of [
    [SONGS, measureScroll],
    [ORDERED, measureDrag],
  ] as const) {
    // The whole list comes as a single page of results, so no further requests for songs should
    // disturb the frames.
    const data = { list: list.slice(0, count), pagination: { page: 1, total_pages: 1 } }
    await control(address, 'rules', { match: `GET */playlists/${LIST}/songs`, data })
    await openHome(phone, address)
    rows.push(await measure(phone))
    // Without this, the answer with 2,000 songs would still be set when the one with 500 is added.
    await control(address, 'rules/clear', {})
  }
  // Sets a rule of its own, which slows the server down, so it runs after the others and is
  // cleared right away.
  rows.push(await measureOpening(phone, address))
  await control(address, 'rules/clear', {})
  await phone.close()
  return rows
}
