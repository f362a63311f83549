/** The user's library: finding, using and deleting files, and importing a video by its link. */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, shows } from './screen'

const app = useApp()

const library = (page: Page) => page.getByRole('dialog', { name: 'My material' })

/**
 * The kind is the name of the button that opens the library. The options come last, so a test can
 * also replace signedIn.
 */
async function openLibrary(kind: string, options = {}): Promise<Page> {
  const page = await app.open({ signedIn: true, ...options })
  await button(page, 'Add').click()
  await button(page, kind).click()
  await library(page).waitFor()
  return page
}

it('deletes a picture, and attaches another one from its preview', async () => {
  const page = await openLibrary('pictures')
  await page.getByText('Total 12 materials').waitFor()
  // The total above has to appear first: evaluateAll measures what is there at that moment and
  // doesn't wait for tiles.
  const names = library(page).locator('.tile .name')
  const heights = await names.evaluateAll((all) => all.map((name) => name.clientHeight))
  expect(Math.max(...heights), 'names of pictures take one line').toBeLessThan(20)

  await button(page, 'Delete blue door.png').click()
  await button(page, 'Delete').click()
  await page.getByText('Total 11 materials').waitFor()

  await button(page, 'Preview porch.webp').click()
  await button(page, 'Add to conversation').click()
  // The picture is now found as an attachment, under the same button name as in the library.
  await button(page, 'Preview porch.webp').waitFor()
  await button(page, 'pictures').click()
  // Searches inside the dialog, because the attachment has a button with this name too. Adding the
  // picture a second time only brings a message.
  await library(page).getByRole('button', { name: 'Preview porch.webp' }).click()
  await page.getByText('is already in the attachment').waitFor()
})

it('attaches a document to a conversation', async () => {
  const page = await app.open({ signedIn: true })
  await shows(page, 'Create')
  await openPage(page, '/pages/chat/chatdetail?source=index')
  await button(page, 'Add').click()
  await button(page, 'Document').click()
  await button(page, 'Preview Letter to Lisbon.pdf').click()
  await button(page, 'Add to conversation').click()
  await button(page, 'Preview Letter to Lisbon.pdf').waitFor()
  await page.goBack()
  await shows(page, 'Create')
  // The library was opened from the conversation, so it must not remain in the document after that
  // page is left.
  expect(await library(page).count()).toBe(0)
})

it('goes on with an import after a restart, and charges for it only once', async () => {
  const page = await openLibrary('Video')
  // The balance before the import is the base for both checks below. Starting from 500 credits,
  // each of them expects 490.
  const before = await app.control<{ balance: number }>('credits', {})
  await button(page, 'Import link').click()
  // The link sits in the middle of a shared message, so the app has to find it in the text.
  await page.getByPlaceholder('Paste a video link').fill('Look! https://v.douyin.com/abc/')
  await button(page, 'Import link · 10 credits').click()
  await page.getByText('Analysis full video').click()
  await button(page, 'Continue').click()
  await page.getByText('Downloading source file').first().waitFor()

  // Restarts while the source file is still being downloaded. The import has to finish without
  // being ordered again.
  await page.reload()
  await button(page, 'Add').click()
  await button(page, 'Video').click()
  await page.getByText('Added to your library').waitFor({ timeout: 30_000 })
  await page.getByText('Total 5 materials').waitFor()
  expect((await app.control<{ balance: number }>('credits', {})).balance).toBe(before.balance - 10)

  // The same link once more, this time without words around it. It is recognized as imported, so
  // the balance stays 10 below the start, not 20.
  await button(page, 'Import link').click()
  await page.getByPlaceholder('Paste a video link').fill('https://v.douyin.com/abc/')
  await button(page, 'Import link · 10 credits').click()
  await page.getByText('Analysis full video').click()
  await button(page, 'Continue').click()
  await page.getByText('Already imported').waitFor()
  expect((await app.control<{ balance: number }>('credits', {})).balance).toBe(before.balance - 10)
})
