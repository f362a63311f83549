/*
 * Follows shared songs from both sides: guests and users who open one from a link or a chat card,
 * and makers who copy a link. Songs aren't hard-coded where any public one will do: findSong reads
 * one from the chart's own response, and openShared opens it as a guest's shared page. The tests
 * change likes, visibility and server rules, so the server is reset after each of them. Rules that
 * affect the start have to be set before the page opens.
 */
import type { Page } from 'playwright-core'
import { afterEach, describe, expect, it } from 'vitest'
import { globalConfig } from '../server/areas/config'
import { useApp } from './app'
import { button, openPage, shows, tab, visible } from './screen'

const app = useApp()
// Vitest also runs this after a failed test. The tests here don't clean up after themselves and
// rely on it.
afterEach(() => app.control('reset', {}))

interface Phone {
  launch(card: { path: string; query: Record<string, string> }): Promise<void>
}

interface Work {
  id: number
  is_public: 0 | 1
}

const heading = (page: Page, name: string) =>
  page.getByRole('heading', { name }).filter({ visible: true })

/** Finds a public song on the chart. */
async function findSong(page: Page) {
  // Starts listening before the chart opens. If it were awaited here, the chart would never open;
  // if it were started later, the response could already have passed.
  const answer = page.waitForResponse(/batch-info/)
  await openPage(page, '/pages/rank/rank')
  const { data } = (await (await answer).json()) as { data: { id: number; title: string }[] }
  await page.goBack()
  return data[0]!
}

/** Opens a song from a card that a friend has sent in another app. */
const openCard = (page: Page, path: string, id: string) =>
  page.evaluate((card) => (window as unknown as { qovaDevice: Phone }).qovaDevice.launch(card), {
    path,
    query: { _jump: 'song', id },
  })

/**
 * The phone has no one-tap login, so a guest who wants to like the song gets the form with the
 * phone number.
 */
async function openShared() {
  const page = await app.open({ device: { without: 'univerify' } })
  await shows(page, 'Create')
  const song = await findSong(page)
  await openPage(page, `/pages/song/share?id=${song.id}&from=share`)
  await heading(page, song.title).waitFor()
  return { page, song }
}

describe('a shared song', () => {
  it('plays at once, and is liked after a guest has signed in, but not if they go back instead', async () => {
    const { page } = await openShared()
    await button(page, 'Pause').first().waitFor()
    const support = button(page, /Points of sponsorship/)
    await support.click()
    const phone = page.getByPlaceholder('Phone number', { exact: true })
    await phone.waitFor()
    await page.goBack()
    await support.waitFor()
    // The first login was abandoned, so the tap that led to it must not have left a like behind.
    expect(await button(page, /^Like, /).getAttribute('aria-pressed')).toBe('false')

    // The locators are looked up anew at each use, so those from the first try also find the
    // second login form.
    await support.click()
    await page.getByRole('tab', { name: 'Password' }).click()
    await phone.fill('13800001111')
    await page.getByPlaceholder('Password', { exact: true }).fill('first-light')
    // Ticking the terms beforehand avoids the extra question that logIn in screen.ts answers with
    // "Agree and continue".
    await page.getByRole('checkbox').click()
    await button(page, /^Log in$/).click()
    await page.getByText(/Like successfully|Liked this piece/).waitFor()
    await button(page, /Liked, continue to comment/).click()
    await page.getByRole('dialog', { name: 'Comments' }).waitFor()
  })

  it('invites a guest to sign up, who can go on listening instead', async () => {
    // Keeps the server's real settings and changes only the delay, so the invitation comes after 1
    // second. The rule must be in place before openShared loads the app.
    const experiment = {
      ...globalConfig.wechat_song_share_experiment,
      invite_login_modal_delay_ms: 1000,
    }
    const data = { wechat_song_share_experiment: experiment }
    await app.control('rules', { match: '*/config/global', data })
    const { page, song } = await openShared()
    const invitation = page.getByRole('dialog', { name: /Sign up with an invitation/ })
    await invitation.waitFor()
    await button(page, 'Listen to this song first').click()
    // Waits until the dialog has left the document, not merely until it is hidden. The song must
    // still be there afterwards.
    await invitation.waitFor({ state: 'detached' })
    await heading(page, song.title).waitFor()
  })

  it('is replaced by an error if it was deleted, not by another song', async () => {
    const { page, song } = await openShared()
    await openPage(page, '/pages/song/share?id=999999&from=share')
    await page.getByRole('alert').filter({ hasText: 'We can’t find that any more' }).waitFor()
    // Counting doesn't wait, so it only means something once the error is on the screen.
    expect(await heading(page, song.title).count()).toBe(0)
    await button(page, 'Home').last().click()
    await shows(page, 'Discover')
  })

  it('plays on in the mini player of the home page that its link has opened', async () => {
    const page = await app.open()
    await shows(page, 'Create')
    // The card names a tab's page, but its query makes a song open on top. Home then leads to the
    // tab from the card's path: Create here, Discover in the next test.
    await openCard(page, '/pages/index/index', '20481124')
    await button(page, 'Home').first().click()
    await shows(page, 'Create')
    await visible(page, '.dock').waitFor()
  })

  it('opens from a chat card, and counts as shared again when its link is copied', async () => {
    const page = await app.open({ signedIn: true })
    await shows(page, 'Create')
    const song = await findSong(page)
    await openCard(page, '/pages/discover/index', String(song.id))
    await heading(page, song.title).waitFor()

    const share = button(page, /^Share, /)
    // The label is compared before and after, so the test needn't know the number of shares.
    // Polling allows for an update that comes later than the message.
    const before = await share.getAttribute('aria-label')
    await share.click()
    await button(page, 'Copy link').click()
    await page.getByText('Link copied successfully').waitFor()
    await expect.poll(() => share.getAttribute('aria-label')).not.toBe(before)
    await button(page, 'Home').first().click()
    await shows(page, 'Discover')
  })

  it('can only be shared once its maker has made it public', async () => {
    const page = await app.open({ signedIn: true })
    await shows(page, 'Create')
    // Listens before the tap on Profile, which triggers the request. The escaped question mark
    // limits the match to the list with a query.
    const works = page.waitForResponse(/\/songs\?/)
    await tab(page, 'Profile').click()
    const { data } = (await (await works).json()) as { data: { list: Work[] } }
    // Needs at least one private song among those listed; without one, this line throws.
    const { id } = data.list.find(({ is_public }) => is_public === 0)!
    await openPage(page, `/pages/song/detail?id=${id}`)
    await page.locator('.mood-player').waitFor()
    // For a private song, sharing first offers to make it public. Only after that can the link be
    // copied.
    await button(page, /^Share/).click()
    await button(page, 'Make public').click()
    await button(page, 'Copy link').click()
    await page.getByText('Link copied successfully').waitFor()
  })
})
