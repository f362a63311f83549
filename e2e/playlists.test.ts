import type { Page } from 'playwright-core'
import { afterEach, describe, expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, shows, visible } from './screen'

const app = useApp()
afterEach(() => app.control('reset', {}))

const LONG_LIST = 521
const ROOFS = 503

const rows = (page: Page) => visible(page, '.long-list > li:not(.room)')
const titles = async (page: Page, count: number) =>
  (await visible(page, '.long-list .title').allTextContents()).slice(0, count)

async function open(page: Page, url: string) {
  await shows(page, 'Create')
  await openPage(page, url)
  await rows(page).first().waitFor()
}

describe('a playlist', () => {
  it('keeps its new order after the owner has moved a song with the keyboard', async () => {
    const page = await app.open({ signedIn: true })
    await open(page, `/pages/playlist/detail?id=${LONG_LIST}`)
    const [first, second, third] = await titles(page, 3)
    await button(page, 'Manage songs').click()
    const handle = visible(page, '.handle').first()
    await handle.focus()
    for (const key of ['Space', 'ArrowDown', 'ArrowDown', 'Space']) await page.keyboard.press(key)
    await expect.poll(() => titles(page, 3)).toEqual([second, third, first])
    await page.goBack()
    await button(page, 'Play all').waitFor()
    await expect.poll(() => titles(page, 3)).toEqual([second, third, first])
  })

  it('can be created from selected songs, and only once by a double tap', async () => {
    const page = await app.open({ signedIn: true })
    await open(page, `/pages/playlist/manage?id=${LONG_LIST}`)
    for (const place of [0, 1]) await rows(page).nth(place).locator('button.song').click()
    await button(page, 'Add song list').click()
    await button(page, 'New').click()
    await visible(page, 'form input').first().fill('Für die lange Fahrt')
    await button(page, 'Create playlist').dblclick()
    await page.getByText('has been added to the playlist').waitFor()

    await rows(page).first().locator('button.song').click()
    await button(page, 'Add song list').click()
    const made = button(page, /Für die lange Fahrt/)
    await made.waitFor()
    expect(await made.allTextContents()).toEqual([expect.stringContaining('Songs: 2')])
  })

  it('asks guests to sign in when they save it', async () => {
    const page = await app.open()
    await open(page, `/pages/playlist/detail?id=${LONG_LIST}`)
    expect(await button(page, 'Edit').count()).toBe(0)
    await button(page, 'Save to library').click()
    await visible(page, '[data-route="pages/auth/login"]').waitFor()
  })
})

it('refuses to delete an album that contains songs, and moves a song to another album', async () => {
  const page = await app.open({ signedIn: true })
  await open(page, `/pages/album/detail?id=${ROOFS}`)
  const [first] = await titles(page, 1)
  await button(page, 'More').first().click()
  await button(page, 'Delete album').click()
  await page.getByText('There are still songs in this album').waitFor()

  await rows(page).first().getByRole('button', { name: 'More' }).click()
  await button(page, 'Move to other albums').click()
  await button(page, /The Other Side/).click()
  await expect.poll(() => titles(page, 1)).not.toEqual([first])
})
