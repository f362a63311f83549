/**
 * Replaces the local server's drawn covers by photographs, as a real server sends them. Photographs take far less work
 * to show than drawings.
 */
import type { Browser } from 'playwright-core'
import { tab } from '../../e2e/screen'
import { folder } from './build'
import { openHome, openPhone } from './phone'

const SONGS_PATH = '/serv/api/v1/songs'

interface ListedSong {
  id: number
  cover_url: string
}

/** The first recommended songs, with photographs of their covers. */
export async function photographSongs(browser: Browser, address: string): Promise<ListedSong[]> {
  const phone = await openPhone(browser, 1)
  const { page } = phone
  await openHome(phone, address)
  const answer = page.waitForResponse((response) => new URL(response.url()).pathname === SONGS_PATH)
  await tab(page, 'Discover').click()
  let text = await (await answer).text()

  await page.setViewportSize({ width: 360, height: 360 })
  for (const drawing of new Set(text.match(/https:\/\/media\.[^"]+\.svg/g))) {
    const { pathname } = new URL(drawing)
    const name = `${pathname.replaceAll('/', '-').slice(1)}.jpg`
    await page.goto(`${address}/media${pathname}`)
    await page.screenshot({ path: `${folder}/${name}` })
    text = text.replaceAll(drawing, `${address}/${name}`)
  }
  await phone.close()
  return (JSON.parse(text) as { data: { list: ListedSong[] } }).data.list
}

/** Limits the app's recommendations to these songs during an action. */
export async function recommend<T>(
  address: string,
  list: ListedSong[],
  action: () => Promise<T>,
): Promise<T> {
  const control = (path: string, body: object) =>
    fetch(`${address}/control/${path}`, { method: 'POST', body: JSON.stringify(body) })
  const pagination = { page: 1, total_pages: 1, total: list.length }
  await control('rules', { match: `GET ${SONGS_PATH}`, data: { list, pagination } })
  try {
    return await action()
  } finally {
    await control('rules/clear', {})
  }
}
