/*
 * Puts the app into bad conditions and checks that it stays usable: unknown addresses, full or
 * damaged storage, a failing server and code files that don't arrive. Most tests first cause the
 * trouble, then look for a sign of life such as the "Create" tab or a song card. Where the trouble
 * can end, the test removes it and expects the app to recover, with a reload only in the storage
 * tests. Server trouble comes from app.control, trouble with code files from Playwright's routes.
 */
import { describe, expect, it } from 'vitest'
import { useApp } from './app'
import { openPage, playSong, shows, tab, visible } from './screen'

const app = useApp()

describe('an unknown address', () => {
  it('leaves the current page open', async () => {
    const page = await app.open()
    await shows(page, 'Create')
    // openPage answers with a text: the failure message here, "opened" when the page could be
    // shown.
    expect(await openPage(page, 'pages/nowhere/index')).toMatch(/^navigateTo:fail /)
    await shows(page, 'Create')
  })

  // "%E0%A4%A" ends in an escape with one digit instead of two, so decodeURIComponent throws on
  // it. The link is tried both at the start of the app and in the address of a page.
  it.each(['qova://nowhere', 'qova://song/%E0%A4%A', '%E0%A4%A'])(
    'leads to the home page: %s',
    async (link) => {
      const page = await app.open({ device: { link } })
      await shows(page, 'Create')
      expect(await openPage(page, `pages/link/index?link=${link}`)).toBe('opened')
      await shows(page, 'Create')
    },
  )
})

describe('storage', () => {
  it('can be full without stopping the app', async () => {
    const page = await app.open({ signedIn: true })
    await shows(page, 'Create')
    await page.evaluate(() => {
      // Fills the storage to the last character by halving the size of the pieces. With 5,000,000
      // characters free, one piece of 4,194,304 fits, none of 2,097,152 or 1,048,576, then one of
      // 524,288, and so on down to 1. The break leaves only the inner loop, so the next smaller
      // size is still tried.
      for (let size = 2 ** 22; size >= 1; size /= 2) {
        for (let part = 0; part < 9; part++) {
          try {
            localStorage.setItem(`filler${size}/${part}`, 'x'.repeat(size))
          } catch {
            break
          }
        }
      }
    })
    await page.reload()
    await shows(page, 'Create')
    await tab(page, 'Discover').click()
    await playSong(page)
    // Proves that the storage was still full while the app ran. If the app had cleared the
    // fillers, this write would succeed and the test would fail.
    const storeMore = page.evaluate(() => localStorage.setItem('more', 'x'.repeat(1000)))
    await expect(storeMore).rejects.toThrow('quota')
  })

  // The first value isn't valid JSON. The others can be parsed but have the wrong shape, so
  // catching a parse error isn't enough.
  it.each(['{"cut', 'null', '42', '{}', '[null]'])(
    'can contain %s in every entry without stopping the app',
    async (value) => {
      const page = await app.open({ signedIn: true })
      await shows(page, 'Create')
      await tab(page, 'Discover').click()
      await playSong(page)
      const count = await page.evaluate((value) => {
        // Keeps the running app from repairing the entries.
        const { setItem } = Storage.prototype
        const keys = Object.keys(localStorage)
        for (const key of keys) setItem.call(localStorage, key, value)
        // This lasts until the reload, which gives the page a new Storage.prototype. The restarted
        // app can write again but finds the damaged entries.
        Storage.prototype.setItem = () => {}
        return keys.length
      }, value)
      // Makes sure that there were entries to damage, or the test would prove nothing.
      expect(count).toBeGreaterThan(3)
      await page.reload()
      await shows(page, 'Create')
      await tab(page, 'Discover').click()
      await visible(page, '.song-card').first().waitFor()
    },
  )
})

describe('a server that', () => {
  it.each([
    ['is down', { cut: true }],
    ['answers with an HTML page', { html: true }],
  ])(
    '%s leaves every tab usable, and the lists load once it is well again',
    async (_name, effect) => {
      // Set before the app opens, so that even its first requests fail. Without times, the rule
      // stays until it is cleared.
      await app.control('rules', { match: '*', ...effect })
      const page = await app.open({ signedIn: true })
      await shows(page, 'Create')
      await tab(page, 'Profile').click()
      await shows(page, 'Profile')
      await tab(page, 'Discover').click()
      await shows(page, 'Discover')
      const failure = page.getByRole('alert').filter({ visible: true })
      await failure.waitFor()
      // Nothing is tapped or reloaded after this, so the list has to try again by itself and take
      // its error message away.
      await app.control('rules/clear', {})
      await visible(page, '.song-card').first().waitFor()
      expect(await failure.count()).toBe(0)
    },
  )

  it('pauses song creation has its notice shown, and the user keeps the idea', async () => {
    const data = { degraded: true, level: 1, title: '', content: 'Back at 14:00' }
    await app.control('rules', { match: '*/config/service-degradation', data })
    const page = await app.open({ signedIn: true })
    await page.getByText('Back at 14:00').waitFor()
    const idea = page.getByRole('textbox')
    await idea.fill('Rain on a tin roof')
    await page.getByRole('button', { name: 'Start' }).click()
    // The notice is already on the page once. The second one is the answer to the tap on "Start".
    await expect.poll(() => page.getByText('Back at 14:00').count()).toBe(2)
    expect(await idea.inputValue()).toBe('Rain on a tin roof')
  })
})

// Only a build has files with these names.
describe.skipIf(process.env.JOURNEYS === 'source')('code that couldn’t be loaded', () => {
  it('loads once the network is back', async () => {
    const page = await app.open()
    const files = /assets\/(MiniPlayerDock|login)-/
    // Only these two files are held back, so the app itself starts normally. A guest who taps
    // "Profile" needs the login, whose code is now out of reach.
    await page.route(files, (route) => route.abort())
    await shows(page, 'Create')
    await tab(page, 'Profile').click()
    await page.getByText('This page couldn’t open').waitFor()
    await tab(page, 'Discover').click()
    await playSong(page)
    await page.unroute(files)
    // The mini player has to appear without another tap once its file can be fetched.
    await visible(page, '.dock').waitFor()
    await tab(page, 'Profile').click()
    await visible(page, '[data-route="pages/auth/login"]').waitFor()
  })
  it('can be loaded with a button if the first page needs it', async () => {
    const page = await app.open({ expectedErrors: /not loaded/ })
    const files = /assets\/home-.*js/
    await page.route(files, (route) => route.abort())
    // The first start succeeded with the home page's file. Only this reload has to do without it,
    // so there is no page from which the app could recover by itself.
    await page.reload()
    const again = page.getByRole('button', { name: 'Open again' })
    await again.waitFor()
    await page.unroute(files)
    await again.click()
    await shows(page, 'Create')
  })
})
