/*
 * Goes through the ways into an account: a code by phone, registration, a password, Apple, and the
 * phone's carrier. It also covers what the login must not disturb, such as a half-filled form or a
 * page opened meanwhile. A typical test opens the login page with openLogin, reads codes from the
 * server's outbox with codeFor, and ends with signIn, which checks the home page and the stored
 * token. Failures are arranged with rules that answer a set number of requests, so the next try
 * can succeed. Two tests that change an account reset the server at their end.
 */
import type { Locator, Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { useApp, type OpenOptions } from './app'
import { button, openPage } from './screen'

const app = useApp()

/**
 * Placeholders must match as a whole. Otherwise "Password" would also find "Set a password" and
 * "Confirm your password" on the registration page.
 */
const field = (page: Page, name: string): Locator => page.getByPlaceholder(name, { exact: true })
const greeting = (page: Page): Locator =>
  page.getByRole('heading', { name: 'Translate your life into music' }).filter({ visible: true })

interface Message {
  to: string
  code: string
}
/**
 * Takes the newest message whose recipient ends with the given text, so "13900002222" is found
 * whatever country code precedes it. It throws if there is none, and could read an older code if
 * called too early. Callers therefore first wait for "60s" or "Code sent".
 */
async function codeFor(number: string): Promise<string> {
  const messages = await app.control<Message[]>('outbox')
  return messages.findLast(({ to }) => to.endsWith(number))!.code
}

/** Opens the login page over the home page. The carrier's one-tap login only appears if a journey asks for it. */
async function openLogin({ device, ...options }: OpenOptions = {}): Promise<Page> {
  // What the caller says about the phone is spread after the default, so it can bring the one-tap
  // login back. The device is taken out of the other options, which therefore can't overwrite the
  // merged one.
  const page = await app.open({ device: { without: 'univerify', ...device }, ...options })
  await greeting(page).waitFor()
  await openPage(page, '/pages/auth/login')
  return page
}
/** Waits for the home page, and returns the stored token. */
async function signIn(page: Page): Promise<string | undefined> {
  await greeting(page).waitFor()
  // The value comes back exactly as stored, including the quotation marks of its JSON. It is
  // undefined if nothing is stored.
  return page.evaluate(() => localStorage['qova/auth_token'])
}
/**
 * The quotation marks belong to the stored JSON. Between them must be at least 20 letters, digits
 * or underscores.
 */
const token = /^"\w{20,}"$/

describe('a newcomer with a phone number', () => {
  it('requests a code, sees an error if it is wrong, and finds the song idea again after the login', async () => {
    const page = await app.open({ device: { without: 'univerify' } })
    await page.getByRole('textbox').fill('Rain on a tin roof') // tapping the field leads to the login page

    await field(page, 'Phone number').fill('+86 139 0000 2222')
    // An impatient double tap must still lead to a usable code. The countdown shows that the
    // request has gone through.
    await button(page, 'Get code').dblclick()
    await page.getByText('60s').waitFor()
    const code = await codeFor('13900002222')
    // Always a wrong code, even in the rare case that the real one is 000000: then 111111 is
    // entered.
    await field(page, 'Verification code').fill(code === '000000' ? '111111' : '000000')
    await button(page, 'Log in').click()
    // The terms weren't ticked, so the app asks about them before it sends the code.
    await button(page, 'Agree and continue').click()
    await page.getByRole('alert').filter({ hasText: 'wrong or has expired' }).waitFor()

    await field(page, 'Verification code').fill(code)
    // Fails exactly one request. The first tap gets the error, and the double tap after it must
    // log in with the same code.
    await app.control('rules', { match: '*/login-code', http: 503, times: 1 })
    await button(page, 'Log in').click()
    await page.getByRole('alert').filter({ hasText: 'Please try again' }).waitFor()
    await button(page, 'Log in').dblclick()
    await page.getByText('Logged in', { exact: true }).waitFor()
    expect(await signIn(page)).toMatch(token)
    expect(await page.getByRole('textbox', { name: 'Song idea' }).inputValue()).toBe(
      'Rain on a tin roof',
    )
    // The number may only be logged with its middle hidden, so 13900002222 becomes 139****2222.
    // The first check also proves that the number was logged at all; without it, an empty log
    // would pass the second.
    const events = JSON.stringify(await app.control('log-events'))
    expect(events).toContain('+86 139****2222')
    expect(events).not.toContain('13900002222')
  })

  it('can only register after agreeing to the terms', async () => {
    const page = await app.open({ device: { os: 'ios', consent: 'ask' } })
    await button(page, 'Disagree').click()
    await greeting(page).waitFor()
    await openPage(page, '/pages/auth/register')

    await button(page, /^Country/).click()
    await page.getByRole('radio', { name: /Portugal/ }).click()
    await field(page, 'Phone number').fill('912 408 771')
    await button(page, 'Get code').click()
    await page.getByText('60s').waitFor()
    // The number was typed with spaces, but the message is looked up without them.
    await field(page, 'Verification code').fill(await codeFor('912408771'))
    // The spaces around the password don't count: the confirmation without them is accepted below.
    // The first confirmation differs in its last letter.
    await field(page, 'Set a password').fill(' tin-roof ')
    await field(page, 'Confirm your password').fill('tin-rood')
    await button(page, 'Sign up').click()
    await page.getByText('The passwords don’t match').waitFor()
    await field(page, 'Confirm your password').fill('tin-roof')

    // Collects requests from here on. The agreement is refused once and then left open, and up to
    // that point nothing may have been sent to register.
    const requests: string[] = []
    page.on('request', (request) => requests.push(request.url()))
    await button(page, 'Sign up').click()
    await button(page, 'Not now').click()
    await button(page, 'Sign up').click()
    expect(requests.filter((url) => url.includes('/auth/register'))).toEqual([])
    await button(page, 'Agree and continue').click()
    await page.getByText('Welcome to QOVA!').waitFor()
    expect(await signIn(page)).toMatch(token)
  })
})

describe('a password', () => {
  it('works with an email address, may be typed with spaces around it, and errors say what was wrong', async () => {
    const page = await openLogin()
    await page.getByRole('tab', { name: 'Password' }).click()
    await button(page, 'Email').click()
    await page.getByRole('checkbox').click()
    // Fills in both fields each time, so no try depends on what the one before has left.
    const logIn = async (account: string, password: string) => {
      await field(page, 'Email').fill(account)
      await field(page, 'Password').fill(password)
      await button(page, 'Log in').click()
    }
    await logIn('nobody@qova.example', 'first-light')
    await page.getByRole('alert').filter({ hasText: 'No account uses this email' }).waitFor()
    // One tap has to use up both failures, because the next try already expects the server's real
    // answer about the password.
    await app.control('rules', { match: '*/auth/login', http: 503, times: 2 })
    await logIn('noor@qova.example', 'first-light')
    // The alert from the previous try may still be on the screen, so waiting for just any alert
    // would prove nothing. This waits until its words have changed.
    await expect.poll(() => page.getByRole('alert').textContent()).not.toContain('No account')
    await logIn('noor@qova.example', 'wrong-light')
    await page.getByRole('alert').filter({ hasText: 'password is wrong' }).waitFor()
    await logIn('noor@qova.example', ' first-light ')
    expect(await signIn(page)).toMatch(token)
  })

  it('stays in the form if the session expires, and can be set after a new login', async () => {
    const page = await app.open({ device: { without: 'univerify' }, signedIn: true })
    await greeting(page).waitFor()
    await openPage(page, '/pages/profile/set-password')
    await field(page, 'New password (6–32 bytes)').fill('second-light')
    await field(page, 'Enter the new password again').fill('second-light')
    // The session ends while the form is filled in. Asking for a code is the first step that needs
    // it, and leads to the login.
    await app.control('reset', {})
    await button(page, 'Get code').click()

    await page.getByRole('tab', { name: 'Password' }).click()
    await field(page, 'Phone number').fill('13800001111')
    await field(page, 'Password').fill('first-light')
    await page.getByRole('checkbox').click()
    await button(page, 'Log in').click()

    // Back in the form, the new password isn't typed again. Setting it can only work if both
    // fields have kept their text.
    await button(page, 'Get code').click()
    await page.getByText('60s').waitFor()
    await field(page, '6-digit verification code').fill(await codeFor('13800001111'))
    await button(page, 'Set password').click()
    await page.getByText('Password set', { exact: true }).waitFor()
    expect(await signIn(page)).toMatch(token)
    // The account's password is now second-light, while other tests log in with first-light.
    await app.control('reset', {})
  })
})

describe('signing in without typing', () => {
  it('works with Apple on iPhones outside China, even after a cancelled and a failed try', async () => {
    const page = await app.open({ device: { os: 'ios', region: 'US' } })
    await button(page, 'Agree and continue').click()
    await greeting(page).waitFor()
    await openPage(page, '/pages/auth/login')
    await page.getByRole('checkbox').click()
    const apple = button(page, 'Continue with Apple')
    // Cancelling is followed at once by another try, so the button must be usable again without a
    // reload.
    await apple.click()
    await button(page, 'Cancelled').click()
    await apple.click()
    await button(page, 'Failed').click()
    const failure = page.getByText('One-tap login failed')
    await failure.waitFor()
    // The old message has to go first. Otherwise the next wait for a failure could be satisfied by
    // it.
    await failure.waitFor({ state: 'hidden' })
    // The first tap uses up both failed answers, and the second tap then logs in.
    await app.control('rules', { match: '*/apple-login', http: 503, times: 2 })
    await apple.click()
    await button(page, 'Done').click()
    await failure.waitFor()
    await apple.click()
    await button(page, 'Done').click()
    expect(await signIn(page)).toMatch(token)
  })

  it('works through the phone’s carrier, and shows the phone form if that fails', async () => {
    // Overrides the default of openLogin, so that the carrier's login appears.
    const page = await openLogin({ device: { without: '' } })
    await button(page, 'Close').click()
    await greeting(page).waitFor() // the login page has closed too
    await openPage(page, '/pages/auth/login')
    await button(page, 'Other ways to log in').click()
    await field(page, 'Phone number').waitFor()
    await page.goBack()
    await greeting(page).waitFor()

    // The first logIn below meets both failures and ends at the phone form; the second one
    // succeeds.
    await app.control('rules', { match: '*/univerify-login', http: 503, times: 2 })
    const logIn = async () => {
      await openPage(page, '/pages/auth/login')
      // Tapping the words agrees to the terms, which has to happen before the login button is
      // tapped.
      await page.getByText('I have read and agree', { exact: true }).click()
      await button(page, 'Log in with this number').click()
    }
    await logIn()
    await field(page, 'Phone number').waitFor()
    await page.goBack()
    await greeting(page).waitFor()

    await logIn()
    expect(await signIn(page)).toMatch(token)
  })
})

it('opens the profile after the login, and changes the email address there', async () => {
  // Checks that the keyboard covers no button.
  const page = await app.open({ device: { without: 'univerify', keyboard: '300' } })
  // Starts at the tab instead of the login page, because the app must remember where the user
  // wanted to go.
  await button(page, 'Profile').click()
  await page.getByRole('tab', { name: 'Password' }).click()
  await field(page, 'Phone number').fill('13800001111')
  await field(page, 'Password').fill('first-light')
  await page.getByRole('checkbox').click()
  await button(page, 'Log in').click()

  // Only the first request for the address fails. The page must then not claim that no address is
  // set.
  await app.control('rules', { match: 'GET */auth/email', http: 503, times: 1 })
  await button(page, 'Settings').click()
  await button(page, 'Account profile').click()
  await button(page, /^Email/).waitFor()
  expect(await page.getByText('Not set').count()).toBe(0) // the address isn't known yet
  await button(page, /^Email/).click()
  await page.goBack() // only closes the editor
  await button(page, /^Email/).click()
  await field(page, 'Enter your email address').fill('noor.haddad@qova.example')
  await button(page, 'Send code').click()
  await page.getByText('Code sent', { exact: true }).waitFor()
  const code = await codeFor('noor.haddad@qova.example')
  // Chosen to differ from the real code, which is entered right after the error.
  await field(page, 'Enter the 6-digit code').fill(code === '000000' ? '111111' : '000000')
  await button(page, 'Confirm email').click()
  await page.getByRole('alert').filter({ hasText: 'wrong or has expired' }).waitFor()
  await field(page, 'Enter the 6-digit code').fill(code)
  await button(page, 'Confirm email').click()
  await button(page, /noor\.haddad@qova\.example/).waitFor()
  await app.control('reset', {})
})

it('keeps a page open that the user opens right after signing in', async () => {
  const page = await openLogin()
  await page.getByRole('tab', { name: 'Password' }).click()
  await field(page, 'Phone number').fill('13800001111')
  await field(page, 'Password').fill('first-light')
  await page.getByRole('checkbox').click()
  await button(page, 'Log in').click()
  // The message appears before the login page closes, which leaves a short time to open another
  // page on top.
  await page.getByText('Logged in', { exact: true }).waitFor()
  await button(page, 'Terms of service').click()
  const terms = page.getByRole('heading', { name: 'Terms of service' })
  await terms.waitFor()
  // The login page was due to close before this message disappears.
  await page.getByText('Logged in', { exact: true }).waitFor({ state: 'hidden' })
  // Looks at once instead of waiting, because the page must still be open at this moment.
  expect(await terms.isVisible()).toBe(true)
  await page.goBack()
  expect(await signIn(page)).toMatch(token)
})

it('shows the website’s privacy policy inside the app, and opens its links outside', async () => {
  const page = await openLogin()
  await button(page, 'Privacy policy').click()
  // The policy is a document of its own within the page, so its contents can only be found through
  // the frame.
  const policy = page.frameLocator('iframe')
  await policy.getByRole('heading', { level: 1 }).waitFor()
  // The number is exact and has to follow the policy's text. The heading is awaited first because
  // counting doesn't wait.
  expect(await policy.getByRole('button').count()).toBe(24)
  // Listens before the tap; a window that opened earlier would be missed.
  const outside = page.waitForEvent('popup')
  await policy.getByRole('button').first().click()
  expect((await outside).url()).toMatch(/\/partners\/\w/)
})
