/** Sessions that end while a user is writing: after a new login, the same page opens with the same text. */
import { expect, it } from 'vitest'
import { useApp } from './app'
import { button, logIn, openPage, shows, visible } from './screen'

const app = useApp()

// A row with press has to tap something before its text field can be used. Rows without words type
// the default from the test's parameters, while the nickname and the code bring their own text.
it.each<{ what: string; url: string; press?: RegExp; send: string | RegExp; words?: string }>([
  { what: 'a message', url: 'chat/chatdetail?source=index', send: 'Send' },
  { what: 'a song idea', url: 'quick-create/index', send: /^Generate song/ },
  { what: 'a comment', url: 'song/detail?id=20482003', press: /^Comments/, send: 'Send' },
  { what: 'a nickname', url: 'profile/edit', press: /^Nickname/, words: 'Rain', send: 'Save' },
  { what: 'a new playlist', url: 'playlist/create', send: 'Create playlist' },
  {
    what: 'the description of a cover',
    url: 'song-extra/ai-cover?song_id=20481106',
    send: 'Generate 4 photos · 10 credits',
  },
  {
    what: 'a redemption code',
    url: 'features/redemption',
    words: 'QOVA-500C-REDI-TS25',
    send: 'Confirm exchange',
  },
])('keeps $what after a new login', async ({ url, press, send, words = 'Rain on a tin roof' }) => {
  const page = await app.open({ device: { without: 'univerify' }, signedIn: true })
  await shows(page, 'Create')
  await openPage(page, `/pages/${url}`)
  // For "song/detail?id=20482003" this gives "song/detail", and the page is then found by
  // data-route="pages/song/detail".
  const route = url.split('?')[0]
  const here = visible(page, `[data-route="pages/${route}"]`)
  if (press) await button(page, press).click()
  // Pages underneath stay in the document, so fields inside an inert or covered element are left
  // out. The locator is resolved again on each use: after the login it reads the field of the
  // reopened page, not a remembered element.
  const field = page
    .getByRole('textbox')
    .and(page.locator(':not([inert] *, [data-covered] *)'))
    .filter({ visible: true })
    .first()
  await field.fill(words)

  await app.control('reset', {})
  // The time limit keeps the test from hanging on a button that goes away before it can be tapped.
  const tap = button(page, send).first().click({ timeout: 4000 })
  await tap.catch(() => undefined) // a page that loads something meanwhile leads to the login by itself
  await logIn(page)
  // The login has to be gone before the text is read, or its own fields could be taken for the one
  // looked for.
  await visible(page, '[data-route="pages/auth/login"]').waitFor({ state: 'hidden' })

  await here.waitFor()
  expect(await field.inputValue()).toBe(words)
})

it('doesn’t delete the account, but asks for confirmation again after a new login', async () => {
  const page = await app.open({ device: { without: 'univerify' }, signedIn: true })
  await shows(page, 'Create')
  await openPage(page, '/pages/profile/settings')
  await button(page, 'Delete account').click()
  const confirm = button(page, 'Confirm account deletion')
  await confirm.waitFor()

  // The session ends while the confirmation is already open, so the next tap sends a deletion that
  // the server can't accept.
  await app.control('reset', {})
  await confirm.click()
  await logIn(page)
  await confirm.waitFor() // a deletion would have closed the sheet
})

it('opens the login for guests who want to change a playlist, and then that page again', async () => {
  const page = await app.open({ device: { without: 'univerify' } })
  await shows(page, 'Create')
  await openPage(page, '/pages/playlist/manage?id=501')
  await logIn(page)
  // Being in the document isn't enough: the page must no longer be covered by another one.
  await visible(page, '[data-route="pages/playlist/manage"]:not([data-covered])').waitFor()
})
