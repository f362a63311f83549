/** A list of 2,000 songs under the finger. */
import type { Browser } from 'playwright-core'
import { tab, visible } from '../../e2e/screen'
import { folder } from './build'
import { frameRow, middleRun } from './frames'
import { openHome, openPhone, type Phone, swipe } from './phone'
import type { Row } from './table'

const SONGS = 2000
const RUNS = 3
const PUSHES = 12
const SONGS_PATH = '/serv/api/v1/songs'

/** At 2,500 px a second. */
async function thumb(phone: Phone): Promise<void> {
  for (let push = 0; push < PUSHES; push++) {
    await swipe(phone, { x: 195, y: 700 }, { x: 195, y: 200 }, 200)
  }
}

/** The local server draws its pictures by code; a real one sends photographs, which cost far less. */
async function photograph(browser: Browser, address: string, songs: string): Promise<string> {
  const page = await browser.newPage({ viewport: { width: 360, height: 360 } })
  const drawings = new Set(songs.match(/https:\/\/media\.[^"]+\.svg/g))
  let text = songs
  for (const drawing of drawings) {
    const name = `${new URL(drawing).pathname.replaceAll('/', '-').slice(1)}.jpg`
    await page.goto(`${address}/media${new URL(drawing).pathname}`)
    await page.screenshot({ path: `${folder}/${name}` })
    text = text.replaceAll(drawing, `${address}/${name}`)
  }
  await page.close()
  return text
}

export async function measureScrolling(browser: Browser, address: string): Promise<Row[]> {
  const control = (path: string, body: object) =>
    fetch(`${address}/control/${path}`, { method: 'POST', body: JSON.stringify(body) })
  const phone = await openPhone(browser)
  const { page } = phone

  await openHome(phone, address)
  const answer = page.waitForResponse((response) => new URL(response.url()).pathname === SONGS_PATH)
  await tab(page, 'Discover').click()
  const songs = await photograph(browser, address, await (await answer).text())
  const { data } = JSON.parse(songs) as { data: { list: object[] } }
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
      await page.waitForTimeout(1000) // nobody is faster
      runs.push(await phone.frames(() => thumb(phone)))
    }
    return [frameRow(`Scrolling a list of ${SONGS} songs`, middleRun(runs))]
  } finally {
    await control('rules/clear', {})
    await phone.close()
  }
}
