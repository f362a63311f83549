/** A list of 2,000 songs under the finger. */
import type { Browser } from 'playwright-core'
import { tab, visible } from '../../e2e/screen'
import { frameRow, middleRun } from './frames'
import { drag, openHome, openPhone } from './phone'
import type { Row } from './table'

const SONGS = 2000
const RUNS = 3
const SONGS_PATH = '/serv/api/v1/songs'

export async function measureScrolling(browser: Browser, address: string): Promise<Row[]> {
  const control = (path: string, body: object) =>
    fetch(`${address}/control/${path}`, { method: 'POST', body: JSON.stringify(body) })
  const phone = await openPhone(browser)
  const { page } = phone

  await openHome(phone, address)
  const answer = page.waitForResponse((response) => new URL(response.url()).pathname === SONGS_PATH)
  await tab(page, 'Discover').click()
  const { data } = (await (await answer).json()) as { data: { list: object[] } }
  const list = Array.from({ length: SONGS }, (_, index) => ({
    ...data.list[index % data.list.length],
    id: 1_000_000 + index,
  }))
  const pagination = { page: 1, total_pages: 1, total: SONGS }
  await control('rules', { match: `GET ${SONGS_PATH}`, data: { list, pagination } })

  try {
    const runs: number[][] = []
    for (let run = 0; run < RUNS; run++) {
      await openHome(phone, address)
      await tab(page, 'Discover').click()
      await visible(page, '.song-card').first().waitFor()
      runs.push(await phone.frames(() => drag(phone, { y: -12_000 }, 4000)))
    }
    return [frameRow(`Scrolling a list of ${SONGS} songs`, middleRun(runs))]
  } finally {
    await control('rules/clear', {})
    await phone.close()
  }
}
