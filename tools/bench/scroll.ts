/** Measures scrolling a list of 2,000 songs. */
import type { Browser } from 'playwright-core'
import { tab, visible } from '../../e2e/screen'
import { frameRow, middleRun, workOfFrames } from './frames'
import { openHome, openPhone, type Phone, swipe } from './phone'
import { photographSongs, recommend } from './photographs'
import type { Row } from './table'

const SONGS = 2000
const RUNS = 5
const PUSHES = 12

/** Pushes the list at 2,500 px a second. */
async function thumb(phone: Phone): Promise<void> {
  for (let push = 0; push < PUSHES; push++) {
    await swipe(phone, { x: 195, y: 700 }, { x: 195, y: 200 }, 200)
  }
}

export async function measureScrolling(browser: Browser, address: string): Promise<Row[]> {
  const songs = await photographSongs(browser, address)
  // Repeats the photographed songs until the list is full. With 20 of them, index 45 repeats the
  // one at index 5. The id comes after the spread so that it replaces the copied one, which keeps
  // ids unique from 1,000,000 to 1,001,999.
  const list = Array.from({ length: SONGS }, (_, index) => ({
    ...songs[index % songs.length],
    id: 1_000_000 + index,
  }))
  const phone = await openPhone(browser)
  const { page } = phone
  return recommend(address, list, async () => {
    const runs: number[][] = []
    for (let run = 0; run < RUNS; run++) {
      // Opens the app again inside the action, while the rule for the long list applies. Each run
      // thus starts from a newly opened list instead of where the last one stopped.
      await openHome(phone, address)
      await tab(page, 'Discover').click()
      await visible(page, '.song-card').first().waitFor()
      await page.waitForTimeout(1000) // no user starts sooner
      runs.push(workOfFrames(await phone.trace(() => thumb(phone))))
    }
    await phone.close()
    return [frameRow(`Scrolling a list of ${SONGS} songs`, middleRun(runs))]
  })
}
