/*
 * Checks the frame around the pages: the size of the code for the start, the consent questions on
 * both phone systems, the tabs, and links into the app. Each test opens a fresh page with a
 * described phone, then reloads or goes back to see what the app has remembered. Reloading stands
 * for a restart, so a test first waits for a sign that the page is ready. Rules and sessions on
 * the server are changed through app.control, separately from what the browser stores.
 */
import type { Locator, Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { homeSize, MOST_HOME_CODE, whenHomeIsUsable } from '../tools/bench/homeCode'
import { useApp } from './app'
import { playSong, shows, tab, visible } from './screen'

const app = useApp()

const heading = (page: Page, name: string): Locator =>
  page.getByRole('heading', { name }).filter({ visible: true })

const greeting = 'Translate your life into music'
/**
 * Matches hidden dialogs too, so a count of 0 means that no question is in the document at all.
 */
const consent = (page: Page): Locator => page.getByRole('alertdialog')

describe('the start', () => {
  // Skipped when the journeys run from the source, where the measured folder of built files isn't
  // what the browser loads.
  it.skipIf(process.env.JOURNEYS === 'source')(
    `needs at most ${MOST_HOME_CODE} KB of code for the home page`,
    async () => {
      const page = await app.open()
      // Never runs jobs that the app delays by 2 seconds or more. On a slow machine, they would be measured, too.
      await page.addInitScript(() => {
        // Keeps the browser's own function before replacing it; otherwise the replacement would
        // call itself. A delay of 1999 is passed on, while 2000 returns 0 and the job is dropped.
        // Init scripts run at the next load, so this takes effect with the reload below.
        const { setTimeout } = window
        Object.assign(window, {
          setTimeout: (job: () => void, delay = 0) => (delay < 2_000 ? setTimeout(job, delay) : 0),
        })
      })
      // The reload is handed over as a function, so the caller doesn't start it too early. It
      // resolves as soon as the navigation is committed, not when everything has loaded.
      const { files } = await whenHomeIsUsable(page, () => page.reload({ waitUntil: 'commit' }))
      // An empty or very short list would pass the size limit without proving anything.
      expect(files.length).toBeGreaterThan(5)
      expect(homeSize('.cache/journeys', files).code).toBeLessThanOrEqual(MOST_HOME_CODE)
    },
  )

  it('on Android asks for consent in the phone’s language, then shows the home page', async () => {
    const page = await app.open({ device: { lang: 'ar', consent: 'ask' } })
    // The button is chosen by its position, since its words are in Arabic. The attributes around
    // it prove both the language and the direction of the text.
    await page.locator('[lang=ar][dir=rtl]').getByRole('button').first().click()
    await visible(page, 'nav [aria-current]').waitFor()
  })

  it('on Android closes the app after two refusals without sending anything, and remembers a yes', async () => {
    const page = await app.open({ device: { consent: 'ask' } })
    await consent(page).getByRole('button', { name: 'Decline' }).click()
    await consent(page).getByRole('button', { name: 'Exit' }).click()
    const restart = page.getByRole('button', { name: 'Open again' })
    await restart.waitFor()
    // Runs inside the page, where the browser lists what this document has loaded. It must be read
    // before the restart, which is expected to send requests.
    const asked = () => performance.getEntriesByType('resource').map(({ name }) => name)
    expect((await page.evaluate(asked)).filter((url) => url.includes('/serv/'))).toEqual([])

    await restart.click()
    await consent(page).getByRole('button', { name: 'Agree and accept' }).click()
    await shows(page, 'Create')
    // Nothing is tapped after this reload, so the home page can only appear if the yes was stored.
    await page.reload()
    await shows(page, 'Create')
  })

  it('on iOS asks for consent once, and remembers a yes', async () => {
    const page = await app.open({ device: { os: 'ios', consent: 'ask' } })
    await consent(page).getByRole('button', { name: 'Agree and continue' }).click()
    await heading(page, greeting).waitFor()
    await page.reload()
    await heading(page, greeting).waitFor()
    expect(await consent(page).count()).toBe(0)
  })

  it('on iOS goes on after a no, and asks again when the user writes a song idea', async () => {
    const page = await app.open({ device: { os: 'ios', consent: 'ask', without: 'univerify' } })
    await consent(page).getByRole('button', { name: 'Disagree' }).click()
    await heading(page, greeting).waitFor()
    // A no at the start doesn't lock the app. The question returns when text is entered, this time
    // about AI services.
    await page.getByRole('textbox').fill('Rain on a tin roof')
    const question = consent(page).filter({ hasText: 'How we share data with AI services' })
    await question.getByRole('button', { name: 'Agree and continue' }).click()
    // guests have to log in before they can make songs
    await visible(page, '[data-route="pages/auth/login"]').waitFor()
    await page.goBack()
    await heading(page, greeting).waitFor()
    // The idea must survive the question, the login page and the way back.
    expect(await visible(page, 'textarea').inputValue()).toBe('Rain on a tin roof')
    await page.reload()
    await heading(page, greeting).waitFor()
    expect(await consent(page).count()).toBe(0)
  })
})

describe('the tabs', () => {
  it('keep their state while others are open, and ask before the back key closes the app', async () => {
    const page = await app.open({
      signedIn: true,
      context: { reducedMotion: 'no-preference' },
    })
    await tab(page, 'Discover').click()
    // Index 6 is the seventh song. The tap scrolls it into view if necessary, which gives the list
    // a position worth remembering.
    await playSong(page, 6)
    const song = visible(page, '.song-card .song[aria-current]')
    // The box is measured from the edge of the window, so it also reveals a changed scroll
    // position. Further down it must be the same after visits to two other pages.
    const place = await song.boundingBox()
    expect(await page.title()).toBe('Discover · QOVA')

    await tab(page, 'Profile').click()
    await heading(page, 'Noor Haddad').waitFor()
    await page
      .getByRole('button', { name: /^Messages/ })
      .filter({ visible: true })
      .click()
    // The bottom bar goes away on the messages page. Polling allows time for the change of pages.
    await expect.poll(() => visible(page, 'nav').count()).toBe(0)
    await page.getByRole('button', { name: 'Close' }).click() // closes the question about notifications
    await page.goBack()
    await heading(page, 'Noor Haddad').waitFor()

    await tab(page, 'Discover').click()
    expect(await song.boundingBox()).toEqual(place)
    // On a tab, the first press of the back key only shows a warning, and the tab stays.
    await page.goBack()
    await page.getByText('Press back again to exit').waitFor()
    await shows(page, 'Discover')
  })

  it('don’t change if minor mode blocks the tapped one', async () => {
    // Set before the app opens, because it also decides which tab is shown first.
    await app.control('rules', { match: '*/minor-mode/status', data: { enabled: true } })
    const page = await app.open({ signedIn: true })
    await shows(page, 'Discover') // the first page in minor mode
    await tab(page, 'Profile').click()
    await page.getByText('This function cannot be used in the current mode').waitFor()
    await shows(page, 'Discover')
    // Later tests expect the app to start on Create, which it doesn't do in minor mode.
    await app.control('rules/clear', {})
  })
})

describe('links', () => {
  it('open their page at the start, but not again after a reload', async () => {
    const page = await app.open({ device: { link: 'qova://discover' } })
    await shows(page, 'Discover')
    // The phone still has the link after the reload. Landing on Create shows that the app uses it
    // only once.
    await page.reload()
    await shows(page, 'Create')
  })

  it('can open a song, from which the back key leads home', async () => {
    const page = await app.open({ device: { link: 'qova://song/player?id=20481101' } })
    // The player also shows the song on the neighbouring pages.
    await visible(page, 'article[aria-label="Porch Light"]').first().waitFor()
    await page.goBack()
    await shows(page, 'Create')
  })

  it('to a shared song open it again after a reload, until the user goes home', async () => {
    const page = await app.open()
    await shows(page, 'Create')
    // Loads the song by its web address instead of through the app. The address stays in the
    // browser, so unlike a link from the phone, it opens the song again after a reload.
    await page.goto(`${app.address}/pages/song/share?id=20481101&from=share`)
    const song = visible(page, 'h1, h2').filter({ hasText: 'Porch Light' }).first()
    await song.waitFor()
    await page.reload()
    await song.waitFor()
    await page.goBack()
    await shows(page, 'Create')
    // Going back has also changed the address, so this reload must stay on the home page.
    await page.reload()
    await shows(page, 'Create')
  })
})

it('asks for a new login if the session expired while the app was closed', async () => {
  const page = await app.open({ signedIn: true })
  await shows(page, 'Create')
  // Ends the session on the server only; the page still holds its old token when it reloads.
  await app.control('reset', {})
  await page.reload()
  await shows(page, 'Create')
  // The home page opens without a valid session. The login is only asked for once a tab needs the
  // account.
  await tab(page, 'Profile').click()
  await visible(page, '[data-route="pages/auth/login"]').waitFor()
})
