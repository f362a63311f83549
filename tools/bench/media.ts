/** Measures uploading a large file, and scrolling a large media library. */
import { writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { visible } from '../../e2e/screen'
import { folder } from './build'
import { frameRow, middleRun, workOfFrames } from './frames'
import { openHome, openPhone, type Phone, signIn, swipe } from './phone'
import { photographSongs } from './photographs'
import type { Row } from './table'
import { measureVoices } from './voices'

const RUNS = 3
const ITEMS = 200
const PUSHES = 12
const MB = 1024 * 1024

const control = (address: string, path: string, body: object) =>
  fetch(`${address}/control/${path}`, { method: 'POST', body: JSON.stringify(body) })

/**
 * The name must match exactly, so "Add" doesn't find a longer name that contains it. Pages that
 * stay in the document while hidden are left out.
 */
const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true })

/**
 * Starts from the home page on every call, so a library that is still open from the run before is
 * opened anew. `kind` is the name of the button that leads to it.
 */
async function openLibrary(phone: Phone, address: string, kind: string): Promise<void> {
  await openHome(phone, address)
  await button(phone.page, 'Add').click()
  await button(phone.page, kind).click()
  await phone.page.getByRole('dialog', { name: 'My material' }).waitFor()
}

async function measureUpload(browser: Browser, address: string): Promise<Row> {
  const file = resolve(folder, 'choir book.pdf')
  // Repeats the text up to 20,971,519 bytes, one less than 20 MB. The file lies in the build's
  // folder, which is deleted when the bench ends.
  writeFileSync(file, Buffer.alloc(20 * MB - 1, 'Tin roof, July. '))
  const phone = await openPhone(browser)
  const { page } = phone
  await signIn(phone, address)
  await openLibrary(phone, address, 'Document')
  // Starts listening before the click, because the event could otherwise pass before anyone waits
  // for it.
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'Upload File').click()
  const dialog = await chooser
  const events = await phone.trace(async () => {
    await dialog.setFiles(file)
    // Checks seldom, because checking is work for the page too.
    const isThere = () => {
      // The tile can be there while the upload still runs, and then holds a status. The upload
      // counts as done when the tile exists and its status is gone.
      const tile = document.querySelector('[aria-label="Preview choir book.pdf"]')
      return tile !== null && !tile.querySelector('[role=status]')
    }
    // Unlike the wait for a video card, running out of time here is an error, so the measurement
    // ends without a row of its own.
    await page.waitForFunction(isThere, null, { polling: 1000, timeout: 120_000 })
  })
  await phone.close()
  return frameRow('A file of 20 MB on its way up', workOfFrames(events))
}

async function measureLibrary(browser: Browser, address: string): Promise<Row> {
  const songs = await photographSongs(browser, address)
  // Every third thing is audio, starting with the first, which gives 67 recordings and 133
  // pictures. The covers repeat, but ids and names differ.
  const list = Array.from({ length: ITEMS }, (_, index) => ({
    id: index + 1,
    type: index % 3 ? 'image' : 'audio',
    url: songs[index % songs.length]!.cover_url,
    name: `A photograph with a rather long name, number ${index}.jpeg`,
    duration: index % 3 ? 0 : 100,
  }))
  const pagination = { page: 1, total_pages: 1, total: ITEMS }
  await control(address, 'rules', { match: 'GET */media-library', data: { list, pagination } })
  const phone = await openPhone(browser)
  await signIn(phone, address)
  const runs: number[][] = []
  // Opens the library again for each run, so the runs start alike and scroll over the same tiles.
  for (let run = 0; run < RUNS; run++) {
    await openLibrary(phone, address, 'pictures')
    await visible(phone.page, '.tile').first().waitFor()
    await phone.page.waitForTimeout(1000) // no user starts sooner
    const thumb = async () => {
      for (let push = 0; push < PUSHES; push++) {
        await swipe(phone, { x: 195, y: 780 }, { x: 195, y: 380 }, 160)
      }
    }
    runs.push(workOfFrames(await phone.trace(thumb)))
  }
  await phone.close()
  // Clears the answer for the library, so that it can't reach `measureVoices`, which runs next on
  // the same server.
  await control(address, 'rules/clear', {})
  return frameRow(`Scrolling a library of ${ITEMS} things`, middleRun(runs))
}

export const measureMedia = async (browser: Browser, address: string): Promise<Row[]> => [
  await measureUpload(browser, address),
  await measureLibrary(browser, address),
  ...(await measureVoices(browser, address)),
]
