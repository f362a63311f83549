/*
 * Makes videos from one song, on the phone or on the server, for saving or for publishing. Most
 * tests start through open, order a video and wait for the words that report its progress. Leaving
 * the page and returning shows whether the work went on without it. Because the server keeps
 * orders and sessions, it is reset after each test, and also in the middle of one to end a
 * session.
 */
import type { Page } from 'playwright-core'
import { afterEach, describe, expect, it } from 'vitest'
import { useApp } from './app'
import { button, logIn, openPage, shows, visible } from './screen'

const app = useApp()
afterEach(() => app.control('reset', {}))

const TIN_ROOF = 20481106
const CARD = `/pages/song-extra/video-gen?song_id=${TIN_ROOF}`
/**
 * Serves both as the limit of a whole test and as that of a single wait, 240 seconds each, since
 * making a video on the phone takes long.
 */
const SLOW = { timeout: 240_000 }

/**
 * Takes the first match, since Playwright refuses to act on a locator that matches several
 * elements.
 */
const text = (page: Page, words: string | RegExp) =>
  page.getByText(words).filter({ visible: true }).first()

async function open(page: Page, url: string) {
  await shows(page, 'Create')
  await openPage(page, url)
}

describe('a video card', () => {
  it('is made on the phone from the chosen clip, and saved', SLOW, async () => {
    const page = await app.open({ signedIn: true, device: { memory: '4096' } })
    await open(page, CARD)
    const end = visible(page, '[role=slider].end')
    // The keys only reach the slider while it has the focus. Four steps must shorten the clip to
    // 10 seconds, because the button below is found by its whole name, including the length.
    await end.focus()
    for (let step = 0; step < 4; step++) await page.keyboard.press('Shift+ArrowLeft')
    await button(page, 'Generate 10 seconds of video').click()
    await text(page, 'Your video is ready').waitFor(SLOW)
    await button(page, 'Play and listen').click()
    await button(page, 'Save to album').click()
    await text(page, 'Tin_Roof_July_QOVA.mp4').waitFor()
    await text(page, /MP4 · [\d.]+ [KM]B/).waitFor()
  })

  it('is made by the server even while its page is closed', async () => {
    // Without this module the phone can't make the video itself, so the server does.
    const page = await app.open({ signedIn: true, device: { without: 'qovaLiteFfmpeg' } })
    await open(page, CARD)
    await button(page, 'Generate 30 seconds of video').click()
    await text(page, 'Turning your song into a video…').waitFor()
    await page.goBack()
    await shows(page, 'Create')
    await openPage(page, CARD)
    // Nothing is ordered on this second visit, so the progress shown must belong to the first
    // order.
    await text(page, 'Turning your song into a video…').waitFor()
    await text(page, 'Your video is ready').waitFor({ timeout: 30_000 })
  })

  it('asks a guest to sign in', async () => {
    const page = await app.open()
    await open(page, CARD)
    await button(page, 'Go to log in').click()
    await visible(page, '[data-route="pages/auth/login"]').waitFor()
  })
})

it('makes a video for publishing, and shows it again at the next visit', async () => {
  const page = await app.open({ signedIn: true })
  const url = `/pages/song-extra/video-publish?song_id=${TIN_ROOF}`
  await open(page, url)
  await button(page, 'Generate video').click()
  await button(page, 'Posted to Douyin').waitFor({ timeout: 30_000 })
  await page.goBack()
  await shows(page, 'Create')
  await openPage(page, url)
  await text(page, 'Video is ready').waitFor()
  // The video must be there without another tap on the button that generates it.
  expect(await visible(page, 'video').count()).toBe(1)
})

it('lets users whose session has ended log in again, and then order a video for publishing', async () => {
  const page = await app.open({ signedIn: true, device: { without: 'univerify' } })
  await open(page, `/pages/song-extra/video-publish?song_id=${TIN_ROOF}`)
  await button(page, 'Generate video').waitFor()
  // Ends the session after the page has loaded, so only the order itself discovers it.
  await app.control('reset', {})
  await button(page, 'Generate video').click()
  await logIn(page)
  // The login doesn't repeat the order, so it has to be tapped again.
  await button(page, 'Generate video').click()
  await text(page, /\d+%/).waitFor()
  // Ends the session a second time, now while the page is following the progress.
  await app.control('reset', {})
  await logIn(page)
  // Either state is accepted after this login: the order may go on, or have to be placed again.
  // Taking the first match covers the case that both are visible.
  await button(page, 'Generate video').or(text(page, /\d+%/)).first().waitFor()
})
