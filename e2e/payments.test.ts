/** Plans and credits for money, redeemed codes, and invoices. */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { products } from '../server/world/membership'
import { useApp } from './app'
import { button, openPage, shows } from './screen'

const app = useApp()

/**
 * Opens a page as a signed-in user on Android. Entries in device come last and can replace the
 * system or add the outcome of a payment. Waiting for "Create" first makes sure that the app has
 * started before it is sent to another page.
 */
async function open(url: string, device: Record<string, string> = {}): Promise<Page> {
  const page = await app.open({ signedIn: true, device: { os: 'android', ...device } })
  await shows(page, 'Create')
  await openPage(page, url)
  return page
}

it('places one order for two quick taps, and finds it paid although the wallet reports a failure', async () => {
  const page = await open('/pages/features/membership?target_tier_id=4', { outcome: 'wallet:lost' })
  await button(page, 'Buy now').click()
  // Both clicks follow each other without a pause, so the second arrives while the first may still
  // be at work.
  await button(page, 'Continue to buy').dblclick()
  await page.getByText('Payment successful').waitFor()
  await shows(page, 'Create')
  const { orders } = await app.control<{ orders: { productId: number }[] }>('reports')
  // Compares the whole list, so a second order would fail just like a wrong product.
  expect(orders.map(({ productId }) => productId)).toEqual([4])
})

it('delivers credits from the App Store once the server can check the receipt, with a single order', async () => {
  // Doesn't use open(), which looks for "Create" at once and leaves no moment to press the button
  // for consent.
  const page = await app.open({
    signedIn: true,
    device: { os: 'ios', region: 'US', outcome: 'appStore:paid' },
  })
  await button(page, 'Agree and continue').click() // agrees to the use of AI services
  await shows(page, 'Create')
  await openPage(page, '/pages/profile/credit-history?recharge=1')
  await page.getByText('US$').first().waitFor()
  await page.getByRole('checkbox').first().click()
  // Without times, the check of the receipt fails again and again until the rule is cleared. The
  // purchase itself goes through, so the money is paid but the credits are still missing.
  await app.control('rules', { match: 'POST */apple-verify', cut: true })
  await button(page, /^Confirm purchase/).click()
  const notice = page.getByText('Payment is being confirmed').first()
  await notice.waitFor()
  await app.control('rules/clear', {})
  // Nothing is tapped after the rule is cleared: the app has to repeat the check by itself.
  await notice.waitFor({ state: 'hidden' }) // the payment is confirmed
  await page.getByText('340').first().waitFor()
  const { orders } = await app.control<{ orders: { productId: number }[] }>('reports')
  // Repeated checks must belong to the same order, so product 101 may appear only once.
  expect(orders.filter(({ productId }) => productId === 101)).toHaveLength(1)
})

it('restores a plan that the user already owns in the Play store', async () => {
  const device = { channel: 'overseas_play', region: 'US', outcome: 'playStore:owned' }
  const page = await open('/pages/features/membership?target_tier_id=3', device)
  await page.getByText('US$').first().waitFor()
  await button(page, 'Open now').click()
  await button(page, 'Continue to activate').click()
  // The store already knows this purchase, so the tap that would normally buy the plan ends with
  // restoring it.
  await page.getByText('Restored successfully').waitFor()
})

it('keeps the chosen plan and the agreement, and resets both only if that plan goes off sale', async () => {
  const page = await open('/pages/features/membership?target_tier_id=4')
  // Not a fixed plan: the locator finds whichever one is checked at the time of reading, so it can
  // show that the choice has moved.
  const chosen = page.getByRole('radio', { checked: true }).first()
  const agreement = page.getByRole('checkbox').first()
  await agreement.click()
  // Changes what is on sale, then leaves the page and comes back so that it asks for the products
  // again. The number of plans shows when the new list has arrived; reading the choice earlier
  // could still see the old one.
  const sellOnly = async (...ids: number[]) => {
    const subscriptions = products.filter(({ id }) => ids.includes(id))
    await app.control('rules', { match: 'GET */products', data: { subscriptions } })
    await openPage(page, '/pages/legal/agreement')
    await page.goBack()
    await expect.poll(() => page.locator('.plans [role=radio]').count()).toBe(ids.length)
  }
  // Plan 4 is still on sale, so the choice and the agreement have to survive the new list.
  await sellOnly(3, 4, 6)
  expect(await chosen.textContent()).toContain('498')
  expect(await agreement.getAttribute('aria-checked')).toBe('true')
  // Takes the first list away before the next one is set, so that two rules don't compete for the
  // same request.
  await app.control('rules/clear', {})
  // Now plan 4 is missing. The choice moves to a plan with another price, and the agreement given
  // for the old one no longer counts.
  await sellOnly(3, 6)
  expect(await chosen.textContent()).toContain('58')
  expect(await agreement.getAttribute('aria-checked')).toBe('false')
})

it('redeems a code although the answer was lost, and refuses to redeem it again', async () => {
  const page = await open('/pages/features/redemption')
  const redeem = async () => {
    // Typed in small letters and with spaces, unlike the pattern in the field, so the app or the
    // server has to bring the code into its proper form.
    await page.getByPlaceholder('QOVA-XXXX').fill('qova arti st30 days')
    await button(page, 'Confirm exchange').click()
  }
  // The first answer is cut off, yet the user has to see the 30 days. The second attempt goes
  // through undisturbed and shows that the code was really used up.
  await app.control('rules', { match: 'POST */redemption/redeem', after: 0, cut: true, times: 1 })
  await redeem()
  await page.getByText('30 days').waitFor()
  await button(page, 'Done').click()
  await openPage(page, '/pages/features/redemption')
  await redeem()
  await page.getByText('This code has already been redeemed').waitFor()
})

it('requests one invoice for two orders, and keeps the typed text if the server refuses', async () => {
  const page = await open('/pages/profile/invoices')
  const order = (name: string) => page.getByRole('checkbox', { name }).first()
  await order('Hunter, 1 month').click()
  await order('Artist, 1 month').click()
  // The sum appears only when both orders are selected, so it is checked before the invoice is
  // begun.
  await page.getByText('¥ 86.00').first().waitFor()
  await button(page, 'Consolidated invoicing').click()
  const title = page.getByLabel('Invoice header')
  await title.fill('Haddad & Daughters')
  const refuse = { errorKey: 'INVOICE_CLOSED', msg: 'Invoices rest on holidays' }
  // Refuses one request with a message for the user. The second tap sends the same text without
  // typing it again, and this time it is accepted.
  await app.control('rules', { match: 'POST */invoices', refuse, times: 1 })
  await button(page, 'Submit application').click()
  await page.getByText('Invoices rest on holidays').waitFor()
  expect(await title.inputValue()).toBe('Haddad & Daughters')
  await button(page, 'Submit application').click()
  await page.getByText('Haddad & Daughters').filter({ visible: true }).first().waitFor()
  await page.getByText('Pending').first().waitFor()
})
