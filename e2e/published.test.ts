/** Faults that only a published build has: it has a security policy, servers on other origins, and no simulations. */
import { readdirSync, readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { type OpenOptions, useApp } from './app'
import { FOLDER } from './published'
import { button, shows, tab, visible } from './screen'

const app = useApp({ published: true })

async function open(options?: OpenOptions): Promise<Page> {
  const page = await app.open({ signedIn: true, ...options })
  await button(page, 'Agree and accept').click({ timeout: 30_000 })
  await shows(page, 'Create')
  return page
}

it('writes down what the user says, and records a voice', async () => {
  const page = await open()
  const agree = button(page, 'Agree to use')
  const speak = async () => {
    await button(page, 'Voice input').hover()
    await page.mouse.down()
  }
  await speak()
  await agree.waitFor()
  await page.mouse.up()
  await agree.click()
  await agree.waitFor({ state: 'detached' })
  await speak()
  await page.locator('.heard').filter({ hasText: 'my sister' }).waitFor()
  await page.mouse.up()
  await expect.poll(() => visible(page, 'textarea').inputValue()).toMatch(/^my sister/)

  await page.goto(`${app.address}/pages/profile/voice-manager`)
  await button(page, /Clone new sounds/).click()
  await button(page, 'Start recording').first().click()
  await page.getByText('0:02', { exact: true }).waitFor()
  await button(page, 'Stop recording').click()
  await page.getByText('Audio cannot be shorter than 10 sec').waitFor()
})

it('opens the page of an ad on another site', async () => {
  const ad = {
    decision_id: 'shop',
    title: 'Strings and picks',
    asset: { image_url: 'https://media.qova.example/banners/ad-moon-wide.svg' },
    action: { type: 'external', url: 'https://shop.example/offer' },
  }
  const mine_banner = { render_type: 'banner', ttl_seconds: 60, items: [ad] }
  await app.control('rules', { match: '*/ads/resolve', data: { slots: { mine_banner } } })
  const page = await open()
  await tab(page, 'Profile').click()
  await button(page, /Strings and picks/).click()
  await page.frameLocator('iframe').getByText('Another site').waitFor()
})

it('uploads a picture from a phone whose clock is behind', async () => {
  const page = await open({ minutesBehind: 20 })
  await button(page, 'Add').click()
  await button(page, 'pictures').click()
  await button(page, 'Upload pictures').click()
  const picture = { name: 'a.png', mimeType: 'image/png', buffer: await page.screenshot() }
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'Continue').click()
  await (await chooser).setFiles(picture)
  const tile = button(page, /^Preview /)
  await tile.waitFor()
  await expect.poll(() => tile.locator('[role=status]').count()).toBe(0)
})

it('only offers ways to share that work', async () => {
  const page = await open()
  await tab(page, 'Discover').click()
  await visible(page, '.song-card .song').first().click()
  await button(page, /^Share/)
    .first()
    .click()
  const ways = page.getByRole('region', { name: 'Share song' }).getByRole('button')
  await ways.first().waitFor()
  expect(await ways.allTextContents()).toEqual(['Copy link', 'More'])
  await ways.first().click()
  await page.getByText('Link copied successfully').waitFor()
})

it('contains nothing of the simulations', () => {
  const files = readdirSync(`${FOLDER}/assets`)
  const isSimulation = (name: string) =>
    /simulation|carrier/i.test(name) ||
    readFileSync(`${FOLDER}/assets/${name}`, 'latin1').includes('/simulation/')
  expect(files.filter(isSimulation)).toEqual([])
})
