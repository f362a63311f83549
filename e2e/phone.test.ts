/*
 * Tries the phone's features on the workbench page, where a row both starts an action and shows
 * its result. The tests tap a row and then read the answer from that same row. Sound is checked by
 * its moving position, files by their content after a restart, and payments by comparing the
 * wallet's answers with the server's report.
 */
import { readFile } from 'node:fs/promises'
import type { Locator, Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { useApp } from './app'
import { openPage, shows } from './screen'

const app = useApp()

/**
 * Opens the workbench as a guest.
 */
async function openWorkbench(): Promise<Page> {
  const page = await app.open()
  await shows(page, 'Create')
  await openPage(page, 'pages/gallery/phone')
  return page
}

/** A row of the workbench, the page for trying the phone's features. The result appears below the row's title. */
const row = (page: Page, ability: string, title: string): Locator =>
  page.getByRole('region', { name: ability }).getByRole('button', { name: title })

describe('a song of the local server', () => {
  it.each([
    { ability: 'Background sound', start: 'Play a song' },
    { ability: 'Native queue', start: 'Play three songs' },
  ])('plays with: $ability', async ({ ability, start }) => {
    const page = await openWorkbench()
    const song = row(page, ability, start)
    // Reads the seconds from a text such as ": 0.7 of 3", which gives 0.7. The length has to begin
    // with 1 to 9, so while it is still unknown or zero the pattern doesn't match and the position
    // counts as 0.
    const position = async () =>
      Number(/: ([\d.]+) of [1-9]/.exec((await song.textContent()) ?? '')?.[1] ?? 0)
    await song.click()
    // A position beyond half a second shows that sound is running, not just that the button was
    // pressed.
    await expect.poll(position, { timeout: 15_000 }).toBeGreaterThan(0.5)
    await row(page, ability, 'Pause').click()
  })
})

it('keeps a picked file after a restart, and lets the user download it', async () => {
  const page = await openWorkbench()
  // The file chooser opens on the tap, so the wait for it has to begin earlier.
  const picking = page.waitForEvent('filechooser')
  await row(page, 'Files', 'Pick a file').click()
  // Fourteen plain characters, one byte each in UTF-8, which is the size that the row shows below.
  const content = 'Tin roof, July'
  await (
    await picking
  ).setFiles({ name: 'a verse.txt', mimeType: 'text/plain', buffer: Buffer.from(content) })
  await row(page, 'Files', 'Kept a verse.txt, 14 bytes').waitFor()

  // After the reload the page has nothing left in memory, so the download must come from what was
  // stored.
  await page.reload()
  await shows(page, 'Create')
  await openPage(page, 'pages/gallery/phone')
  const saving = page.waitForEvent('download')
  await row(page, 'Files', 'Download the last one').click()
  const file = await saving
  expect(file.suggestedFilename()).toBe('a verse.txt')
  expect(await readFile(await file.path(), 'utf8')).toBe(content)
})

it('shows the wallet’s answer for each outcome of a payment', async () => {
  const page = await openWorkbench()
  const payment = row(page, 'Wallets', 'Pay with the first')
  // The order matters. "pending" gets the same answer as "paid", and the cancelled payment between
  // them replaces the row's text, so the old answer can't be mistaken for the new one.
  for (const [outcome, answer] of [
    ['paid', 'The wallet says it is paid'],
    ['cancelled', 'payWithWallet:fail cancel (-2)'],
    ['pending', 'The wallet says it is paid'],
    ['failed', 'payWithWallet:fail payment failed (-100)'],
  ] as const) {
    await payment.click()
    await page.locator(`[data-outcome=${outcome}]`).click()
    await payment.getByText(answer).waitFor()
  }
  // The server's report keeps "pending" apart from "paid", although the wallet's answer is the
  // same for both. This shows why that answer alone doesn't prove a payment.
  const { payments } = await app.control<{ payments: { outcome: string }[] }>('reports')
  expect(payments.map(({ outcome }) => outcome)).toEqual(['paid', 'cancelled', 'pending', 'failed'])
})
