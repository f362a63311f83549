/**
 * `npm run medals`: photographs the ten 3D models. The local server shows these pictures for their badges. For checking
 * by eye, all of them are on one sheet, `.cache/medals.png`.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { openPage, shows } from '../e2e/screen'
import { launchBrowser } from './browser'
import { serveApp } from './serve'

const folder = 'server/media/medalPhotos'
/** Time limit in ms. Without a graphics chip, drawing ten models takes minutes. */
const LONGEST = 300_000

const app = await serveApp({ from: 'build', folder: '.cache/journeys', port: 0 })
const browser = await launchBrowser()
try {
  const { token } = (await (
    await fetch(`${app.address}/control/sign-in`, { method: 'POST' })
  ).json()) as { token: string }
  const page = await browser.newPage({ viewport: { width: 1200, height: 1600 }, hasTouch: true })
  await page.addInitScript((token) => {
    localStorage['qova/auth_token'] = JSON.stringify(token)
    localStorage['qova/qova_daily_task_modal_suppress_until_v2'] = `"${Date.now() + 864e5}"`
  }, token)
  await page.goto(`${app.address}/?consent=given`)
  await shows(page, 'Create')
  await openPage(page, '/pages/gallery/badges')
  await page.locator('main[aria-busy=false] [data-medal]').first().waitFor({ timeout: LONGEST })
  await page.screenshot({ path: '.cache/medals.png' })

  mkdirSync(folder, { recursive: true })
  for (const medal of await page.locator('[data-medal]').all()) {
    const name = await medal.getAttribute('data-medal')
    const address = (await medal.locator('img').first().getAttribute('src'))!
    const picture = Buffer.from(address.slice(address.indexOf(',') + 1), 'base64')
    writeFileSync(join(folder, `${name}.webp`), picture)
    console.log(`${name}: ${(picture.length / 1024).toFixed(0)} KB`)
  }
} finally {
  await browser.close()
  await app.close()
}
