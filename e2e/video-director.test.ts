/*
 * Leads a signed-in user through the chat that turns a song into a film, including failed sending,
 * a lost login and a deleted session. Every test opens a session of its own through open, which
 * returns once the first question is on the screen. Rules that block the chat are lifted before
 * the retry that should succeed.
 */
import type { Page } from 'playwright-core'
import { afterEach, describe, expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, shows, visible } from './screen'

const app = useApp()
afterEach(() => app.control('reset', {}))

const TIN_ROOF = 20481106
/**
 * Serves both as the options of a test and as those of a click or wait, since both read timeout in
 * milliseconds. A single step may thus use up the four minutes of its test.
 */
const SLOW = { timeout: 240_000 }

/**
 * Returns a locator instead of waiting, so that messages can be counted. Hidden copies are left
 * out.
 */
const said = (page: Page, words: string) => page.getByText(words).filter({ visible: true })

async function open(session: string, device?: Record<string, string>) {
  const page = await app.open({ signedIn: true, device })
  await shows(page, 'Create')
  const query = `create=1&sessionId=${session}&sourceSongId=${TIN_ROOF}`
  await openPage(page, `/pages/video-agent/index?${query}`)
  await button(page, 'Use this part').waitFor()
  return page
}

describe('the video director', () => {
  it('makes a film of a song, one question after the other', SLOW, async () => {
    const page = await open('video-road')
    await button(page, 'Use this part').click()
    await button(page, 'Help me find ideas').click()
    await button(page, /^Take “/)
      .first()
      .click(SLOW)
    // The order is that of the questions. Each click waits until its button appears, which happens
    // after the previous answer has been dealt with.
    for (const answer of [
      'Design it for me',
      'Draw them',
      'They’re right',
      'Film it like this',
      'Make the film',
    ]) {
      await button(page, answer).click(SLOW)
    }
    await button(page, 'Save video').waitFor(SLOW)
    await visible(page, 'video').waitFor()
  })

  it(
    'keeps a message that couldn’t be sent, so that the user can retry after visiting another page',
    SLOW,
    async () => {
      const page = await open('video-cut')
      // Blocks the socket and the stream alike. With one of them open, the message could still get
      // through.
      await app.control('rules', { match: 'WS */chat/ws', http: 503 })
      await app.control('rules', { match: 'POST */chat/stream', http: 400, refuse: {} })
      await visible(page, 'textarea').fill('The sea at dusk')
      await button(page, 'Send').click()
      await button(page, 'Retry this turn').waitFor()
      await openPage(page, `/pages/song/detail?id=${TIN_ROOF}`)
      // Without this wait, goBack could run before the song page is there, and leave the chat
      // instead.
      await visible(page, '[data-route="pages/song/detail"]').waitFor()
      await page.goBack()
      await app.control('rules/clear', {})
      await button(page, 'Retry this turn').click()
      await button(page, /^Take “/)
        .first()
        .waitFor()
      // The retry must send the kept message, not add a second copy. Counting after the reply
      // makes sure that a copy would be on the screen by now.
      expect(await said(page, 'The sea at dusk').count()).toBe(1)
    },
  )

  it('keeps the message while the user signs in again', SLOW, async () => {
    const page = await open('video-late', { without: 'univerify' })
    const field = visible(page, 'textarea')
    await field.fill('The sea at dusk')
    for (const match of ['WS */chat/ws', 'POST */chat/stream']) {
      await app.control('rules', { match, http: 401 })
    }
    await button(page, 'Send').click()
    await page.getByText('Password', { exact: true }).click()
    // Lifted before the login is finished, so that the retry doesn't meet another 401.
    await app.control('rules/clear', {})
    await page.getByRole('textbox', { name: 'Phone number' }).fill('13800001111')
    await page.getByPlaceholder('Password').fill('first-light')
    await button(page, 'Log in').click()
    await button(page, 'Agree and continue').click()
    await button(page, 'Retry this turn').click()
    await button(page, /^Take “/)
      .first()
      .waitFor()
    expect(await said(page, 'The sea at dusk').count()).toBe(1)
  })

  it('offers to start another film after the open one is deleted', async () => {
    const page = await open('video-gone')
    await visible(page, 'textarea').fill('The sea at dusk')
    await button(page, 'Send').click()
    await button(page, /^Take “/)
      .first()
      .waitFor()
    await button(page, 'Chat history').click()
    await button(page, 'More').first().click()
    await button(page, 'Delete').click()
    // The menu's own "Delete" may still be on the page, so the last one is taken: the one that
    // confirms.
    await button(page, 'Delete').last().click()
    await page.getByRole('heading', { name: 'What do you want to shoot' }).waitFor()
  })
})
