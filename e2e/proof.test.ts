import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { useApp } from './app'
import { button, logIn, openPage, shows, visible } from './screen'

const app = useApp()

const NAME = 'Mara Sample'
const NUMBER = '990101199001011234'
/** A song by Ravi, who has neither a verified identity nor credits. */
const RAVIS_SONG = 20_481_108

const pay = (page: Page, outcome: string) => page.locator(`[data-outcome="${outcome}"]`).click()

/**
 * Checks that the name, the ID number and links to certificates appear neither in the phone's storage, nor in the page's
 * address, nor in logs and reports.
 */
async function expectNoTrace(page: Page, lines: string[]) {
  const kept = await page.evaluate(() => JSON.stringify({ ...localStorage }) + location.href)
  const told = JSON.stringify([await app.control('log-events'), await app.control('reports')])
  const all = kept + told + lines.join()
  expect([NAME, NUMBER, '/certificates/'].filter((secret) => all.includes(secret))).toEqual([])
}

it('sells the rights and the certificate of a song after its maker’s identity is verified', async () => {
  const page = await app.open({ signedIn: 'ravi', device: { os: 'android' } })
  const lines: string[] = []
  page.on('console', (message) => lines.push(message.text()))
  await visible(page, 'nav button').first().waitFor()
  await openPage(page, `/pages/song-extra/cert-pay?song_id=${RAVIS_SONG}`)
  await button(page, 'Get the certificate').click()
  await page.getByText('¥30').waitFor()
  await page.getByRole('checkbox').click()
  await button(page, 'Buy out and certify').click()

  const number = page.getByRole('textbox', { name: 'ID number' })
  await page.getByRole('textbox', { name: 'Full name' }).fill(NAME)
  await number.fill(`${NUMBER.slice(0, -1)}0`)
  await button(page, 'Submit certification').click()
  await page.getByText('Name and number don’t match').first().waitFor()
  await number.fill(NUMBER)
  await button(page, 'Submit certification').click()
  await page.getByText('Identity verified').waitFor()
  await expectNoTrace(page, lines)

  const buy = button(page, 'Buy out and certify')
  await buy.click()
  await pay(page, 'failed')
  await page.getByText('Payment failed').waitFor()
  await button(page, 'Get the certificate').click()
  await buy.click()
  await pay(page, 'paid')
  await page.getByText('Writing to the blockchain').waitFor()
  await expectNoTrace(page, lines)
})

it('asks before charging money if the credit that the user agreed to spend is gone', async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android' } })
  await visible(page, 'nav button').first().waitFor()
  await openPage(page, '/pages/song-extra/cert-pay?song_id=20482003&auto_confirm=1')
  await page.getByRole('checkbox').click()
  const wanted = { need_pay: true, trade_no: 'Q1', record_id: null }
  await app.control('rules', { match: 'POST */evidence/create', data: wanted, times: 1 })
  const quota = { has_quota: false, quota_balance: 0 }
  await app.control('rules', { match: 'GET */evidence/quota', data: quota, times: 1 })
  await button(page, 'Generate').click()
  await page.getByText('¥10').waitFor()
  await button(page, 'Pay and certify').waitFor()
})

it('certifies ten songs at once, on the second try after a cancelled payment', async () => {
  await app.control('reset', {})
  const page = await app.open({ signedIn: true, device: { os: 'android' } })
  await visible(page, 'nav button').first().waitFor()
  await openPage(page, '/pages/song-extra/evidence-batch-select')
  await button(page, 'Select the last 10 songs').click()
  await button(page, 'Next').click()
  await page.getByText('CNY 60').first().waitFor()
  await page.getByRole('checkbox').filter({ hasText: 'Read and agree' }).click()
  const buy = button(page, /^Pay CNY/)
  await buy.click()
  await pay(page, 'cancelled')
  await page.getByText('Payment is not completed and can be reinitiated').waitFor()
  await buy.click()
  await pay(page, 'paid')
  await page.getByText('Your tracks are being certified').waitFor()
  await page.goBack()
  await page.getByText('Selected 0/10').waitFor()
})

it('downloads a certificate without leaving its address in the storage or the logs', async () => {
  const page = await app.open({ signedIn: true, device: { os: 'android' } })
  const lines: string[] = []
  page.on('console', (message) => lines.push(message.text()))
  await visible(page, 'nav button').first().waitFor()
  await openPage(page, '/pages/song-extra/evidence-certified-works')
  await button(page, 'Download certificate').first().click()
  await page.getByText('Download completed').waitFor({ timeout: 60_000 })
  await expectNoTrace(page, lines)
})

describe('after a session has expired', () => {
  const device = { os: 'android', without: 'univerify' }

  it('the user finds the chosen songs again, but has to agree again if the price has changed', async () => {
    const page = await app.open({ signedIn: true, device })
    await visible(page, 'nav button').first().waitFor()
    await openPage(page, '/pages/song-extra/evidence-batch-select')
    await button(page, 'Select the last 10 songs').click()
    await button(page, 'Next').click()
    const agreement = page.getByRole('checkbox').filter({ hasText: 'Read and agree' })
    await agreement.click()
    await app.control('reset', {}) // also drops the quoted prices
    const buy = button(page, /^Pay CNY/)
    await buy.click()
    await logIn(page)

    await page.getByText('Noor Haddad').waitFor()
    await buy.click()
    await page.getByText('Your credits or the price have changed').waitFor()
    expect(await agreement.getAttribute('aria-checked')).toBe('false')
  })

  it('the user finds the certificates that were paid for meanwhile', async () => {
    await app.control('reset', {})
    const page = await app.open({ signedIn: true, device })
    await visible(page, 'nav button').first().waitFor()
    await openPage(page, '/pages/song-extra/evidence-batch-select')
    await button(page, 'Select the last 10 songs').click()
    await button(page, 'Next').click()
    await page.getByRole('checkbox').filter({ hasText: 'Read and agree' }).click()
    await button(page, /^Pay CNY/).click()
    await app.control('rules', { match: 'GET */orders/*/status', http: 401, times: 1 })
    await pay(page, 'paid')
    await logIn(page)
    await page.getByText('Your tracks are being certified').waitFor()
  })

  it('another user doesn’t get to see the previous user’s page', async () => {
    const page = await app.open({ signedIn: 'ravi', device })
    await visible(page, 'nav button').first().waitFor()
    await openPage(page, '/pages/song-extra/evidence-batch-select')
    await visible(page, '[role=checkbox]').first().click()
    await app.control('reset', {})
    await button(page, 'Next').click()
    await logIn(page)
    await shows(page, 'Create')
    expect(await page.getByText('Selected 1/10').count()).toBe(0)
  })
})
