/** Pictures, recordings and videos that users attach to a song idea on the home page. */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { runFfmpeg } from '../server/media/ffmpeg'
import { useApp } from './app'
import { button, visible } from './screen'

/**
 * Calling this here, outside a test, registers the hooks that start the app before the tests and
 * check for uncaught page errors after each one.
 */
const app = useApp()

/**
 * Made while the module loads, so the folder exists before `beforeAll` writes into it. `afterAll`
 * removes it with everything inside.
 */
const folder = mkdtempSync(join(tmpdir(), 'qova-files-'))
let picture: string
let largePicture: string
let video: string
/** Larger than the upload limit, so that it must be compressed. */
let recording: string

// The files are generated by ffmpeg's `lavfi` test sources. `make` passes the name as ffmpeg's
// output, so its extension picks the format, and then saves the returned bytes under that name.
beforeAll(async () => {
  const write = (name: string, ...parts: Uint8Array[]) => {
    const path = join(folder, name)
    writeFileSync(path, Buffer.concat(parts))
    return path
  }
  const make = async (name: string, ...args: string[]) => {
    const bytes = await runFfmpeg({ args: ['-f', 'lavfi', '-i', ...args, name], output: name })
    return write(name, bytes)
  }
  picture = await make('a.png', 'testsrc=s=64x64', '-frames:v', '1')
  // A valid picture followed by 6 MiB of zeros: 6,291,456 bytes, above the 5MB limit, while the
  // file still begins as a PNG.
  largePicture = write('large.png', readFileSync(picture), Buffer.alloc(6 * 1024 * 1024))
  const small = ['-c:v', 'libx264', '-preset', 'ultrafast', '-pix_fmt', 'yuv420p']
  video = await make('b.mov', 'testsrc=s=64x64:d=1:r=5', ...small)
  // 65 seconds in stereo at ffmpeg's defaults of 44,100 samples a second and 2 bytes a sample: 65
  // × 44,100 × 2 × 2, about 11.5 million bytes.
  recording = await make('c.wav', 'sine=d=65', '-ac', '2')
})
afterAll(() => rmSync(folder, { recursive: true }))

const tilesOf = (page: Page) => button(page, /^Preview /)

/** Uploads something new instead of choosing from the library. */
async function addNew(page: Page, kind: 'pictures' | 'Video' | 'Audio') {
  await button(page, kind).click()
  await button(page, `Upload ${kind}`).click()
}

/**
 * Starts waiting for the file chooser before it taps, because an event that fires before anyone
 * waits for it would be missed.
 */
async function choose(page: Page, tap: () => Promise<unknown>, files: string | string[]) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tap()])
  await chooser.setFiles(files)
}

it('explains why it needs access to photos, leaves out a photo that is too large, and sends the message', async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android' } })
  await button(page, 'Add').click()
  await addNew(page, 'pictures')
  await page.getByText('Permission request').waitFor()
  await button(page, 'Cancel').click()
  // After the refusal, the same steps must lead to the explanation again, since the next tap needs
  // its Continue button.
  await addNew(page, 'pictures')
  const three = [picture, largePicture, picture]
  await choose(page, () => button(page, 'Continue').click(), three)
  await page.getByText('Image upload size limit: 5MB.').waitFor()
  const tiles = tilesOf(page)
  // Two of the three chosen files remain, as the large one is left out.
  await expect.poll(() => tiles.count()).toBe(2)

  await choose(page, () => addNew(page, 'pictures'), picture) // doesn't ask for permission again
  await expect.poll(() => tiles.count()).toBe(3)
  // Waits until no tile holds a status any more, so that the message isn't sent too early.
  await expect.poll(() => tilesOf(page).locator('[role=status]').count()).toBe(0)
  await visible(page, 'textarea').fill('A song about these')
  await button(page, 'Start').click()
  await page.getByText('A song about these').waitFor()
})

it('compresses a recording and a video, and finishes the video after the recording is removed', async () => {
  const grant = 'CAMERA,READ_MEDIA_VIDEO'
  const page = await app.open({ signedIn: true, device: { os: 'android', grant } })
  await button(page, 'Add').click()
  await addNew(page, 'Audio')
  await page.getByText('I confirm that I own').click()
  await button(page, 'Continue').click()
  await choose(page, () => button(page, 'Choose from files').click(), recording)
  // The name shows that compression is done: `c.wav` has become `c.m4a`.
  await button(page, 'Preview c.m4a').waitFor()
  await choose(page, () => addNew(page, 'Video'), video)
  await page.getByText('Analysis full video').click()
  await button(page, 'Continue').click()
  // Still the old name, so the video isn't converted yet when the recording is removed.
  await button(page, 'Preview b.mov').waitFor()
  // The recording was added first, so the first of these buttons belongs to it.
  await button(page, 'Remove this attachment').first().click()
  await button(page, 'Preview b.mp4').waitFor({ timeout: 60_000 })
  await expect.poll(() => tilesOf(page).locator('[role=status]').count()).toBe(0)
  expect(await tilesOf(page).count()).toBe(1)
})
