/*
 * Shows pages of the website in a frame inside the app, and checks what they may do there: open
 * app pages, start the login and learn who is signed in. Further tests cover the launch ad, which
 * opens such a page, and the hand-off page that turns a token from the app into a sign-in on the
 * website. Rules for the server are set before the app opens, so that its first requests meet
 * them.
 */
import { describe, expect, it } from 'vitest'
import { useApp } from './app'
import { openPage, visible } from './screen'

const app = useApp()

describe('a web page inside the app', () => {
  // The inner address is encoded, so that it stays a single value of the query.
  const landing = '/pages/ads/web?url=https%3A%2F%2Fwww.qova.example%2Fsong-week.html'

  it('of a trusted site can open the app’s pages, and knows the signed-in user', async () => {
    const page = await app.open({ signedIn: true })
    await visible(page, 'nav [aria-current]').waitFor()
    await openPage(page, landing)
    // Finds the frame anew at each use, so it also works after the app has gone to another page
    // and back.
    const site = page.frameLocator('iframe')
    await site.getByText('You are signed in.').waitFor()
    // Runs inside the frame, where window is that of the site. It is polled because the object may
    // arrive after the text.
    await expect.poll(() => site.locator('body').evaluate(() => 'QovaApp' in window)).toBe(true)
    await site.getByRole('button', { name: 'See the plans' }).click()
    await expect.poll(() => page.title()).toBe('Membership · QOVA')
    await page.goBack()
    await site.getByRole('button', { name: 'Listen' }).click()
    await expect.poll(() => page.title()).toBe('Discover · QOVA')
  })

  it.each(['done', 'cancelled'])('opens the login, and comes back when it is %s', async (end) => {
    const page = await app.open({ device: { outcome: `carrierSignIn:${end}` } })
    await visible(page, 'nav [aria-current]').waitFor()
    await openPage(page, landing)
    const site = page.frameLocator('iframe')
    await site.getByRole('button', { name: 'Log in' }).click()
    await site.getByRole('button', { name: 'Listen' }).waitFor()
    // A cancelled login must leave the site as it was. "Listen" is already visible here, so the
    // count isn't taken from an empty page.
    if (end === 'done') await site.getByText('You are signed in.').waitFor()
    else expect(await site.getByText('You are signed in.').count()).toBe(0)
  })

  it('can be shared while it is still loading', async () => {
    // Holds the site back for three seconds, so the address to share has to come from the app, not
    // from the loaded page.
    await app.control('rules', { match: '*/song-week.html*', delayMs: 3_000 })
    const page = await app.open()
    await visible(page, 'nav [aria-current]').waitFor()
    await openPage(page, landing)
    await page.getByRole('button', { name: 'Share' }).click()
    await page.getByText('https://www.qova.example/song-week.html').waitFor()
  })

  it('can be loaded again after a failure', async () => {
    // Has no limit of times, so loading fails until the rules are cleared. That has to happen
    // before the tap on "Retry".
    await app.control('rules', { match: '*/song-week.html*', cut: true })
    const page = await app.open()
    await visible(page, 'nav [aria-current]').waitFor()
    await openPage(page, landing)
    const retry = page.getByRole('button', { name: 'Retry' })
    await retry.waitFor()
    await app.control('rules/clear', {})
    await retry.click()
    await page.frameLocator('iframe').getByRole('button', { name: 'Listen' }).waitFor()
  })

  it('of any other site can’t use the app’s login', async () => {
    // Empties the list of trusted sites, which turns the usual address into that of any other
    // site. The user is signed in, and still no token may appear in the frame's address.
    await app.control('rules', {
      match: '*/config/global',
      data: { app_webview_auth: { enabled: true, sites: [] } },
    })
    const page = await app.open({ signedIn: true })
    await visible(page, 'nav [aria-current]').waitFor()
    await openPage(page, landing)
    const site = page.frameLocator('iframe')
    await site.getByRole('button', { name: 'Log in' }).click()
    await site.getByText('Open this page in the app to log in.').waitFor()
    expect(await page.locator('iframe').getAttribute('src')).not.toContain('open_token')
  })
})

it('counts the launch ad and a tap on it, and doesn’t show it again when the user comes back', async () => {
  const ad = {
    decision_id: 'moon',
    asset: { image_url: 'https://media.qova.example/covers/20481104.svg', alt: 'A window' },
    action: { type: 'external', url: 'https://www.qova.example/song-week.html' },
  }
  // The variable's name is also the key of the slot in the answer below, so renaming it would
  // change the data.
  const app_launch = { render_type: 'splash', ttl_seconds: 60, items: [ad] }
  await app.control('rules', { match: '*/ads/resolve', data: { slots: { app_launch } } })
  const page = await app.open({ hasSlowClock: true })
  await page.getByRole('button', { name: 'View details' }).click({ timeout: 45_000 })
  await page.frameLocator('iframe').getByRole('button', { name: 'Listen' }).waitFor()
  await page.goBack()
  await visible(page, 'nav [aria-current]').waitFor()
  expect(await page.getByRole('button', { name: /^Skip/ }).count()).toBe(0)
  // Sorted, because the order in which the events arrive doesn't matter. Showing the ad twice
  // would add a second 'ad_impression' and break the comparison.
  const told = async () => {
    const events = await app.control<{ event: string }[]>('log-events')
    return events
      .map(({ event }) => event)
      .filter((event) => /^ad_(impression|click)/.test(event))
      .toSorted()
  }
  await expect.poll(told).toEqual(['ad_click', 'ad_impression'])
})

describe('the page that signs the app’s user in on the website', () => {
  it('stores the sign-in, and leaves no token in the address', async () => {
    const page = await app.open({ signedIn: true })
    await visible(page, 'nav [aria-current]').waitFor()
    await openPage(page, '/pages/ads/web?url=https%3A%2F%2Fwww.qova.example%2Fsong-week.html')
    const frame = page.locator('iframe')
    await expect.poll(() => frame.getAttribute('src')).toContain('open_token')
    // \w+ stops at the next "&": "open_token=ab12&x=1" gives "ab12".
    const token = /open_token=(\w+)/.exec((await frame.getAttribute('src'))!)![1]

    // The hand-off must start from a page of the site, which becomes its referrer. The next test
    // comes without one and is refused.
    await page.goto(`${app.address}/h5/song-week.html`)
    // The token is passed as an argument, because the function runs in the browser and can't see
    // the variables of the test.
    await page.evaluate((token) => {
      const back = encodeURIComponent('/h5/song-week.html?from=handoff')
      location.href = `auth-handoff.html#open_token=${token}&return_to=${back}`
    }, token)
    // The pattern ends with the address, so nothing may follow the return address, not even a
    // token.
    await page.waitForURL(/from=handoff$/)
    expect(await page.evaluate(() => localStorage['qova/auth_token'])).toBeTruthy()
  })

  it('refuses visitors who don’t come from a page of the site', async () => {
    const page = await app.open()
    const handoff = `open_token=${'a'.repeat(64)}&return_to=/h5/song-week.html`
    await page.goto('about:blank')
    await page.goto(`${app.address}/h5/auth-handoff.html#${handoff}`)
    await page.getByText('登录同步未完成').waitFor()
    // Compares the whole address: after a refusal, too, the part behind "#" must be gone.
    expect(page.url()).toBe(`${app.address}/h5/auth-handoff.html`)
  })
})
