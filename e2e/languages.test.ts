/** The app in the user's language, from the first page on. */
import { expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, playSong, shows, tab, visible } from './screen'

const app = useApp()

it('starts in the phone’s language, whose texts load before the first request to the server', async () => {
  const page = await app.open({ context: { locale: 'de-DE' }, device: { lang: 'de' } })
  await visible(page, 'nav').getByText('Entdecken').waitFor()
  // Resource entries carry the time at which their loading began. Sorted by it, a place in the
  // list tells which request went out first.
  const fetched = await page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .toSorted((a, b) => a.startTime - b.startTime)
      .map(({ name }) => name),
  )
  const texts = fetched.filter((name) => /messages-/.test(name))
  // A second file would mean that the texts of another language were fetched as well.
  expect(texts).toHaveLength(1)
  // findIndex gives -1 when there was no request to the server. No index is below that, so the
  // check can't pass by accident.
  expect(fetched.indexOf(texts[0]!)).toBeLessThan(
    fetched.findIndex((name) => /\/serv\//.test(name)),
  )
})

it('changes to Arabic while a song plays, and then runs from right to left', async () => {
  const page = await app.open({ signedIn: true })
  await tab(page, 'Discover').click()
  await playSong(page)
  await openPage(page, '/pages/profile/settings')
  await page.getByText('Language', { exact: true }).click()
  await page.getByText('العربية').click()
  await visible(page, 'h1').getByText('الإعدادات').waitFor()
  // The heading shows that the words have changed; this checks the direction of the whole
  // document, which is set separately from them.
  expect(await page.evaluate(() => document.dir)).toBe('rtl')
  await page.goBack()
  await visible(page, '.dock').waitFor() // the mini player, because the song may have left the list
})

it('keeps the old language until the texts of the new one have loaded', async () => {
  const page = await app.open({ signedIn: true })
  await shows(page, 'Create')
  await openPage(page, '/pages/profile/settings')
  await page.route(/messages-de/, (route) => route.abort())
  // Listens before the language is chosen, because the request may fail right after the tap.
  const failed = page.waitForEvent('requestfailed', (request) => /messages-de/.test(request.url()))
  await page.getByText('Language', { exact: true }).click()
  await page.getByRole('radio', { name: 'Deutsch' }).click()
  await button(page, 'Language Deutsch').waitFor() // German is chosen, but the page is still in English
  await failed
  await page.unroute(/messages-de/)
  // Removing the route tells the page nothing. Going offline and back makes the browser fire its
  // "online" event, which gives the app a reason to ask for the texts again.
  await page.context().setOffline(true)
  await page.context().setOffline(false)
  await visible(page, 'h1').getByText('Einstellungen').waitFor()
})
